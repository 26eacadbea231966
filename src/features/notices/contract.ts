import type { ComputedRef, Ref } from 'vue'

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
  openParallelTasksModal(): void
  closeParallelTasksModal(): void
}
