import type { Ref } from 'vue'
import type { ReplyTo } from '@/wire/prompts'

/** Quotes of messages, and the way back to them. */
export interface Replies {
  /** The message that the next prompt answers. */
  replyingToMessage: Ref<ReplyTo | null>
  /** Which of the prompts the navigator stands on, from 0. */
  activePromptNavIndex: Ref<number>
  /** That prompt lies above what is on screen. */
  isCurrentPromptAboveTop: Ref<boolean>
}
