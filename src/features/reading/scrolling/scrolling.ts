import { nextTick } from 'vue'
import type { Workspace } from '@/workspace'
import type { Aligning } from '../promptLock/aligning'
import type { AnswerRoom } from '../promptLock/answerRoom'
import type { ChatView } from './chatView'
import type { PromptLock } from '../promptLock/promptLock'
import { findMessage } from '../prompts/findMessage'
import type { PromptPlace } from '../prompts/promptPlace'
import type { Restoring } from '../position/restoring'
import type { SavedPositions } from '../position/savedPositions'
import type { Saving } from '../position/saving'
import { END, OWN_MOVE, PASSED_CARD_PX, RESET, STREAMING_LOOK_MS, WAY_DOWN_SETTLES_MS } from './thresholds'
import type { Turning } from '../position/turning'
import type { WhoScrolls } from './whoScrolls'

export type Scrolling = ReturnType<typeof createScrolling>

interface Parts {
  view: ChatView
  room: AnswerRoom
  who: WhoScrolls
  positions: SavedPositions
  lock: PromptLock
  place: PromptPlace
  saving: Saving
  restoring: Restoring
  aligning: Aligning
  turning: Turning
  turned: { isTurning: boolean }
  scrollSmoothly(element: HTMLElement, top: number): void
}

/** What follows when the chat has moved, and the ways to its end. New text alone never moves it. */
export function createScrolling(workspace: Pick<Workspace, 'conversations' | 'screens' | 'turns'>, parts: Parts) {
  const { view, room, who, positions, lock, place, saving, restoring, aligning, turning, turned } = parts
  const openId = () => workspace.conversations.activeConversationId.value
  let lookedAt = 0
  let lateLook: ReturnType<typeof setTimeout> | undefined

  function onChatScroll() {
    const distance = view.distanceSinceLast()
    if (!view.chatContainer.value || who.getIsRestoringConversationScroll()) return
    // Out of sight it only moves by itself.
    if (!workspace.screens.isChatInSight()) {
      if (!who.isProgrammaticScroll()) restoring.realignToScrollAnchorImmediate(lostPosition())
      return
    }
    if (turned.isTurning || turning.hasTurned()) {
      // Its own moves are heard here, too.
      if (!turned.isTurning || !view.isWhereItWasPut()) turning.handleViewportOrientationReflow()
      return
    }
    const id = openId()
    if (who.isProgrammaticScroll()) return followOwnMove(id)
    if (id && lock.heldAtTop(id).isPaused) lock.releaseTopPromptLockOnUserScroll(id)
    const lost = lostPosition()
    if (lost) return restoring.realignToScrollAnchorImmediate(lost)
    followReader(id, distance)
  }

  function followOwnMove(id: string | null) {
    if (id && lock.heldAtTop(id).isPaused) {
      view.chatUserScrolledUp.value = true
      showWayDown()
      return
    }
    const isAtEnd = view.isChatNearBottom(END.afterScroll)
    view.setAway(!isAtEnd)
    place.schedulePromptNavUpdateOnScroll()
  }

  /** Some web views jump to the top when the layout changes. Nobody has touched the chat then. */
  function lostPosition() {
    const isLeftAlone =
      Date.now() - who.getLastDirectUserGestureTime() > RESET.afterGesture &&
      Date.now() - who.getLastLocalUserScrollTime() > RESET.afterScroll
    if (!isLeftAlone || view.measures().scrollTop > RESET.top) return null
    const state = positions.getSavedScrollAnchorForActiveConv()
    return state && ((state.scroll_top ?? 0) > RESET.from || state.is_near_bottom) ? state : null
  }

  function followReader(id: string | null, distance: number) {
    const isAtEnd = view.isChatNearBottom(END.afterScroll)
    view.setAway(!isAtEnd)
    who.noteUserScroll(distance)
    if (isAtEnd) who.beginReadingHere()
    if (id && (isAtEnd || isCardPassed(lock.heldAtTop(id).bookmark?.msgId))) {
      if (isAtEnd) lock.markSeen(id)
      else lock.passBookmark(id)
      saving.saveSmartScroll(false, true, id)
      if (isAtEnd) place.syncPromptNavToLatest()
      return
    }
    place.schedulePromptNavUpdateOnScroll()
    saving.scheduleSmartScrollSave(id)
  }

  function isCardPassed(messageId: string | undefined): boolean {
    const card = view.cardOf(messageId)
    return card !== null && card.bottom < -PASSED_CARD_PX
  }

  function isCardAhead(messageId: string): boolean {
    const card = view.cardOf(messageId)
    return card !== null && card.bottom > view.measures().clientHeight
  }

  function keepLinesWhile<Result>(change: () => Result): Result {
    const { messages } = workspace.conversations
    const read = saving.cardAtEdge()?.message
    const index = read && messages.value.indexOf(read)
    // The thoughts above an answer's words are folded when it ends.
    const part = document.getElementById(`msg-text-${read?.id}`) ? 'msg-text' : 'msg'
    const topOf = (id?: string) => document.getElementById(`${part}-${id}`)?.getBoundingClientRect().top
    const before = topOf(read?.id)
    const result = change()
    void nextTick(() => {
      // Others may begin with the same words: the transcript gives it another id at most, and no other place.
      const now = read && topOf(findMessage(messages.value, { ...read, index })?.id)
      if (before === undefined || now === undefined) return
      who.markProgrammaticScroll()
      view.moveTo(view.measures().scrollTop + now - before)
      showWayDown()
      // Also in the middle of a turn: what was noted there is of the card before.
      if (!turning.hasTurned()) saving.followGrowth()
    })
    return result
  }

  function keepLinesInPlace() {
    const upperEdge = () => view.chatContainer.value?.getBoundingClientRect().top ?? 0
    const edge = upperEdge()
    void nextTick(() => {
      if (upperEdge() === edge || who.getIsRestoringConversationScroll()) return
      who.markProgrammaticScroll()
      view.moveTo(view.measures().scrollTop + upperEdge() - edge)
    })
  }

  function keepEndInSight(taken: number) {
    const covered = view.distanceToBottom()
    if (taken <= 0 || covered <= 0 || covered - taken > END.atRest) return
    who.markProgrammaticScroll()
    view.moveTo(view.measures().scrollTop + covered)
  }

  function keepPlaceWhileKeyboardComes(looksMs: readonly number[]) {
    const chat = view.chatContainer.value
    const top = chat?.scrollTop ?? 0
    if (!view.isChatNearBottom()) view.showScrollBottomBtn.value = true
    for (const delay of looksMs)
      setTimeout(() => {
        if (!chat || Math.abs(chat.scrollTop - top) <= 2) return
        // Another conversation may be on its way to its own place, or the chat was led to a prompt just sent.
        if (who.getIsRestoringConversationScroll() || view.isWhereItWasPut()) return
        who.markProgrammaticScroll()
        chat.scrollTop = top
      }, delay)
  }

  const showWayDown = (furtherThan?: number) =>
    void (view.showScrollBottomBtn.value = !view.isChatNearBottom(furtherThan))

  /** Without force only when the chat may follow: nobody reads further up, and no answer is being written. */
  function scrollChatToBottom(force = false) {
    const id = openId()
    if (force) {
      stopReturning()
      return view.whenDrawn(() => void nextTick(moveToEnd))
    }
    if (id && lock.heldAtTop(id).isPaused) return void nextTick(() => view.isChatNearBottom() || showWayDown())
    const mayFollow = () => !view.chatUserScrolledUp.value
    if (!mayFollow() || workspace.turns.isGenerating.value) return
    void nextTick(() => {
      if (!mayFollow()) return
      if (view.isChatNearBottom()) moveToEnd()
      else view.setAway(true)
    })
  }

  /** A prompt that waits is listed above the chat, so that it takes nobody away from what he is reading. */
  function showOwnPrompt(isAnsweredNow = false) {
    const mayLeave = isAnsweredNow && !(view.chatUserScrolledUp.value && who.hasGoneUp())
    if (!mayLeave && !view.isChatNearBottom()) {
      view.showScrollBottomBtn.value = true
      view.sentBelow.value++
      return place.schedulePromptNavUpdateOnScroll()
    }
    stopReturning()
    // A transcript that is still on its way leads him nowhere else.
    who.noteUserScroll(0)
    if (isAnsweredNow) room.make()
    view.whenDrawn(
      () =>
        void nextTick(() => {
          moveToEnd()
          // When the device is turned now, he stays with what he has asked.
          saving.saveSmartScroll()
        }),
    )
  }

  /** A conversation that has just been opened is still being brought to where it was left. */
  function stopReturning() {
    restoring.clearApplySmartScrollTimers()
    aligning.clearAlignPromptTimers()
  }

  function moveToEnd() {
    who.beginReadingHere()
    who.markProgrammaticScroll(OWN_MOVE.toEnd)
    view.moveToEnd()
    view.setAway(false)
    place.syncPromptNavToLatest()
  }

  function scrollToBottomClick() {
    const id = openId()
    who.touchLastDirectUserGestureTime()
    who.beginReadingHere()
    if (id) {
      lock.markSeen(id)
      const { scrollHeight } = view.measures()
      positions.remember({ conv_id: id, is_near_bottom: true, user_scrolled_up: false, scroll_top: scrollHeight })
    }
    view.setAway(false)
    place.syncPromptNavToLatest()
    void nextTick(() => {
      if (!view.chatContainer.value) return
      who.markProgrammaticScroll(OWN_MOVE.wayDown)
      parts.scrollSmoothly(view.chatContainer.value, view.range())
    })
    const startedAt = who.getLastDirectUserGestureTime()
    WAY_DOWN_SETTLES_MS.forEach((delay, round) =>
      setTimeout(() => {
        // The reader may have turned round on the way, or opened another conversation.
        if (id !== openId() || who.getLastDirectUserGestureTime() !== startedAt) return
        view.moveToEnd()
        view.setAway(false)
        if (!round) saving.saveSmartScroll(true, true, id)
        place.syncPromptNavToLatest()
      }, delay),
    )
  }

  /** A growing answer only changes how far it is to the end, and to the prompts that wait there. */
  function lookAtEnd() {
    lookedAt = Date.now()
    showWayDown()
    place.schedulePromptNavUpdateOnScroll()
    if (!who.getIsRestoringConversationScroll() && !turned.isTurning && !turning.hasTurned()) saving.followGrowth()
  }

  function handleStreamingScrollUpdate(conversationId: string | null = null) {
    if (!view.chatContainer.value || (conversationId ?? openId()) !== openId()) return
    // The text is drawn a little later, and the last piece has none after it.
    clearTimeout(lateLook)
    lateLook = setTimeout(lookAtEnd, STREAMING_LOOK_MS)
    if (Date.now() - lookedAt > STREAMING_LOOK_MS) lookAtEnd()
  }

  return {
    onChatScroll,
    showOwnPrompt,
    isCardAhead,
    keepLinesWhile,
    keepLinesInPlace,
    keepEndInSight,
    keepPlaceWhileKeyboardComes,
    showWayDown,
    scrollChatToBottom,
    scrollToBottomClick,
    handleStreamingScrollUpdate,
  }
}
