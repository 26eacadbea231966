const openings = [
  '⚡ **İşlem Yürütülüyor...**',
  '⚡ **İstem Terminalde İşleniyor...**',
  '⚡ **Tovin Analiz Ediyor...**',
  '⚙️ *Terminal üzerinden yürütülen',
  '✅ *İşlem terminalde tamamlandı.*',
]

/** The text only says that tools are at work, or were: it stands in an answer's place and is none. */
export function isSyntheticToolText(text: string | null | undefined): boolean {
  const line = text?.trim() ?? ''
  if (!line || line.length > 400) return false
  const countsTools = line.startsWith('⚡') && line.includes('araç çalıştırıldı') && line.length < 150
  return countsTools || openings.some((opening) => line.startsWith(opening))
}
