import type { Workspace } from '@/workspace'
import type { Prompt, PromptOutcome } from '../contract'
import type { Drafts } from './drafts'

const A_WHILE_MS = 3000

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'crm' | 'factory' | 'reading' | 'running' | 'toast'>

/** The conversation may be found long after its prompt was pressed, also by a page that goes on with it. */
export async function sendToGoal(
  workspace: Neighbours,
  drafts: Drafts,
  { goal, id, ...prompt }: Prompt & Required<Pick<Prompt, 'goal' | 'id'>>,
  isGoingOn: boolean,
): Promise<PromptOutcome> {
  const { composer, conversations, reading, running, toast } = workspace
  if (!prompt.isInBackground && !isGoingOn) reading.beginReadingHere()
  const patience = setTimeout(() => toast.showGuideToast(waitingNotice, 'İstem Yolda', '📨'), A_WHILE_MS)
  const mayTakeAlong = prompt.isInBackground ? () => false : conversations.mayTakeAlong()
  const place = await workspace[goal.of].conversationFor(goal.wanted as never, mayTakeAlong)
  clearTimeout(patience)
  // Where nothing runs there is nothing to wait for or to join.
  const how = running.runsIn(place.conversationId) ? prompt.how : 'send'
  const outcome = await composer.sendPrompt({ ...prompt, ...place, id, how })
  if (outcome.outcome === 'refused') drafts.markSent(id)

  // Who wanted it in the background from the start knows where it is.
  const isExpected = prompt.isInBackground && !isGoingOn
  const isSeen = outcome.conversationId === conversations.activeConversationId.value
  if (outcome.outcome !== 'refused' && place.isInBackground && !isExpected && !isSeen)
    toast.showGuideToast(`İsteminiz "${place.title}" sohbetine gitti.`, 'İstem Gönderildi', '📨')
  return outcome
}

const waitingNotice = 'Sohbeti aranıyor. İsteminiz bu cihazda güvende ve sohbeti bulununca kendiliğinden gider.'
