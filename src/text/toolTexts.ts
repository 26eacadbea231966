/** With these the server fills an answer that has no words yet. */
const openings = [
  '⚡ **İşlem Yürütülüyor...**',
  '⚡ **İstem Terminalde İşleniyor...**',
  '⚡ **Tovin Analiz Ediyor...**',
  '⚙️ *Terminal üzerinden yürütülen',
  '✅ *İşlem terminalde tamamlandı.*',
]
const LONGEST_SYNTHETIC = 400
const LONGEST_SUMMARY = 150

/** The text tells of running tools and is no answer: it is neither shown nor quoted. */
export function isSyntheticToolText(text: string | null | undefined): boolean {
  const shown = text?.trim() ?? ''
  if (shown.length > LONGEST_SYNTHETIC) return false
  const isSummary = shown.startsWith('⚡') && shown.includes('araç çalıştırıldı') && shown.length < LONGEST_SUMMARY
  return isSummary || openings.some((opening) => shown.startsWith(opening))
}

const LONGEST_ARGUMENTS = 160
const LONGEST_PROMPT = 120

/** What a tool was called with, on one line. */
export function formatToolArgs(args: unknown): string {
  if (!args) return ''
  if (typeof args === 'string') return args.slice(0, LONGEST_ARGUMENTS)
  const { CommandLine, Path, TargetFile, AbsolutePath, query, Prompt, toolSummary } = args as Record<string, unknown>
  if (CommandLine) return String(CommandLine).slice(0, LONGEST_ARGUMENTS)
  const place = Path || TargetFile || AbsolutePath || query
  if (place) return String(place)
  if (Prompt) return String(Prompt).slice(0, LONGEST_PROMPT)
  if (toolSummary) return String(toolSummary).trim()
  try {
    return JSON.stringify(args).slice(0, LONGEST_ARGUMENTS)
  } catch {
    return ''
  }
}
