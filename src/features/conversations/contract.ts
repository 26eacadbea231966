import type { ComputedRef, Ref } from 'vue'
import type { Attachment } from '@/wire/attachments'
import type { ChatMessage, Conversation, ScrollState } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'

/** A cell that everybody reads and only its feature writes. */
type Shown<T> = Readonly<Ref<T>>

/** Conversations: which one is open, the list they stand in, and what one can do with them. */
export interface Conversations
  extends
    OpenConversation,
    Loading,
    ConversationList,
    ProposedTitles,
    Lifecycle,
    ReadState,
    Groups,
    CrmAccordion,
    Topics,
    WithoutContext {
  /** The user chooses conversations that are to become one. */
  isMergeMode: Ref<boolean>
  cancelMergeMode(): void
  /** Continues the interrupted turn that wrote the given answer; without one, that of the open conversation. */
  resumeActiveConversation(customPrompt?: string | null, answer?: ChatMessage): Promise<void>
}

/** The conversation on screen. Whoever wants to change which one that is calls one of the operations. */
interface OpenConversation {
  /** The conversation that the composer writes to; a new one may not be known to the server yet. */
  activeConversationId: Shown<string | null>
  /** The conversation whose transcript `messages` holds; another one, or none, while a load is under way. */
  loadedConversationId: Shown<string | null>
  activeConversationTitle: Shown<string>
  activeConversationIsClosed: Shown<boolean>
  /** It closes when its running answer and its queue are done. */
  activeConversationPendingClose: Shown<boolean>
  /** The user chose the title before the first prompt: whoever enters the chat into the list marks it `custom_title`. */
  isTitleTyped: Shown<boolean>
  /** A new chat is open in which nothing has been asked yet. */
  isNewChatDraft: Shown<boolean>
  /** The cards of the open conversation: the transcript, oldest first, then the prompts that wait. */
  messages: Shown<readonly ChatMessage[]>
  /** The device comes back to it at the next start, whichever tab was left last. Without an id, it is the open one. */
  rememberActive(id?: string): void
  /** The last load of the open conversation failed, so that its emptiness says nothing. */
  hasLoadFailed: Shown<boolean>

  /**
   * Adds a card behind another one. Without that, a waiting prompt comes last, and everything else before those that
   * wait. Answers it as it lives there.
   */
  addCard(card: ChatMessage, behind?: ChatMessage): ChatMessage
  removeCards(isGone: (card: ChatMessage) => boolean): void
  /** Those of a conversation that was left, as it will come back on screen. */
  keptCards(conversationId: string): readonly ChatMessage[]
  /** For rules that add and take out several cards at once. */
  changeCards<Result>(change: (cards: ChatMessage[]) => Result): Result
  /** These are the cards from now on, in this order. */
  arrangeCards(cards: ChatMessage[]): void

  /** A turn that runs may come on screen: nothing is open or about to come back, and nobody has begun anything else. */
  mayOpenByItself(): boolean
  /** It is open, and may be read anew under its reader: nobody speaks there or changes a prompt that waits in it. */
  isAtRest(id: string): boolean
  /**
   * For who asks for another conversation: what this returns says, when it has come, whether it may open. Those given are
   * gone by then.
   */
  mayTakeAlong(gone?: (string | null)[]): () => boolean
  /** Switches the view without asking the server: to the copy in memory, else to an empty transcript. */
  showConversation(id: string, title?: string): void
  /**
   * Gives the first prompt of a new chat its conversation, and opens it, empty, under the title shown. It stays a new
   * chat where that prompt has to wait for its files. A reload has kept its id.
   */
  beginConversation(isDraft?: boolean, id?: string): string
  /** The server has given the open conversation its final id. Nothing else on the screen changes. */
  adoptConversationId(id: string): void
  /** The id that a conversation has by now: for whoever named it, waited, and goes on. */
  currentIdOf(id: string): string
  /** Empties the chat, as when another project is selected; the given conversation is the one to load next. */
  resetChatView(nextConversationId: string | null): void
}

export interface LoadConversationOptions {
  /** The user asked for it: comes to the chat screen and closes what lies over it. */
  userTriggered?: boolean
  /** The same for a notification; the first prompt that was not seen yet goes to the top. */
  fromNotification?: boolean
  keepMergeMode?: boolean
  /** Leaves the view where it is. */
  skipScroll?: boolean
  /** Keeps a reply target that belongs to no message of this conversation. */
  preserveReplyDraft?: boolean
  /** Brings back exactly what was on screen before the page was reloaded. */
  isRefreshRestore?: boolean
  refreshScrollState?: ScrollState | null
  refreshVisibleLimit?: number | null
  refreshHadBookmark?: boolean
  notificationPromptPrefix?: string
  notificationMessageId?: string
}

interface Loading {
  /** Opens a conversation; resolves to whether its transcript has arrived and is shown. */
  loadConversation(id: string, options?: LoadConversationOptions): Promise<boolean>
}

export interface ConversationList {
  /** The conversations of the selected project and its sub-projects, newest prompt first. */
  conversations: Ref<Conversation[]>
  /** What can be said of an empty list. */
  listState: Shown<'loading' | 'ready' | 'failed'>
  isMobileSidebarOpen: Ref<boolean>
  /**
   * Refreshes the list, and opens a conversation of it where none is open and nothing forbids it. Resolves to whether
   * the server gave the list.
   */
  fetchConversations(autoSelectLatest?: boolean, preventAutoSelect?: boolean): Promise<boolean>
  /** Records a prompt: its conversation and its project move to the top. Nothing is asked of the server. */
  touchConversationPromptTime(
    conversationId: string,
    timestampSec?: number,
    titleIfNew?: string | null,
    projectId?: string | null,
    subprojectId?: string | null,
  ): void
  sortConversationsByLastPrompt(): void
  toggleMobileSidebar(): void
  /** Changes a conversation where it is listed and, when it is the open one, in the header. */
  updateConversation(id: string, changes: Partial<Conversation>): void
  /**
   * Takes over what the server says about the closing of a conversation, with the record that it sent along: in the
   * list, in the header and in this device's memory of closing times.
   */
  applyClosing(id: string, state: 'open' | 'closing' | 'closed', record?: Conversation | null): void
}

export interface ProposedTitles {
  /** What a conversation may be called that begins with this prompt, until the server names it. */
  proposeTitle(text: string, replyTo?: ReplyTo | null, attachments?: Partial<Attachment>[]): string
  /** The same for a prompt that is sent before the rules for titles are there. */
  titleWhenKnown(text: string, replyTo?: ReplyTo | null, attachments?: Partial<Attachment>[]): Promise<string>
}

export interface Lifecycle {
  showRenameModal: Ref<boolean>
  renamingConv: Shown<{ id: string | null; title?: string } | null>
  renameInput: Ref<string>
  showCloseConvModal: Ref<boolean>
  convToClose: Shown<Conversation | null>
  /** Opens an empty chat, or returns to the empty one that is open. */
  startNewChat(): void
  openRenameModal(conversation: Conversation): void
  openRenameModalCurrent(): void
  submitRename(): Promise<void>
  confirmDeleteConv(conversationId: string): Promise<void>
  /** Asks how to close an open conversation; reopens a closed one, or calls off a planned closing. */
  toggleCloseConv(conversation: Conversation): Promise<void>
  toggleCloseCurrentConv(): Promise<void>
  confirmCloseOnly(): Promise<void>
  confirmCloseAndStartNewSameName(): Promise<void>
}

export interface ReadState {
  /** Answers that arrived out of sight, by conversation, as this device counted them. */
  unreadConversations: Ref<Record<string, number>>
  persistUnreadConvs(): void
  isConvAlreadyReadLocally(conversation: Conversation): boolean
  isConvUnread(conversation: Conversation): boolean
  getConvUnreadCount(conversation: Conversation): number
  unreadConversationsCount: ComputedRef<number>
  /** Records the reading here at once and tells the server, at intervals or when forced. */
  markConversationRead(conversationId: string | null, forceServer?: boolean, clearScrollUnseen?: boolean): void
  /** An answer of this conversation arrived where the user did not see it. */
  markConversationUnread(conversationId: string, count?: number): void
  /** It was read on another device. */
  clearConversationUnread(conversationId: string): void
}

export interface Groups {
  archiveConversations: ComputedRef<Conversation[]>
  crmContactConversations: ComputedRef<Conversation[]>
  vaultConversations: ComputedRef<Conversation[]>
  crmUnreadCount: ComputedRef<number>
  isConvCrmContactChat(conversation: Conversation): boolean
  isConvInVault(conversation: Conversation): boolean
  recordLocalClosedAt(conversationId: string, closedAtSeconds?: number): void
  clearLocalClosedAt(conversationId: string): void
  getConvClosedAtSec(conversation: Conversation): number
  isVaultAccordionOpen: Ref<boolean>
}

export interface CrmAccordion {
  isCrmAccordionOpen: Ref<boolean>
  toggleCrmAccordion(forceOpen?: boolean | null): void
  persistLocalCrmAccordionState(isOpen: boolean): void
  fetchSidebarUiState(): Promise<void>
}

export interface Topics {
  activeNextPartNumber: Shown<number>
  isRollingOverConversation: Shown<boolean>
  isContinuingTopic: Shown<boolean>
  activeConversationPartNumber: ComputedRef<number | null>
  nextConversationPartNumber: ComputedRef<number>
  /** Archives a closed conversation as a part of its topic and opens the next part. */
  continueTopicConversation(conversationId?: string | null): Promise<void>
  /** The same for a conversation that is still open. */
  rolloverToNewConversation(conversationId?: string | null): Promise<void>
}

/** For the list of conversations: makes one out of several. */
export interface Merging {
  /** In the order in which they were chosen. */
  selectedMergeConvIds: Shown<string[]>
  mergeCustomTitle: Shown<string>
  isMergingConversations: Shown<boolean>
  selectedMergeTotalTurns: ComputedRef<number>
  selectedCrmMergeCount: ComputedRef<number>
  selectedVaultMergeCount: ComputedRef<number>
  toggleMergeMode(): void
  startMergeFromConv(conversation: Conversation | null): void
  cancelMergeMode(): void
  clearMergeSelection(): void
  isConvSelectedForMerge(conversationId: string): boolean
  toggleSelectMergeConv(conversationId: string): void
  getRelatedFamilyConvIds(conversation: Conversation | null): string[]
  selectRelatedFamilyConvs(conversation: Conversation): void
  mergeSelectedConversations(): Promise<void>
}

/** Conversations in which every prompt runs on its own. */
export interface WithoutContext {
  isStatelessOrCatalogConv(conversationOrId: Conversation | string | null | undefined): boolean
  /** The listed conversation that takes media links; only in the root project unless forced. */
  resolveTargetMediaConversation(forceTovin?: boolean): Conversation | null
  /** The same, asked of the server. */
  fetchTargetMediaConversation(): Promise<Conversation | null>
}
