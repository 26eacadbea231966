import type { Ref } from 'vue'
import type { ChatEvent } from '@/wire/events'

/** The life of a turn: what the server's events do to the open conversation's cards. */
export interface Turns {
  /** A turn of the open conversation is being answered. */
  isGenerating: Ref<boolean>
  handleChatEvent(event: ChatEvent): void
}
