import type { ChatMessage } from '@/wire/conversations'
import type { TurnReference } from '@/wire/events'

/** The card that a turn writes into: the one that answers the named prompt, else the newest that still streams. */
export function answerCardOf(messages: ChatMessage[], turn: TurnReference): ChatMessage | undefined {
  const itemId = turn.queue_item_id || turn.item_id
  const answers = messages.filter((message) => message.sender === 'tovin')
  return (
    (itemId && answers.find((message) => message.queueId === itemId)) ||
    answers.findLast((message) => message.isStreaming)
  )
}
