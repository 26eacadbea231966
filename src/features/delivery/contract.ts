import type { ChatAction } from '@/wire/events'
import type { PromptPayload } from '@/wire/prompts'

/** Gets prompts to the server, over the chat socket or else over HTTP, and hands every event on. */
export interface Delivery {
  /** Opens the chat socket anew in place of the one before. */
  initChatWs(): void
  /** The socket that the page holds at this moment. */
  getChatWs(): WebSocket | null
  /** Says something on the socket; false when it is not open. */
  sendChatAction(action: ChatAction): boolean
  deliverPromptWithSilentRecovery(payload: PromptPayload): void
}
