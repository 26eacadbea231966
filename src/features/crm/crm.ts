import { computed, nextTick, ref } from 'vue'
import { contactTag, taskTag } from './contextTags'
import type { Crm, CrmContact, CrmTarget, TaskPrompt, ZenTask } from './contract'
import type { Rooms } from './rooms'
import { findTopicConversation, type TopicConversation, withoutContext } from './topicConversation'
import { commandHub, contactTopic, type Topic, zenRoom } from './topics'

export function createTovinCrmModule(workspace: Rooms): Crm {
  const activeCrmContact = ref<CrmContact | null>(null)
  const activeZenTask = ref<ZenTask | null>(null)
  const crmContactsDirectory = ref<CrmContact[]>([])
  const isPromptDockMounted = ref(false)
  const sharedPromptDockTarget = computed(() => {
    const isOnCrmScreen = isPromptDockMounted.value && workspace.screens.activeMainScreen.value === 'crm'
    return isOnCrmScreen ? document.getElementById('crm-shared-prompt-host') : null
  })
  /** Two prompts sent in quick succession must not begin two conversations about the same thing. */
  const opening = new Map<string, Promise<string>>()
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

  function topicOf({ contact, projectId }: CrmTarget): Topic {
    const named = contact?.id ? contact.project_id : undefined
    const fallback = projectId !== 'all' ? projectId : undefined
    const project = named || fallback || selectedProjectId()
    return contact?.id ? contactTopic(contact, project) : commandHub(project)
  }

  const selectedProjectId = () => workspace.projects.selectedProject.value?.id ?? 'tovin'

  /** Shows the topic's conversation in the chat; answers its id. */
  function openTopic(topic: Topic): Promise<string> {
    const key = `${topic.projectId} ${topic.contact?.id ?? topic.idPrefix}`
    const running = opening.get(key) ?? bringUp(topic).finally(() => opening.delete(key))
    opening.set(key, running)
    return running
  }

  async function bringUp(topic: Topic): Promise<string> {
    const conversation = await findTopicConversation(workspace.server, topic)
    if (topic.contact) linkContact(topic.contact, topic.projectId, conversation.id)
    await goToProject(topic.projectId, conversation.id)
    enterInList(topic, conversation)
    const { showConversation, loadConversation } = workspace.conversations
    if (conversation.isNew) showConversation(conversation.id)
    else await loadConversation(conversation.id, { initialLoad: true })
    return conversation.id
  }

  function linkContact(contact: CrmContact, projectId: string, conversationId: string) {
    const link = { crm_conversation_id: conversationId }
    void workspace.server.patch(`/api/crm/contacts/${encodeURIComponent(contact.id)}`, link)
    const known = crmContactsDirectory.value.find(({ id }) => id === contact.id)
    if (known) Object.assign(known, contact, link, { project_id: projectId })
    else crmContactsDirectory.value.unshift({ ...contact, ...link, project_id: projectId })
  }

  async function goToProject(projectId: string, conversationId: string) {
    const { projectsList, selectedProject, selectProject } = workspace.projects
    const project = projectsList.value.find(({ id }) => id === projectId)
    if (project && project.id !== selectedProject.value?.id) await selectProject(project, null, true, conversationId)
    else workspace.screens.switchMainScreen('chat')
  }

  /** The list tells the send that this conversation keeps its title and goes without context. */
  function enterInList({ projectId, marks }: Topic, { id, title }: TopicConversation) {
    const list = workspace.conversations.conversations
    const entry = { title, custom_title: true, ...withoutContext, ...marks }
    const listed = list.value.find((conversation) => conversation.id === id)
    if (listed) return void Object.assign(listed, entry)
    const now = Date.now() / 1000
    list.value.unshift({ id, project_id: projectId, subproject_id: null, last_prompt_at: now, mtime: now, ...entry })
  }

  async function openCrmContactChat(target: CrmTarget) {
    await openTopic(topicOf(target))
  }

  async function handleCrmPromptSend({ prompt = '', ...target }: CrmTarget & { prompt?: string }) {
    const words = prompt.trim()
    if (!words) return
    const conversationId = await openTopic(topicOf(target))
    await workspace.composer.sendPrompt({ text: contactTag(target.contact) + words, attachments: [], conversationId })
  }

  async function openZenRoomChat() {
    await openTopic(zenRoom)
  }

  async function handleTaskPromptSend({ task, prompt = '', attachments = [], projectId }: TaskPrompt) {
    const words = prompt.trim()
    if (!words && !attachments.length) return
    const conversationId = await openTopic(zenRoom)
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
    if (screenId === 'crm') return openTopic(topicOf({ contact: activeCrmContact.value }))
    return screenId === 'tasks' ? openTopic(zenRoom) : null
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
