import type { ComputedRef, Ref } from 'vue'
import type { TaskCardMeta } from '@/text/prompts/taskCard'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { AttachedFile } from '../attachments/contract'
import type { Attachment } from '@/wire/attachments'

/** Where prompts are written, and the one way on which they leave. Nothing typed is lost before it was handed over. */
export interface Composer extends Sending, Field, ActionButton, Editing, Stopping {}

/** A prompt with everything that belongs to it. Once it is handed over, nobody reads the composer for it any more. */
export interface Prompt {
  /** What it has been called since its first letter. The server gets it, and takes a prompt of one id once. */
  id?: string
  text: string
  /** What is still local is uploaded first. */
  attachments?: AttachedFile[]
  replyTo?: ReplyTo | null
  /** Where it goes: comes on screen with it. Without one it goes to the open conversation, or begins a new one. */
  conversationId?: string | null
  /** Its conversation is still to be found or begun. It is safe meanwhile, also when the page ends. */
  goal?: PromptGoal
  /** Of that conversation; without one, the selected project. */
  projectId?: string
  subprojectId?: string | null
  /** Names the conversation where it is not listed yet. */
  title?: string
  /** Leaves what is on screen as it is. */
  isInBackground?: boolean
  isVoice?: boolean
  taskCard?: Partial<TaskCardMeta> | null
  /**
   * "send" starts it at once, or lets it wait or join where a turn is in its way; "queue" lets it wait in any case;
   * "append" joins the running turn, or answers it when it has just ended.
   */
  how?: 'send' | 'queue' | 'append'
  /** Turns of other conversations never make it wait, whatever the queue mode says. */
  ignoresOtherConversations?: boolean
  /**
   * It goes out in one request, which is not repeated, and the answer tells what became of it: until then its sender
   * keeps the text. Nothing shows it here before the server does. Files that did not arrive hold nothing back.
   */
  awaitsReceipt?: boolean
}

/** Where a prompt goes. Who wants it there knows how to find the conversation, also on a later page. */
export interface PromptGoal {
  of: 'crm' | 'factory'
  /** What the feature's `conversationFor` needs; it can be stored. */
  wanted: object
}

/** A conversation that takes a prompt. */
export type PromptPlace = Pick<Prompt, 'conversationId' | 'projectId' | 'subprojectId' | 'title' | 'isInBackground'>

export interface PromptOutcome {
  outcome: 'sent' | 'queued' | 'appended' | 'refused'
  conversationId: string | null
  /** The card on which the prompt stands; for a refused prompt there is none. */
  cardId: string | null
  /** Why it was refused, or which file did not arrive. Its sender still has the text, and tells the owner. */
  detail: string
  /** Its conversation was closed: the title of the one that took it instead. */
  continuedIn?: string
}

/** What somebody has written and what belongs to it. */
export interface DraftContent {
  text: string
  attachments: Attachment[]
  reply: ReplyTo | null
}

export interface Draft extends DraftContent {
  id: string
  /** The account of its writer: the drafts of all who work at a device lie together. */
  writer?: string
  /** The records in which its words began. */
  from?: string[]
  /** This page has not written it. */
  isFound?: boolean
  /** Rises with every change. */
  version: number
  /** Names of files that were not on the server yet, and end with their page. */
  lostFiles: string[]
  /** Its sender has pressed there. It stands in no field that writes elsewhere. */
  conversationId?: string
  /** Its sender has pressed, and its conversation is being looked for. */
  goal?: PromptGoal & { rest: Partial<Prompt> }
  /** It holds the new words of a prompt that was sent already, or waits; its old ones stand here. */
  edits?: EditedPrompt
  /** It stands in the document viewer's box. */
  question?: Question
}

/** By this it is found again, whatever has been loaded since. */
export interface EditedPrompt {
  conversationId: string
  promptId: string
  /** The server's name for its turn, once that is known. */
  task?: string
  words: string
  /** The addresses of its files: prompts without words differ in nothing else. */
  files?: string[]
  /** Among the prompts; -1 where older ones may still come to stand above it. */
  place: number
}

/** What is asked about a document. */
export interface Question {
  /** As its sender has pressed last: until the server has confirmed it, the same words are the same prompt. */
  asked?: Pick<Prompt, 'text' | 'conversationId' | 'projectId' | 'subprojectId' | 'title' | 'how'> & {
    id: string
    /** The ids of those that went along. */
    files: string[]
    /** The document, as `documents.askedAbout` has it. */
    about?: string
  }
  /** The answer to that is awaited. */
  isUnderWay?: boolean
}

/** What was written and is not handed over yet, as this device keeps it. */
export interface KeptDrafts {
  begin(): Draft
  /** Stores what it says now. Answers it as it is known from then on. */
  save(draft: Draft): Draft
  /** It stands here no more: another page may show it, or the next one find it. */
  leave(id: string): Promise<void>
  /** Its writer has emptied the field. It ends with the last page that shows it. */
  letGo(id: string): Promise<void>
  /** Its words stand elsewhere, or have arrived. */
  forget(id: string): void
}

interface Sending {
  /** The one core for sending. Its target is fixed when it is called. It resolves when the prompt is handed over. */
  sendPrompt(prompt: Prompt): Promise<PromptOutcome>
  /** Where a field of its own keeps what stands in it. */
  drafts: KeptDrafts
  /**
   * For senders without a field of their own: a refused prompt comes to stand before what is written here. One that
   * names its conversation waits until the field writes there, and its writer learns where it is, and the reason.
   */
  returnToWriter(prompt: Prompt, reason?: string): void
  /** What stands in the composer leaves it on another way: the device's other tabs let go of their copies. */
  markDraftSent(): void
  /** Sends what the composer holds, or saves the edit that it holds. */
  sendMessage(conversationId?: string | null): Promise<void>
  /** Lets what the composer holds wait for its turn, or join the running one. */
  handleQueueAction(action: 'queue' | 'append', conversationId?: string | null): Promise<void>
  /** A prompt is on its way out: from the press until a moment after it was handed over. */
  isSending: ComputedRef<boolean>
  /** The same for the conversation that the composer writes to: it takes no other one until then. */
  isSendingHere: ComputedRef<boolean>
}

/** The field and what stands in it. */
interface Field {
  /** What stands there: the one source of what is sent. */
  inputPrompt: Ref<string>
  /** The editable element, while the screen shows it. */
  chatTextarea: Ref<HTMLElement | null>
  /** The field counts as focused; also while a control beside it is used. */
  isChatInputFocused: Ref<boolean>
  isKeyboardOpen: Ref<boolean>
  /** One of the composer's controls is in use: taking the focus from the field means nothing now. */
  isToolbarInteracting: Ref<boolean>
  /** Says so for the given time. */
  markToolbarInteraction(durationMs?: number): void
  placeholder: ComputedRef<string>
  /** The field is at rest and empty: something else may lie over it. */
  isIdle: ComputedRef<boolean>
  /** The text without invisible characters, trimmed. */
  cleanPromptText(text: string | null | undefined): string
  /** Replaces what stands in the field, also while somebody writes there. */
  setDraft(text: string): void
  /** Shows what another tab shows as well, in a free field: until one of them goes on, it is the same prompt. */
  showSharedDraft(text: string): void
  /**
   * Hands a prompt that something else has written to the owner, who looks at it and sends it: shows the chat with the
   * prompt in the field, ready to write on. It stands below what he has half written; an earlier prepared prompt that he
   * has not touched gives way, unless it holds his own words. An empty text only takes that one away. Whatever lies over
   * the page is the caller's to close.
   */
  preparePrompt(text: string, isOwn?: boolean): Promise<void>
  /** Reads the field after somebody has written into its element. */
  onInputPromptChange(event?: Event): void
  /** Brings the element in line with that; what is being typed stays unless it is forced. */
  syncChatTextareaDomWithState(force?: boolean): void
  focusChatInput(event?: Event): void
  /** Takes the focus from the field and lowers the keyboard. */
  blurChatInput(): void
  adjustTextareaHeight(): void
  onChatInputFocus(): void
  onChatInputBlur(): void
  handleTextareaKeydown(event: KeyboardEvent): void
  handleChatTextareaTouchStart(event: TouchEvent): void
  handleChatTextareaTouchMove(event: TouchEvent): void
  handleChatInputWrapperTouchMove(event: TouchEvent): void
  /** Brings back what was written before the page was loaded, and begins to follow field, keyboard and taps. */
  startComposer(): void
}

/** One button that does what fits: speak, send, choose between waiting and joining, or save an edit. */
interface ActionButton {
  hasSendableContent: ComputedRef<boolean>
  isCurrentPromptTargetBusy: ComputedRef<boolean>
  /** The choice between waiting and joining is open. */
  showQueuedActions: Ref<boolean>
  showAttachmentMenu: Ref<boolean>
  handleSendAction(event?: Event): void
  closeQueuedActions(event?: Event): void
  toggleAttachmentMenu(event?: Event): void
  closeAttachmentMenu(event?: Event): void
  /** The conversation to which the screen on show belongs. */
  getTargetConvIdForCurrentScreen(): string | null
  isReplyingToActiveRunningTurn(conversationId?: string | null): boolean
}

/** A prompt that was sent already, or waits, is open in the composer. At most one of the two cells is set. */
interface Editing {
  editingQueuedMessage: Ref<ChatMessage | null>
  editingPromptMessage: Ref<ChatMessage | null>
  /** Whichever of them is set: an edit is open. */
  editedPrompt: ComputedRef<ChatMessage | null>
  /** The open edit is on its way to its place. */
  isSavingEdit: Ref<boolean>
  editPrompt(target: ChatMessage | string): void
  /** An edit that an earlier page left open goes on: with its new words, and what the prompt said when it was opened. */
  resumeEdit(card: ChatMessage, text: string, words: string): void
  saveEditedPrompt(): Promise<void>
  saveEditedQueuedPrompt(): Promise<void>
  /** Leave the open edit, whichever it is, and give the composer back what stood in it before. */
  cancelEditPrompt(event?: Event): void
  cancelEditQueuedPrompt(event?: Event): void
  /** The same where nobody has said so: another conversation comes, and new words for the prompt go on as a draft. */
  leaveEdit(): void
}

export type CancelKind = 'stop' | 'removeFromQueue' | 'clearQueue'

/** Everything that ends a turn or takes prompts away asks first, in one dialog. */
interface Stopping {
  showConfirmCancelModal: Ref<boolean>
  confirmCancelType: Ref<CancelKind>
  /** The conversation, or the queue entry. */
  confirmCancelTargetId: Ref<string | null>
  confirmCancelPromptSnippet: Ref<string>
  promptCancelAction(type: CancelKind, targetId?: string | null, snippet?: string): void
  executeConfirmedCancel(): void
  cancelConfirmationDialog(): void
  /** A tap may still belong to the dialog that has just closed. */
  isCancelActionThrottled(): boolean
  markCancelActionTime(): void
  /** Asks to stop the turn that writes this answer: a sub-task's, or else that of the open conversation. */
  cancelMessage(answer?: ChatMessage): void
  /** Stops a turn without asking; without an id, that of the open conversation. */
  doCancelMessage(conversationId?: string | null): void
  stopAllQueuedPrompts(): void
}
