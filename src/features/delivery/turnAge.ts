import { newestStreamingAnswer } from '@/wire/cards'
import type { ServerTask } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { Outbox } from './outbox'

const STARTUP_GRACE_MS = 7000
/** A turn may have finished this much before the clock says that its successor began. */
const FINISH_TOLERANCE_MS = 800

/** How young the present turn of a conversation is: what the server said earlier may be about the one before it. */
export function createTurnAge(workspace: Pick<Workspace, 'server' | 'conversations' | 'composer'>, outbox: Outbox) {
  const lastPromptSentAtByConv = new Map<string, number>()

  function isInPromptStartupGraceWindow(conversationId?: string | null, windowMs = STARTUP_GRACE_MS): boolean {
    if (workspace.composer.isSending.value) return true
    if (!conversationId) return false
    const sentAt = lastPromptSentAtByConv.get(conversationId)
    return outbox.of(conversationId).length > 0 || (sentAt !== undefined && Date.now() - sentAt < windowMs)
  }

  function isFinishedEventStaleForCurrentTurn(conversationId: string, finished?: ServerTask | null): boolean {
    if (!finished) return false
    const { activeConversationId, messages } = workspace.conversations
    const isOpen = conversationId === activeConversationId.value
    const card = isOpen ? newestStreamingAnswer(messages.value, conversationId) : undefined
    const finishedAt = finished.finished_at ? workspace.server.deviceTime(finished.finished_at) : 0
    const begunAt = Math.max(lastPromptSentAtByConv.get(conversationId) ?? 0, card?._createdAtMs ?? 0)
    if (finishedAt > 0 && begunAt > 0 && finishedAt < begunAt - FINISH_TOLERANCE_MS) return true
    const itemId = finished.queue_item_id || finished.item_id
    return Boolean(card?.queueId && itemId && card.queueId !== itemId)
  }

  return {
    notePromptSent: (conversationId: string) => void lastPromptSentAtByConv.set(conversationId, Date.now()),
    forgetPromptSentAt: (conversationId: string) => void lastPromptSentAtByConv.delete(conversationId),
    isInPromptStartupGraceWindow,
    isFinishedEventStaleForCurrentTurn,
  }
}
