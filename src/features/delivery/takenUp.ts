import { normalizePromptMatch } from '@/text/matching'
import type { ChatMessage } from '@/wire/conversations'

/** Clocks differ a little, and a turn may have ended in the moment of the press. */
const TOLERANCE_MS = 1000

/**
 * Whether a conversation already holds an addition that was handed over at the given time: in a prompt whose turn was
 * not over by then, or as a prompt of its own that came after. The same words in an older turn are another addition.
 */
export function isTakenUp(
  messages: readonly ChatMessage[],
  addition: string,
  handedOverAt: number,
  timeOf: (isoTime: string | undefined) => number,
): boolean {
  const since = handedOverAt - TOLERANCE_MS
  return messages.some(({ sender, text, created_at }, place) => {
    if (sender !== 'user') return false
    if (normalizePromptMatch(text) === normalizePromptMatch(addition)) return timeOf(created_at) >= since
    const answer = messages[place + 1]
    const isOver = answer?.finished_at_iso !== undefined && timeOf(answer.finished_at_iso) < since
    return !isOver && `${text}\n`.includes(`[Eklenen İstem]: ${addition}\n`)
  })
}
