/*
 * Checks the chart geometry on two plots with different margins: points, columns, and the way back
 * from a pointer to a place.
 */
import { expect, it } from 'vitest'
import { areaUnder, lineThrough, nearestPlace, pointsOf, xOfColumn, xOfPoint, yOf } from './plot'

const small = { width: 500, height: 150, top: 20, right: 20, bottom: 25, left: 20 }
const large = { width: 560, height: 220, top: 18, right: 18, bottom: 28, left: 38 }

it('stretches the values over the whole plot, and puts a single one in the middle', () => {
  // The base is at 125 and the plot 105 high, so 50 of 100 lies at 72.5; the missing value falls
  // to the base.
  const points = pointsOf([0, 50, undefined, 100], 100, small)
  expect(lineThrough(points)).toBe('20,125 173.3,72.5 326.7,125 480,20')
  expect(areaUnder(points, small)).toBe('20,125 20,125 173.3,72.5 326.7,125 480,20 480,125')
  expect([xOfPoint(0, 1, small), xOfPoint(0, 1, large)]).toEqual([250, 290])
  expect([lineThrough([]), areaUnder([], small)]).toEqual(['', ''])
})

// Values outside the range are clamped, and a greatest value of 0 must not divide.
it.each([
  [120, 100, 18],
  [-5, 100, 192],
  [5, 0, 192],
  [null, 100, 192],
])('draws %s of %i at %i', (value, greatest, y) => expect(yOf(value, greatest, large)).toBe(y))

it('gives columns equal rooms, and a pointer halfway the left place', () => {
  expect([0, 1].map((index) => xOfColumn(index, 2, large))).toEqual([164, 416])
  // 290 is 126 away from both columns, and the first one keeps a tie.
  expect([nearestPlace(290, [164, 416]), nearestPlace(291, [164, 416]), nearestPlace(900, [164, 416])]).toEqual([
    0, 1, 1,
  ])
})
