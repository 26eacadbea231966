import { isAnswer } from '@/wire/cards'
import type { ChatMessage, ConversationDetail, ScrollState } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Opened, Reading } from '../contract'
import type { Aligning } from '../promptLock/aligning'
import type { PromptLock } from '../promptLock/promptLock'
import { findMessage, messageOf, type MessageReference } from '../prompts/findMessage'
import type { Scrolling } from '../scrolling/scrolling'
import type { Restoring } from './restoring'
import {
  answeredSince,
  effectiveState,
  firstUnread,
  hasUnseenAnswers,
  readOnElsewhere,
  serverStateOf,
  unseenPromptHints,
} from './unseenAnswers'

type Neighbours = Pick<Workspace, 'conversations' | 'server' | 'snapshot' | 'transcript' | 'turns'>

interface Parts {
  lock: PromptLock
  restoring: Restoring
  aligning: Aligning
  scrolling: Scrolling
}

/** Brings the reader of a conversation that is being opened to where reading goes on. */
export function createReturning(
  workspace: Neighbours,
  { lock, restoring, aligning, scrolling }: Parts,
): Pick<Reading, 'returnAtOnce' | 'returnToPosition'> {
  const cards = () => workspace.conversations.messages.value

  function returnAtOnce({ id, position }: Opened) {
    if (position) restoring.applySmartScroll({ ...position, conv_id: id })
    else scrolling.scrollChatToBottom(true)
  }

  function returnToPosition(opened: Opened, detail: ConversationDetail) {
    const { id, options } = opened
    const restore = consumeReloadRestore(opened)
    const local = restore?.scrollState ?? opened.position
    const state = withFoundMessage(effectiveState(serverStateOf(detail), local))
    const known = {
      detail,
      local,
      options,
      lockedPrompt: lock.heldAtTop(id).prompt,
      isMarkedUnread: isMarkedUnread(id),
      answeredAt: answeredAt(detail),
    }
    if (workspace.turns.isGenerating.value) lock.pauseFollowing(id)

    if (restore && state) {
      lock.setSpacer(id, 0)
      const exactly = { ...state, conv_id: id, exact_refresh_restore: true }
      return restoring.applySmartScroll(exactly, restore.hadBookmark)
    }
    const missed = hasUnseenAnswers(known) && findUnseenPrompt(id, unseenPromptHints(known), state)
    const there = missed && readOnElsewhere(known, missed, cards())
    const unseen = there ? answeredSince(there, missed, cards()) : missed && firstUnread(known, missed, state, cards())
    if (unseen) return aligning.alignPromptToTopAndLock(unseen.id, id, true, unseen.text)
    lock.setSpacer(id, 0)
    if (there) goOnFrom(there, id)
    else if (state) restoring.applySmartScroll({ ...state, conv_id: id }, !state.is_near_bottom)
    else scrolling.scrollChatToBottom(true)
  }

  /** From the line that stood there: behind what was the end, answers may have come that the other device had not got yet. */
  function goOnFrom(there: ScrollState, id: string) {
    lock.unlock(id)
    lock.removeBookmark(id)
    if (workspace.turns.isGenerating.value) lock.pauseFollowing(id)
    const line = { ...withFoundMessage(there), conv_id: id, is_near_bottom: false, user_scrolled_up: true }
    restoring.applySmartScroll(line, !there.is_near_bottom)
  }

  function consumeReloadRestore({ id, options }: Opened) {
    const { snapshot, transcript } = workspace
    const pending = snapshot.pendingRefreshRestore.value
    const own = pending?.conv_id === id ? pending : null
    if (options.fromNotification || !(options.isRefreshRestore || own)) return null
    snapshot.clearPendingRefreshRestoreSnapshot()
    const limit = options.refreshVisibleLimit ?? own?.visible_message_limit ?? 0
    const useful = Math.min(limit, cards().length + 10)
    transcript.visibleMessageLimit.value = Math.max(transcript.visibleMessageLimit.value, useful)
    return {
      scrollState: options.refreshScrollState ?? own?.scroll_state ?? null,
      hadBookmark: options.refreshHadBookmark ?? own?.had_bookmark ?? false,
    }
  }

  function isMarkedUnread(id: string): boolean {
    const { conversations, unreadConversations } = workspace.conversations
    const listed = conversations.value.find((one) => one.id === id)
    return Boolean(listed?.has_unread_response || listed?.unread_count || unreadConversations.value[id])
  }

  function answeredAt({ messages }: ConversationDetail): number {
    const answer = messages?.findLast(isAnswer)
    const finishedAt = Date.parse(answer?.finished_at_iso ?? '') / 1000
    return workspace.turns.isGenerating.value ? NaN : workspace.server.deviceTime(finishedAt)
  }

  /** The message may have got another id since the position was stored. */
  function withFoundMessage(state: ScrollState | null): ScrollState | null {
    const message = state && findMessage(cards(), messageOf(state))
    return message ? { ...state, last_message_id: message.id } : state
  }

  function findUnseenPrompt(
    conversationId: string,
    hints: MessageReference[],
    state: ScrollState | null,
  ): ChatMessage | null {
    for (const hint of hints) {
      const hinted = findMessage(cards(), { ...hint, sender: 'user' })
      if (hinted) return hinted
    }
    const lastRead = state?.last_message_sender === 'user' ? findMessage(cards(), messageOf(state)) : null
    return lock.findFirstOngoingUserPrompt(conversationId) ?? lastRead
  }

  return { returnAtOnce, returnToPosition }
}
