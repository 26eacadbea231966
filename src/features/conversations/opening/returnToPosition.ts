import { localStore } from '@/platform/storage'
import { isAnswer } from '@/wire/cards'
import type { ChatMessage, ConversationDetail, ScrollState } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Load } from './loading'
import { effectiveState, hasUnseenAnswers, serverStateOf, unseenPromptHints } from './openingPosition'

type Neighbours = Pick<Workspace, 'conversations' | 'reading' | 'server' | 'snapshot' | 'transcript' | 'turns'>

/** The newer of what this page and this device remember. */
export function preloadedPosition({ reading }: Pick<Workspace, 'reading'>, id: string): ScrollState | null {
  const remembered = reading.getSavedScrollAnchorForActiveConv(id)
  const stored = localStore.readJson<ScrollState | number>(`tovin_scroll_${id}`)
  if (typeof stored === 'number')
    return remembered ?? { conv_id: id, scroll_top: Math.trunc(stored), is_near_bottom: false, timestamp: 0 }
  if (!stored || typeof stored !== 'object') return remembered
  return !remembered || (stored.timestamp ?? 0) >= (remembered.timestamp ?? 0) ? stored : remembered
}

/** What is still in memory can be read before the server has answered, and from the right line. */
export function returnAtOnce({ reading }: Pick<Workspace, 'reading'>, { id, position }: Load) {
  if (position) reading.applySmartScroll({ ...position, conv_id: id })
  else reading.scrollChatToBottom(true)
}

/**
 * Brings the reader of a loaded conversation to where reading goes on: exactly where a reload interrupted it, at the
 * first prompt whose answer was not seen, where it was left, or at the end.
 */
export function returnToPosition(workspace: Neighbours, load: Load, detail: ConversationDetail) {
  const { id, options } = load
  const { reading } = workspace
  const restore = consumeReloadRestore(workspace, load)
  const local = restore?.scrollState ?? load.position
  const state = withFoundMessage(workspace, effectiveState(serverStateOf(detail), local))
  const known = {
    detail,
    local,
    options,
    lockedPrompt: lockedPromptOf(workspace, id),
    isMarkedUnread: isMarkedUnread(workspace, id),
    answeredAt: answeredAt(workspace, detail),
  }
  if (workspace.turns.isGenerating.value) reading.autoScrollPausedByConv[id] = true

  if (restore && state) {
    reading.topLockSpacerHeightByConv[id] = 0
    reading.applySmartScroll({ ...state, conv_id: id, exact_refresh_restore: true }, false, restore.hadBookmark)
    return
  }
  const unseen = hasUnseenAnswers(known) && findUnseenPrompt(workspace, id, unseenPromptHints(known), state)
  if (unseen) {
    reading.alignPromptToTopAndLock(unseen.id, id, true, unseen.text, true)
    return
  }
  reading.topLockSpacerHeightByConv[id] = 0
  if (state) reading.applySmartScroll({ ...state, conv_id: id }, false, !state.is_near_bottom)
  else reading.scrollChatToBottom(true)
}

function consumeReloadRestore({ snapshot, transcript, conversations }: Neighbours, { id, options }: Load) {
  const pending = snapshot.pendingRefreshRestore.value
  const own = pending?.conv_id === id ? pending : null
  if (options.fromNotification || !(options.isRefreshRestore || own)) return null
  snapshot.clearPendingRefreshRestoreSnapshot()
  const limit = options.refreshVisibleLimit ?? own?.visible_message_limit ?? 0
  const useful = Math.min(limit, conversations.messages.value.length + 10)
  transcript.visibleMessageLimit.value = Math.max(transcript.visibleMessageLimit.value, useful)
  return {
    scrollState: options.refreshScrollState ?? own?.scroll_state ?? null,
    hadBookmark: options.refreshHadBookmark ?? own?.had_bookmark ?? false,
  }
}

function lockedPromptOf({ reading }: Neighbours, id: string) {
  const meta = reading.lockedPromptMetaByConv[id]
  const locked = reading.lockedTopPromptByConv[id]
  return meta || locked ? { id: meta?.msgId ?? locked, text: meta?.promptText } : null
}

function isMarkedUnread({ conversations }: Neighbours, id: string): boolean {
  const listed = conversations.conversations.value.find((one) => one.id === id)
  return Boolean(listed?.has_unread_response || listed?.unread_count || conversations.unreadConversations.value[id])
}

function answeredAt({ server, turns }: Neighbours, { messages }: ConversationDetail): number {
  const answer = messages.findLast(isAnswer)
  return turns.isGenerating.value ? NaN : server.deviceTime(Date.parse(answer?.finished_at_iso ?? '') / 1000)
}

const messageOf = ({ reading }: Neighbours, state: ScrollState) =>
  reading.resolveMessageInLoadedList(
    state.last_message_id,
    state.last_message_text_prefix,
    state.last_message_sender,
    state.last_message_index,
  )

/** The message may have got another id since the position was stored. */
function withFoundMessage(workspace: Neighbours, state: ScrollState | null): ScrollState | null {
  const message = state && messageOf(workspace, state)
  return message ? { ...state, last_message_id: message.id } : state
}

function findUnseenPrompt(
  workspace: Neighbours,
  id: string,
  hints: ReturnType<typeof unseenPromptHints>,
  state: ScrollState | null,
): ChatMessage | null {
  const { reading } = workspace
  const hinted = hints.id || hints.text ? reading.resolveMessageInLoadedList(hints.id, hints.text, 'user') : null
  const lastRead = state?.last_message_sender === 'user' ? messageOf(workspace, state) : null
  return hinted ?? reading.findFirstOngoingUserPrompt(id) ?? lastRead
}
