import { sanitizeUserPromptText } from '@/text/prompts/envelope'
import { isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'

type Edit = Pick<ChatEventOf<'prompt_edited'>, 'message_id' | 'db_task_id' | 'prev_text'>

/** The card of an edited prompt: by its ids in the whole transcript, and only then by the words that it had. */
export function findEditedPrompt(messages: readonly ChatMessage[], edit: Edit): ChatMessage | undefined {
  const { message_id, db_task_id } = edit
  const before = sanitizeUserPromptText(edit.prev_text)
  return (
    messages.find((card) => card.id === message_id || (db_task_id && card.db_task_id === db_task_id)) ??
    messages.find((card) => isPrompt(card) && before && sanitizeUserPromptText(card.text).includes(before))
  )
}
