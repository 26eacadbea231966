/*
 * Carries a task through its form into a conversation thread. Opening a task builds a form and
 * finds or creates the matching thread; submitting turns the form into a structured prompt, writes
 * both sides of the exchange into the thread, files the outcome in the department and tells a
 * framing page. The assistant's answers are composed here from fixed text. The open form and the
 * open thread are the two shared refs, and the chat, approval and dictation actions work on them
 * and return early where the one they need is missing.
 */
import { computed, ref } from 'vue'
import { createDictation } from '@/platform/dictation'
import { timeOfDay } from '@/text/clock'
import { fileOutcome } from '@/text/agents/outcome'
import { structuredPrompt } from '@/text/agents/structuredPrompt'
import { isFramed } from '../../shared/host'
import type { MockupAgent, MockupApproval, MockupTask, MockupThread } from '../records'
import { createTaskForm, findThread, type MockupTaskForm, submissionReply } from '../taskForm'
import type { Decisions } from './decisions'
import { tellHost } from './host'
import type { Place } from './place'

/**
 * Milliseconds between a typed chat message and the composed answer.
 */
const REPLY_DELAY = 400
const coreResult = '\n\n## Çekirdek Çıktısı\nGörev parametreleri işlendi ve canlı ortama uygulandı.'

/** From a task to its form, from the form to a thread with the agent, and to the page that shows this one. */
export function createTaskFlow(place: Place, decisions: Decisions, threads: MockupThread[]) {
  // These can be taken out of place without losing reactivity, because the first two are refs and
  // the third is a plain function.
  const { activeProject, selectedDept, showToast } = place
  const activeTaskConfigCard = ref<MockupTaskForm | null>(null)
  const activeConversations = ref(threads)
  const currentActiveThread = ref<MockupThread | null>(null)
  const inDrawerChatInput = ref('')
  const detailTab = ref<'dms' | 'output'>('dms')

  // Follows each edit of the open form, and becomes an empty string as soon as the form is closed.
  const computedStructuredTaskPrompt = computed(() => {
    const form = activeTaskConfigCard.value
    return form ? structuredPrompt(form, activeProject.value, selectedDept.value) : ''
  })

  function openTaskDataEntryCard(task: MockupTask | null, agent?: MockupAgent) {
    // An agent named by the caller comes first, then the selected one, then the one matched to the
    // task.
    const who = agent ?? place.activeSpecialistAgent.value ?? place.getAgentForTask(task)
    activeTaskConfigCard.value = createTaskForm(activeProject.value, selectedDept.value, who, task)
    ensureThreadForTask(activeTaskConfigCard.value)
  }

  // Looks for a thread that fits the form before adding one, so opening the same task again
  // continues its conversation.
  function ensureThreadForTask(form: MockupTaskForm) {
    const { agentId, agentName, taskTitle } = form
    currentActiveThread.value =
      findThread(activeConversations.value, form) ??
      addThread({ title: form.threadTitle.trim(), agentId, agentName, taskTitle, messages: [] })
  }

  function addThread(thread: Omit<MockupThread, 'id' | 'lastUpdated'>) {
    activeConversations.value.unshift({ id: `conv-${Date.now()}`, lastUpdated: 'Az önce', ...thread })
    // Returns the element read back through the ref, not the object passed in. That one is the
    // reactive proxy, and messages pushed to the plain object would not update the view.
    return activeConversations.value[0]!
  }

  function submitTaskConfigCardAndStartChat() {
    const form = activeTaskConfigCard.value
    if (!form) return
    // Kept in a constant because the computed prompt turns empty once the form is cleared at the
    // end, and both the thread and the host need the same text.
    const prompt = computedStructuredTaskPrompt.value
    // The form may have been edited since it was opened, so its thread is looked up again by the
    // present titles. This also guarantees that currentActiveThread is set for the next line.
    ensureThreadForTask(form)
    const { messages } = currentActiveThread.value!
    messages.push({ role: 'user', content: prompt })

    const { id: projectId, name: projectName } = activeProject.value
    // The outcome has to go into the stored record, so the department is fetched from the map by
    // id; selectedDept comes from the derived list with progress.
    const department = place.projectDepartmentsMap[projectId]!.find((one) => one.id === selectedDept.value.id)
    if (department) fileOutcome(department, form, coreResult)
    if (form.stepRef) form.stepRef.progress = 100
    messages.push({ role: 'assistant', content: submissionReply(form) })

    const { agentId, agentName } = form
    tellHost({
      type: 'OPEN_TASK_CONVERSATION',
      projectId,
      projectName,
      // A task whose title was emptied goes by what it is to cover.
      taskTitle: form.taskTitle.trim() ? form.taskTitle : form.scopeTarget,
      agentId,
      agentName,
      prompt,
      isApproval: false,
    })
    activeTaskConfigCard.value = null
    showToast('🚀 Yapılandırılmış istem gönderildi, çekirdekle konuşma başlatıldı ve DMS güncellendi!')
  }

  // Rebuilds a task from the thread, since a thread stores a task's title but not the task. A
  // blank task title is replaced by the thread's title, and an agent missing from the selected
  // department by that department's first one.
  function reopenTaskCardFromThread() {
    const thread = currentActiveThread.value
    if (!thread) return
    const agents = place.activeSpecialistAgents.value
    const desc = 'Mevcut görev parametrelerini güncelleyerek yeni yapılandırılmış istem gönderin.'
    openTaskDataEntryCard(
      { id: 'thread-task', title: thread.taskTitle || thread.title, desc, progress: 0 },
      agents.find((agent) => agent.id === thread.agentId) ?? agents[0],
    )
  }

  /** Goes to the agent's own thread, or begins one, and opens the form of its first task over it. */
  function openSpecialistAgentChat(chosen: MockupAgent | null) {
    const agent = chosen ?? place.activeSpecialistAgents.value[0]
    // Reached when nobody was chosen and the selected department has no agents.
    if (!agent) return
    const project = activeProject.value.name
    const title = `${project} • ${agent.name}`
    // Case is ignored, and a title that merely contains the agent's name is enough. For an agent
    // called 'Analist', a thread titled 'Rapor - ANALIST' matches. New threads are put at the
    // front, so the newest match is taken.
    const thread = activeConversations.value.find((one) => {
      const its = one.title.toLowerCase()
      return its === title.toLowerCase() || its.includes(agent.name.toLowerCase())
    })
    if (thread) showToast(`"${thread.title}" sohbet başlığına geçildi.`)
    const greeting = `Merhaba! Ben **${agent.name}** (${agent.roleTitle}).\n\n${project} projesi kapsamında görev parametrelerini girmek için ortadaki **Görev Veri Girişi ve Ayarlar Kartını** kullanabilir veya doğrudan yazabilirsiniz.`
    currentActiveThread.value =
      thread ??
      addThread({
        title,
        agentId: agent.id,
        agentName: agent.name,
        taskTitle: agent.tasks[0]?.title ?? 'Genel Uzman Görevi',
        messages: [{ role: 'assistant', content: greeting }],
      })
    openTaskDataEntryCard(agent.tasks[0] ?? null, agent)
  }

  function openApprovalInChat(approval: MockupApproval) {
    // The approval's agent may not be in the selected department, for example when a department id
    // was stored as agentId. A minimal agent is then made from the approval, with defaults for an
    // empty id or name.
    const agent = place.activeSpecialistAgents.value.find((one) => one.id === approval.agentId) ?? {
      id: approval.agentId || 'agent',
      name: approval.agentName || 'Uzman Ajan',
      avatar: '🛡️',
      roleTitle: 'Sistem Ajanı',
      roleDesc: '',
      status: '',
      tasks: [],
    }
    openTaskDataEntryCard({ id: approval.id, title: approval.taskTitle, desc: approval.text, progress: 0 }, agent)
    decisions.showApprovalsModal.value = false
  }

  // Leaves the form open, so the task can still be edited or submitted after its approval was
  // requested. The request records the values of this moment and doesn't follow later edits.
  function createApprovalForConfiguredTask() {
    const form = activeTaskConfigCard.value
    if (!form) return
    decisions.addApproval({
      agentId: form.agentId,
      agentName: form.agentName,
      taskTitle: form.taskTitle,
      title: `${form.taskTitle} — Parametre & Yürütme Onayı`,
      text: `Kapsam: ${form.scopeTarget} | Parametreler: ${form.techParameters}`,
      time: timeOfDay(),
    })
    showToast('🛡️ Görev onay kartı oluşturuldu ve Onay Merkezine eklendi.')
  }

  function sendInDrawerChatMessage() {
    const text = inDrawerChatInput.value.trim()
    // Blank text or a missing thread ends here, before the input is cleared, so what was typed
    // stays in the field.
    if (!text || !currentActiveThread.value) return
    currentActiveThread.value.messages.push({ role: 'user', content: text })
    inDrawerChatInput.value = ''
    setTimeout(() => {
      const thread = currentActiveThread.value
      thread?.messages.push({
        role: 'assistant',
        content: `🎯 **${thread.agentName} (Çekirdek):** Girdiniz işlendi: "${text}". İlgili DMS belgesi ve canlı çıktı metrikleri senkronize edildi.`,
      })
    }, REPLY_DELAY)
  }

  const dictation = createDictation()
  // Both callbacks end in addToCard. Cancelling the prompt gives null, which becomes an empty
  // string and is ignored there.
  const toggleTaskVoiceEdit = () =>
    dictation.toggle({
      ended: (words) => addToCard(words, (text) => `Sesli veri eklendi: "${text}"`),
      instead: () =>
        addToCard(prompt('Göreve eklenecek sesli veriyi/notu girin:') ?? '', () => 'Veri görev kartına eklendi.'),
    })

  // Appends to the form's own notes, one entry per line: 'A' followed by 'B' gives 'A', a line
  // break, then 'B'. Blank words, or words that arrive after the form was closed, are dropped
  // without a toast.
  function addToCard(words: string, tell: (text: string) => string) {
    const form = activeTaskConfigCard.value
    const text = words.trim()
    if (!form || !text) return
    form.userCustomData += form.userCustomData ? `\n${text}` : text
    showToast(tell(text))
  }

  // Closes the view but deletes nothing. The thread stays in activeConversations, where a later
  // lookup can find it with its messages.
  function closeChatScreen() {
    activeTaskConfigCard.value = null
    currentActiveThread.value = null
  }

  // In a frame the surrounding page is asked to close this one. Standing alone, the page stays
  // open and shows a toast.
  function closePrototype() {
    if (isFramed()) tellHost({ type: 'CLOSE_FACTORY_MODAL' })
    else showToast('Tovin Yaratım Alanı kapatıldı.')
  }

  return {
    activeTaskConfigCard,
    currentActiveThread,
    inDrawerChatInput,
    detailTab,
    isTaskVoiceEditing: dictation.isListening,
    computedStructuredTaskPrompt,
    openTaskDataEntryCard,
    submitTaskConfigCardAndStartChat,
    reopenTaskCardFromThread,
    openSpecialistAgentChat,
    openApprovalInChat,
    createApprovalForConfiguredTask,
    sendInDrawerChatMessage,
    toggleTaskVoiceEdit,
    closeChatScreen,
    closePrototype,
  }
}
