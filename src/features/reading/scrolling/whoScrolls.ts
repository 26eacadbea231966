import { END, OWN_MOVE, RESTORING } from './thresholds'

export type WhoScrolls = ReturnType<typeof createWhoScrolls>

/**
 * A scroll event does not say who caused it. The page announces its own moves before it makes them; what comes outside
 * of that time is the reader's.
 */
export function createWhoScrolls() {
  const ownMove = createTimedWindow()
  const restoring = createTimedWindow()
  let lastGesture = 0
  let lastScroll = 0
  let wentUp = 0

  return {
    markProgrammaticScroll: (durationMs = OWN_MOVE.usual) => ownMove.open(durationMs),
    markRestoringConversationScroll: (durationMs = RESTORING.usual) => restoring.open(durationMs),
    isProgrammaticScroll: ownMove.isOpen,
    getIsRestoringConversationScroll: restoring.isOpen,
    /** The reader has taken over. */
    endOwnMoves() {
      ownMove.close()
      restoring.close()
    },
    /** The reader has touched the chat, its scroll bar or one of the buttons that move it. */
    touchLastDirectUserGestureTime(at = Date.now()) {
      lastGesture = lastScroll = at
    },
    noteUserScroll(distance: number) {
      lastScroll = Date.now()
      wentUp -= distance
    },
    /** The reader has been led to a card that he asked for. */
    noteStep: (distance: number) => (wentUp -= distance),
    /** The page has put the chat where reading goes on. */
    beginReadingHere: () => (wentUp = 0),
    /** The reader has gone further up from there, of his own accord. */
    hasGoneUp: () => wentUp > END.afterGesture,
    getLastDirectUserGestureTime: () => lastGesture,
    getLastLocalUserScrollTime: () => lastScroll,
  }
}

function createTimedWindow() {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isOpen = false
  function close() {
    clearTimeout(timer)
    isOpen = false
  }
  return {
    isOpen: () => isOpen,
    close,
    open(durationMs: number) {
      clearTimeout(timer)
      isOpen = true
      timer = setTimeout(close, durationMs)
    },
  }
}
