import type { ComputedRef, Ref } from 'vue'
import type { ChatMessage, ConversationDetail, ScrollState } from '@/wire/conversations'
import type { Sender } from '@/wire/prompts'
import type { LoadConversationOptions } from '../conversations/contract'

/** Where the reader is in each conversation, here and on the other devices. */
export interface Reading extends ChatPlace, Positions, PromptLock, ReadersHand, PageMoves, PromptNavigator {
  /** Follows the chat, the page and the window; runs once, when the page mounts. */
  startReading(): void
}

interface ChatPlace {
  /** The element in which the transcript scrolls, while there is one. Its cards have the ids "msg-…". */
  chatContainer: Ref<HTMLElement | null>
  /** The reader has left the end of the chat. */
  chatUserScrolledUp: Ref<boolean>
  /** The button that leads back to the end is offered. */
  showScrollBottomBtn: Ref<boolean>
  /** How many prompts were sent while their writer was reading further up. */
  sentBelow: Ref<number>
  /** How much of the chat lies below what is on screen, in pixels. */
  distanceToBottom(): number
  isChatNearBottom(threshold?: number): boolean
}

interface Positions {
  /** Notes where the open conversation is being read. "Immediate" is for moments after which there may be none. */
  saveSmartScroll(immediate?: boolean, clearUnseen?: boolean, targetConvOverride?: string | null): ScrollState | null
  getSavedScrollAnchorForActiveConv(convIdOverride?: string | null): ScrollState | null
  /** Finds a card again that may have got another id: by its id, by how it begins, or by its place. */
  resolveMessageInLoadedList(
    msgId: string | null | undefined,
    textPrefix?: string | null,
    sender?: Sender | null,
    msgIndex?: number | null,
  ): ChatMessage | null
  /** Goes to a saved position, also when the chat is drawn only later. */
  applySmartScroll(state: ScrollState & { exact_refresh_restore?: boolean }, showBookmarkOnRestore?: boolean): void
  /** Where this device last saw the reader of a conversation. */
  lastPositionIn(conversationId: string): ScrollState | null
  /** What is still in memory can be read before the server has answered, and from the right line. */
  returnAtOnce(opened: Opened): void
  /**
   * Brings the reader of a loaded conversation to where reading goes on: exactly where a reload interrupted it, at the
   * first prompt whose answer was not seen, where it was left, or at the end.
   */
  returnToPosition(opened: Opened, detail: ConversationDetail): void
}

/** A conversation that is being opened. */
export interface Opened {
  id: string
  options: LoadConversationOptions
  /** Where this device last saw its reader, before anything of it was shown. */
  position: ScrollState | null
}

/** Either of the two finds it again: the transcript may give it another id. */
export interface LockedPrompt {
  id: string | null
  /** How it begins. */
  text: string | null
}

/** From here on nothing was read. */
export interface ScrollBookmark {
  msgId: string
  isOngoingPin: boolean
  label: string
  createdAt: number
}

/** What a conversation holds at the top of the chat until its reader goes on by himself. */
export interface HeldAtTop {
  /** The prompt whose answer was not read. */
  prompt: LockedPrompt | null
  /** The chat must not follow what arrives at its end. So it is whenever a prompt is held. */
  isPaused: boolean
  /** Space below the last card, in pixels: so the prompt of a short answer can stand at the top. */
  spacer: number
  bookmark: ScrollBookmark | null
}

interface PromptLock {
  heldAtTop(conversationId: string | null | undefined): Readonly<HeldAtTop>
  /** From now on the chat does not follow what arrives at its end. */
  pauseFollowing(conversationId: string): void
  /** Nothing was read from this prompt on. */
  setBookmark(conversationId: string, promptId: string): void
  /**
   * An answer arrives in a conversation that nobody looks at: holds its place at the prompt, so that the reader finds
   * the answer's beginning.
   */
  markAwayResponsePromptLock(
    conversationId: string | null | undefined,
    promptText?: string | null,
    promptMessageId?: string | null,
  ): void
  /** A prompt is sent: what was unread before it is behind its writer. The chat then waits for the reader to scroll. */
  startAfresh(conversationId: string): void
  /** Removes the space that kept the prompt at the top while its answer grew. */
  finalizeStreamingTopLockSpacer(conversationId?: string | null): void
  isUserActivelyViewingConv(conversationId: string | null | undefined): boolean
  findFirstOngoingUserPrompt(conversationId?: string | null): ChatMessage | null
  /** Brings the prompt to the top of the chat and keeps it there until the reader scrolls. */
  alignPromptToTopAndLock(
    msgId: string | null,
    conversationId?: string | null,
    showMarker?: boolean,
    promptTextHint?: string | null,
  ): void
  getActiveScrollBookmark(): ScrollBookmark | null
  /** Removes the bookmark of the open conversation, or of another one: its answers count as seen. */
  dismissScrollBookmark(conversationId?: string | null): void
}

/** For the listeners on the chat container. */
interface ReadersHand {
  onChatScroll(): void
  onUserTouchStartScroll(event: TouchEvent): void
  onUserScrollIntent(event: Event): void
  onChatContainerMouseDown(event: MouseEvent): void
  onChatContainerKeyDown(event: KeyboardEvent): void
  onChatContainerFocus(): void
}

interface PageMoves {
  /** The last card may be given more height than it needs, in pixels, so that its answer has room to grow. */
  leastHeightOf(messageId: string): number
  /** The reader comes to the chat from elsewhere: that he had once gone further up says nothing any more. */
  beginReadingHere(): void
  /** Goes to what its writer has just sent, unless he is reading elsewhere: for an answer, further up by his own hand. */
  showOwnPrompt(isAnsweredNow?: boolean): void
  /** Goes to the end of the chat; without force only when nobody reads further up and no answer is being written. */
  scrollChatToBottom(force?: boolean): void
  scrollToBottomClick(): void
  /** After an answer has grown. It never moves the chat. */
  handleStreamingScrollUpdate(conversationId?: string | null): void
  /** The card ends below what is on screen: its reader has not come to what follows it. */
  isCardAhead(messageId: string): boolean
  /** Makes a change above what is on screen, or in all cards: the lines that are being read stay where they are. */
  keepLinesWhile<Result>(change: () => Result): Result
  /** Something over the chat is about to come or go: the lines that are being read stay where they are. */
  keepLinesInPlace(): void
  /** So many pixels have just been taken from its lower edge: whoever was reading its end goes on seeing it. */
  keepEndInSight(taken: number): void
  /** The browser may move the chat with the keyboard: looks after these times, in ms, and puts it back. */
  keepPlaceWhileKeyboardComes(looksMs: readonly number[]): void
  /** Offers the button that leads back to the end, if more than this lies below what is on screen. */
  showWayDown(furtherThan?: number): void
  /**
   * Lets a card that is drawn glow, and brings it to the middle of the chat, or to its top, or leaves it where it is.
   * Answers whether the card is there.
   */
  showCard(messageId: string, place?: 'middle' | 'top' | 'as it stands'): boolean
  /** While it lasts, the chat's scrolling is the page's own and not the reader's. */
  markProgrammaticScroll(durationMs?: number): void
  /** While it lasts, the position on screen is being restored and is not the reader's. */
  markRestoringConversationScroll(durationMs?: number): void
  getIsRestoringConversationScroll(): boolean
  /** When the reader last scrolled, in epoch milliseconds. */
  getLastLocalUserScrollTime(): number
}

/** Long conversations are read prompt by prompt. */
interface PromptNavigator {
  /** The prompts of the open conversation, also those that wait. */
  userPromptsList: ComputedRef<ChatMessage[]>
  userPromptCount: ComputedRef<number>
  /** Which of them the reader is with, from 0. */
  safePromptNavIndex: ComputedRef<number>
  /** That prompt lies above what is on screen. */
  isCurrentPromptAboveTop: Ref<boolean>
  canNavigatePromptPrev: ComputedRef<boolean>
  navigateToPrompt(direction: 'prev' | 'next'): void
  scrollToPromptByIndex(index: number): void
}
