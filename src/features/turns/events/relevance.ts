import type { ChatMessage } from '@/wire/conversations'
import type { TurnReference } from '@/wire/events'

/** What the page shows and knows at the moment of an event. */
export interface OpenView {
  activeConversationId: string | null
  messages: readonly ChatMessage[]
  runningConversations: Readonly<Record<string, { parentConversationId?: string | null }>>
}

/** The event names the open conversation. */
export const isDirectConv = (event: TurnReference, { activeConversationId }: OpenView) =>
  Boolean(event.conversation_id) && event.conversation_id === activeConversationId

/** The event concerns a parallel sub-task or a queued prompt of the open conversation. */
export function isSubtaskMatch(event: TurnReference, view: OpenView): boolean {
  const { conversation_id, parent_conversation_id, queue_item_id } = event
  const { activeConversationId, messages, runningConversations } = view
  const isOpen = (id?: string | null) => Boolean(id) && id === activeConversationId
  if (isOpen(parent_conversation_id)) return true
  if (conversation_id && isOpen(runningConversations[conversation_id]?.parentConversationId)) return true
  if (!conversation_id && !queue_item_id) return false
  return messages.some(
    ({ id, queueId, parallelConvId }) =>
      (conversation_id && parallelConvId === conversation_id) ||
      (queue_item_id && (id === queue_item_id || queueId === queue_item_id)),
  )
}
