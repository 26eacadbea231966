import { nextTick } from 'vue'
import type { Prompt, PromptGoal, PromptOutcome, PromptPlace } from '../composer/contract'
import { contactTag, taskTag, withContext } from './contextTags'
import type { Crm, CrmContact, CrmTarget, TaskPrompt, ZenTask } from './contract'
import type { Neighbours } from './neighbours'
import { notePlace } from './stillThere'
import { createTopicChats } from './topicChats'

/** The screen on which a prompt was written, and what was selected there. */
interface Selection {
  screen: string
  contact: CrmContact | null
  task: ZenTask | null
}

/** Brings what is asked on the CRM and the tasks screen into the conversations that it belongs to. */
export function createCrm(
  workspace: Neighbours,
  { activeCrmContact, crmContactsDirectory }: Pick<Crm, 'activeCrmContact' | 'crmContactsDirectory'>,
) {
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

  const openFor = (target: CrmTarget) =>
    ensureCrmSession(target, notePlace(workspace, activeCrmContact, target.contact))

  const openFocusRoom = () => ensureZenRoomSession(notePlace(workspace, activeCrmContact))

  /** As it is stored with a prompt: the selection may be another one when its conversation is found. */
  const goalOf = (target: CrmTarget): PromptGoal => ({
    of: 'crm',
    wanted: { contact: target.contact && inShort(target.contact), projectId: projectOf(target) } satisfies CrmTarget,
  })
  const focusRoom: PromptGoal = { of: 'crm', wanted: { isFocusRoom: true } }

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
      const text = contactTag(target.contact) + words
      await workspace.composer.sendPrompt({ text, attachments: [], goal: goalOf(target) })
    })
  }

  async function handleTaskPromptSend({ task, prompt = '', attachments = [], projectId }: TaskPrompt) {
    const words = prompt.trim()
    if (!words && !attachments.length) return
    const text =
      taskTag(task, projectId || task?.project_id || 'tovin') +
      (words || 'Ekli dosyaları inceleyip bu görev için adım öner.')
    await sendOnce({ text, attachments }, async () => {
      const taskPrompt = { text, attachments, goal: focusRoom, ignoresOtherConversations: true }
      const { outcome, conversationId, detail } = await workspace.composer.sendPrompt(taskPrompt)
      if (outcome !== 'refused') return
      const reason = `Dosya yükleme hatası: ${detail}`
      workspace.toast.showGuideToast(reason, 'Uyarı', '⚠️')
      workspace.composer.returnToWriter({ ...taskPrompt, conversationId }, reason)
    })
  }

  async function speakInto(chat: Promise<PromptPlace>) {
    if ((await chat).isInBackground) return
    await nextTick()
    void workspace.voice.startVoiceRecording(false)
  }

  function handleTasksToast(payload: string | { message?: string }) {
    const message = typeof payload === 'string' ? payload : payload.message
    if (message) workspace.toast.showGuideToast(message)
  }

  const buildSharedTabContextPrefix = ({ screen, contact, task }: Selection) =>
    screen === 'crm' ? contactTag(contact) : taskTag(task, task?.project_id || selectedProjectId())

  /** It is safe with the press, together with whom it is about: the page may end before its conversation is found. */
  async function sendFromSharedTab(prompt: Prompt, selection: Selection): Promise<PromptOutcome> {
    const needsContext = prompt.text !== '' || prompt.how === 'send'
    const text = needsContext ? withContext(prompt.text, buildSharedTabContextPrefix(selection)) : ''
    const goal = selection.screen === 'crm' ? goalOf({ contact: selection.contact }) : focusRoom
    return workspace.composer.sendPrompt({ ...prompt, text, goal, ignoresOtherConversations: true })
  }

  const conversationFor: Crm['conversationFor'] = ({ isFocusRoom, ...target }, mayTakeAlong) => {
    const mayShow = notePlace(workspace, activeCrmContact, target.contact, mayTakeAlong)
    return isFocusRoom ? ensureZenRoomSession(mayShow) : ensureCrmSession(target, mayShow)
  }

  return {
    conversationFor,
    fetchCrmContactsDirectory,
    openCrmContactChat: async (target: CrmTarget) => void (await openFor(target)),
    handleCrmPromptSend,
    handleCrmVoicePrompt: (target: CrmTarget) => speakInto(openFor(target)),
    openZenRoomChat: async () => void (await openFocusRoom()),
    handleTaskPromptSend,
    handleZenVoicePrompt: () => speakInto(openFocusRoom()),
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
