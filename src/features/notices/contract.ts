import type { ComputedRef, Ref } from 'vue'
import type { QueueItem } from '@/wire/prompts'
import type { ParallelTaskItem } from '../running/contract'

/** What a notice is about, and where it leads. */
export interface NoticeContext {
  conversationId?: string | null
  conversationTitle?: string
  projectId?: string
  projectName?: string
  projectIcon?: string
  subprojectId?: string | null
  subprojectName?: string | null
  subprojectIcon?: string | null
  promptTopic?: string
  promptText?: string
  queueItemId?: string
  /** Epoch seconds. */
  finishedAt?: number
  /** The owner hears of it elsewhere. */
  suppressTovinNotification?: boolean
}

/** Tells the owner what happened, and leads to it. */
export interface Notices {
  /** Lets the chime sound later; a browser allows that only while the user presses something. */
  unlockNotificationAudio(): void
  /** Withdraws the notices of a conversation; without an id, of the open one. */
  clearChatNotification(conversationId?: string | null): void
  showNotificationsModal: Ref<boolean>
  unreadNotificationsCount: ComputedRef<number>
  /** The list of all turns that run or wait. */
  showParallelTasksModal: Ref<boolean>
  /** When that list was last brought up to date, in epoch milliseconds. */
  parallelModalTick: Ref<number>
  openParallelTasksModal(): void
  closeParallelTasksModal(): void
  /** Leads to a running prompt, or to one that waits behind it, wherever that is. */
  focusParallelTaskItem(item: ParallelTaskItem, queuedPrompt?: QueueItem): Promise<void>
  /** The target of a notification is being opened: nothing else may open by itself. */
  isFocusingNotificationTarget: Ref<boolean>
  /** Brings the owner to what a notice is about, in whatever form it names the place. */
  focusNotificationTarget(target: unknown): Promise<void>
  /** The target that waits for the workspace, if any; it is handed out once. */
  takePendingNotificationTarget(): unknown
  /** Selects the target's project and conversation without reading them. */
  preselectNotificationTarget(target: unknown): void
  /** Hears from the Android shell which notice was tapped. */
  startNotices(): void

  /** An answer is ready. */
  showOrUpdateResponseNotification(
    promptText: string,
    promptMessageId: string | null,
    responseText: string,
    context: NoticeContext,
  ): void
  /** An agent waits for the owner. */
  notifyAgentQuestion(text: string, context: NoticeContext): void
  notifyAgentDecision(text: string, context: NoticeContext): void
}
