/*
 * Checks the touch handling of zoom.ts without a browser, by feeding hand-made touch events to
 * usePictureZoom and reading its refs. The lightbox helper builds a fresh picture with spies as
 * neighbours and turns taps, drags and pinches into the start, move and end calls that the
 * handlers expect in that order.
 */
import { expect, it, vi } from 'vitest'
import { percent, swipeOf, usePictureZoom } from './zoom'

type Place = [x: number, y: number]
/**
 * Carries only the fields that the handlers read. There is no `target`, which the handlers take as
 * a touch outside any button.
 */
const event = (touches: Place[], lifted: Place[] = [], timeStamp = 0) =>
  ({
    touches: touches.map(([clientX, clientY]) => ({ clientX, clientY })),
    changedTouches: lifted.map(([clientX, clientY]) => ({ clientX, clientY })),
    timeStamp,
    preventDefault() {},
  }) as unknown as TouchEvent

function lightbox() {
  const [prev, next] = [vi.fn(), vi.fn()]
  const picture = usePictureZoom({ least: 0.5, greatest: 4.5, pansAbove: 1.04, doubleTapTo: 2.25 }, { prev, next })
  const tapAt = (time: number) => {
    picture.onTouchStart(event([[5, 5]]))
    picture.onTouchEnd(event([], [[6, 6]], time))
  }
  const drag = (from: Place, to: Place) => {
    picture.onTouchStart(event([from]))
    picture.onTouchMove(event([to]))
    picture.onTouchEnd(event([], [to]))
  }
  // Lifts the fingers one after the other, so the second end arrives when the pinch is already
  // over.
  const pinch = (to: number) => {
    picture.onTouchStart(event([[0, 0], [100, 0]])) // prettier-ignore
    picture.onTouchMove(event([[0, 0], [to, 0]])) // prettier-ignore
    picture.onTouchEnd(event([[0, 0]], [[to, 0]]))
    picture.onTouchEnd(event([], [[0, 0]]))
  }
  return { prev, next, picture, tapAt, drag, pinch }
}

// The slope decides the first two: 43 exceeds 1.25 × 30 = 37.5 but not 1.25 × 35 = 43.75. The last
// fails on length, as 40 isn't above 42.
it.each([
  [[-43, 30], 1],
  [[-43, 35], 0],
  [[60, 0], -1],
  [[40, 0], 0],
] as const)('reads a finger that moved by %j', ([x, y], direction) =>
  expect(swipeOf({ x: 0, y: 0 }, { x, y })).toBe(direction),
)

it('zooms by a double tap, and back by the next', () => {
  const { picture, tapAt } = lightbox()
  // The tap at 1200 completes a pair and zooms in. The one at 1400 starts a new pair, which 1500
  // completes; 2000 comes too late to follow anything.
  const zooms = [1000, 1200, 1400, 1500, 2000].map((time) => (tapAt(time), picture.zoom.value))
  expect(zooms).toEqual([1, 2.25, 2.25, 1, 1])
})

it('moves a larger picture and leaves its neighbour alone', () => {
  const { picture, drag, prev, next } = lightbox()
  // 1.25 lies above `pansAbove` (1.04), so the same drag that is a swipe after the reset moves the
  // picture here.
  picture.zoomBy(0.25)
  drag([0, 0], [-80, 10])
  expect([next.mock.calls.length, picture.panX.value, picture.panY.value]).toEqual([0, -80, 10])
  picture.reset()
  drag([0, 0], [-80, 10])
  expect([prev.mock.calls.length, next.mock.calls.length, picture.panX.value]).toEqual([0, 1, 0])
})

it('snaps back from a pinch that hardly changed anything, within its limits', () => {
  const { picture, pinch, prev, next } = lightbox()
  // 104 / 100 gives 1.04, which is under the snapping limit of 1.05.
  pinch(104)
  expect(picture.zoom.value).toBe(1)
  // 900 / 100 would give 9, and the upper limit holds it at 4.5.
  pinch(900)
  expect(percent(picture.zoom.value)).toBe('450%')
  expect([...prev.mock.calls, ...next.mock.calls]).toEqual([])
})
