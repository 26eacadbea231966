import { attachmentsIn, haveSameWords } from '@/text/prompts/envelope'
import { bearsId, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { EditedPrompt } from '../contract'

/** The card of an edited prompt. A load gives one that was sent from here another id, and others may say the same. */
export function findEdited(
  cards: readonly ChatMessage[],
  { promptId, task, words, files = [], place }: Omit<EditedPrompt, 'conversationId'>,
): ChatMessage | undefined {
  const prompts = cards.filter(isPrompt)
  const saysIt = ({ text, attachments = [] }: ChatMessage) =>
    haveSameWords(text, words) &&
    files.every((file) => [...attachments, ...attachmentsIn(text)].some(({ url }) => url === file))
  return (
    prompts.find((card) => bearsId(card, promptId)) ??
    prompts.find(({ db_task_id }) => task && db_task_id === task) ??
    prompts.find((card, index) => index === place && saysIt(card)) ??
    prompts.findLast(saysIt)
  )
}
