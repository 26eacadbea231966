import type { PromptOutcome } from '@/features/composer/contract'
import type { TaskCardMeta } from '@/text/prompts/taskCard'
import type { Workspace } from '@/workspace'
import type { TaskPlace } from '../../contract'

export interface FactoryPrompt extends Omit<TaskPlace, 'title'> {
  text: string
  agentName: string
  taskCard?: Partial<TaskCardMeta>
}

/** Brings a task's prompt into the chat, where the task has a conversation of its own. */
export async function handToChat(
  { composer, toast }: Pick<Workspace, 'composer' | 'toast'>,
  { text, agentName, taskCard, ...place }: FactoryPrompt,
): Promise<PromptOutcome> {
  const wanted: TaskPlace = { ...place, title: `${agentName}: ${place.taskTitle}` }
  const sent = { text, taskCard, goal: { of: 'factory', wanted } } as const
  const outcome = await composer.sendPrompt(sent)
  if (outcome.outcome === 'refused') {
    composer.takeBack(sent)
    toast.showGuideToast(outcome.detail || 'Görev istemi gönderilemedi; metni yazı alanında duruyor.')
  }
  return outcome
}
