import { ref } from 'vue'
import { shell } from '@/platform/shell'
import { localStore } from '@/platform/storage'
import type { Project } from '@/wire/projects'
import type { Workspace } from '@/workspace'
import { decodeNotificationPayload, type NotificationPayload } from './target'

const SAME_TAP_MS = 2500
const QUIET_AFTERWARDS_MS = 1200

export type Rooms = Pick<Workspace, 'server' | 'access' | 'conversations' | 'projects' | 'screens' | 'notices'>

/** Leads from a notice to its place. One tap may arrive on several roads; it opens its place once. */
export function createNotificationNavigation(workspace: Rooms) {
  const isFocusingNotificationTarget = ref(false)
  let waitingTarget: unknown = null
  let running: { conversationId: string | null; end: Promise<void> } | null = null
  let last = { key: '', startedAt: 0 }
  let release: ReturnType<typeof setTimeout> | undefined

  const decode = (target: unknown) =>
    decodeNotificationPayload(target, (id) =>
      workspace.conversations.conversations.value.some((conversation) => conversation.id === id),
    )

  async function focusNotificationTarget(target: unknown): Promise<void> {
    const place = decode(target)
    if (!place) return
    const { activeConversationId } = workspace.conversations
    const conversationId = place.conversationId ?? activeConversationId.value
    if (running?.conversationId && running.conversationId === conversationId) return running.end
    const key = typeof target === 'string' ? target : JSON.stringify(target)
    if (key === last.key && Date.now() - last.startedAt < SAME_TAP_MS && isOnScreen(conversationId)) return showChat()
    last = { key, startedAt: Date.now() }
    holdSelection()
    const operation = { conversationId, end: open(place, conversationId) }
    running = operation
    await operation.end.catch((error) => console.warn('[Notification]', error))
    if (running === operation) running = null
    releaseSelection()
  }

  function isOnScreen(conversationId: string | null) {
    const { activeConversationId, loadedConversationId } = workspace.conversations
    const { activeMainScreen, activeTab } = workspace.screens
    const isOpen = activeConversationId.value === conversationId && loadedConversationId.value === conversationId
    return isOpen && activeTab.value === 'chat' && activeMainScreen.value === 'chat'
  }

  /** Until a moment after the place is open, no list may open another conversation by itself. */
  function holdSelection() {
    clearTimeout(release)
    isFocusingNotificationTarget.value = true
  }

  function releaseSelection() {
    clearTimeout(release)
    release = setTimeout(() => (isFocusingNotificationTarget.value = false), QUIET_AFTERWARDS_MS)
  }

  const showChat = () => workspace.screens.switchMainScreen('chat')

  async function open(place: NotificationPayload, conversationId: string | null) {
    const { conversations, screens, notices } = workspace
    showChat()
    screens.activeTab.value = 'chat'
    conversations.isMobileSidebarOpen.value = false
    localStore.remove('tovin_is_new_chat_draft')
    await goToProject(await withProject(place), conversationId)
    showChat()
    if (conversationId)
      await conversations.loadConversation(conversationId, {
        fromNotification: true,
        userTriggered: true,
        notificationPromptPrefix: place.promptPrefix,
        notificationMessageId: place.messageId ?? undefined,
      })
    showChat()
    shell.call('hideKeyboard', [])
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    notices.clearChatNotification(conversationId)
  }

  /** A notice that names no project is about the one of its conversation. */
  async function withProject(place: NotificationPayload): Promise<NotificationPayload> {
    const { projectId, conversationId } = place
    if (projectId || !conversationId) return place
    const { conversations } = workspace.conversations
    const listed = conversations.value.find(({ id }) => id === conversationId)
    const home = listed?.project_id ? listed : await askForConversation(conversationId)
    if (!home?.project_id) return place
    return { ...place, projectId: home.project_id, subprojectId: home.subproject_id ?? null }
  }

  const askForConversation = async (id: string) =>
    (
      await workspace.server.get<{ project_id?: string; subproject_id?: string | null }>(
        `/api/conversations/${encodeURIComponent(id)}`,
      )
    ).body

  async function goToProject({ projectId, subprojectId }: NotificationPayload, conversationId: string | null) {
    const { selectedProject, selectedSubproject, fetchProjects, selectProject } = workspace.projects
    const isThere = projectId === selectedProject.value?.id
    if (!projectId || (isThere && (!subprojectId || subprojectId === selectedSubproject.value?.id))) return
    if (!findProject(projectId)) await fetchProjects()
    const project = findProject(projectId)
    if (project) await selectProject(project, findSubproject(project, subprojectId), true, conversationId)
  }

  const findProject = (idOrCode: string) =>
    workspace.projects.projectsList.value.find(
      ({ id, code }) => id === idOrCode || code?.toLowerCase() === idOrCode.toLowerCase(),
    )

  const findSubproject = (project: Project, id: string | null) =>
    project.subprojects?.find((subproject) => subproject.id === id) ?? null

  // ---- Before the workspace stands.

  function onNotificationMessageFocus(target: unknown) {
    if (!target) return
    showChat()
    if (workspace.access.deviceStatus.value === 'approved') void focusNotificationTarget(target)
    else waitingTarget = target
  }

  /** Held here, else kept by the shell, else in the address. */
  function takePendingNotificationTarget(): unknown {
    const target =
      waitingTarget ||
      shell.call('getPendingNotificationTarget', [])?.trim() ||
      new URLSearchParams(location.search).get('notif_target')
    waitingTarget = null
    return target || null
  }

  /** Selects the target's place without loading anything, so that the first list read is the right one. */
  function preselectNotificationTarget(target: unknown) {
    holdSelection()
    const place = decode(target)
    const project = place?.projectId && findProject(place.projectId)
    if (project) {
      const { selectedProject, selectedSubproject } = workspace.projects
      const isSame = selectedProject.value?.id === project.id
      selectedProject.value = project
      if (place.subprojectId || !isSame) selectedSubproject.value = findSubproject(project, place.subprojectId)
    }
    localStore.remove('tovin_is_new_chat_draft')
    if (place?.conversationId) {
      workspace.conversations.resetChatView(place.conversationId)
      localStore.write('tovin_active_conv_id', place.conversationId)
    }
    showChat()
  }

  return {
    isFocusingNotificationTarget,
    focusNotificationTarget,
    takePendingNotificationTarget,
    preselectNotificationTarget,
    onNotificationMessageFocus,
  }
}
