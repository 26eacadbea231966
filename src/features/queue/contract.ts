import type { ComputedRef, Ref } from 'vue'
import type { Attachment } from '@/wire/attachments'
import type { ChatMessage, ConversationDetail } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import type { ServerTask } from '@/wire/tasks'
import type { AttachedFile } from '../attachments/contract'

/** Where a prompt goes: fixed when the user presses, so that no later switch carries it elsewhere. */
export interface QueueTarget {
  conversationId: string
  projectId: string
  subprojectId: string | null
}

/** What an edit, an upload or a transcript changes in an entry. */
export type QueueItemChanges = Partial<
  Pick<
    QueueItem,
    | 'text'
    | 'attachments'
    | 'reply_to'
    | 'is_editing'
    | 'is_edited'
    | 'updated_at'
    | '_isEdited'
    | '_isVoicePrompt'
    | '_isVoiceTranscribing'
  >
>

export type QueueMode = 'async_parallel' | 'sequential'

/**
 * The prompts that wait for their turn. The server's queue is the one that runs; the list here follows it and keeps
 * what the server has not heard of yet.
 */
export interface Queue {
  /** The waiting prompts of the open conversation, head first. Change them only through the operations below. */
  messageQueue: ComputedRef<QueueItem[]>
  /** The same without the prompt that is being answered already. */
  displayedMessageQueue: ComputedRef<QueueItem[]>

  // Whose list it is, and what the server says about it.
  /** Shows another conversation's queue: its stored copy, until `mergeLoadedQueue` brings the server's. */
  openQueue(conversationId: string | null): void
  /** Merges the queue of a loaded conversation, stores it, and sends again what the server did not know. */
  mergeLoadedQueue(
    conversationId: string,
    detail: Partial<ConversationDetail>,
    running?: ServerTask | null,
    /** When the server was asked for it. */
    askedAt?: number,
  ): QueueItem[]
  /** Merges a list that the server announced. Nothing is sent back. */
  mergeServerQueue(conversationId: string, queue: QueueItem[], running?: ServerTask | null): QueueItem[]
  /** Merges one entry that the server is known to hold, in place of the one with its id. */
  mergeServerItem(conversationId: string, item: QueueItem): void
  /** The server gave a conversation that began here its final id. */
  renameQueue(from: string, to: string): void
  /** The server lists this conversation no more: what was written for it here goes where it went, or to its writer. */
  returnFromRemoved(conversationId: string): Promise<void>
  /** When a page starts: the same for all that the server does not list. */
  returnLeftBehind(listed: ReadonlySet<string>): Promise<void>
  /** The cards of the waiting prompts, to stand behind the transcript. */
  queuedCards(): ChatMessage[]
  /**
   * Repeats what the server has not confirmed: everything when the socket has opened, or what waits in one conversation
   * when the prompts before it have arrived.
   */
  resendUnconfirmed(conversationId?: string): Promise<void>

  // What the user does with it.
  /** Puts a prompt at the end of a conversation's queue, here and on the server, whether or not it is open. */
  addToQueue(item: QueueItem, target: QueueTarget): Promise<void>
  /** Changes an entry here and on the server, whether or not its conversation is still open. */
  changeInQueue(conversationId: string, id: string, changes: QueueItemChanges): Promise<void>
  /**
   * Puts the files of an entry in their place as soon as they are uploaded, unless it is taken out before. Where one does
   * not arrive, the prompt goes without it, and its owner is told.
   */
  awaitFiles(
    conversationId: string,
    id: string,
    files: AttachedFile[],
    upload: Promise<{ arrived: Attachment[] }>,
  ): Promise<void>
  /** The same for those whose page has ended. */
  goWithoutLostFiles(conversationId: string): Promise<void>
  /** Takes an entry out without a word, here and on the server, whether or not its conversation is open. */
  withdrawFromQueue(conversationId: string, id: string): Promise<void>
  /**
   * The words of an entry that has kept their place are there. Answers whether there was such a place, or its owner has
   * given it up.
   */
  finishInQueue(conversationId: string, id: string, words: QueueItemChanges): Promise<boolean>
  syncQueuePersistence(conversationId?: string | null): Promise<void>
  removeFromQueue(queueId: string): void
  removeHeadOfQueue(event?: Event): void
  doRemoveFromQueue(queueId: string): void
  clearQueue(event?: Event): void
  doClearQueue(): void
  /** The owner has deleted the conversation: what waits there goes with it, without a word. */
  removeAllFromQueue(conversationId: string): Promise<void>
  /** Asks the server to start the next prompt of the open conversation, or of another one. */
  processNextInQueue(fallbackItem?: Partial<QueueItem> | null, conversationId?: string | null): Promise<void>
  forceRunQueuedItem(message: ChatMessage): Promise<void>

  // What cards ask.
  /** The prompt of this card still waits. */
  isMessageQueued(message: ChatMessage | null | undefined): boolean
  getQueuePositionNum(messageOrId: ChatMessage | string | null | undefined): number
  /** "#2" */
  getQueuePosition(messageOrId: ChatMessage | string | null | undefined): string
  getQueueTotalCount(): number
  /** A prompt has started: takes every trace of it out of the queue. Answers whether the list or a card changed. */
  purgeQueuedPromptFromLocalState(
    promptText?: string | null,
    queueItemId?: string | null,
    targetConversationId?: string | null,
  ): boolean

  // After a stop.
  showQueueCancelModal: Ref<boolean>
  queueCancelCountdown: Ref<number>
  proceedToNextImmediately(): void
  pauseQueueCountdown(): void
  /**
   * Asks what is to become of the waiting prompts; after ten seconds the next one starts. Nothing opens it now: after a
   * stop the next prompt follows at once.
   */
  openQueueCountdown(): void
  /** Stops the countdown without a word, for whoever decides otherwise. */
  closeQueueCountdown(): void

  // How prompts of different conversations wait for each other. The server may know further modes.
  queueExecutionMode: Ref<QueueMode | (string & {})>
  fetchQueueExecutionMode(): Promise<void>
  setQueueExecutionMode(mode: string): Promise<void>
}
