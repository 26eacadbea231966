import { comment } from './markers'
import { inOrder, lineEndsIn, remove, searchIn, skip, type Step } from './scan'

/** The header repeats what the badge's label says. */
const banners: Step[] = [
  /^\[OTOMATİK BİLGİ TABANI \(RAG\) KAYNAKLARI[^\]]*\]/i,
  /^\[(?:TOVIN OTONOM İŞ AKIŞI & PERSONA AKTİVASYONU|TOVIN OTONOM AJANİK ÇALIŞMA DİREKTİFİ|TOVIN YARATIM ALANI — ALT PROJE YÜRÜTME DİREKTİFİ)[^\]]*\]/i,
].map((banner) => (text) => text.replace(banner, ''))

/** "- [Başlık]: metin" becomes a heading and its text. The title may hold brackets of its own. */
function headSources(text: string): string {
  const items = searchIn(text, /^-[^\S\n]*\[/m)
  const titleAt = titlesIn(text)
  const parts: string[] = []
  let at = 0
  for (let item = items(0); item; item = items(Math.max(at, item.end))) {
    const title = titleAt(item.end)
    if (!title) continue
    parts.push(text.slice(at, item.start), `\n\n#### ${title.text}\n\n`)
    at = skip(text, title.end, /\s/)
  }
  return parts.join('') + text.slice(at)
}

/** The title ends at the first bracket with a colon behind it, or with a warning of its age and then a colon. */
function titlesIn(text: string) {
  const brackets = searchIn(text, /\](?=:|[^\S\n]*⚠️)/)
  const colons = searchIn(text, ':')
  const lineEnd = lineEndsIn(text)
  return (start: number) => {
    const close = brackets(start + 1)
    const colon = close && colons(close.end)
    if (!colon || colon.start > lineEnd(start)) return null
    const title = text.slice(start, close.start).trim()
    const age = text.slice(close.end, colon.start).trim()
    return { text: age ? `${title} — ${age}` : title, end: colon.end }
  }
}

/** A heading that stands inside a line gets a line of its own. */
const separateHeadings: Step = (text) => text.replace(/([^\s#])\s+(?=#{1,4}\s)/g, '$1\n\n')

const isTableRow = (line = '') => /^\s*\|.+\|\s*$/.test(line)
const isSeparatorRow = (line = '') => /^\s*\|(?:\s*:?-+:?\s*\|)+\s*$/.test(line)

/** Tables are only read as such with blank lines around them. */
function separateTables(text: string): string {
  if (!text.includes('|')) return text
  const lines = text.split('\n')
  const written: string[] = []
  lines.forEach((line, index) => {
    const last = written.at(-1) ?? ''
    const begins = isTableRow(line) && isSeparatorRow(lines[index + 1]) && last.trim() && !isTableRow(last)
    const follows = line.trim() && !isTableRow(line) && isTableRow(last)
    if (begins || follows) written.push('')
    written.push(line)
  })
  return written.join('\n')
}

const quoteWarnings: Step = (text) =>
  text.replace(
    /^[^\S\n]*⚠️[^\S\n]*\[GÜNCELLİK UYARISI\]:[^\S\n]*([^\n]*)$/gm,
    (_line, rest: string) => `\n> ⚠️ **Güncellik Uyarısı:** ${rest}\n`,
  )

const format = inOrder([
  (text) => text.replaceAll('\r\n', '\n'),
  remove(comment),
  ...banners,
  headSources,
  separateHeadings,
  separateTables,
  quoteWarnings,
  (text) => text.replace(/\n{3,}/g, '\n\n'),
])

/** A directive's text as Markdown that reads well. */
export const formatDirectiveMarkdown = (rawContent: string | null | undefined): string =>
  format(String(rawContent ?? ''))
