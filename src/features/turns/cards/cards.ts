import { normalizePromptMatch } from '@/text/prompts/matching'
import { awaitsWords } from '@/text/prompts/spokenPrompts'
import { bearsId, belongsToSubTask, isAnswer, isPrompt, isStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'

type Cards = readonly ChatMessage[]

export const isEmptyAnswer = ({ text, thought, toolCalls }: ChatMessage) =>
  !text?.trim() && !thought?.trim() && !toolCalls?.length

/** The card holds the place of a spoken prompt whose words are not there yet. */
export const awaitsTranscript = (card: ChatMessage) => isPrompt(card) && awaitsWords(card)

/** The answer that stands right behind a prompt. */
export function answerBehind(cards: Cards, prompt: ChatMessage | null | undefined): ChatMessage | undefined {
  const next = prompt && cards[cards.indexOf(prompt) + 1]
  return isAnswer(next) ? next : undefined
}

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

/** The one that counts where several stream for the same turn: the first with something in it, else the first. */
export function mainStreamingAnswer(cards: Cards, conversationId: string | null | undefined): ChatMessage | undefined {
  const streaming = cards.filter((card) => isStreamingAnswer(card) && !belongsToSubTask(card, conversationId))
  return streaming.find((card) => !isEmptyAnswer(card)) ?? streaming[0]
}
