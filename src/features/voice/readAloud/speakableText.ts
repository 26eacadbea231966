/** A target may hold one pair of parentheses of its own, and have a title behind it. */
const target = String.raw`\([^()\s]*(?:\([^()\s]+\)[^()\s]*)*(?:\s+"[^"()]*")?\)`
/** Whatever opens again and again without an end is looked through once. */
const deepest = 20

const steps: [pattern: RegExp, replacement: string][] = [
  [/```[\s\S]*?```/g, ' '],
  [/<!--[\s\S]*?(?:-->|$)/g, ' '],
  [/<[^<>]+>/g, ' '],
  [new RegExp(String.raw`!\[[^[\]]*\]${target}`, 'g'), ' '],
  [new RegExp(String.raw`\[([^[\]]+)\]${target}`, 'g'), '$1'],
]

const laterSteps: typeof steps = [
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

const apply = (rules: typeof steps, text: string) =>
  rules.reduce((left, [pattern, replacement]) => left.replace(pattern, replacement), text)

/** From the inside out. */
function withoutParentheses(text: string, depth = 0): string {
  const left = text.replace(/\([^()]*\)/g, ' ').replace(/（[^（）]*）/g, ' ')
  return left === text || depth === deepest ? left : withoutParentheses(left, depth + 1)
}
