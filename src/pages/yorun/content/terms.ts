export type TermNumber = 1 | 2 | 3 | 4 | 5

/** A stretch of text; with a number it is a key term, whose partner in the other language has the same number. */
export interface Segment {
  text: string
  term?: TermNumber
}

const marked = /<c([1-5])>([\s\S]*?)<\/c\1>/g

/** Splits a text at its term marks. Whatever is no whole pair of marks stays text, letter for letter. */
export function parseTerms(text: string | null | undefined): Segment[] {
  const segments: Segment[] = []
  const source = text ?? ''
  let end = 0
  for (const match of source.matchAll(marked)) {
    if (match.index > end) segments.push({ text: source.slice(end, match.index) })
    segments.push({ text: match[2]!, term: Number(match[1]) as TermNumber })
    end = match.index + match[0].length
  }
  if (end < source.length) segments.push({ text: source.slice(end) })
  return segments
}

/** The text as it is read aloud, or shown where terms are not marked. */
export const plainText = (text: string | null | undefined) =>
  parseTerms(text)
    .map((segment) => segment.text)
    .join('')
