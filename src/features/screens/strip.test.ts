import { expect, it } from 'vitest'
import { boundsOf, clampOffset, displayedOffset, measuresFor, offsetShowing } from './strip'

const phone = measuresFor(390)
const desktop = measuresFor(640)
const phoneBounds = boundsOf(phone, phone.fallbackWidth, 8)

it('scrolls on a phone and fits on a desktop', () => {
  expect(phoneBounds).toEqual({ totalW: 265.5, availableW: 200, minScroll: -65.5, maxScroll: 0 })
  expect(boundsOf(desktop, desktop.fallbackWidth, 8)).toMatchObject({ totalW: 348, minScroll: 0 })
  expect(boundsOf(phone, 20, 8).availableW).toBe(80)
})

it.each([
  ['the last button', 7, 0, -65.5],
  ['the first one, from the far end', 0, -65.5, 0],
  ['one that is in view', 3, -20, -20],
  ['one at the left edge, with room beside it', 1, -40, -19],
  ['one at the right edge, with room beside it', 5, 0, -12],
])('brings %s into view', (_what, index, from, to) => {
  expect(offsetShowing(index, from, phone, phoneBounds)).toBeCloseTo(to)
})

it('gives way like a rubber band beyond its ends, and snaps back', () => {
  expect([40, -30, -105.5].map((offset) => displayedOffset(offset, phoneBounds))).toEqual([10, -30, -75])
  expect(displayedOffset(-65.5, phoneBounds)).toBe(-65)
  expect(clampOffset(40, phoneBounds)).toBe(0)
})
