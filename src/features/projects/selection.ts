import { computed, nextTick, ref } from 'vue'
import { localStore, readPlace, writePlace } from '@/platform/storage'
import type { Project, Subproject } from '@/wire/projects'
import type { Workspace } from '@/workspace'
import type { Place, ProjectSelection } from './contract'

export type SelectionRooms = Pick<
  Workspace,
  | 'cockpit'
  | 'conversations'
  | 'delivery'
  | 'factory'
  | 'floor'
  | 'reading'
  | 'running'
  | 'screens'
  | 'server'
  | 'updates'
>

/** Later start-ups read the first of these that holds something. */
const PROJECT_KEYS = ['tovin_active_conv_project_id', 'tovin_selected_proj_id', 'tovin_selected_project_id']
const SUBPROJECT_KEY = 'tovin_selected_subproj_id'
/** Everybody has it, whatever the list names. */
const root: Project = { id: 'tovin', name: 'Tovin' }

export function createProjectSelection(workspace: SelectionRooms): ProjectSelection {
  const projectsList = ref<Project[]>([])
  const listState = ref<'reading' | 'read' | 'failed'>('reading')
  const selectedProject = ref<Project | null>(null)
  const selectedSubproject = ref<Subproject | null>(null)
  const showProjectDropdown = ref(false)
  let asked = 0
  let answered = 0

  const sortProjectsByLastPrompt = () => void (projectsList.value = projectsList.value.toSorted(byLastPrompt))

  async function fetchProjects() {
    const turn = ++asked
    listState.value = 'reading'
    const { ok, status, body } = await workspace.server.get<{ projects?: Project[] }>('/api/projects')
    if (status === 0) console.warn('Projeler yüklenemedi:', 'yanıt gelmedi')
    if (turn === asked) listState.value = ok && body ? 'read' : 'failed'
    // An answer that was overtaken would take a new project away again, and the selection with it.
    if (!ok || !body || turn < answered) return
    answered = turn
    projectsList.value = (body.projects ?? []).toSorted(byLastPrompt)
    if (!projectsList.value.length) return
    if (selectedProject.value && workspace.updates.isUserWritingPrompt()) renewSelection()
    else restoreSelection()
  }

  function placeOf({ projectId, subprojectId = null }: Partial<Place> = {}): Place {
    if (projectId) return { projectId, subprojectId }
    if (selectedProject.value)
      return { projectId: selectedProject.value.id, subprojectId: selectedSubproject.value?.id ?? null }
    const last = lastProjectId()
    return { projectId: last ?? 'tovin', subprojectId: last ? readPlace(SUBPROJECT_KEY) : null }
  }

  function renewSelection() {
    selectedProject.value = withId(projectsList.value, selectedProject.value?.id) ?? selectedProject.value
    const subprojects = selectedProject.value?.subprojects
    selectedSubproject.value = withId(subprojects, selectedSubproject.value?.id) ?? selectedSubproject.value
  }

  function restoreSelection() {
    selectedProject.value = withId(projectsList.value, lastProjectId()) ?? projectsList.value[0]!
    selectedSubproject.value = withId(selectedProject.value.subprojects, readPlace(SUBPROJECT_KEY)) ?? null
  }

  function moveTo({ projectId, subprojectId }: Pick<Place, 'projectId'> & Partial<Place>): boolean {
    const from = selectedProject.value?.id
    const wanted = subprojectId === undefined && projectId === from ? selectedSubproject.value?.id : subprojectId
    remember(projectId, wanted)
    const project = withId(projectsList.value, projectId) ?? (projectId === root.id && from ? root : null)
    if (!project) return false
    selectedProject.value = project
    const known = withId(project.subprojects, wanted)
    // Another device has added it since. Until the list names it, it goes by its project's name.
    selectedSubproject.value = known ?? (wanted ? { id: wanted, name: project.name } : null)
    if (wanted && !known) void fetchProjects()
    return project.id !== from
  }

  async function selectProject(
    project: Project | null | undefined,
    subproject: Subproject | null = null,
    skipAutoLoad = false,
    targetConversationId: string | null = null,
  ) {
    if (!project) return
    const { conversations, screens } = workspace
    const isLeavingSubproject = project.id === selectedProject.value?.id && selectedSubproject.value && !subproject
    keepReadingPosition()
    selectedProject.value = project
    selectedSubproject.value = subproject
    remember(project.id, subproject?.id)
    announce(project)
    showProjectDropdown.value = false
    conversations.cancelMergeMode()
    if (targetConversationId) screens.switchMainScreen('chat')
    else localStore.write('tovin_last_active_screen', screens.activeMainScreen.value)
    conversations.isMobileSidebarOpen.value = false
    leaveFactory(project)
    void nextTick(renewScreen)
    // Out of a sub-project, the project's newest one might lead back there; into one, only the list knows the way.
    const newest = isLeavingSubproject ? newestOutsideSubprojects() : !subproject && newestOf(project)
    const next = targetConversationId || newest || null
    conversations.resetChatView(next)
    if (isLeavingSubproject && !next && !skipAutoLoad) conversations.beginConversation(true)
    await conversations.fetchConversations(!skipAutoLoad, skipAutoLoad)
  }

  const newestOf = (project: Project) =>
    getProjectRunningTasks(project)[0]?.conversationId || project.active_conversation_id

  function newestOutsideSubprojects() {
    const { archiveConversations, isStatelessOrCatalogConv } = workspace.conversations
    return archiveConversations.value.find((one) => !one.subproject_id && !isStatelessOrCatalogConv(one))?.id
  }

  function keepReadingPosition() {
    const { activeConversationId, messages } = workspace.conversations
    if (activeConversationId.value && messages.value.length)
      workspace.reading.saveSmartScroll(true, false, activeConversationId.value)
  }

  function announce(project: Project) {
    const news = { projectId: project.id, project }
    window.dispatchEvent(new CustomEvent('tovin:project-changed', { detail: news }))
    workspace.screens.tellFloorMap({ type: 'PROJECT_CHANGED', ...news })
  }

  function leaveFactory({ id }: Project) {
    const { factory } = workspace
    if (id) factory.workOn(id)
    factory.stepAside()
  }

  function renewScreen() {
    const screen = workspace.screens.activeMainScreen.value
    if (screen === 'cockpit') void workspace.cockpit.fetchCockpitTelemetry()
    if (screen === 'floorplan') workspace.floor.fitFloorToScreen()
  }

  function toggleProjectDropdown() {
    showProjectDropdown.value = !showProjectDropdown.value
    if (!showProjectDropdown.value) return
    sortProjectsByLastPrompt()
    void fetchProjects()
  }

  /** The server's count, or more when one listed conversation alone has more. */
  function getProjectUnreadCount(project?: Project | null) {
    if (!project?.id) return 0
    const { conversations, getConvUnreadCount, isConvUnread } = workspace.conversations
    const subprojectIds = (project.subprojects ?? []).map(({ id }) => id)
    const counts = conversations.value
      .filter(({ project_id, subproject_id }) => project_id === project.id || subprojectIds.includes(subproject_id!))
      .filter(isConvUnread)
      .map(getConvUnreadCount)
    return Math.max(project.unread_count ?? 0, ...counts)
  }

  function getProjectRunningTasks(project?: Project | null) {
    if (!project?.id) return []
    const names = [project.id, project.code].map(plain).filter(Boolean)
    const subprojectNames = (project.subprojects ?? []).map(({ id }) => plain(id))
    return workspace.running.activeParallelTasksList.value.filter(
      ({ projectId, subprojectId }) =>
        names.includes(plain(projectId)) || (subprojectId && subprojectNames.includes(plain(subprojectId))),
    )
  }

  return {
    projectsList,
    listState,
    selectedProject,
    selectedSubproject,
    placeOf,
    moveTo,
    fetchProjects,
    selectProject,
    showProjectDropdown,
    toggleProjectDropdown,
    sortProjectsByLastPrompt,
    getProjectUnreadCount,
    getProjectRunningTasks,
    isOnline: computed(() => workspace.delivery.isLineUp.value),
  }
}

function remember(projectId: string, subprojectId: string | null | undefined) {
  for (const key of PROJECT_KEYS) writePlace(key, projectId)
  writePlace(SUBPROJECT_KEY, subprojectId)
}

const lastProjectId = () => PROJECT_KEYS.map(readPlace).find(Boolean)

const byLastPrompt = (one: Project, other: Project) =>
  (other.last_prompt_at ?? 0) - (one.last_prompt_at ?? 0) || (other.created_at ?? 0) - (one.created_at ?? 0)

const withId = <Record extends { id: string }>(records: Record[] | undefined, id?: string | null) =>
  id ? records?.find((record) => record.id === id) : undefined

const plain = (name?: string | null) => (name ?? '').trim().toLowerCase()
