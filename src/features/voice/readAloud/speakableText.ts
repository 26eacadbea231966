/** A target may hold one pair of parentheses of its own. */
const target = String.raw`(\([^()\s]*(?:\([^()\s]+\)[^()\s]*)*\))`
/** Nobody writes parentheses within so many others. */
const deepest = 1000

type Step = [pattern: RegExp, replacement: string | ((whole: string, ...groups: string[]) => string)]

/** What opens and finds no end stays. It is passed over as a whole: many beginnings would each look for theirs. */
const blankIfEnded = (whole: string, end?: string) => (end ? ' ' : whole)

const steps: Step[] = [
  [/```[^]*?(```|$)/g, blankIfEnded],
  [/<!--[^]*?(-->|$)/g, blankIfEnded],
  [/<[^>]+(>|$)/g, blankIfEnded],
  [new RegExp(String.raw`!\[[^\]]*(?:\]${target}?|$)`, 'g'), blankIfEnded],
  [new RegExp(String.raw`\[([^\]]+)(?:\]${target}?|$)`, 'g'), (whole, words, end) => (end ? words! : whole)],
]

const laterSteps: Step[] = [
  // What opens and never closes goes to the end.
  [/[(（][^()（）]*$/, ' '],
  [/`([^`]*)`/g, '$1'],
  [/^#{1,6}\s*/gm, ''],
  [/[*_~]{1,3}/g, ''],
  [/^>\s*/gm, ''],
  [/\s+/g, ' '],
  [/ ([,.;:!?])/g, '$1'],
]

/** An answer as one would read it to somebody: without code, marks and what stands in parentheses. */
export function stripMarkdownForTts(text: string | null | undefined): string {
  return apply(laterSteps, withoutParentheses(apply(steps, (text ?? '').trim()))).trim()
}

const apply = (rules: Step[], text: string) =>
  rules.reduce((left, [pattern, replacement]) => left.replace(pattern, replacement as string), text)

/** From the inside out. */
function withoutParentheses(text: string): string {
  let left = text
  for (let depth = 0; depth < deepest; depth++) {
    const before = left
    left = left.replace(/\([^()]*\)/g, ' ').replace(/（[^（）]*）/g, ' ')
    if (left === before) break
  }
  return left
}
