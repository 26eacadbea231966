import { computed, ref } from 'vue'
import { later, offer } from '@/platform/later'
import { isNamedAfter } from './contactConversations'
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
  const isComposerShared = computed(() => ['crm', 'tasks'].includes(workspace.screens.activeMainScreen.value))

  function sharedConversation(): string | null {
    // The focus room's conversation is found when something is sent there.
    if (workspace.screens.activeMainScreen.value === 'tasks') return 'zen-room'
    const contact = activeCrmContact.value
    const known = contact?.crm_conversation_id || contact?.linked_conversations?.[0]?.conversation_id
    if (known || !contact?.id) return known ? String(known) : null
    const own = workspace.conversations.conversations.value.find(
      ({ id, crm_contact_id }) => crm_contact_id === contact.id || isNamedAfter(contact, id),
    )
    return own?.id ?? null
  }

  const room = later(async () => {
    const { createCrm } = await import('./inside')
    return createCrm(workspace, { activeCrmContact, crmContactsDirectory })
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
    isComposerShared,
    sharedConversation,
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
      'conversationFor',
    ),
    async sendFromSharedTab(prompt) {
      // Fixed with the press: this room's code may still be on its way, and its sender goes on.
      const screen = workspace.screens.activeMainScreen.value
      const selection = { screen, contact: activeCrmContact.value, task: activeZenTask.value }
      return (await room()).sendFromSharedTab(prompt, selection)
    },
  }
}
