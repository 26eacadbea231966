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
    parallelModalTick: ref(0),
    isFocusingNotificationTarget: ref(false),
    openParallelTasksModal: () => void (showParallelTasksModal.value = true),
    closeParallelTasksModal: () => void (showParallelTasksModal.value = false),
    showOrUpdateResponseNotification: () => {},
    notifyAgentQuestion: () => {},
    notifyAgentDecision: () => {},
  }
}
