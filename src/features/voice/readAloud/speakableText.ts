/** A target may hold one pair of parentheses of its own. */
const target = String.raw`\((?:[^()\s]+|\([^()\s]+\))*\)`

const steps: [pattern: RegExp, replacement: string][] = [
  [/```[\s\S]*?```/g, ' '],
  [/<!--[\s\S]*?-->/g, ' '],
  [/<[^>]+>/g, ' '],
  [new RegExp(String.raw`!\[[^\]]*\]${target}`, 'g'), ' '],
  [new RegExp(String.raw`\[([^\]]+)\]${target}`, 'g'), '$1'],
]

const laterSteps: typeof steps = [
  // What opens and never closes goes to the end.
  [/[(（][^()（）]*$/, ' '],
  [/`([^`]*)`/g, '$1'],
  [/^#{1,6}\s*/gm, ''],
  [/[*_~]{1,3}/g, ''],
  [/^>\s*/gm, ''],
  [/\s+([,.;:!?])/g, '$1'],
  [/\s+/g, ' '],
]

/** An answer as one would read it to somebody: without code, marks and what stands in parentheses. */
export function stripMarkdownForTts(text: string | null | undefined): string {
  return apply(laterSteps, withoutParentheses(apply(steps, (text ?? '').trim()))).trim()
}

const apply = (rules: typeof steps, text: string) =>
  rules.reduce((left, [pattern, replacement]) => left.replace(pattern, replacement), text)

/** From the inside out. */
function withoutParentheses(text: string): string {
  const left = text.replace(/\([^()]*\)/g, ' ').replace(/（[^（）]*）/g, ' ')
  return left === text ? text : withoutParentheses(left)
}
