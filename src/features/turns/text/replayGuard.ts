import { isAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'

/*
 * An agent that continues a conversation sometimes prints its earlier answers again before the new one. The guard
 * holds back the beginning of an answer for as long as it could be such a repeat.
 */

/** Shorter answers ("Tamam.") may well be given twice. */
const SHORTEST_REPEAT = 15
/** A held beginning of this length is a repeat that broke off; a shorter one may be an answer of its own. */
const SHORTEST_BROKEN_REPEAT = 60
const MOST_REPEATS = 3

/** The answers given before this card: those noted when it was drawn, and those that stand above it. */
export function earlierAnswers(messages: readonly ChatMessage[], card?: ChatMessage | null): string[] {
  const place = card ? messages.indexOf(card) : -1
  const above = place < 0 ? messages : messages.slice(0, place)
  const finished = above.filter((one) => isAnswer(one) && !one.isStreaming)
  const texts = [...(card?._priorTovinTexts ?? []), ...finished.map(({ text }) => text?.trim() ?? '')]
  return [...new Set(texts.filter((text) => text.length >= SHORTEST_REPEAT))]
}

/**
 * How a text stands to an earlier answer: it repeats it, and the rest follows; or it has said only a part of it so far.
 * Null when it is a text of its own.
 */
function compare(text: string, answer: string): { rest: string } | 'partly' | null {
  if (text === answer || text.trimEnd() === answer) return { rest: '' }
  if (text.startsWith(answer) && /[\r\n]/.test(text.charAt(answer.length))) {
    return { rest: withoutLeadingBreaks(text.slice(answer.length)) }
  }
  return answer.startsWith(text) ? 'partly' : null
}

const withoutLeadingBreaks = (text: string) => text.replace(/^[\r\n]+/, '')

/** A whole text without the earlier answers at its start. */
export function withoutRepeats(text: string, earlier: string[]): string {
  if (!earlier.length) return text
  let rest = text
  for (let cuts = 0; cuts < MOST_REPEATS; cuts++) {
    const next = cutRepeat(rest.trimStart(), earlier)
    if (next === null) break
    rest = next
  }
  return rest
}

function cutRepeat(text: string, earlier: string[]): string | null {
  if (!text) return ''
  for (const answer of earlier) {
    const found = compare(text, answer)
    if (found === 'partly' && text.length >= SHORTEST_REPEAT) return ''
    if (found && found !== 'partly') return found.rest
  }
  return null
}

/** Takes a new piece of the card's text and answers what may be shown now. */
export function passGuard(card: ChatMessage, piece: string, earlier: () => string[]): string {
  if (!piece || card._isAppending || card._replayGuardPassthrough) return piece
  const answers = earlier()
  if (!answers.length) {
    card._replayGuardPassthrough = true
    return piece
  }
  let held = (card._replayGuardBuf ?? '') + piece
  for (let cuts = 0; cuts < MOST_REPEATS; cuts++) {
    const text = held.trimStart()
    const findings = answers.map((answer) => compare(text, answer))
    const rest = findings.map((found) => found !== 'partly' && found?.rest).find(Boolean)
    if (rest) {
      card._replayGuardStrippedAny = true
      held = rest
      continue
    }
    // A complete repeat stays held as well: what comes next may show that it was the beginning of a new answer.
    const isUndecided = findings.some(Boolean)
    if (!isUndecided) break
    card._replayGuardBuf = held
    return ''
  }
  card._replayGuardBuf = ''
  card._replayGuardPassthrough = true
  return card._replayGuardStrippedAny ? withoutLeadingBreaks(held) : held
}

/** The card gets no more text: answers what was still held back and is no repeat. */
export function releaseGuard(card: ChatMessage, earlier: () => string[]): string {
  const held = card._replayGuardBuf
  if (!held) return ''
  card._replayGuardBuf = ''
  card._replayGuardPassthrough = true
  const text = held.trim()
  const isRepeat = earlier().some(
    (answer) => answer === text || (text.length >= SHORTEST_BROKEN_REPEAT && answer.startsWith(text)),
  )
  return text && !isRepeat ? held : ''
}

/** The step belongs to an earlier turn of the conversation. */
export function isStaleStep({ _baselineStepMax: baseline }: ChatMessage, stepIndex: unknown): boolean {
  return typeof stepIndex === 'number' && typeof baseline === 'number' && baseline >= 0 && stepIndex <= baseline
}

/** Steps up to the baseline belong to earlier turns. It only ever rises; conversations without turns have none. */
export function raiseBaseline(card: ChatMessage | null | undefined, baseline: number | undefined, hasTurns: boolean) {
  if (!card || !hasTurns || typeof baseline !== 'number' || baseline < 0) return
  card._baselineStepMax = Math.max(card._baselineStepMax ?? -1, baseline)
}
