import type { ChatMessage } from '../../src/wire/conversations.ts'
import type { Company } from '../company.ts'

export interface KeptMessage {
  /** Stays the same while the message's own id still changes. */
  key: string
  message: ChatMessage
}

/** The messages of every conversation, oldest first. */
export function createTranscripts({ records }: Pick<Company, 'records'>) {
  const messages = records.shelf<KeptMessage>('messages')
  const placeOf = (conversationId: string, key: string) => `${conversationId}/${key}`

  return {
    read: (conversationId: string): ChatMessage[] => messages.list(conversationId).map(({ message }) => message),
    entries: (conversationId: string): KeptMessage[] => messages.list(conversationId),
    get: (conversationId: string, key: string): ChatMessage | undefined =>
      messages.get(placeOf(conversationId, key))?.message,
    write: (conversationId: string, key: string, message: ChatMessage) =>
      messages.put(placeOf(conversationId, key), { key, message }, conversationId),
    clear(conversationId: string) {
      for (const { key } of messages.list(conversationId)) messages.remove(placeOf(conversationId, key))
    },
  }
}

export type Transcripts = ReturnType<typeof createTranscripts>
