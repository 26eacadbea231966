import { type Ending, endingOf } from '@/text/turns/endings'
import type { ChatMessage } from '@/wire/conversations'

/** How an answer came to its end, as its line of work shows it. */
interface Outcome {
  sign: string
  words: string
  tone: string
}

const outcomes: Record<Ending, Outcome> = {
  stopped: { sign: '⏹', words: 'Durduruldu', tone: 'text-stop' },
  failed: { sign: '✕', words: 'Tamamlanamadı', tone: 'text-stop' },
  brokenOff: { sign: '!', words: 'Yarıda kaldı', tone: 'text-wait' },
}

/** Null for an answer that was finished. */
export function outcomeOf(answer: ChatMessage): Outcome | null {
  const ending = endingOf(answer)
  return ending && outcomes[ending]
}
