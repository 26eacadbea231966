import { generateUUID } from '@/platform/ids'
import type { TaskCardMeta } from '@/text/prompts/taskCard'
import type { PromptOutcome } from '@/features/composer/contract'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'projects' | 'screens' | 'toast'>

export interface FactoryPrompt {
  text: string
  /** The factory's project, in lower case. */
  projectId: string
  agentName: string
  taskTitle: string
  taskCard?: Partial<TaskCardMeta>
  /** The factory stays open over the chat: what is on screen there stays, too. */
  isInBackground?: boolean
}

interface Target {
  conversationId: string
  projectId?: string
  subprojectId?: string | null
}

/**
 * Brings a task's prompt into the chat. Its project comes first, then its conversation, then the prompt: each step may
 * take away what the next one needs. The window that asked for it may be gone by then.
 */
export async function handToChat(workspace: Neighbours, prompt: FactoryPrompt): Promise<PromptOutcome> {
  const { composer, conversations, projects, screens, toast } = workspace
  const project = projects.projectsList.value.find(({ id }) => id.toLowerCase() === prompt.projectId)
  if (!prompt.isInBackground) {
    screens.switchMainScreen('chat')
    if (project && project.id !== projects.selectedProject.value?.id) await projects.selectProject(project, null, true)
  }

  const title = `${prompt.agentName}: ${prompt.taskTitle}`
  const known = taskConversation(workspace, prompt, title) ?? openConversation(workspace, prompt)
  const isShown = conversations.loadedConversationId.value === known?.conversationId
  if (known && !isShown && !prompt.isInBackground) await conversations.loadConversation(known.conversationId)

  const sent = {
    ...(known ?? begin()),
    text: prompt.text,
    taskCard: prompt.taskCard,
    title,
    isInBackground: prompt.isInBackground,
  }
  const outcome = await composer.sendPrompt(sent)
  if (outcome.outcome === 'refused') {
    composer.takeBack(sent)
    toast.showGuideToast(outcome.detail || 'Görev istemi gönderilemedi; metni yazı alanında duruyor.')
  }
  return outcome

  /** A conversation under the task's name, which the next prompt about it will find. */
  function begin(): Target {
    const conversationId = generateUUID()
    const projectId = project?.id ?? prompt.projectId
    // Listed as one that the user has named, it keeps its name.
    const entry = {
      title,
      custom_title: true,
      project_id: projectId,
      subproject_id: null,
      last_prompt_at: Date.now() / 1000,
    }
    if (projectId === projects.selectedProject.value?.id)
      conversations.conversations.value.unshift({ id: conversationId, ...entry })
    return { conversationId, projectId, subprojectId: null }
  }
}

function taskConversation({ conversations }: Neighbours, { projectId, taskTitle }: FactoryPrompt, title: string) {
  const isAboutTask = (one: Conversation) =>
    one.project_id?.toLowerCase() === projectId &&
    !one.is_closed &&
    (one.title === title || Boolean(one.title?.includes(taskTitle)))
  const found = conversations.conversations.value.find(isAboutTask)
  return found && { conversationId: found.id, projectId: found.project_id, subprojectId: found.subproject_id }
}

/** What is open in the chat, unless nothing has been said there yet, it is closed, or a customer's or another topic's. */
function openConversation({ conversations, projects }: Neighbours, { projectId }: FactoryPrompt): Target | null {
  const { activeConversationIsClosed, isStatelessOrCatalogConv, messages } = conversations
  const id = conversations.activeConversationId.value
  const hasBegun = messages.value.length > 0 || conversations.conversations.value.some((one) => one.id === id)
  const isElsewhere = projects.selectedProject.value?.id.toLowerCase() !== projectId
  if (!id || isElsewhere || !hasBegun || activeConversationIsClosed.value) return null
  return isStatelessOrCatalogConv(id) ? null : { conversationId: id }
}
