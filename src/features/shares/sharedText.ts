const exported = [
  /chat history is attached as .* file to this email/i,
  /sohbet geçmişi bu e-postaya .* dosyası olarak eklendi/i,
]
/** The heading of an exported chat. In a text that comes alone it may be what somebody wanted to share. */
const exportTitle = /^whatsapp chat with | ile whatsapp sohbeti$/i

/** Some of what mail programs and messengers add to a text when they hand it on. */
export const hasExportLines = (text: string) => exported[0]!.test(text) || /sohbet geçmişi bu e-postaya/i.test(text)

/** The text without what chat exports add to it. Its empty lines and indents stay: code would mean something else. */
export function sanitizeSharedText(text: string | null | undefined, hasFileAttachment = false): string {
  const cleaned = (text ?? '')
    .split(/\r?\n/)
    .filter((line) => !exported.some((note) => note.test(line)))
    .filter((line) => !hasFileAttachment || !exportTitle.test(line.trim()))
    .join('\n')
    .replace(/^\s*\n/, '')
    .trimEnd()
  return cleaned.includes('\n') ? cleaned : cleaned.trim()
}
