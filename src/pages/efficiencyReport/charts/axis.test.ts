import { expect, it } from 'vitest'
import { yOf } from '@/ui/charts/plot'
import { barPlot, barShare, ticksTo, topFor, ventureParts } from './axis'

it('leaves air above the highest value, and small values low', () => {
  const textsFor = (values: (number | undefined)[]) => ticksTo(topFor(values)).map(({ text }) => text)
  expect(textsFor([3, undefined])).toEqual(['0', '3', '6', '8', '11'])
  expect(textsFor([100, 40])).toEqual(['0', '28', '56', '84', '112'])
  expect(ticksTo(100, '%').map(({ text }) => text)).toEqual(['0%', '25%', '50%', '75%', '100%'])
})

/** Where the bars of a week stand in the plot: what went elsewhere above, what went to the ventures below. */
const barsOf = (share: number | undefined) =>
  ventureParts(share).map(({ from, to }) => {
    const [top, bottom] = [yOf(to, 100, barPlot), yOf(from, 100, barPlot)]
    return [top, Math.round((bottom - top) * 10) / 10]
  })

it.each([
  [0, [18, 173], [190, 2]],
  [undefined, [18, 173], [190, 2]],
  [50, [18, 86], [105, 87]],
  [100, [18, 0], [18, 174]],
  [120, [18, 0], [18, 174]],
])('shares a week of %s percent with a gap between', (share, rest, ventures) =>
  expect(barsOf(share)).toEqual([rest, ventures]),
)

it('makes bars no wider than 36 units', () => {
  const widthOf = (count: number) => (barShare(count) * 506) / count
  expect([widthOf(1), widthOf(7)].map(Math.round)).toEqual([36, 36])
  expect(widthOf(8)).toBeCloseTo(35.42)
})
