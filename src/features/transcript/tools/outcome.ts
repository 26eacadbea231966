import type { ChatMessage } from '@/wire/conversations'

/** How an answer came to its end, as its line of work shows it. */
export interface Outcome {
  sign: string
  words: string
  tone: string
}

const stopped: Outcome = { sign: '⏹', words: 'Durduruldu', tone: 'text-stop' }
const failed: Outcome = { sign: '✕', words: 'Tamamlanamadı', tone: 'text-stop' }
const brokenOff: Outcome = { sign: '!', words: 'Yarıda kaldı', tone: 'text-wait' }

/** The server's words, and those of the device that stopped the answer. */
const stoppedWords = /^\*\((?:K|İşlem k)ullanıcı tarafından durduruldu\)\*$/

/** Null for an answer that was finished. The last words of the others say what happened. */
export function outcomeOf({ text, canResume }: ChatMessage): Outcome | null {
  const lastWords = text.slice(text.lastIndexOf('\n\n') + 1).trim()
  if (stoppedWords.test(lastWords)) return stopped
  if (canResume) return brokenOff
  return lastWords.startsWith('❌ **Hata:**') ? failed : null
}
