import type { ChartColumn, Plot, Tick } from '@/ui/charts/plot'

export const linePlot: Plot = { width: 560, height: 220, top: 18, right: 18, bottom: 28, left: 38 }
export const barPlot: Plot = { ...linePlot, right: 16 }

/** Leaves some air above the highest value; small values don't fill the chart. */
export const topFor = (values: readonly (number | undefined)[]) =>
  1.12 * Math.max(10, ...values.map((value) => value || 0))

/** Whole numbers near the quarters of the axis, each at its own height. */
export const ticksTo = (top: number, suffix = ''): Tick[] =>
  [0, 0.25, 0.5, 0.75, 1].map((share) => {
    const value = Math.round(share * top)
    return { value, text: `${value}${suffix}` }
  })

const barHeight = barPlot.height - barPlot.top - barPlot.bottom
/** So many percent of the axis are one unit of the plot. */
const unit = 100 / barHeight

/** A week's bar: below what went to the ventures, always with a sliver to be seen; above it, past a gap, the rest. */
export function ventureParts(share: number | undefined): ChartColumn['parts'] {
  const ventures = Math.min(100, Math.max(0, share || 0))
  return [
    { from: Math.min(100, ventures + unit), to: 100, color: '#1e293b', outline: '#94a3b833' },
    { from: 0, to: Math.max(2 * unit, ventures), color: '#38bdf8' },
  ]
}

/** How much of its slot a bar fills: no more than 36 units. */
export function barShare(count: number) {
  const slot = (barPlot.width - barPlot.left - barPlot.right) / count
  return Math.min(36, 0.56 * slot) / slot
}
