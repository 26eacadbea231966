import { nextTick } from 'vue'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import { createPlaces, subprojectOf } from '../places'
import type { NotificationPayload } from './target'

type Neighbours = Pick<Workspace, 'server' | 'conversations' | 'projects' | 'reading' | 'screens' | 'notices'>

/** Brings the place on screen that a notice names. */
export function createPlaceOpening(workspace: Neighbours) {
  const { findProject } = createPlaces(workspace)
  const showChat = () => workspace.screens.switchMainScreen('chat')

  /** Gives way where the owner has tapped something else meanwhile. */
  async function openPlace(place: NotificationPayload, conversationId: string | null, isOvertaken: () => boolean) {
    const { conversations, notices } = workspace
    const { projectId, subprojectId } = await withProject(place)
    const project = projectId ? await findProject(projectId) : undefined
    if (isOvertaken()) return
    if (project && !isSelected(project.id, subprojectId))
      await workspace.projects.selectProject(project, subprojectOf(project, subprojectId), true, conversationId)
    if (isOvertaken()) return
    showChat()
    if (conversationId)
      await conversations.loadConversation(conversationId, {
        fromNotification: true,
        userTriggered: true,
        notificationPromptPrefix: place.promptPrefix,
        notificationMessageId: place.messageId ?? undefined,
      })
    if (isOvertaken()) return
    showChat()
    if (conversationId) void nextTick(() => letPromptGlow(conversationId))
    putKeyboardAway()
    notices.clearChatNotification(conversationId)
  }

  /** Loading has brought the prompt to the top and holds it there. */
  function letPromptGlow(conversationId: string) {
    const { heldAtTop, showCard } = workspace.reading
    const promptId = heldAtTop(conversationId).prompt?.id
    if (promptId) showCard(promptId, 'as it stands')
  }

  /** A place that names no subproject is also reached where one is selected. */
  function isSelected(projectId: string, subprojectId: string | null) {
    const { selectedProject, selectedSubproject } = workspace.projects
    const isSameSubproject = !subprojectId || subprojectId === selectedSubproject.value?.id
    return projectId === selectedProject.value?.id && isSameSubproject
  }

  /** A notice that names no project is about the one of its conversation. */
  async function withProject(place: NotificationPayload): Promise<NotificationPayload> {
    const { projectId, conversationId } = place
    if (projectId || !conversationId) return place
    const listed = workspace.conversations.conversations.value.find(({ id }) => id === conversationId)
    const home = listed?.project_id ? listed : await askForConversation(conversationId)
    if (!home?.project_id) return place
    return { ...place, projectId: home.project_id, subprojectId: home.subproject_id ?? null }
  }

  async function askForConversation(id: string) {
    const path = `/api/conversations/${encodeURIComponent(id)}`
    const { ok, body } = await workspace.server.get<{ project_id?: string; subproject_id?: string | null }>(path)
    return ok ? body : null
  }

  return openPlace
}

export function putKeyboardAway() {
  shell.call('hideKeyboard', [])
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}
