import { nextTick } from 'vue'
import type { Workspace } from '@/workspace'
import type { CardPlace, ChatView } from '../scrolling/chatView'
import type { Reading } from '../contract'
import type { PromptLock } from '../promptLock/promptLock'
import type { PromptPlace } from './promptPlace'
import type { SavedPositions } from '../position/savedPositions'
import type { Saving } from '../position/saving'
import {
  CARD_COMES_MS,
  END,
  GLOW_MS,
  OWN_MOVE,
  REPEATED_STEP_MS,
  SHOWN_CARD_GAP_PX,
  STEP_SETTLES_MS,
  STEPPED_PROMPT_GAP_PX,
} from '../scrolling/thresholds'
import type { WhoScrolls } from '../scrolling/whoScrolls'

interface Parts {
  view: ChatView
  who: WhoScrolls
  positions: SavedPositions
  lock: PromptLock
  place: PromptPlace
  saving: Saving
  scrollSmoothly(element: HTMLElement, top: number): void
}

/** Goes through the chat from prompt to prompt, and to any card that somebody names. */
export function createPromptSteps(
  workspace: Pick<Workspace, 'composer' | 'conversations' | 'transcript'>,
  { view, who, positions, lock, place, saving, scrollSmoothly }: Parts,
) {
  const openId = () => workspace.conversations.activeConversationId.value
  let endGlow = () => {}

  function scrollToPromptByIndex(wanted: number) {
    if (!place.userPromptCount.value) return
    const index = place.limited(wanted)
    const { id } = place.userPromptsList.value[index]!
    place.activePromptNavIndex.value = index
    place.isCurrentPromptAboveTop.value = false
    Object.assign(place.lastStep, { index, at: Date.now(), top: NaN })
    workspace.composer.blurChatInput()
    who.touchLastDirectUserGestureTime()
    lock.releaseTopPromptLockOnUserScroll()
    workspace.transcript.revealMessage(id)
    view.setAway(true)
    void nextTick(() => stepTo(id) || setTimeout(stepTo, CARD_COMES_MS, id))
  }

  /** Answers whether the card is there. */
  function stepTo(id: string): boolean {
    const card = view.cardOf(id)
    const conversation = openId()
    if (!card || !conversation) return false
    place.lastStep.top = leadTo(id, card, STEPPED_PROMPT_GAP_PX, OWN_MOVE.step)
    setTimeout(() => {
      if (conversation !== openId()) return
      saving.saveSmartScroll(true, false, conversation)
      place.updatePromptNavOnScroll()
    }, STEP_SETTLES_MS)
    return true
  }

  /** The reader is with that card from now on: also if he turns the device on the way, or sees it further down. */
  function leadTo(id: string, card: CardPlace, gap: number, moveMs: number): number {
    const { scrollTop } = view.measures()
    const top = Math.min(view.range(), Math.max(0, Math.round(scrollTop + card.top - gap)))
    who.noteStep(top - scrollTop)
    who.markProgrammaticScroll(moveMs)
    scrollSmoothly(view.chatContainer.value!, top)
    view.setAway(view.range() - top > END.afterGesture)
    positions.remember({
      conv_id: openId()!,
      last_message_id: id,
      scroll_top: top,
      is_near_bottom: false,
      user_scrolled_up: true,
    })
    // He may have been reading further down in the same card.
    view.noteLine(undefined)
    glow(card.element)
    return top
  }

  function navigateToPrompt(direction: 'prev' | 'next') {
    const current = place.safePromptNavIndex.value
    scrollToPromptByIndex(direction === 'next' ? current + 1 : promptAbove(current))
  }

  /** The first press upwards goes to the beginning of the prompt that is being read, the next ones further up. */
  function promptAbove(current: number): number {
    const { index, at } = place.lastStep
    const isRepeated = index === current && Date.now() - at < REPEATED_STEP_MS
    const beginsAbove = place.beginsAbove(current) ?? place.isCurrentPromptAboveTop.value
    return beginsAbove && !isRepeated ? current : current - 1
  }

  const showCard: Reading['showCard'] = (id, shownAt = 'middle') => {
    const card = view.cardOf(id)
    if (!card) return false
    if (shownAt === 'as it stands') glow(card.element)
    else {
      // Of a card that is longer than the view, its beginning is shown.
      const middle = Math.max(SHOWN_CARD_GAP_PX, (view.measures().clientHeight - card.height) / 2)
      leadTo(id, card, shownAt === 'top' ? SHOWN_CARD_GAP_PX : middle, OWN_MOVE.jump)
    }
    return true
  }

  /** Tells which card was meant. */
  function glow(element: HTMLElement) {
    endGlow()
    void element.offsetWidth
    element.classList.add('msg-jump-highlight')
    const timer = setTimeout(() => endGlow(), GLOW_MS)
    endGlow = () => {
      clearTimeout(timer)
      element.classList.remove('msg-jump-highlight')
    }
  }

  return { scrollToPromptByIndex, navigateToPrompt, showCard }
}
