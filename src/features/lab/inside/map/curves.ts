import type { Point } from '@/ui/panZoom/view'

const at = (x: number, y: number) => `${x.toFixed(1)} ${y.toFixed(1)}`

/** Leaves a node level and reaches the next one level. */
export function makeOrganicBezier(x1: number, y1: number, x2: number, y2: number): string {
  const dx = x2 - x1
  return `M ${at(x1, y1)} C ${at(x1 + dx * 0.46, y1)}, ${at(x1 + dx * 0.58, y2)}, ${at(x2, y2)}`
}

/** Bends from one point to another, drawn towards a third. */
export const arc = (from: Point, towards: Point, to: Point) =>
  `M ${at(from.x, from.y)} Q ${at(towards.x, towards.y)} ${at(to.x, to.y)}`
