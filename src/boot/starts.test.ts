// @vitest-environment happy-dom
import { beforeEach, describe, expect, it } from 'vitest'
import { forgetStarts, isReloadLoop, recordStart } from './starts'

const DAY = 1_700_000_000_000

/** Starts the page at these seconds, never mounting, and tells which start is the first of a loop. */
function firstLoopingStart(seconds: number[]) {
  const looping = seconds.map((second) => {
    const now = DAY + second * 1000
    return isReloadLoop(recordStart(now), now)
  })
  return looping.indexOf(true) + 1
}

describe('reload loop', () => {
  beforeEach(() => sessionStorage.clear())

  it.each([
    { what: 'four starts within 15 seconds', at: [0, 3, 6, 9], loopsAt: 4 },
    { what: 'four starts in just 15 seconds', at: [0, 5, 10, 15], loopsAt: 0 },
    { what: 'a quick run after a quiet start', at: [0, 40, 42, 44, 46], loopsAt: 5 },
    { what: 'six starts within 60 seconds', at: [0, 10, 20, 30, 40, 50], loopsAt: 6 },
    { what: 'six starts in just 60 seconds', at: [0, 12, 24, 36, 48, 60], loopsAt: 0 },
  ])('$what', ({ at, loopsAt }) => {
    expect(firstLoopingStart(at)).toBe(loopsAt)
  })

  it('begins anew when the history is cleared', () => {
    expect(firstLoopingStart([0, 1, 2])).toBe(0)
    forgetStarts()
    expect(firstLoopingStart([3, 4, 5])).toBe(0)
  })

  it.each(['{', '{"a":1}', 'null', '["x",null]'])('takes the unreadable history %s for an empty one', (stored) => {
    sessionStorage.setItem('tovin_reload_timestamps', stored)
    expect(recordStart(DAY)).toEqual([DAY])
    expect(sessionStorage.getItem('tovin_reload_timestamps')).toBe(`[${DAY}]`)
  })
})
