/*
 * Keeps the whole state of a two-screen factory page in memory and offers the actions that change
 * it. createFactory seeds one reactive line of departments and agents plus a document catalogue,
 * and its methods apply the shared rules to those objects in place, so the computed values and
 * both screens follow. A task typically goes from the console through sendDualPromptToChat to a
 * card in the drawer, and approveFromChat then settles card and task together. provideFactory
 * creates this state for a component tree, and useFactory hands the same instance to the
 * components below it.
 */
import { computed, inject, type InjectionKey, provide, reactive, ref } from 'vue'
import { copyTextWithFallback } from '@/platform/clipboard'
import { chatCardOf, type FactoryChatCard } from '@/text/factory/chatCard'
import { filterDocuments, makeCurrent, openingVersion, versionOf } from '@/text/factory/dmsDocuments'
import * as rules from '@/text/factory/line'
import * as prompts from '@/text/factory/masterPrompt'
import type { DmsDocument, FactoryTask } from '@/wire/factory'
import { useNotice } from '../shared/notice'
import { createAgents } from './seed/agents'
import { createDepartments } from './seed/departments'
import { createDocuments } from './seed/documents'

/**
 * Stands in when the user sends the console's input empty.
 */
const defaultOrder = 'Bu görev noktasından itibaren konveyörü otonom olarak işlet, çıktıları DMS kütüğüne yaz.'
const samplePath = ['1.4', '1.6', '2.3', '2.4', '2.5', '2.6', '4.1']

/** The factory in memory: two screens over one line of tasks, its agents and its documents. */
export function createFactory() {
  // The rules receive this reactive object itself, so what they change on a task shows on screen
  // without copying anything back.
  const line = reactive({ departments: createDepartments(), agents: createAgents() })
  const dmsFilesCatalog = ref(createDocuments())

  const activeView = ref<'departments' | 'agents'>('departments')
  const selectedDeptId = ref('dept-sec')
  const deptSubTab = ref<'tasks' | 'dms_all'>('tasks')
  const selectedAgentId = ref('bati')
  const agentSubTab = ref<'overview' | 'approvals_hub'>('overview')
  // Holds task ids such as 't-32', not codes such as '2.6'; jumpToTaskByCode translates from one
  // to the other.
  const expandedTaskIds = ref(['t-32', 't-23'])
  const highlightedTaskCode = ref<string | null>(null)
  // 4500 ms is the default; some callers pass a shorter duration of their own.
  const { notice: pipelineToast, notify } = useNotice(4500)

  // An id that matches nothing falls back to the first department, so the screen has something to
  // show as long as the line isn't empty.
  const currentDept = computed(
    () => line.departments.find((one) => one.id === selectedDeptId.value) ?? line.departments[0]!,
  )
  const currentAgent = computed(() => line.agents.find((one) => one.id === selectedAgentId.value) ?? line.agents[0]!)
  // The plain mean of the departments' own `progress` fields, rounded: 40 and 75 give 57.5, shown
  // as 58. It doesn't look at task status, so finishing a task moves it only if `progress` changes
  // too.
  const overallProgress = computed(() => {
    const sum = line.departments.reduce((total, one) => total + one.progress, 0)
    return Math.round(sum / line.departments.length)
  })
  const pipelineBreadcrumb = computed(() =>
    samplePath.map((code) => {
      const task = rules.findTaskByCode(line, code)
      // Uses the first word of the title. A code that the line doesn't know stays in the path with
      // an empty title and 'pending'.
      return { code, shortTitle: task?.title.split(' ')[0] ?? '', status: task?.status ?? 'pending' }
    }),
  )

  // Ways from one screen to the other

  function selectDepartment(id: string) {
    activeView.value = 'departments'
    selectedDeptId.value = id
    // Returns to the task list, because a jump to a task would otherwise end on the documents tab,
    // if that was open.
    deptSubTab.value = 'tasks'
  }

  function selectAgent(id: string, tab: 'overview' | 'approvals_hub') {
    activeView.value = 'agents'
    selectedAgentId.value = id
    agentSubTab.value = tab
  }

  const expand = (id: string) => {
    // The check keeps ids unique, so repeated jumps to a task don't pile up entries.
    if (!expandedTaskIds.value.includes(id)) expandedTaskIds.value.push(id)
  }

  function toggleSubsteps(id: string) {
    const isOpen = expandedTaskIds.value.includes(id)
    if (isOpen) expandedTaskIds.value = expandedTaskIds.value.filter((one) => one !== id)
    else expand(id)
  }

  function jumpToDepartmentTask(task: { id: string; deptId: string }) {
    // Selecting comes first and opens the right list; expanding only adds, so a task that is
    // already open stays open.
    selectDepartment(task.deptId)
    expand(task.id)
  }

  function jumpToTaskByCode(code: string) {
    // Searches by department because the jump needs the department's id as well as the task's.
    const department = line.departments.find((one) => rules.tasksOf(one).some((task) => task.code === code))
    // An unknown code leaves the view, the selection and the highlight as they were.
    if (!department) return
    jumpToDepartmentTask({ id: rules.findTaskByCode(line, code)!.id, deptId: department.id })
    highlightedTaskCode.value = code
    // Looks the element up when the timer fires, not now: the department's tasks may not be in the
    // page yet.
    const show = () =>
      document.getElementById(rules.taskElementId(code))?.scrollIntoView({ behavior: 'smooth', block: 'center' })
    // The wait gives Vue time to render the chosen department and the opened task before
    // scrolling.
    setTimeout(show, 120)
    setTimeout(() => (highlightedTaskCode.value = null), 3000)
  }

  // Tasks

  function resetTaskStep(task: FactoryTask) {
    const { code, title } = task
    const question = `Görev [${code} - ${title}] durumunu başa sarmak (Pending/Sıfırla) istediğinize emin misiniz?`
    // The dialog blocks, and a refusal returns before the task is touched.
    if (!confirm(question)) return
    rules.resetTask(task)
    notify(`↺ Görev [${code}] sıfırlandı ve başa alındı.`, 3000)
  }

  /** The one decision that waits on this page, whichever agent is on show: Bora's, about task 2.6. */
  function approveCurrentAgentTask() {
    const bora = line.agents.find((one) => one.id === 'bora')
    if (bora) bora.hasPendingApproval = false
    // Found by position: second department, third group, first task. Reordering the seed
    // departments or their groups changes which task is marked done; optional chaining skips the
    // step if the place is empty.
    const decided = line.departments[1]?.groups[2]?.tasks[0]
    if (decided) decided.status = 'done'
    alert('✓ Yalın kod denetimi ve PR #14 onaylandı.\nGörev 2.6 yeşile döndü.')
  }

  // Documents

  const dmsSearch = ref('')
  const previewDoc = ref<DmsDocument | null>(null)
  const docViewMode = ref<'content' | 'diff' | 'history'>('content')
  const selectedDocVersion = ref('v2.0')
  // Runs again when the catalogue or the search text changes, so no action has to refresh the
  // list.
  const filteredDmsFiles = computed(() => filterDocuments(dmsFilesCatalog.value, dmsSearch.value))
  // Null while no document is open; otherwise it follows both the document and the chosen version.
  const currentVersionObj = computed(
    () => previewDoc.value && versionOf(line, previewDoc.value, selectedDocVersion.value),
  )

  function previewDocument(doc: DmsDocument) {
    previewDoc.value = doc
    docViewMode.value = 'content'
    // Version names belong to a document, so the choice left from the previous one must not carry
    // over.
    selectedDocVersion.value = openingVersion(doc)
  }

  function rollbackToVersion(version: string) {
    const doc = previewDoc.value
    const question = `${doc?.name} belgesini ${version} versiyonuna geri döndürmek istediğinize emin misiniz?`
    // Without an open document the first half already ends it, so no dialog appears; `doc?.name`
    // above is there because the question is built before this check.
    if (!doc || !confirm(question)) return
    makeCurrent(doc, version)
    alert(`✓ Başarıyla ${version} versiyonuna geri alındı (Rollback).`)
  }

  // The console that starts the line at a task, and the drawer that keeps what was sent

  const masterModalTask = ref<FactoryTask | null>(null)
  const userPromptInput = ref('')
  const showFullDirective = ref(false)
  const copyFeedback = ref(false)
  const chatFeed = ref<FactoryChatCard[]>([])
  const showChatDrawer = ref(false)
  // Copying and sending both build their directive here, so they get the same wording for the same
  // state of the line. Only sending adds the user's text to it.
  const generateMasterPrompt = (task: FactoryTask | null) =>
    prompts.generateMasterPrompt(line, task, 'Fabrika konveyörünü')

  function openMasterRunner(task: FactoryTask) {
    masterModalTask.value = task
    // Otherwise the copied mark of the previous task could still show for this one.
    copyFeedback.value = false
  }

  async function copyMasterPrompt() {
    // Leaves before the mark is set when no task is open or when the copy reports failure, so the
    // mark appears only after a success.
    if (!masterModalTask.value || !(await copyTextWithFallback(generateMasterPrompt(masterModalTask.value)))) return
    copyFeedback.value = true
    setTimeout(() => (copyFeedback.value = false), 3000)
  }

  function sendDualPromptToChat(task: FactoryTask) {
    // An input of spaces alone trims to an empty string and so also gets the default order.
    const userText = userPromptInput.value.trim() || defaultOrder
    const systemDirective = generateMasterPrompt(task)
    const mergedPayload = prompts.twoLayerPrompt(systemDirective, userText)
    // Newest first, which is why the test reads the sent card at index 0. The card is built before
    // the status changes to 'running', so chatCardOf sees the task as it was before sending.
    chatFeed.value.unshift(chatCardOf(line, task, { systemDirective, userText, mergedPayload }))
    task.status = 'running'
    notify(`🚀 Görev [${task.code}] istemi çekirdeğe iletildi! Sohbet kartı oluşturuldu.`)
    // Closing the console and clearing the input come last, since the card above still needs the
    // text.
    masterModalTask.value = null
    userPromptInput.value = ''
    showChatDrawer.value = true
  }

  function approveFromChat(card: FactoryChatCard) {
    // The card carries only a code, so the live task is looked up again in the line.
    const task = rules.findTaskByCode(line, card.taskCode)
    if (task) rules.approveTask(task)
    // Settles this card; other cards for the same task keep their own flag.
    card.approvalRequired = false
    notify(`✓ Görev [${card.taskCode}] onaylandı! Sıradaki adıma geçiliyor.`, 3500)
  }

  // Wrapping the refs in `reactive` unwraps them: callers read and assign
  // `factory.userPromptInput` without `.value`, and the write reaches the ref. Destructuring a
  // plain value such as `activeView` would take a snapshot that no longer follows.
  return reactive({
    line,
    activeView,
    selectedDeptId,
    deptSubTab,
    selectedAgentId,
    agentSubTab,
    expandedTaskIds,
    highlightedTaskCode,
    pipelineToast,
    currentDept,
    currentAgent,
    overallProgress,
    pipelineBreadcrumb,
    selectDepartment,
    // Same jump as navigateToApprovals, differing only in the tab it opens.
    navigateToAgent: (id: string) => selectAgent(id, 'overview'),
    navigateToApprovals: (id: string) => selectAgent(id, 'approvals_hub'),
    toggleSubsteps,
    jumpToDepartmentTask,
    jumpToTaskByCode,
    resetTaskStep,
    approveCurrentAgentTask,
    dmsSearch,
    previewDoc,
    docViewMode,
    selectedDocVersion,
    filteredDmsFiles,
    currentVersionObj,
    previewDocument,
    rollbackToVersion,
    masterModalTask,
    userPromptInput,
    showFullDirective,
    copyFeedback,
    chatFeed,
    showChatDrawer,
    generateMasterPrompt,
    openMasterRunner,
    copyMasterPrompt,
    sendDualPromptToChat,
    approveFromChat,
  })
}

type Factory = ReturnType<typeof createFactory>
/**
 * A symbol can't clash with another provided key, and its type lets `inject` infer Factory.
 */
const key: InjectionKey<Factory> = Symbol('factory')

/**
 * Must run during a component's setup. It returns the factory because in Vue a component can't
 * inject what it provides itself. Each call creates separate state.
 */
export function provideFactory() {
  const factory = createFactory()
  provide(key, factory)
  return factory
}

/**
 * The `!` only silences the type checker: outside a tree under provideFactory the result is
 * undefined, so call it in the setup of a descendant.
 */
export const useFactory = () => inject(key)!
