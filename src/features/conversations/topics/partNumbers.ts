import type { Conversation } from '@/wire/conversations'

/** A topic that has outgrown one conversation goes on in numbered parts: "Terminal", "Terminal #2", "Terminal #3". */
export function partNumberIn(title: string): number | null {
  const [, number] = /#(\d+)/.exec(title) ?? /(?:terminal|part)\s*(\d+)/i.exec(title) ?? []
  return number ? Number(number) : null
}

const note = String.raw`(?:\s*\([^)]*\))?$`
const partSuffix = new RegExp(String.raw`\s*#\d+${note}`)
const bareNumber = new RegExp(String.raw`\s+\d+${note}`)

/** The title without what tells the parts of a topic apart. */
export function titleOfSeries(title: string): string {
  return title
    .trimEnd()
    .replace(/\s*\(Güncel\)$/i, '')
    .replace(partSuffix, '')
    .trim()
}

function topicOf(title: string): string {
  const current = title.split(' (Güncel)')[0]!.trimEnd()
  return current.replace(partSuffix, '').replace(bareNumber, '').trim().toLowerCase()
}

const isTerminal = (title: string) => /^terminal/i.test(title)

/** The number of the open conversation's next part, as far as the listed parts of its topic tell. */
export function nextPartNumber(open: Conversation, listed: Conversation[], announced: number): number {
  const title = open.title || 'Sohbet'
  const topic = topicOf(title)
  const parts = listed
    .filter((one) => one.id !== open.id || open.is_closed)
    .filter(
      (one) =>
        topicOf(one.title ?? '') === topic ||
        one.parent_conv_id === open.id ||
        (isTerminal(title) && (isTerminal(one.title ?? '') || one.is_terminal_chat)),
    )
  const numbers = parts.flatMap((one) => [one.part_number ?? 0, partNumberIn(one.title ?? '') ?? 0])
  return Math.max(announced || 1, Math.max(0, ...numbers) + 1)
}
