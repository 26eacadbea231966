import { isAnswer, promptBefore } from '@/wire/cards'
import type { ChatMessage, ConversationDetail, ScrollState } from '@/wire/conversations'
import type { LoadConversationOptions } from '@/features/conversations/contract'
import type { LockedPrompt } from '../contract'
import { findMessage, messageOf, type MessageReference, prefixOf } from '../prompts/findMessage'

/** What this device knows of a conversation's reading position, before and after the server's answer. */
export interface PositionKnown {
  detail: Pick<ConversationDetail, 'scroll_state' | 'had_unread_before_open' | 'unread_count' | 'active_task'>
  local: ScrollState | null
  lockedPrompt: LockedPrompt | null
  isMarkedUnread: boolean
  /** When the newest answer was done, on this device's clock; no number while one is being written. */
  answeredAt: number
  options: LoadConversationOptions
}

export const serverStateOf = ({ scroll_state }: PositionKnown['detail']): ScrollState | null =>
  scroll_state && Object.keys(scroll_state).length ? (scroll_state as ScrollState) : null

/** This device's own position wins over that of another one. */
export function effectiveState(server: ScrollState | null, local: ScrollState | null): ScrollState | null {
  if (local && (local.last_message_id || typeof local.scroll_top === 'number')) return { ...server, ...local }
  return server ? { ...server } : local && { ...local }
}

/** What another device has marked as unseen may have been read here, where its answers were shown. */
function marksOfOthers({ detail, local, answeredAt }: PositionKnown): ScrollState | null {
  const wasShownHere = (local?.timestamp ?? 0) > answeredAt
  return wasShownHere ? null : serverStateOf(detail)
}

const marksUnseen = (state: ScrollState | null) =>
  Boolean(state?.has_unseen_responses || state?.has_unseen || state?.lock_prompt_on_open)

export function hasUnseenAnswers(known: PositionKnown): boolean {
  const { detail, local, lockedPrompt, isMarkedUnread, options } = known
  const server = marksOfOthers(known)
  return Boolean(
    options.fromNotification ||
    detail.had_unread_before_open ||
    marksUnseen(server) ||
    local?.lock_prompt_on_open ||
    local?.has_unseen_responses ||
    lockedPrompt ||
    isMarkedUnread,
  )
}

/** By what the first prompt is found whose answer was not seen: a notice that was tapped says it best. */
export function unseenPromptHints(known: PositionKnown): MessageReference[] {
  const { detail, local, lockedPrompt, options } = known
  const server = marksOfOthers(known)
  const texts = [
    lockedPrompt?.text,
    server?.first_unseen_prompt_text,
    server?.last_answered_prompt_text,
    server?.ongoing_prompt_text,
    local?.first_unseen_prompt_text,
    local?.first_ongoing_prompt_text,
    server?.first_ongoing_prompt_text,
    detail.active_task?.prompt,
  ]
  const ids = [lockedPrompt?.id, local?.first_ongoing_msg_id, server?.first_ongoing_msg_id]
  return [
    { id: options.notificationMessageId, textPrefix: options.notificationPromptPrefix },
    { id: ids.find(Boolean), textPrefix: texts.find((text) => prefixOf(text)) },
  ]
}

/**
 * Where he has gone on reading on another device, if that is further than the answer that was left unseen on this one.
 * Where one was left so, what this device itself has told counts, too: from another tab, or before that answer had ended.
 */
export function readOnElsewhere(
  { detail, local, lockedPrompt, options }: PositionKnown,
  missed: ChatMessage,
  cards: readonly ChatMessage[],
): ScrollState | null {
  const there = serverStateOf(detail)
  const reached = there && findMessage(cards, messageOf(there))
  const isOwn = there?.device_id && there.device_id === local?.device_id
  const hasReadOn = reached && !marksUnseen(there) && cards.indexOf(reached) > cards.indexOf(missed)
  const wasLeftUnseen = lockedPrompt || marksUnseen(local)
  return hasReadOn && (wasLeftUnseen || !isOwn) && !options.fromNotification ? there : null
}

/** The first prompt that was answered after he had read to the end there. Else he finds the new answers by reading on. */
export function answeredSince(
  { is_near_bottom, timestamp = 0 }: ScrollState,
  missed: ChatMessage,
  cards: readonly ChatMessage[],
): ChatMessage | undefined {
  const isNew = (card: ChatMessage) => isAnswer(card) && !(Date.parse(card.finished_at_iso ?? '') <= timestamp)
  return is_near_bottom ? promptBefore(cards, cards.slice(cards.indexOf(missed)).find(isNew)) : undefined
}

/**
 * The first of several answers that nobody has seen: only the last one may be known as missed. The server counts them, but
 * whatever it counts, none of them stands before the line where he stopped reading.
 */
export function firstUnread(
  { detail: { unread_count }, options }: PositionKnown,
  missed: ChatMessage,
  left: ScrollState | null,
  cards: readonly ChatMessage[],
): ChatMessage {
  if (!unread_count || options.fromNotification) return missed
  const line = left && findMessage(cards, messageOf(left))
  const later = line ? cards.slice(cards.indexOf(line) + 1) : cards
  const answers = later.filter((card) => isAnswer(card) && !card.isStreaming && !card.parallelConvId)
  const unread = promptBefore(cards, answers.slice(-unread_count)[0])
  return unread && cards.indexOf(unread) < cards.indexOf(missed) ? unread : missed
}
