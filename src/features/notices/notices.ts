import { computed, ref } from 'vue'
import type { Notices } from './contract'

export function createTovinNotificationCenterModule(): Notices {
  const showParallelTasksModal = ref(false)
  return {
    unlockNotificationAudio: () => {},
    clearChatNotification: () => {},
    showNotificationsModal: ref(false),
    unreadNotificationsCount: computed(() => 0),
    showParallelTasksModal,
    openParallelTasksModal: () => void (showParallelTasksModal.value = true),
    closeParallelTasksModal: () => void (showParallelTasksModal.value = false),
    showOrUpdateResponseNotification: () => {},
    notifyAgentQuestion: () => {},
    notifyAgentDecision: () => {},
  }
}
