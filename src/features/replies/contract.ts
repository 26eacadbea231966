import type { Reactive, Ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyChainNode, ReplyTo } from '@/wire/prompts'

/** Quotes of messages, and the way back to them. */
export interface Replies extends Quoting, SwipeToReply {
  /** Brings the message on screen, from another conversation if need be. */
  jumpToMessage(target: string | ReplyTo | null): void
  /** The id of the model that answers, or answered, a prompt; empty when nothing is known. */
  getPromptRespondingModel(prompt: ChatMessage | null): string
  getTovinResponseModel(answer: ChatMessage | null): string
}

interface Quoting {
  /** The message that the next prompt answers. */
  replyingToMessage: Ref<ReplyTo | null>
  /** What a prompt that answers this message carries along. */
  referenceTo(message: ChatMessage): ReplyTo
  /** The message; in front of it its prompt, when it is an answer. */
  buildReplyChainHierarchy(message: ChatMessage | null): ReplyChainNode[]
  /** Makes it the message that the next prompt answers, and leads to the composer. */
  replyToMsg(message: ChatMessage | null): void
  /** The next prompt answers nothing; a prompt that is being edited loses its quote too. */
  cancelReply(event?: Event): void
  /** The prompts that were written in reply to this message, in their order. */
  getReplyPromptsForMessage(message: ChatMessage): ReplyChip[]
  copyMessageText(message: ChatMessage | null): Promise<void>
  /** The message that was copied a moment ago. */
  copiedMsgId: Ref<string | null>
}

export interface ReplyChip {
  id: string
  snippet: string
}

/** A card pulled to the right is answered. */
interface SwipeToReply {
  /** The touches that go on, by the id of the card's message. */
  userTouchStates: Reactive<Record<string, CardTouch>>
  onMsgTouchStart(message: ChatMessage, event: TouchEvent): void
  onMsgTouchMove(message: ChatMessage, event: TouchEvent): void
  onMsgTouchEnd(message: ChatMessage, event?: TouchEvent): void
}

export interface CardTouch {
  startX: number
  startY: number
  /** How far the card is pulled, in pixels. */
  diffX: number
  swiping: boolean
}
