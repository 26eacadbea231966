import type { Ref } from 'vue'
import type { ChatAction } from '@/wire/events'
import type { PromptPayload } from '@/wire/prompts'
import type { ServerTask } from '@/wire/tasks'
import type { Parcel } from './outbox'

/** A prompt that the server has not yet shown to have. */
export interface OutboxEntry {
  payload: PromptPayload
  /** When it was handed over, in milliseconds; retries leave it as it is. */
  sentAt: number
}

/** Gets prompts to the server, over the chat socket or else over HTTP, and hands every event on. */
export interface Delivery {
  /** Opens the chat socket anew in place of the one before. */
  initChatWs(): void
  /** The socket that the page holds at this moment. */
  getChatWs(): WebSocket | null
  /** Says something on the socket; false when it is not open. */
  sendChatAction(action: ChatAction): boolean
  /** When the socket last opened, brought something or a prompt was acknowledged, in milliseconds. */
  lastChatWsEventTime: Ref<number>
  /** The chat's line is open. A gap that lasts less than three seconds does not count. */
  isLineUp: Readonly<Ref<boolean>>
  /** The socket is open and has not been silent for long: nobody needs to ask over HTTP. */
  isChatWsHealthy(): boolean

  /** Takes charge of a prompt and returns at once: it reaches the server, now or later, and runs there once. */
  deliverPromptWithSilentRecovery(payload: PromptPayload): void
  /** What waits for its acknowledgement, oldest first. */
  pendingPromptDeliveries(): OutboxEntry[]
  hasPendingDelivery(conversationId: string | null | undefined): boolean
  /** The server has the prompts of this conversation or, without an id, all of them. */
  markPromptDeliveryAcked(conversationId?: string | null): void
  /** For what the server's events tell of them. */
  onTheirWay: {
    all(): readonly Parcel[]
    /** The server has these. */
    settle(parcels: readonly Parcel[]): void
    giveUpOnSocket(parcel: Parcel): void
  }

  /** A prompt went out so recently that the server may not yet list its turn. */
  isInPromptStartupGraceWindow(conversationId?: string | null, windowMs?: number): boolean
  /** A turn was asked for without a prompt: the grace begins. */
  notePromptSent(conversationId: string): void
  /** The conversation's turn is over: its grace ends. */
  forgetPromptSentAt(conversationId: string): void
  /** The record tells of an earlier turn than the one that runs now. */
  isFinishedEventStaleForCurrentTurn(conversationId: string, finished: ServerTask | null | undefined): boolean
}
