import type { ScrollState } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { CardPlace, ChatView } from '../scrolling/chatView'
import { findMessage, messageOf } from '../prompts/findMessage'
import { createPasses } from '../scrolling/passes'
import type { PromptLock } from '../promptLock/promptLock'
import type { PromptPlace } from '../prompts/promptPlace'
import type { SavedPositions } from './savedPositions'
import { END, END_RATIO, OWN_MOVE, PASSES, RESTORING, SAME_PLACE_PX } from '../scrolling/thresholds'
import type { WhoScrolls } from '../scrolling/whoScrolls'

export type Restoring = ReturnType<typeof createRestoring>

interface Parts {
  view: ChatView
  who: WhoScrolls
  positions: SavedPositions
  lock: PromptLock
  place: PromptPlace
  turned: { isTurning: boolean }
}

/** Brings the chat to where its reader left it, on this device or on another one. */
export function createRestoring(
  workspace: Pick<Workspace, 'access' | 'conversations' | 'transcript'>,
  { view, who, positions, lock, place, turned }: Parts,
) {
  const passes = createPasses()
  const openId = () => workspace.conversations.activeConversationId.value
  const messageIn = (state: ScrollState) => findMessage(workspace.conversations.messages.value, messageOf(state))
  const cardIn = (state: ScrollState) => view.cardOf(messageIn(state)?.id ?? state.last_message_id)

  function applySmartScroll(state: ScrollState | null, showBookmarkOnRestore = false) {
    if (state) view.whenDrawn(() => apply(state, showBookmarkOnRestore))
  }

  function apply(given: ScrollState, showBookmark: boolean) {
    const id = given.conv_id || openId()
    if (!id) return
    if (!lock.isLocked(id)) lock.setSpacer(id, 0)
    const isAtEnd = endsAtEnd(given)
    const state = {
      ...given,
      conv_id: id,
      is_near_bottom: isAtEnd || Boolean(given.is_near_bottom),
      last_message_id: messageIn(given)?.id ?? given.last_message_id ?? null,
    }
    positions.remember(state)
    const unread = showBookmark && !isAtEnd && lock.findFirstOngoingUserPrompt(id)
    if (unread) lock.setBookmark(id, unread.id)
    if (state.last_message_id) workspace.transcript.revealMessage(state.last_message_id)
    who.beginReadingHere()
    who.markRestoringConversationScroll(RESTORING.restore)
    passes.begin(() => id === openId() && restore(state, isAtEnd), PASSES.restore)
  }

  function restore(state: ScrollState, isAtEnd: boolean) {
    who.markProgrammaticScroll(OWN_MOVE.restore)
    if (isAtEnd) {
      view.setAway(false)
      view.moveToEnd()
      return place.syncPromptNavToLatest()
    }
    const card = cardIn(state)
    const top = card ? exactTop(state, offsetOf(card, insideOf(state, card))) : topOf(state, 0)
    if (top !== null) view.moveTo(top)
    view.setAway(!card || !view.isChatNearBottom(END.saved))
    place.updatePromptNavOnScroll()
  }

  /** One move without waiting for anything, when the chat has lost its place. */
  function realignToScrollAnchorImmediate(state: ScrollState | null) {
    if (!view.chatContainer.value || !state || state.conv_id !== openId()) return
    who.markProgrammaticScroll(OWN_MOVE.realign)
    const card = cardIn(state)
    if (card) {
      // Lines break elsewhere when the width has changed: a paragraph drawn anew leaves only the share of its card.
      const pixels = turned.isTurning ? view.lineIn(card) : state.msg_pixel_offset
      view.moveTo(offsetOf(card, pixels ?? byRatio(state, card)))
      return view.setAway(!view.isChatNearBottom())
    }
    const isAtEnd = Boolean(state.is_near_bottom) && mayEndAtEnd(state)
    view.setAway(!isAtEnd)
    const top = isAtEnd ? view.range() : topOf(state, 1)
    if (top !== null) view.moveTo(top)
  }

  /** A share of the card fits every width, but on this device an answer may have grown since. */
  function insideOf(state: ScrollState, card: CardPlace) {
    const hasGrown = state.had_ongoing_on_close && state.device_id === workspace.access.deviceId.value
    return (hasGrown ? state.msg_pixel_offset : undefined) ?? byRatio(state, card) ?? state.msg_pixel_offset
  }

  const offsetOf = (card: CardPlace, inside = 0) =>
    Math.max(0, Math.round(view.measures().scrollTop + card.top + inside))

  /** From the saved offset, if it is good for anything, else from how much of the chat lay above. */
  function topOf({ scroll_top, scroll_ratio }: ScrollState, least: number): number | null {
    if (typeof scroll_top === 'number' && scroll_top >= least) return scroll_top
    return typeof scroll_ratio === 'number' && view.range() > 0 ? Math.round(view.range() * scroll_ratio) : null
  }

  return { applySmartScroll, realignToScrollAnchorImmediate, clearApplySmartScrollTimers: passes.cancel }
}

/** What was going on when the reader left is read from where he was, not from its end. */
const mayEndAtEnd = ({ had_ongoing_on_close, lock_prompt_on_open }: ScrollState) =>
  !had_ongoing_on_close && !lock_prompt_on_open

export function endsAtEnd(state: ScrollState): boolean {
  const { is_near_bottom, user_scrolled_up, scroll_ratio } = state
  const wasAtEnd = is_near_bottom || (user_scrolled_up === false && (scroll_ratio ?? 0) >= END_RATIO)
  return Boolean(wasAtEnd) && mayEndAtEnd(state)
}

const byRatio = ({ msg_offset_ratio }: ScrollState, { height }: CardPlace) =>
  typeof msg_offset_ratio === 'number' ? height * msg_offset_ratio : undefined

/** On the same device the saved offset is exact; elsewhere it lies somewhere else altogether. */
const exactTop = ({ scroll_top }: ScrollState, computed: number) =>
  typeof scroll_top === 'number' && Math.abs(scroll_top - computed) <= SAME_PLACE_PX ? scroll_top : computed
