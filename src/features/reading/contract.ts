import type { Reactive, Ref } from 'vue'
import type { ChatMessage, ScrollState } from '@/wire/conversations'
import type { Sender } from '@/wire/prompts'

/** The prompt that a conversation holds at the top of the chat, with enough of it to find it under another id. */
export interface LockedPromptMeta {
  id: string | null
  msgId: string | null
  textPrefix: string | null
  promptText: string | null
  setAt: number
}

/** From here on nothing was read. */
export interface ScrollBookmark {
  msgId: string
  isOngoingPin: boolean
  label: string
  createdAt: number
}

type ByConversation<T> = Reactive<Record<string, T>>

/** Where the reader is in each conversation, here and on the other devices. */
export interface Reading {
  /** The element in which the transcript scrolls, while there is one. */
  chatContainer: Ref<HTMLElement | null>

  saveSmartScroll(immediate?: boolean, clearUnseen?: boolean, targetConvOverride?: string | null): ScrollState | null
  getSavedScrollAnchorForActiveConv(convIdOverride?: string | null): ScrollState | null
  resolveMessageInLoadedList(
    msgId: string | null | undefined,
    textPrefix?: string | null,
    sender?: Sender | null,
    msgIndex?: number | null,
  ): ChatMessage | null
  applySmartScroll(
    state: ScrollState & { exact_refresh_restore?: boolean },
    isRemote?: boolean,
    showBookmarkOnRestore?: boolean,
  ): void

  scrollBookmarkByConv: ByConversation<ScrollBookmark>
  lockedTopPromptByConv: ByConversation<string>
  lockedPromptMetaByConv: ByConversation<LockedPromptMeta>
  /** The chat must not follow what arrives at its end. */
  autoScrollPausedByConv: ByConversation<boolean>
  topLockSpacerHeightByConv: ByConversation<number>
  /**
   * An answer arrives in a conversation that nobody looks at: holds its place at the prompt, so that the reader finds
   * the answer's beginning.
   */
  markAwayResponsePromptLock(
    conversationId: string | null | undefined,
    promptText?: string | null,
    promptMessageId?: string | null,
  ): void
  /** Removes the space that kept the prompt at the top while its answer grew. */
  finalizeStreamingTopLockSpacer(conversationId?: string | null): void
  isUserActivelyViewingConv(conversationId: string | null | undefined): boolean
  findFirstOngoingUserPrompt(conversationId?: string | null): ChatMessage | null
  alignPromptToTopAndLock(
    msgId: string | null,
    conversationId?: string | null,
    showMarker?: boolean,
    promptTextHint?: string | null,
    pauseAutoScroll?: boolean,
  ): void

  scrollChatToBottom(force?: boolean): void
  /** The reader has left the end of the chat. */
  chatUserScrolledUp: Ref<boolean>
  showScrollBottomBtn: Ref<boolean>
  /** How much of the chat lies below what is on screen, in pixels. */
  distanceToBottom(): number
  /** Keeps the view steady after an answer has grown. */
  handleStreamingScrollUpdate(conversationId?: string | null): void
  /** While it lasts, the position on screen is being restored and is not the reader's. */
  markRestoringConversationScroll(durationMs?: number): void
  getIsRestoringConversationScroll(): boolean
}
