/*
 * Times a held button and seals once the hold has lasted long enough. Starting opens an interval
 * that updates the progress; cancelling or completing clears it.
 */
import { ref } from 'vue'

const HOLD_DURATION = 1200
const TICK = 20

const vibrate = (pattern: number | number[]) => {
  navigator.vibrate?.(pattern)
}

/** A decision that is sealed by holding a button. Letting go early takes everything back; sealed is final. */
export function useSeal() {
  const holdProgress = ref(0)
  const isHolding = ref(false)
  const isSealed = ref(false)
  let holdTimer: ReturnType<typeof setInterval> | undefined

  function startHold() {
    // A second press during a hold would otherwise start another interval and lose the handle of
    // the first.
    if (isSealed.value || isHolding.value) return
    const startTime = performance.now()
    isHolding.value = true
    vibrate(20)
    holdTimer = setInterval(() => {
      // Measured from the clock, not by counting ticks, so late ticks do not lengthen the hold.
      // The cap makes the comparison with 1 below exact.
      holdProgress.value = Math.min(1, (performance.now() - startTime) / HOLD_DURATION)
      if (holdProgress.value > 0.5 && holdProgress.value < 0.6) vibrate(15)
      if (holdProgress.value === 1) completeSeal()
    }, TICK)
  }

  function cancelHold() {
    if (isSealed.value) return
    clearInterval(holdTimer)
    isHolding.value = false
    holdProgress.value = 0
  }

  function completeSeal() {
    clearInterval(holdTimer)
    isHolding.value = false
    isSealed.value = true
    vibrate([40, 60, 80])
  }

  return { holdProgress, isHolding, isSealed, startHold, cancelHold }
}
