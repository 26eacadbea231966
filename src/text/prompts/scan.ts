/**
 * Searching and cutting long texts. A prompt can be a megabyte of anything, and patterns such as "from here to the
 * nearest there" try every beginning anew when the end is missing. These searches go forward only and remember what
 * they found, so that every rule made of them takes one pass.
 */
export interface Span {
  start: number
  end: number
}

export type Search = (from: number) => Span | null

export function searchIn(text: string, pattern: string | RegExp): Search {
  const find = typeof pattern === 'string' ? findText(text, pattern) : findPattern(text, pattern)
  let askedFrom = 0
  let found: Span | null | undefined
  return (from) => {
    const isKnown = found !== undefined && from >= askedFrom && (found === null || found.start >= from)
    if (!isKnown) found = find(from)
    askedFrom = from
    return found ?? null
  }
}

const findText =
  (text: string, wanted: string): Search =>
  (from) => {
    const start = text.indexOf(wanted, from)
    return start < 0 ? null : { start, end: start + wanted.length }
  }

function findPattern(text: string, pattern: RegExp): Search {
  const search = new RegExp(pattern.source, `${pattern.flags.replace('g', '')}g`)
  return (from) => {
    search.lastIndex = from
    const match = search.exec(text)
    return match && { start: match.index, end: match.index + match[0].length }
  }
}

/** A piece of text that begins with a pattern. Its ending answers null where the piece does not end and so is none. */
export interface PieceKind {
  opening: string | RegExp
  ending: Ending
}

export type Ending = (text: string) => (from: number) => number | null

/** The piece ends behind the nearest match, and is none without one. */
export const through =
  (pattern: string | RegExp): Ending =>
  (text) => {
    const search = searchIn(text, pattern)
    return (from) => search(from)?.end ?? null
  }

/** The piece ends before the nearest match, else with the text. */
export const before =
  (pattern: string | RegExp): Ending =>
  (text) => {
    const search = searchIn(text, pattern)
    return (from) => search(from)?.start ?? text.length
  }

/** The first ending that there is. */
export const either =
  (...endings: Ending[]): Ending =>
  (text) => {
    const all = endings.map((ending) => ending(text))
    return (from) => {
      for (const end of all) {
        const at = end(from)
        if (at !== null) return at
      }
      return null
    }
  }

export const toTheEnd: Ending = (text) => () => text.length

export interface Piece extends Span {
  /** Where the opening ends. */
  inner: number
}

export function* piecesOf(text: string, { opening, ending }: PieceKind): Generator<Piece> {
  const openings = searchIn(text, opening)
  const endOf = ending(text)
  for (let open = openings(0); open;) {
    const end = endOf(open.end)
    if (end !== null) yield { start: open.start, inner: open.end, end }
    open = openings(Math.max(end ?? open.end, open.start + 1))
  }
}

/** One change to a text. */
export type Step = (text: string) => string

export const remove =
  (kind: PieceKind): Step =>
  (text) =>
    without(text, piecesOf(text, kind))

/** Only where the text begins with it. */
export const removeLeading =
  (kind: PieceKind): Step =>
  (text) => {
    const [first] = piecesOf(text, kind)
    return first?.start === 0 ? text.slice(first.end) : text
  }

/** The text without the spans, which come in order. */
export function without(text: string, spans: Iterable<Span>): string {
  const kept: string[] = []
  let at = 0
  for (const { start, end } of spans) {
    kept.push(text.slice(at, start))
    at = end
  }
  return at ? kept.join('') + text.slice(at) : text
}

/** What stands before the first match; everything without one. */
export function cutAt(text: string, pattern: string | RegExp): string {
  const found = searchIn(text, pattern)(0)
  return found ? text.slice(0, found.start) : text
}

/** What stands behind the first occurrence, up to a second one; everything without one. */
export function behindFirst(text: string, marker: string): string {
  const first = text.indexOf(marker)
  if (first < 0) return text
  const start = first + marker.length
  const second = text.indexOf(marker, start)
  return text.slice(start, second < 0 ? undefined : second)
}

export function skip(text: string, from: number, characters: RegExp): number {
  let at = from
  while (at < text.length && characters.test(text[at]!)) at++
  return at
}

export const endOfLine = (text: string, from: number) => {
  const at = text.indexOf('\n', from)
  return at < 0 ? text.length : at
}

/** The same for many questions that go forward. */
export function lineEndsIn(text: string): (from: number) => number {
  const lineBreak = searchIn(text, '\n')
  return (from) => lineBreak(from)?.start ?? text.length
}

/** Runs the steps one after the other, each on the trimmed result of the one before. */
export const inOrder =
  (steps: Step[]) =>
  (text: string): string =>
    steps.reduce((rest, step) => (rest ? step(rest).trim() : ''), text.trim())

/** So many characters of texts are remembered by each rule. */
const MEMORY = 4_000_000

/** Keeps the latest results of a rule, since every render asks the same of the same texts. */
export function remembered(rule: Step): Step {
  const results = new Map<string, string>()
  let size = 0
  return (text) => {
    const known = results.get(text)
    if (known !== undefined) return known
    const result = rule(text)
    results.set(text, result)
    size += text.length
    for (const [oldest] of results) {
      if (size <= MEMORY) break
      results.delete(oldest)
      size -= oldest.length
    }
    return result
  }
}
