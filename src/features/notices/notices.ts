import { computed, ref } from 'vue'
import type { Notices } from './contract'
import { createNotificationNavigation, type Rooms } from './navigation'

export function createTovinNotificationCenterModule(workspace: Rooms): Notices {
  const { onNotificationMessageFocus, ...navigation } = createNotificationNavigation(workspace)
  const showParallelTasksModal = ref(false)
  return {
    unlockNotificationAudio: () => {},
    clearChatNotification: () => {},
    showNotificationsModal: ref(false),
    unreadNotificationsCount: computed(() => 0),
    showParallelTasksModal,
    parallelModalTick: ref(0),
    ...navigation,
    startNotices: () => void (window.onNotificationMessageFocus = onNotificationMessageFocus),
    openParallelTasksModal: () => void (showParallelTasksModal.value = true),
    closeParallelTasksModal: () => void (showParallelTasksModal.value = false),
    showOrUpdateResponseNotification: () => {},
    notifyAgentQuestion: () => {},
    notifyAgentDecision: () => {},
  }
}
