import { computed, nextTick, ref } from 'vue'
import { later } from '@/platform/later'
import { contactTag, taskTag } from './contextTags'
import type { Crm, CrmContact, CrmTarget, TaskPrompt, ZenTask } from './contract'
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
  let isReadingDirectory = false
  let hasReadDirectory = false

  async function fetchCrmContactsDirectory(force = false) {
    if (isReadingDirectory || (hasReadDirectory && !force)) return
    isReadingDirectory = true
    const path = '/api/crm/contacts?project_id=all'
    const { ok, status, body } = await workspace.server.get<{ contacts?: CrmContact[] }>(path)
    isReadingDirectory = false
    if (status === 0) console.warn('CRM contacts directory fetch error:', 'yanıt gelmedi')
    if (!ok || !body?.contacts) return
    crmContactsDirectory.value = body.contacts
    hasReadDirectory = true
  }

  const openChats = later(async () => {
    const { createTopicChats } = await import('./topicChats')
    return createTopicChats(workspace, crmContactsDirectory)
  })
  const openContact = async (target: CrmTarget) => (await openChats()).openContact(target)
  const openZenRoom = async () => (await openChats()).openZenRoom()

  const selectedProjectId = () => workspace.projects.selectedProject.value?.id ?? 'tovin'

  async function openCrmContactChat(target: CrmTarget) {
    await openContact(target)
  }

  async function handleCrmPromptSend({ prompt = '', ...target }: CrmTarget & { prompt?: string }) {
    const words = prompt.trim()
    if (!words) return
    const conversationId = await openContact(target)
    await workspace.composer.sendPrompt({ text: contactTag(target.contact) + words, attachments: [], conversationId })
  }

  async function openZenRoomChat() {
    await openZenRoom()
  }

  async function handleTaskPromptSend({ task, prompt = '', attachments = [], projectId }: TaskPrompt) {
    const words = prompt.trim()
    if (!words && !attachments.length) return
    const conversationId = await openZenRoom()
    const text =
      taskTag(task, projectId || task?.project_id || 'tovin') +
      (words || 'Ekli dosyaları inceleyip bu görev için adım öner.')
    const taskPrompt = { text, attachments, conversationId }
    const { outcome, detail } = await workspace.composer.sendPrompt(taskPrompt)
    if (outcome !== 'refused') return
    workspace.composer.takeBack(taskPrompt)
    workspace.toast.showGuideToast(`Dosya yükleme hatası: ${detail}`)
  }

  async function speakInto(chat: Promise<void>) {
    await chat
    await nextTick()
    void workspace.voice.startVoiceRecording(false)
  }

  const handleCrmToast = (message: string) => workspace.toast.showGuideToast(message)

  function handleTasksToast(payload: string | { message?: string }) {
    const message = typeof payload === 'string' ? payload : payload.message
    if (message) handleCrmToast(message)
  }

  function buildSharedTabContextPrefix(screenId: string): string {
    if (screenId === 'crm') return contactTag(activeCrmContact.value)
    if (screenId !== 'tasks') return ''
    return taskTag(activeZenTask.value, activeZenTask.value?.project_id || selectedProjectId())
  }

  async function resolveSharedTabTargetSession(screenId: string) {
    if (screenId === 'crm') return openContact({ contact: activeCrmContact.value })
    return screenId === 'tasks' ? openZenRoom() : null
  }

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
    fetchCrmContactsDirectory,
    isPromptDockMounted,
    sharedPromptDockTarget,
    openCrmContactChat,
    handleCrmPromptSend,
    handleCrmVoicePrompt: (target) => speakInto(openCrmContactChat(target)),
    handleCrmToast,
    openZenRoomChat,
    handleTaskPromptSend,
    handleZenVoicePrompt: () => speakInto(openZenRoomChat()),
    handleTasksToast,
    buildSharedTabContextPrefix,
    resolveSharedTabTargetSession,
  }
}
