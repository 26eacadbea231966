/** A chart's own units, and what they leave free around the lines. The page stretches it to any box. */
export interface Plot {
  width: number
  height: number
  top: number
  right: number
  bottom: number
  left: number
}

/** A line across the chart at a value of its axis. */
export interface Tick {
  value: number
  text?: string
}

export interface ChartLine {
  /** One for each place from left to right; what is missing counts as 0. */
  values: readonly (number | null | undefined)[]
  color: string
  /** In place of the colour, for example a gradient from `#defs`: `url(#dawn)`. */
  stroke?: string
  /** What fills the place below it: `true` for its own colour, fading out. */
  area?: boolean | string
  isDashed?: boolean
  /** How single points look that differ from the others; `radius` is in pixels. */
  dot?: (index: number, isMarked: boolean) => { color?: string; radius?: number } | undefined
}

export interface ChartColumn {
  label?: string
  /** Each stands between two values of the axis. */
  parts: readonly { from: number; to: number; color: string; outline?: string }[]
}

export interface Point {
  x: number
  y: number
}

const inTenths = (value: number) => Math.round(value * 10) / 10
const baseOf = ({ height, bottom }: Plot) => height - bottom

/** The first place is at the left edge, the last at the right one; a single one stands in the middle. */
export const xOfPoint = (index: number, count: number, { width, left, right }: Plot) =>
  left + (count > 1 ? index / (count - 1) : 0.5) * (width - left - right)

/** The middle of a column: they share the width in equal parts. */
export const xOfColumn = (index: number, count: number, { width, left, right }: Plot) =>
  left + ((index + 0.5) / count) * (width - left - right)

export function yOf(value: number | null | undefined, greatest: number, plot: Plot) {
  const share = greatest > 0 ? Math.min(1, Math.max(0, (value || 0) / greatest)) : 0
  return baseOf(plot) - share * (baseOf(plot) - plot.top)
}

export const pointsOf = (values: ChartLine['values'], greatest: number, plot: Plot): Point[] =>
  values.map((value, index) => ({
    x: inTenths(xOfPoint(index, values.length, plot)),
    y: inTenths(yOf(value, greatest, plot)),
  }))

/** For an SVG `polyline`. */
export const lineThrough = (points: readonly Point[]) => points.map(({ x, y }) => `${x},${y}`).join(' ')

/** The same down to the base, for an SVG `polygon`. */
export function areaUnder(points: readonly Point[], plot: Plot) {
  const [first, last] = [points[0], points.at(-1)]
  if (!first || !last) return ''
  const base = baseOf(plot)
  return lineThrough([{ x: first.x, y: base }, ...points, { x: last.x, y: base }])
}

/** The place that a pointer means; halfway between two, the left one. */
export function nearestPlace(x: number, places: readonly number[]) {
  let nearest = 0
  places.forEach((place, index) => {
    if (Math.abs(place - x) < Math.abs(places[nearest]! - x)) nearest = index
  })
  return nearest
}
