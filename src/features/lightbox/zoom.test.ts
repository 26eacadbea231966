import { describe, expect, it } from 'vitest'
import { clampPan, pinched, toggled, type View, wheeled, whole, zoomedIn, zoomedOut } from './zoom'

const phone = { width: 400, height: 800 }
const at = (zoom: number, x = 0, y = 0): View => ({ zoom, pan: { x, y } })

/** Takes steps until nothing changes any more. */
function steps(step: (view: View) => View): number[] {
  const zooms: number[] = []
  for (let view = step(whole()); view.zoom !== zooms.at(-1); view = step(view)) zooms.push(view.zoom)
  return zooms
}

it('zooms in steps, between a half and five times', () => {
  expect(steps(zoomedIn)).toEqual([1.3, 1.6, 1.9, 2.2, 2.5, 2.8, 3.1, 3.4, 3.7, 4, 4.3, 4.6, 4.9, 5])
  expect(steps(zoomedOut)).toEqual([0.7, 0.5])
  expect(steps((view) => wheeled(view, -1, phone)).slice(0, 3)).toEqual([1.25, 1.5, 1.75])
  expect(steps((view) => wheeled(view, 0, phone))).toEqual([0.75, 0.5])
})

it.each([
  ['out by the button', zoomedOut(at(1.25, 90, 40)), at(1)],
  ['out by the wheel', wheeled(at(1.25, 90, 40), 1, phone), at(1)],
  ['out, still enlarged', zoomedOut(at(2.5, 90, 40)), at(2.2, 90, 40)],
  ['in, where it lies', zoomedIn(at(1, 50, 0)), at(1.3, 50, 0)],
  ['back within reach', wheeled(at(2.25, 500, 0), 1, phone), at(2, 450, 0)],
])('moves the picture only when it must: %s', (_, view, expected) => expect(view).toEqual(expected))

describe('the close-up', () => {
  it.each([
    ['keeps the point in place', toggled(at(1), phone, { x: 300, y: 200 }), at(2.5, -150, 300)],
    ['needs no point', toggled(at(1.1, 20, 20), phone), at(2.5)],
    ['ends in the whole picture', toggled(at(1.15, 20, 20), phone, { x: 1, y: 1 }), at(1)],
  ])('%s', (_, view, expected) => expect(view).toEqual(expected))
})

it.each([
  [{ x: 2000, y: -2000 }, 2.5, { x: 550, y: -850 }],
  [{ x: 200, y: 10.5 }, 1, { x: 60, y: 11 }],
  [{ x: -200, y: 0 }, 0.5, { x: -60, y: 0 }],
])('holds %o at zoom %d within reach', (pan, zoom, expected) => expect(clampPan(pan, zoom, phone)).toEqual(expected))

it.each([
  [2, 100, 300, 5],
  [1, 200, 333, 1.67],
  [1, 300, 30, 0.5],
])('a pinch from zoom %d, %d to %d pixels, gives %d', (zoom, from, to, expected) =>
  expect(pinched(zoom, from, to)).toBe(expected),
)
