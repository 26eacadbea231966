import { haveSameWords } from '@/text/prompts/envelope'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Draft, DraftContent, EditedPrompt } from '../contract'
import { findEdited } from '../drafts/editedPrompt'

/** A prompt that the composer holds for editing. */
export interface Edit extends Pick<EditedPrompt, 'conversationId' | 'place'> {
  card: ChatMessage
  isQueued: boolean
  /** What the composer held before; it comes back when the edit ends. */
  aside: Draft | null
  /** What the prompt says where it stands: as it was opened, or as it was saved last. */
  known: DraftContent
  /** What is being saved, or is to be saved next. */
  pressed: DraftContent | null
  /** The queue has the new words, and brings them to the server. */
  isInQueue: boolean
  /** Once it was left: the record that keeps its words until they have their place. */
  recordId?: string
}

/** By this its prompt is found again, also after a reload. */
export const nameOf = ({ card, place, conversationId }: Edit): EditedPrompt => ({
  conversationId,
  promptId: card.id,
  task: card.db_task_id,
  words: card._originalText!,
  files: card._originalAttachments?.map(({ url }) => url),
  place,
})

export type EditedCards = ReturnType<typeof createEditedCards>

/** Finds what belongs to an edit, whatever has been loaded or has started since it was opened. */
export function createEditedCards(workspace: Pick<Workspace, 'conversations' | 'queue'>) {
  function isOpen({ conversationId }: Edit) {
    const { activeConversationId, currentIdOf } = workspace.conversations
    return activeConversationId.value === currentIdOf(conversationId)
  }

  /** A load may have put a new record in the card's place. */
  function cardOf(edit: Edit): ChatMessage {
    return (isOpen(edit) && findEdited(workspace.conversations.messages.value, nameOf(edit))) || edit.card
  }

  /** Equal words alone make a waiting card out of none that was sent: people say the same thing twice. */
  function entryOf(card: ChatMessage) {
    const entries = workspace.queue.messageQueue.value
    const named = entries.find(({ id }) => id === card.id || id === card.queueId)
    return named ?? (card.isQueued ? entries.find(({ text }) => haveSameWords(text, card.text)) : undefined)
  }

  /** It waits no longer, and was not asked either. */
  function isGone(edit: Edit): boolean {
    const isIt = ({ id, queueId }: Pick<ChatMessage, 'id' | 'queueId'>) => [id, queueId].includes(edit.card.id)
    const { conversations, queue } = workspace
    const isThere = queue.messageQueue.value.some(isIt) || conversations.messages.value.some(isIt)
    return edit.isQueued && isOpen(edit) && !isThere
  }

  return { isOpen, cardOf, entryOf, isGone }
}
