import { normalizePromptMatch } from '@/text/prompts/matching'
import { answerBehind, bearsId, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import { awaitsTranscript } from './cards'

type Cards = readonly ChatMessage[]

/** The prompt has had its answer, so the same words in a new event mean another prompt. */
export function isAnswered(cards: Cards, prompt: ChatMessage): boolean {
  const answer = answerBehind(cards, prompt)
  return Boolean(answer && !answer.isStreaming && answer.text?.trim())
}

export interface PromptName {
  id?: string | null
  text?: string | null
}

/**
 * The card of a spoken prompt whose words an event brings. An id on the screen says which prompt is meant, and so do
 * words that another card has already; else it is the newest one without words.
 */
export function findSpokenPrompt(cards: Cards, { id, text }: PromptName): ChatMessage | undefined {
  const named = id ? cards.find((card) => isPrompt(card) && bearsId(card, id)) : undefined
  if (named) return awaitsTranscript(named) ? named : undefined
  const words = normalizePromptMatch(text)
  const isKnown = words !== '' && cards.some((card) => isPrompt(card) && normalizePromptMatch(card.text) === words)
  return isKnown ? undefined : cards.findLast(awaitsTranscript)
}

interface Search {
  from: 'newest' | 'oldest'
  /** How texts are compared, both normalised. */
  matches?: (cardText: string, text: string) => boolean
  /** Which cards may be found by their text alone. */
  among?: (card: ChatMessage) => boolean
}

const areEqual = (one: string, other: string) => one === other

/**
 * The card of a prompt. An id anywhere in the list goes before any text: short prompts are repeated all day, and "devam"
 * names many cards.
 */
export function findPrompt(cards: Cards, { id, text }: PromptName, search: Search): ChatMessage | undefined {
  const { from, matches = areEqual, among = () => true } = search
  const find = (test: (card: ChatMessage) => boolean) =>
    from === 'newest'
      ? cards.findLast((card) => isPrompt(card) && test(card))
      : cards.find((card) => isPrompt(card) && test(card))

  const named = id ? find((card) => bearsId(card, id)) : undefined
  if (named) return named
  const wanted = normalizePromptMatch(text)
  if (!wanted) return undefined
  return find((card) => matches(normalizePromptMatch(card.text), wanted) && among(card))
}
