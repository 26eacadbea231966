import { computed, ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Crm, CrmContact, ZenTask } from './contract'
import type { Neighbours } from './neighbours'

export function createTovinCrmModule(workspace: Neighbours): Crm {
  const activeCrmContact = ref<CrmContact | null>(null)
  const activeZenTask = ref<ZenTask | null>(null)
  const crmContactsDirectory = ref<CrmContact[]>([])
  const isPromptDockMounted = ref(false)
  const sharedPromptDockTarget = computed(() => {
    const isOnCrmScreen = isPromptDockMounted.value && workspace.screens.activeMainScreen.value === 'crm'
    return isOnCrmScreen ? document.getElementById('crm-shared-prompt-host') : null
  })
  const room = later(async () => {
    const { createCrm } = await import('./inside')
    return createCrm(workspace, { activeCrmContact, activeZenTask, crmContactsDirectory })
  })

  return {
    activeCrmContact,
    activeZenTask,
    crmDueCount: ref(0),
    tasksPendingCount: ref(0),
    crmReminderPingCounter: ref(0),
    tasksRefreshCounter: ref(0),
    crmFocusContactRequest: ref(null),
    zenFocusTaskRequest: ref(null),
    crmContactsDirectory,
    isPromptDockMounted,
    sharedPromptDockTarget,
    handleCrmToast: (message) => workspace.toast.showGuideToast(message),
    ...offer(
      room,
      'fetchCrmContactsDirectory',
      'openCrmContactChat',
      'handleCrmPromptSend',
      'handleCrmVoicePrompt',
      'openZenRoomChat',
      'handleTaskPromptSend',
      'handleZenVoicePrompt',
      'handleTasksToast',
      'buildSharedTabContextPrefix',
      'resolveSharedTabTargetSession',
      'conversationFor',
    ),
  }
}
