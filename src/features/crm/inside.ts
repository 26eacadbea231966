import { nextTick, type Ref } from 'vue'
import type { Prompt, PromptOutcome } from '../composer/contract'
import { contactTag, taskTag, withContext } from './contextTags'
import type { Crm, CrmContact, CrmTarget, TaskPrompt, ZenTask } from './contract'
import type { Neighbours } from './neighbours'
import { createTopicChats } from './topicChats'

/** The screen on which a prompt was written, and what was selected there. */
interface Selection {
  screen: string
  contact: CrmContact | null
  task: ZenTask | null
}

/** Brings what is asked on the CRM and the tasks screen into the conversations that it belongs to. */
export function createCrm(workspace: Neighbours, crmContactsDirectory: Ref<CrmContact[]>) {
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

  const { ensureCrmSession, ensureZenRoomSession, projectOf } = createTopicChats(workspace, crmContactsDirectory)

  const selectedProjectId = () => workspace.projects.selectedProject.value?.id ?? 'tovin'

  async function openCrmContactChat(target: CrmTarget) {
    await ensureCrmSession(target)
  }

  const onTheirWay = new Set<string>()

  /** On a slow network nothing seems to happen, and the button is pressed again: that is the same prompt. */
  async function sendOnce(payload: object, send: () => Promise<void>) {
    const prompt = JSON.stringify(payload)
    if (onTheirWay.has(prompt)) return
    onTheirWay.add(prompt)
    await send().finally(() => onTheirWay.delete(prompt))
  }

  async function handleCrmPromptSend({ prompt = '', ...target }: CrmTarget & { prompt?: string }) {
    const words = prompt.trim()
    if (!words) return
    await sendOnce({ words, ...target }, async () => {
      const wanted: CrmTarget = { contact: target.contact && inShort(target.contact), projectId: projectOf(target) }
      const goal = { of: 'crm', wanted } as const
      await workspace.composer.sendPrompt({ text: contactTag(target.contact) + words, attachments: [], goal })
    })
  }

  async function openZenRoomChat() {
    await ensureZenRoomSession()
  }

  async function handleTaskPromptSend({ task, prompt = '', attachments = [], projectId }: TaskPrompt) {
    const words = prompt.trim()
    if (!words && !attachments.length) return
    const text =
      taskTag(task, projectId || task?.project_id || 'tovin') +
      (words || 'Ekli dosyaları inceleyip bu görev için adım öner.')
    await sendOnce({ text, attachments }, async () => {
      const goal = { of: 'crm', wanted: { isFocusRoom: true } } as const
      const taskPrompt = { text, attachments, goal, ignoresOtherConversations: true }
      const { outcome, detail } = await workspace.composer.sendPrompt(taskPrompt)
      if (outcome !== 'refused') return
      workspace.composer.returnToWriter(taskPrompt)
      workspace.toast.showGuideToast(`Dosya yükleme hatası: ${detail}`)
    })
  }

  async function speakInto(chat: Promise<void>) {
    await chat
    await nextTick()
    void workspace.voice.startVoiceRecording(false)
  }

  function handleTasksToast(payload: string | { message?: string }) {
    const message = typeof payload === 'string' ? payload : payload.message
    if (message) workspace.toast.showGuideToast(message)
  }

  const buildSharedTabContextPrefix = ({ screen, contact, task }: Selection) =>
    screen === 'crm' ? contactTag(contact) : taskTag(task, task?.project_id || selectedProjectId())

  const resolveSharedTabTargetSession = ({ screen, contact }: Selection) =>
    screen === 'crm' ? ensureCrmSession({ contact }) : ensureZenRoomSession()

  async function sendFromSharedTab(prompt: Prompt, selection: Selection): Promise<PromptOutcome> {
    const { composer, running } = workspace
    const needsContext = prompt.text !== '' || prompt.how === 'send'
    const text = needsContext ? withContext(prompt.text, buildSharedTabContextPrefix(selection)) : ''
    const { conversationId } = await resolveSharedTabTargetSession(selection)
    const how = running.runsIn(conversationId) ? prompt.how : 'send'
    return composer.sendPrompt({ ...prompt, text, conversationId, how, ignoresOtherConversations: true })
  }

  const conversationFor: Crm['conversationFor'] = ({ isFocusRoom, ...target }, isStillHere) => {
    const { activeMainScreen } = workspace.screens
    const screen = activeMainScreen.value
    const mayShow = () => activeMainScreen.value === screen && isStillHere()
    return isFocusRoom ? ensureZenRoomSession(mayShow) : ensureCrmSession(target, mayShow)
  }

  return {
    conversationFor,
    fetchCrmContactsDirectory,
    openCrmContactChat,
    handleCrmPromptSend,
    handleCrmVoicePrompt: (target: CrmTarget) => speakInto(openCrmContactChat(target)),
    openZenRoomChat,
    handleTaskPromptSend,
    handleZenVoicePrompt: () => speakInto(openZenRoomChat()),
    handleTasksToast,
    sendFromSharedTab,
  }
}

const LONGEST_FACT = 300

/** The screen may hand over all that it knows of a contact: pictures, notes, a history. His own facts are short texts. */
const inShort = (contact: CrmContact) =>
  Object.fromEntries(
    Object.entries(contact).filter(([, fact]) => typeof fact === 'string' && fact.length <= LONGEST_FACT),
  ) as unknown as CrmContact
