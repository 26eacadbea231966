import type { PromptOutcome } from '@/features/composer/contract'
import type { TaskCardMeta } from '@/text/prompts/taskCard'
import { taskPlace } from '@/text/factory/taskPlace'
import type { Workspace } from '@/workspace'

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

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'projects' | 'toast'>

/** Brings a task's prompt into the task's conversation, else into the one that stands open in the project. */
export async function handToChat(workspace: Neighbours, prompt: FactoryPrompt): Promise<PromptOutcome> {
  const { composer, projects, toast } = workspace
  const { text, taskCard, isInBackground, agentName, taskTitle } = prompt
  const shown = { listed: projects.projectsList.value, selected: projects.selectedProject.value }
  const place = taskPlace(shown, prompt.projectId, { title: `${agentName}: ${taskTitle}`, about: taskTitle })
  const wanted = { ...place, openId: openIn(workspace, place.projectId) }
  const sent = { text, taskCard, isInBackground, goal: { of: 'factory', wanted } } as const
  const outcome = await composer.sendPrompt(sent)
  if (outcome.outcome === 'refused') {
    composer.returnToWriter({ ...sent, conversationId: outcome.conversationId })
    const refusal = outcome.detail || 'Görev istemi gönderilemedi; metni yazı alanında duruyor.'
    toast.showGuideToast(refusal, 'İstem Gönderilmedi', '⚠️')
  }
  return outcome
}

function openIn({ conversations, projects }: Neighbours, projectId: string) {
  if (projects.selectedProject.value?.id === projectId) return conversations.activeConversationId.value
  return projects.projectsList.value.find(({ id }) => id === projectId)?.active_conversation_id
}
