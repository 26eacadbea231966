import { editedNow } from '@/wire/cards'
import type { Workspace } from '@/workspace'
import { findEditedPrompt } from '../cards/editedPrompt'
import type { EventHandlers } from './dispatch'

/** A prompt has got new words on another device. */
export function editedPromptEvents(workspace: Pick<Workspace, 'conversations'>): EventHandlers {
  return {
    prompt_edited(event) {
      const { activeConversationId, messages } = workspace.conversations
      const { conversation_id, text, attachments, reply_to, db_task_id } = event
      if (!text || !conversation_id || conversation_id !== activeConversationId.value) return
      const card = findEditedPrompt(messages.value, event)
      if (!card) return
      Object.assign(card, { text, ...editedNow() })
      if (attachments) card.attachments = attachments
      if (reply_to !== undefined) card.reply_to = reply_to
      if (db_task_id) card.db_task_id = db_task_id
    },
  }
}
