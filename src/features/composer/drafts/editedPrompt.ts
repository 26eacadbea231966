import { haveSameWords } from '@/text/prompts/envelope'
import { bearsId, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { EditedPrompt } from '../contract'

/**
 * The card of an edited prompt. A load gives one that was sent from here another id: then it has kept its place, and
 * others may say the same.
 */
export function findEdited(
  cards: readonly ChatMessage[],
  { promptId, words, place }: Omit<EditedPrompt, 'conversationId'>,
): ChatMessage | undefined {
  const prompts = cards.filter(isPrompt)
  const saysIt = ({ text }: ChatMessage) => haveSameWords(text, words)
  return (
    prompts.find((card) => bearsId(card, promptId)) ??
    prompts.find((card, index) => index === place && saysIt(card)) ??
    prompts.findLast(saysIt)
  )
}
