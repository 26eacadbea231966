import { ref } from 'vue'

const WEEK_MS = 7 * 24 * 60 * 60 * 1000
const TICK_MS = 500
/** Smaller times are epoch seconds, larger ones epoch milliseconds. */
const FIRST_MILLISECONDS = 100_000_000_000

/** The start to count from, in milliseconds. Null without a given start; now for one that cannot be true. */
export function believableStart(given: number | null | undefined, now: number): number | null {
  if (!given || !(given > 0)) return null
  const start = given < FIRST_MILLISECONDS ? Math.round(given * 1000) : given
  return start <= now && now - start <= WEEK_MS ? start : now
}

/** What the server does while nobody hears it is not known: the clock rests until the line is up again. */
export function createTurnTimer(isLineUp: () => boolean) {
  const chatElapsedSec = ref(0)
  /** Epoch milliseconds. */
  let chatStartTime = 0
  let chatTimerInterval: ReturnType<typeof setInterval> | undefined

  /** Starts the ticker, or moves the start of a running one back. */
  function startChatTimer(explicitStart?: number | null) {
    const now = Date.now()
    const start = believableStart(explicitStart, now)
    const isTicking = chatTimerInterval !== undefined
    if (isTicking) {
      if (start && start < chatStartTime) chatStartTime = start
    } else {
      chatStartTime = start ?? now
      chatTimerInterval = setInterval(() => isLineUp() && count(), TICK_MS)
    }
    count()
  }

  function count() {
    const seconds = Math.round((Date.now() - chatStartTime) / 1000)
    chatElapsedSec.value = Math.min(Math.max(seconds, 0), WEEK_MS / 1000)
  }

  function stopChatTimer() {
    clearInterval(chatTimerInterval)
    chatTimerInterval = undefined
  }

  return { chatElapsedSec, startChatTimer, stopChatTimer }
}
