import type { ComputedRef, Ref } from 'vue'

/** Tells the owner what happened, and leads to it. */
export interface Notices {
  showNotificationsModal: Ref<boolean>
  unreadNotificationsCount: ComputedRef<number>
  /** The list of all turns that run or wait. */
  showParallelTasksModal: Ref<boolean>
  openParallelTasksModal(): void
  closeParallelTasksModal(): void
}
