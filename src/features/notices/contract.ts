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
  /** The prompt's message. */
  messageId?: string | null
  promptTopic?: string
  promptText?: string
  /** Stands in for the title of a conversation that has none. */
  agentName?: string
  queueItemId?: string
  /** Epoch seconds. */
  finishedAt?: number
  /** The owner hears of it elsewhere. */
  suppressTovinNotification?: boolean
}

/** Tells the owner what happened, and leads to it. */
export interface Notices extends Raising, Feed, Navigation, ParallelTasks {
  /** Hears which notice was tapped, and brings back the feed. */
  startNotices(): void
}

interface Raising {
  /** Lets the chime sound later; a browser allows that only while the user presses something. */
  unlockNotificationAudio(): void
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
  /** Withdraws the notice of a conversation's answer; without an id, of the open one. */
  clearChatNotification(conversationId?: string | null): void
}

export type NotificationType = 'question' | 'decision' | 'response'

/** A notice as it is kept on the device. */
export interface NotificationFeedItem {
  id: string
  type: NotificationType
  title: string
  body: string
  projIcon: string
  projName: string
  /** The conversation's title without the project's name. */
  cleanTitle: string
  targetPayload: string | null
  projLogoUrl: string | null
  /** Epoch milliseconds. */
  timestamp: number
  isRead: boolean
}

/** What the agents asked and decided, newest first. */
interface Feed {
  showNotificationsModal: Ref<boolean>
  notificationsFilterTab: Ref<'all' | NotificationType>
  notificationsFeedItems: Readonly<Ref<readonly NotificationFeedItem[]>>
  filteredNotificationsList: ComputedRef<readonly NotificationFeedItem[]>
  unreadNotificationsCount: ComputedRef<number>
  markAllNotificationsRead(): void
  clearAllNotificationsFeed(): void
  removeNotificationItem(id: string): void
  /** The owner has chosen an entry: it is read now, and leads to its target. */
  onNotificationFeedItemClick(item: NotificationFeedItem): void
}

interface Navigation {
  /** The target of a notification is being opened: nothing else may open by itself. */
  isFocusingNotificationTarget: Ref<boolean>
  /** Brings the owner to what a notice is about, in whatever form it names the place. */
  focusNotificationTarget(target: unknown): Promise<void>
  /** The target that waits for the workspace, if any; it is handed out once. */
  consumePendingNotificationTarget(): unknown
  /** Selects the target's project and conversation without reading them. */
  preselectNotificationTarget(target: unknown): void
}

export interface ParallelTasks {
  /** The list of all turns that run or wait. */
  showParallelTasksModal: Ref<boolean>
  /** When that list was last brought up to date, in epoch milliseconds. */
  parallelModalTick: Ref<number>
  openParallelTasksModal(): void
  closeParallelTasksModal(): void
  /** Leads to a running prompt, or to one that waits behind it, wherever that is. */
  focusParallelTaskItem(item: ParallelTaskItem, queuedPrompt?: QueueItem): Promise<void>
}
