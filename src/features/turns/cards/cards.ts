import { awaitsWords } from '@/text/prompts/spokenPrompts'
import { belongsToSubTask, isPrompt, isStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'

type Cards = readonly ChatMessage[]

export const isEmptyAnswer = ({ text, thought, toolCalls }: ChatMessage) =>
  !text?.trim() && !thought?.trim() && !toolCalls?.length

/** The card holds the place of a spoken prompt whose words are not there yet. */
export const awaitsTranscript = (card: ChatMessage) => isPrompt(card) && awaitsWords(card)

/** The one that counts where several stream for the same turn: the first with something in it, else the first. */
export function mainStreamingAnswer(cards: Cards, conversationId: string | null | undefined): ChatMessage | undefined {
  const streaming = cards.filter((card) => isStreamingAnswer(card) && !belongsToSubTask(card, conversationId))
  return streaming.find((card) => !isEmptyAnswer(card)) ?? streaming[0]
}
