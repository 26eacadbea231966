import { ref, shallowRef } from 'vue'
import type { TurnTimer } from './contract'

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

export function createTurnTimer(): TurnTimer {
  const chatElapsedSec = ref(0)
  const chatStartTime = ref(0)
  const chatTimerInterval = shallowRef<ReturnType<typeof setInterval> | null>(null)

  function startChatTimer(explicitStart?: number | null) {
    const now = Date.now()
    const start = believableStart(explicitStart, now)
    const isTicking = chatTimerInterval.value !== null && chatStartTime.value > 0
    if (isTicking) {
      if (start && start < chatStartTime.value) chatStartTime.value = start
    } else {
      stopChatTimer()
      chatStartTime.value = start ?? now
      chatTimerInterval.value = setInterval(count, TICK_MS)
    }
    count()
  }

  function count() {
    const seconds = Math.round((Date.now() - chatStartTime.value) / 1000)
    chatElapsedSec.value = Math.min(Math.max(seconds, 0), WEEK_MS / 1000)
  }

  function stopChatTimer(resetStart = true) {
    if (chatTimerInterval.value !== null) clearInterval(chatTimerInterval.value)
    chatTimerInterval.value = null
    if (resetStart) chatStartTime.value = 0
  }

  return { chatElapsedSec, chatStartTime, chatTimerInterval, startChatTimer, stopChatTimer }
}
