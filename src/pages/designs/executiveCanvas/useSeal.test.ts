/*
 * Checks the hold on a fake clock, which has to move performance.now along with the interval,
 * since progress is read from it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useSeal } from './useSeal'

const vibrate = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('navigator', { vibrate })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('seals after 1200 ms and never before, for good', () => {
  const seal = useSeal()
  seal.startHold()
  vi.advanceTimersByTime(1100)
  seal.cancelHold()
  expect([seal.isSealed.value, seal.holdProgress.value]).toEqual([false, 0])

  seal.startHold()
  vi.advanceTimersByTime(1200)
  seal.cancelHold()
  // A sealed decision ignores this press: progress stays at 1 and the last vibration is still the
  // sealing one.
  seal.startHold()
  vi.advanceTimersByTime(100)
  expect([seal.isSealed.value, seal.holdProgress.value]).toEqual([true, 1])
  expect(vibrate).toHaveBeenLastCalledWith([40, 60, 80])
})
