import type { MindMapBranchNode, MindMapGraph, MindMapItemLeaf, MindMapLeafNode } from '../graph'

export const at = ({ x, y }: { x: number; y: number }) => `translate(${x} ${y})`

/** What a leaf tells by its colours: the first that holds wins. */
export function leafLook({ isSelected, isSynergy, item, palette }: MindMapItemLeaf) {
  if (isSelected) return { fill: '#164e63', stroke: '#22d3ee', 'stroke-width': 2.6 }
  if (isSynergy) return { fill: '#451a03', stroke: '#fbbf24', 'stroke-width': 2.2 }
  if (item.applied) return { fill: '#064e3b', stroke: '#10b981', 'stroke-width': 1.3 }
  return { fill: '#0f172a', stroke: palette.stroke, 'stroke-width': 1.3 }
}

/** The curve that leads to it. */
export function lineLook(leaf: MindMapLeafNode) {
  if (!leaf.isMorePill && leaf.isSelected) return { stroke: '#22d3ee', 'stroke-width': 3.6 }
  if (!leaf.isMorePill && leaf.isSynergy) return { stroke: '#fbbf24', 'stroke-width': 2.6 }
  return { stroke: leaf.palette.stroke, 'stroke-width': 1.7, opacity: 0.65 }
}

/** A branch's curve begins beside the root, for outer branches also above or below it: this leads it there from within. */
export function fromRoot({ pathD }: MindMapBranchNode, { cx, cy }: MindMapGraph): string {
  const [x, y] = pathD.slice(2).split(' ').map(Number) as [number, number]
  return `M ${cx} ${cy} Q ${(cx + x) / 2} ${y}, ${x} ${y}${pathD.slice(pathD.indexOf(' C'))}`
}

/** The boxes are as wide as they are; letters differ from font to font, so some room is left. */
const TEXT_WIDTH = 186
const LETTER_WIDTH = 0.66

/** A size at which the text stays inside its node: the root or a branch where no width is given. */
export const fittedSize = (text: string, greatest: number, width = TEXT_WIDTH) =>
  Math.min(greatest, Math.round((10 * width) / (text.length * LETTER_WIDTH)) / 10)
