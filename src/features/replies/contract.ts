import type { Ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'

/** Quotes of messages, and the way back to them. */
export interface Replies {
  /** The message that the next prompt answers. */
  replyingToMessage: Ref<ReplyTo | null>
  /** What a prompt that answers this message carries along. */
  referenceTo(message: ChatMessage): ReplyTo
  /** Makes it the message that the next prompt answers, and leads to the composer. */
  replyToMsg(message: ChatMessage | null): void
  /** Brings the message on screen, from another conversation if need be. */
  jumpToMessage(target: string | ReplyTo): void
  /** Which of the prompts the navigator stands on, from 0. */
  activePromptNavIndex: Ref<number>
  /** That prompt lies above what is on screen. */
  isCurrentPromptAboveTop: Ref<boolean>
}
