import { computed, ref, toRaw } from 'vue'
import { localStore } from '@/platform/storage'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { ReadState } from './contract'
import type { OpenConversation } from './opening/openConversation'

/** An answer may be written down a moment before it is seen to arrive. */
const ANSWER_TOLERANCE_MS = 2000
/** So long a reading holds where the server tells no time of the last answer. */
const READING_HOLDS_MS = 30_000
const REPORT_EVERY_MS = 1200
const CLEARING_REPORT_EVERY_MS = 2500

/** Which conversations hold answers that the user has not seen, on whichever device. */
export function createReadState(
  workspace: Pick<Workspace, 'server' | 'conversations' | 'reading' | 'running'>,
  view: OpenConversation,
): ReadState & { reconcile(listed: Conversation[]): void } {
  const unreadConversations = ref(storedCounts())
  const readAt: Record<string, number> = storedRecord('tovin_read_ts')
  const reportedAt: Record<string, number> = {}
  const clearedAt: Record<string, number> = {}

  const persistUnreadConvs = () => localStore.writeJson('tovin_unread_convs', unreadConversations.value)
  const isInSight = (id: string) => workspace.reading.isUserActivelyViewingConv(id)

  function isConvAlreadyReadLocally(conversation: Conversation) {
    if (!conversation?.id) return false
    const { last_prompt_at = 0, last_response_at = 0 } = conversation
    const hasReplied = last_prompt_at > last_response_at
    if (isInSight(conversation.id) && (hasReplied || !workspace.running.isConvRunning(conversation))) return true
    const read = readAt[conversation.id]
    if (!read) return false
    if (!last_response_at) return Date.now() - read < READING_HOLDS_MS
    // However quick an answer is, nobody has read it before its prompt was asked.
    const { deviceTime } = workspace.server
    return read >= Math.max(deviceTime(last_response_at) - ANSWER_TOLERANCE_MS, deviceTime(last_prompt_at))
  }

  function getConvUnreadCount(conversation: Conversation) {
    if (!conversation?.id) return 0
    const { id, unread_count = 0, has_unread_response } = conversation
    const count = Math.max(unread_count, unreadConversations.value[id] ?? 0, has_unread_response ? 1 : 0)
    // Most have no mark, and of thousands it is asked often.
    return count && !isConvAlreadyReadLocally(conversation) ? count : 0
  }

  const isConvUnread = (conversation: Conversation) => getConvUnreadCount(conversation) > 0

  const unreadConversationsCount = computed(
    () => workspace.conversations.conversations.value.filter(isConvUnread).length,
  )

  /** Forgets the marks on both sides; answers whether there were any. */
  function clearConversationUnread(id: string): boolean {
    const listed = workspace.conversations.conversations.value.find((one) => one.id === id)
    const wasUnread = id in unreadConversations.value || Boolean(listed?.has_unread_response || listed?.unread_count)
    delete unreadConversations.value[id]
    persistUnreadConvs()
    if (wasUnread) workspace.conversations.updateConversation(id, { has_unread_response: false, unread_count: 0 })
    return wasUnread
  }

  /** A chat in which nothing was said has nothing to be read, and the server may not know it. */
  const isEmptyChat = (id: string) => id === view.cells.loadedConversationId.value && !view.cells.messages.value.length

  /** What sub-tasks answer is read where they were asked. */
  const readWith = (id: string) =>
    id === view.cells.loadedConversationId.value
      ? toRaw(view.cells.messages.value).flatMap(({ parallelConvId: beside = id }) =>
          beside !== id && beside in unreadConversations.value ? beside : [],
        )
      : []

  function markConversationRead(id: string | null, forceServer = false, clearScrollUnseen = false) {
    if (!id) return
    const now = Date.now()
    const isDue = (last: number | undefined, interval: number) => now - (last ?? 0) >= interval
    readAt[id] = now
    localStore.writeJson('tovin_read_ts', readAt)
    const wasUnread = clearConversationUnread(id)
    for (const subTask of new Set(readWith(id))) markConversationRead(subTask, true)
    workspace.conversations.updateConversation(id, { last_read_at: workspace.server.now() / 1000 })
    const mustReport =
      forceServer ||
      wasUnread ||
      (clearScrollUnseen && isDue(clearedAt[id], CLEARING_REPORT_EVERY_MS)) ||
      isDue(reportedAt[id], REPORT_EVERY_MS)
    if (!mustReport || (isEmptyChat(id) && !wasUnread)) return
    reportedAt[id] = now
    if (clearScrollUnseen) clearedAt[id] = now
    const path = `/api/conversations/${encodeURIComponent(id)}/read${clearScrollUnseen ? '?clear_unseen=true' : ''}`
    void workspace.server.post(path, undefined, { keepalive: true })
  }

  function markConversationUnread(id: string, count = 1) {
    const unread = Math.max(count, (unreadConversations.value[id] ?? 0) + 1)
    unreadConversations.value[id] = unread
    persistUnreadConvs()
    workspace.conversations.updateConversation(id, { has_unread_response: true, unread_count: unread })
  }

  /** Joins the marks of a fresh list with those of this device. */
  function reconcile(listed: Conversation[]) {
    for (const conversation of listed) {
      const { id, has_unread_response, unread_count } = conversation
      const isMarked = Boolean(has_unread_response || unread_count)
      if (isBeingRead(conversation) || isConvAlreadyReadLocally(conversation)) {
        if (isMarked || id in unreadConversations.value) markConversationRead(id, true)
      } else if (isMarked) unreadConversations.value[id] = Math.max(1, unread_count ?? 0)
      else delete unreadConversations.value[id]
    }
    persistUnreadConvs()
  }

  const isBeingRead = (conversation: Conversation) =>
    isInSight(conversation.id) && !workspace.running.isConvRunning(conversation)

  return {
    unreadConversations,
    persistUnreadConvs,
    isConvAlreadyReadLocally,
    isConvUnread,
    getConvUnreadCount,
    unreadConversationsCount,
    markConversationRead,
    markConversationUnread,
    clearConversationUnread,
    reconcile,
  }
}

function storedCounts(): Record<string, number> {
  const counts = Object.entries(storedRecord('tovin_unread_convs'))
  return Object.fromEntries(counts.map(([id, count]) => [id, Number(count)]).filter(([, count]) => count))
}

const storedRecord = (key: string): Record<string, number> => {
  const stored = localStore.readJson(key)
  return stored && typeof stored === 'object' && !Array.isArray(stored) ? (stored as Record<string, number>) : {}
}
