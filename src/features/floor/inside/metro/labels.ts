export interface LabelLines {
  line1: string
  line2: string
}

interface Widths {
  /** What is no longer than this is not divided. */
  whole: number
  first: number
  second: number
  /** So much of a second line stays when it is too long. */
  kept: number
}

const titleWidths: Widths = { whole: 16, first: 18, second: 22, kept: 21 }
const stepWidths: Widths = { whole: 34, first: 34, second: 38, kept: 36 }

export const getStationTitleLines = (name: string) => wrap(name, titleWidths)

/** The tree shows the step's number in a mark of its own. */
export const getStepLines = (step: string) => wrap(step.trim().replace(/^\d+[.)]\s*/, ''), stepWidths)

/** Fills the first line with whole words, at least with one. The second takes the rest, shortened. */
function wrap(text: string, { whole, first, second, kept }: Widths): LabelLines {
  const trimmed = text.trim()
  if (trimmed.length <= whole) return { line1: trimmed, line2: '' }
  const words = trimmed.split(' ')
  let taken = 1
  while (taken < words.length && words.slice(0, taken + 1).join(' ').length <= first) taken++
  const rest = words.slice(taken).join(' ')
  return { line1: words.slice(0, taken).join(' '), line2: rest.length > second ? `${rest.slice(0, kept)}…` : rest }
}
