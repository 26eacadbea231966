import { normalizePromptMatch } from '@/text/prompts/matching'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { RunningConversation } from '@/features/running/contract'
import { belongsToSubTask, isSentPrompt, isStreamingAnswer, newestStreamingAnswer, promptBefore } from '@/wire/cards'

/** What is under way when a prompt comes along. */
export interface Traffic {
  /** The turn of the prompt's conversation, as far as the server told of one. */
  running: RunningConversation | undefined
  /** The prompt's conversation is on screen and an answer streams there. */
  isAnswering: boolean
  /** Earlier prompts of that conversation wait. */
  hasQueue: boolean
  /** Something runs or waits in any conversation. */
  isAnythingUnderWay: boolean
}

/** The server works on it now; a turn that waits for the tunnel does not count. */
export const isWorkedOn = ({ running, isAnswering }: Traffic) =>
  isAnswering || (running !== undefined && !running.isStarting && running.tunnelState !== 'waiting')

export function mustWait(traffic: Traffic, queueMode: string, ignoresOtherConversations = false): boolean {
  if (ignoresOtherConversations) return isWorkedOn({ ...traffic, isAnswering: false })
  if (queueMode === 'sequential') return traffic.isAnythingUnderWay || traffic.hasQueue
  return isWorkedOn(traffic) || traffic.hasQueue
}

/**
 * The conversation whose running turn the reply quotes, by its prompt or by its answer: a sub-task that is answered in
 * the same view has one of its own.
 */
export function quotedTurn(
  reply: ReplyTo | null | undefined,
  conversationId: string | null,
  traffic: Traffic,
  cards: readonly ChatMessage[],
): string | null {
  if (!reply?.id || !conversationId) return null
  const origin = reply.origin_conv_id || reply.conv_id
  if (origin && origin !== conversationId) return null

  const isMeant = (answer: ChatMessage | undefined, prompt = promptBefore(cards, answer)) =>
    [
      answer?.id,
      answer?.queueId,
      prompt?.id,
      prompt?.queueId,
      prompt?.db_task_id && `task_${prompt.db_task_id}_user`,
    ].includes(reply.id)
  const isBeside = (card: ChatMessage) => isStreamingAnswer(card) && belongsToSubTask(card, conversationId)
  const subTask = cards.find((card) => isBeside(card) && isMeant(card))?.parallelConvId
  if (subTask) return subTask

  if (!isWorkedOn(traffic)) return null
  const answer = newestStreamingAnswer(cards, conversationId)
  const isOwn = answer ? isMeant(answer) : isMeant(answer, cards.findLast(isSentPrompt))
  return isOwn || beginsWith(traffic.running?.prompt, reply.text_prefix) ? conversationId : null
}

function beginsWith(prompt: string | undefined, prefix: string | undefined): boolean {
  const [whole, part] = [normalizePromptMatch(prompt), normalizePromptMatch(prefix)]
  return whole !== '' && part !== '' && whole.includes(part)
}
