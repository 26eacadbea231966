import type { Workspace } from '@/workspace'
import type { Prompt, PromptOutcome } from '../contract'
import type { Drafts } from './drafts'

/** The prompt is safe on the device before its conversation is looked for: that may take long, and outlive the page. */
export async function sendToGoal(
  workspace: Pick<Workspace, 'composer' | 'crm' | 'factory'>,
  drafts: Drafts,
  { goal, ...prompt }: Prompt & Required<Pick<Prompt, 'goal'>>,
): Promise<PromptOutcome> {
  const { text, attachments = [], replyTo = null, taskCard, ignoresOtherConversations } = prompt
  const rest = { taskCard, ignoresOtherConversations }
  const known = prompt.id ? { ...drafts.begin(), id: prompt.id } : drafts.begin()
  const { id } = drafts.save({ ...known, text, attachments, reply: replyTo, goal: { ...goal, rest } })
  const place = await workspace[goal.of].conversationFor(goal.wanted as never)
  const outcome = await workspace.composer.sendPrompt({ ...prompt, ...place, id })
  if (outcome.outcome === 'refused') drafts.forget(id)
  return outcome
}
