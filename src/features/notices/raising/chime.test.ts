// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createAudio } from './audio'
import { createChime } from './chime'

let allow = () => {}
const started = vi.fn()

/** Sounds only after the first press on the page. */
class SilentAtFirst {
  state = 'suspended'
  currentTime = 0
  destination = {}
  #allowed = new Promise<void>((resolve) => (allow = resolve))
  resume = () => this.#allowed
  createGain = () => ({ gain: { setValueAtTime() {}, exponentialRampToValueAtTime() {} }, connect() {} })
  createOscillator = () => ({ frequency: {}, connect: (next: unknown) => next, start: started, stop() {} })
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('AudioContext', SilentAtFirst)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('sounds once for notices that come together, and not for those of before the first press', async () => {
  const chime = createChime(createAudio().awake)
  const missed = chime()
  vi.advanceTimersByTime(5000)
  allow()
  await missed
  expect(started).not.toHaveBeenCalled()
  await Promise.all([chime(), chime()])
  expect(started).toHaveBeenCalledTimes(2)
})
