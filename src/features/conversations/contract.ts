import type { Ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'

/** The conversation on screen. */
export interface Conversations {
  /** The conversation that the composer writes to; a new one may not be known to the server yet. */
  activeConversationId: Ref<string | null>
  activeConversationTitle: Ref<string>
  /** The cards of the open conversation, oldest first. */
  messages: Ref<ChatMessage[]>
  /** Opens a conversation; resolves to whether its transcript has arrived. */
  loadConversation(id: string): Promise<boolean>
  /** Makes an id for a conversation that begins with its first prompt. */
  beginConversation(): string
}
