import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createServerClock } from './serverClock'

const noon = Date.parse('2026-03-01T12:00:00Z')

beforeEach(() => void vi.useFakeTimers({ now: noon }))
afterEach(() => void vi.useRealTimers())

it.each([
  ['a right clock stays', noon + 700, 700, 0],
  ['a missing date changes nothing', null, 100, 0],
  ['a slow network says little about a clock', noon + 4000, 5000, 0],
  ['a clock that is an hour slow', noon + 3_600_000, 0, 3_600_000],
  ['a clock that is a minute fast', noon - 60_000, 0, -59_001],
])('%s', (_, serverTime, took, offset) => {
  const clock = createServerClock()
  const askedAt = Date.now()
  vi.advanceTimersByTime(took)
  clock.learn(serverTime === null ? null : new Date(serverTime).toUTCString(), askedAt)
  expect(clock.now() - Date.now()).toBe(offset)
})
