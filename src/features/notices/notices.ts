import { computed, ref } from 'vue'
import type { Workspace } from '@/workspace'
import type { Notices } from './contract'
import { createNotificationNavigation } from './navigation'
import { createParallelTasksList } from './parallelTasks'

export function createTovinNotificationCenterModule(workspace: Workspace): Notices {
  const { onNotificationMessageFocus, ...navigation } = createNotificationNavigation(workspace)
  return {
    unlockNotificationAudio: () => {},
    clearChatNotification: () => {},
    showNotificationsModal: ref(false),
    unreadNotificationsCount: computed(() => 0),
    ...createParallelTasksList(workspace),
    ...navigation,
    startNotices: () => void (window.onNotificationMessageFocus = onNotificationMessageFocus),
    showOrUpdateResponseNotification: () => {},
    notifyAgentQuestion: () => {},
    notifyAgentDecision: () => {},
  }
}
