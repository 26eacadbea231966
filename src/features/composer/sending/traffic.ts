import { normalizePromptMatch } from '@/text/prompts/matching'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { RunningConversation } from '@/features/running/contract'
import { isSentPrompt, isStreamingAnswer } from '@/wire/cards'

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

/** The reply quotes the prompt or the answer of the turn that runs now. */
export function quotesRunningTurn(
  reply: ReplyTo | null | undefined,
  conversationId: string | null,
  traffic: Traffic,
  cards: readonly ChatMessage[],
): boolean {
  if (!reply?.id || !conversationId) return false
  const origin = reply.origin_conv_id || reply.conv_id
  if ((origin && origin !== conversationId) || !isWorkedOn(traffic)) return false

  const answer = cards.findLast(isStreamingAnswer)
  const prompt = cards.findLast(isSentPrompt)
  const names = [
    answer?.id,
    answer?.queueId,
    prompt?.id,
    prompt?.queueId,
    prompt?.db_task_id && `task_${prompt.db_task_id}_user`,
  ]
  return names.includes(reply.id) || beginsWith(traffic.running?.prompt, reply.text_prefix)
}

function beginsWith(prompt: string | undefined, prefix: string | undefined): boolean {
  const [whole, part] = [normalizePromptMatch(prompt), normalizePromptMatch(prefix)]
  return whole !== '' && part !== '' && whole.includes(part)
}
