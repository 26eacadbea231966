import { ref } from 'vue'
import type { Replies } from './contract'

export function createTovinRepliesModule(): Replies {
  return {
    replyingToMessage: ref(null),
    activePromptNavIndex: ref(0),
    isCurrentPromptAboveTop: ref(false),
  }
}
