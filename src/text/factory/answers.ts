import { normalizePromptMatch } from '@/text/prompts/matching'
import { endingOf } from '@/text/turns/endings'
import { isAnswer, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'

export type AnswerState = 'streaming' | 'broken' | 'finished'

const continuation = /^\s*devam(?!\p{L})|kaldığın yerden/iu

/**
 * The cards that tell what became of a prompt. Where one answer follows another, it goes on with what broke off there:
 * the last one counts. An approval that was laid between them answers nothing.
 */
export const turnsIn = (cards: readonly ChatMessage[]) =>
  cards.filter((card) => !card._isApprovalCard).filter((card, at, all) => isPrompt(card) || !isAnswer(all[at + 1]))

/** The text of an answer that is still being written is not looked at, so that it may grow undisturbed. */
export function stateOf(answer: ChatMessage): AnswerState {
  if (answer.isStreaming) return 'streaming'
  return !answer.text?.trim() || endingOf(answer) ? 'broken' : 'finished'
}

/** The prompt takes up an answer that broke off. */
export const goesOn = (prompt: string) => continuation.test(prompt)

interface Answer {
  /** Nothing more comes of a broken one once something else was asked for. */
  state: AnswerState | 'given up'
  text: string
}

/** What a prompt has brought so far; null where the cards don't tell. */
export function answerTo(prompt: string, cards: readonly ChatMessage[]): Answer | null {
  const turns = turnsIn(cards)
  const words = normalizePromptMatch(prompt)
  const asked = turns.findLastIndex((card) => isPrompt(card) && normalizePromptMatch(card.text) === words)
  let state: AnswerState | undefined
  for (const card of asked < 0 ? [] : turns.slice(asked + 1)) {
    if (isPrompt(card)) {
      if (state === 'broken' && !goesOn(card.text)) return { state: 'given up', text: '' }
      continue
    }
    state = stateOf(card)
    if (state === 'finished') return { state, text: card.text }
  }
  return state ? { state, text: '' } : null
}
