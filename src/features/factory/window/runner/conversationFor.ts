import { generateUUID } from '@/platform/ids'
import type { PromptPlace } from '@/features/composer/contract'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { TaskPlace } from '../../contract'

type Neighbours = Pick<Workspace, 'conversations' | 'projects' | 'screens'>

/**
 * Finds the conversation of a task, or begins it. Its project comes first: the window that asked for it may be gone by
 * then.
 */
export function createTaskPlaces(workspace: Neighbours) {
  const { conversations, projects, screens } = workspace

  async function conversationFor(wanted: TaskPlace): Promise<PromptPlace> {
    const { isInBackground, title } = wanted
    const project = projects.projectsList.value.find(({ id }) => id.toLowerCase() === wanted.projectId)
    if (!isInBackground) {
      screens.switchMainScreen('chat')
      if (project && project.id !== projects.selectedProject.value?.id)
        await projects.selectProject(project, null, true)
    }
    const known = taskConversation(wanted) ?? openConversation(wanted)
    const isShown = conversations.loadedConversationId.value === known?.conversationId
    if (known?.conversationId && !isShown && !isInBackground) await conversations.loadConversation(known.conversationId)
    return { ...(known ?? begin(project?.id ?? wanted.projectId, title)), title, isInBackground }
  }

  function taskConversation({ projectId, title, taskTitle }: TaskPlace): PromptPlace | null {
    const isAboutTask = (one: Conversation) =>
      one.project_id?.toLowerCase() === projectId &&
      !one.is_closed &&
      (one.title === title || Boolean(one.title?.includes(taskTitle)))
    const found = conversations.conversations.value.find(isAboutTask)
    return found ? { conversationId: found.id, projectId: found.project_id, subprojectId: found.subproject_id } : null
  }

  /** What is open in the chat, unless nothing has been said there yet, it is closed, or a customer's or another topic's. */
  function openConversation({ projectId }: TaskPlace): PromptPlace | null {
    const { activeConversationIsClosed, isStatelessOrCatalogConv, messages } = conversations
    const id = conversations.activeConversationId.value
    const hasBegun = messages.value.length > 0 || conversations.conversations.value.some((one) => one.id === id)
    const isElsewhere = projects.selectedProject.value?.id.toLowerCase() !== projectId
    if (!id || isElsewhere || !hasBegun || activeConversationIsClosed.value) return null
    return isStatelessOrCatalogConv(id) ? null : { conversationId: id }
  }

  /** A conversation under the task's name, which the next prompt about it will find. */
  function begin(projectId: string, title: string): PromptPlace {
    const id = generateUUID()
    // Listed as one that the user has named, it keeps its name.
    const entry = { title, custom_title: true, subproject_id: null, last_prompt_at: Date.now() / 1000 }
    if (projectId === projects.selectedProject.value?.id)
      conversations.conversations.value.unshift({ id, project_id: projectId, ...entry })
    return { conversationId: id, projectId, subprojectId: null }
  }

  return { conversationFor }
}
