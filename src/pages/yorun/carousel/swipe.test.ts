/*
 * Plays swipes through startSwipe and moveSwipe without any page, then judges them by endSwipe,
 * followingOf and endsInClick. The bounds below stand for the middle, first and last card of a row
 * of three, and for the game, which shows one question at a time.
 */
import { expect, it } from 'vitest'
import { endsInClick, endSwipe, followingOf, moveSwipe, startSwipe } from './swipe'

const middle = { cur: 1, len: 3, isSingleSlide: false }
const first = { ...middle, cur: 0 }
const last = { ...middle, cur: 2 }
const game = { cur: 0, len: 5, isSingleSlide: true }

/** Moves a finger from 100, 100 through the given places. */
const swipe = (...places: [number, number][]) =>
  places.reduce((moved, [x, y]) => moveSwipe(moved, x, y), startSwipe(100, 100, 0))

// Each swipe starts at time 0, so the number after it is also how long it took. 30 pixels to the
// left are enough in 200 ms, which is under 260, but not in 400, where it takes 42.
it.each([
  ['a quick short one', swipe([70, 100]), 200, middle, 'next'],
  ['the same, slowly', swipe([70, 100]), 400, middle, 'stay'],
  ['a long one at any speed', swipe([50, 100]), 900, middle, 'next'],
  ['to the right', swipe([150, 100]), 900, middle, 'previous'],
  ['before the first card', swipe([180, 100]), 100, first, 'stay'],
  ['after the last card', swipe([20, 100]), 100, last, 'stay'],
  ['from the first question back', swipe([180, 100]), 100, game, 'previous'],
  ['downwards, then aside', swipe([101, 120], [20, 130]), 100, middle, 'stay'],
  ['back to where it began', swipe([50, 100], [99, 100]), 100, middle, 'stay'],
  ['a tap', swipe([104, 103]), 50, middle, 'stay'],
] as const)('%s', (_, moved, at, bounds, end) => expect(endSwipe(moved, at, bounds)).toBe(end))

it('follows the finger, reluctantly beyond the ends and in the game', () => {
  // Pulling right at the first card gives 0.28 * 100 = 28, and in the game 0.45 * 100 = 45.
  expect([middle, first, last, game].map((bounds) => Math.round(followingOf(100, bounds)))).toEqual([100, 28, 100, 45])
  expect([middle, first, last, game].map((bounds) => Math.round(followingOf(-100, bounds)))).toEqual([
    -100, -100, -28, -45,
  ])
})

it('lets a tap through, but not the click at the end of a swipe', () => {
  expect(endsInClick(swipe([104, 103]))).toBe(true)
  expect(endsInClick(swipe([80, 100]))).toBe(false)
})
