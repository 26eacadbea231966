import { computed, shallowReactive, watch } from 'vue'
import { type TaskOrigin, taskTitleOf } from '@/text/agents/taskForm'
import { structuredPrompt } from '@/text/agents/structuredPrompt'
import { twoLayerPrompt } from '@/text/factory/masterPrompt'
import type { TaskPlace } from '@/text/factory/taskPlace'
import { createDrafts } from '@/ui/fields/drafts'
import type { Workspace } from '@/workspace'
import type { Approvals } from '../approvals/createApprovals'
import type { Catalog } from '../catalog/createCatalog'
import type { SpecialistAgent, Task } from '../catalog/records'
import type { OpenConversation } from '../conversations/createOpening'
import type { Selection } from '../catalog/createSelection'
import { createSentTasks } from './createSentTasks'
import { createTaskForm, type TaskConfigCard } from './taskForm'

/** What remains of a form that was put away. */
export interface TaskDmsContext {
  agentId: string
  agentName: string
  taskTitle: string
  dmsDocTitle: string
  version: string
}

const taskOf = (form: TaskConfigCard) => taskTitleOf(form.stepRef, { name: form.projectName })
const keyOf = (form: TaskConfigCard) => [form.projectId, form.agentId, taskOf(form)].join('\n')

/** What the owner fills in. */
const fields = [
  'userPromptInput',
  'taskTitle',
  'priorityMode',
  'scopeTarget',
  'techParameters',
  'rulesAndConstraints',
  'userCustomData',
  'dmsDocTitle',
  'outputFormat',
  'liveOutputTarget',
] as const
type Field = (typeof fields)[number]

/** His own words were the first to be kept, and stand where they always have. */
const subjectOf = (form: TaskConfigCard, field: Field) =>
  field === 'userPromptInput' ? `task card ${keyOf(form)}` : `task card ${keyOf(form)} ${field}`

/** The form on which the owner fills in a task, and its way to the agent. One is open at a time. */
export function createTaskForms(
  workspace: Pick<Workspace, 'agents' | 'composer' | 'conversations' | 'reading' | 'running' | 'server' | 'toast'>,
  catalog: Catalog,
  selection: Selection,
  open: OpenConversation,
  approvals: Approvals,
  /** Waits for what was said last. */
  endTaskVoice: () => Promise<void>,
) {
  const { agents, composer, reading, toast } = workspace
  const { activeTaskConfigCard, activeTaskDmsContext } = agents
  const { activeFactoryDepartment, activeSpecialistAgent, getAgentForTask } = selection
  /** Forms that were put away before they were sent, as they were filled in. */
  const unsent = shallowReactive(new Map<string, TaskConfigCard>())
  /** What the owner has changed in a form outlives the page. */
  const drafts = createDrafts()
  const draftOf = (form: TaskConfigCard, field: Field, untouched: TaskConfigCard) =>
    drafts.field(
      () => subjectOf(form, field),
      () => untouched[field],
    )
  function keep(form: TaskConfigCard) {
    const untouched = createTaskForm(form.stepRef, originOf(form))
    for (const field of fields) draftOf(form, field, untouched).value = form[field]
  }
  /** What was said last may come when its form was put away already. Of two for the same task, the one on screen counts. */
  const begun = () => [...unsent.values(), activeTaskConfigCard.value].filter((form) => form !== null)
  watch(
    () => begun().flatMap((form) => fields.map((field) => form[field])),
    () => begun().forEach(keep),
  )
  /** The one to which the task's conversation still leads. */
  let putAway: TaskConfigCard | null = null
  /** Where the form on screen stands. */
  let home: TaskPlace | null = null

  watch(
    activeTaskConfigCard,
    (_, left) => {
      if (!left) return
      unsent.set(keyOf(left), left)
      putAway = left
      const { agentId, agentName, dmsDocTitle, targetVersion: version } = left
      activeTaskDmsContext.value = { agentId, agentName, taskTitle: taskOf(left), dmsDocTitle, version }
    },
    { flush: 'sync' },
  )

  const departmentOf = ({ projectId, departmentId }: TaskConfigCard) =>
    catalog.departmentsOf(projectId).find(({ id }) => id === departmentId)!
  /** The agent to whom a form belongs, whichever department was looked at since. */
  function originOf(form: TaskConfigCard) {
    const department = departmentOf(form)
    const agent = department.specialistAgents.find(({ id }) => id === form.agentId)
    return { project: { id: form.projectId, name: form.projectName }, department, agent }
  }
  const followSentTask = createSentTasks(workspace, departmentOf)

  /** Where the form on screen belongs. */
  const taskFormOrigin = computed(() => {
    const form = activeTaskConfigCard.value
    return form && { project: catalog.metaOf(form.projectId), department: departmentOf(form) }
  })
  const computedStructuredTaskPrompt = computed(() => {
    const [form, place] = [activeTaskConfigCard.value, taskFormOrigin.value]
    if (!form || !place) return ''
    return structuredPrompt(form, { ...place.project, name: form.projectName }, place.department)
  })

  function openFactoryTaskConfigCard(task: Task | null, chosen?: SpecialistAgent) {
    const agent = chosen ?? activeSpecialistAgent.value ?? getAgentForTask(task)
    const project = { id: catalog.projectId.value, name: catalog.activeFactoryProjectMeta.value.name }
    return openForm(task, { project, department: activeFactoryDepartment.value, agent })
  }

  async function openForm(task: Task | null, origin: TaskOrigin & { project: { id: string } }) {
    const form = createTaskForm(task, origin)
    const opened = await open({ title: form.threadTitle, about: form.taskTitle })
    if (!opened) return
    home = opened.place
    for (const field of fields) form[field] = draftOf(form, field, form).value
    const kept = unsent.get(keyOf(form))
    activeTaskConfigCard.value = kept ? Object.assign(kept, { targetVersion: form.targetVersion }) : form
    toast.showGuideToast(
      `"${form.taskTitle}" veri girişi ve ayarlar kartı sohbet ekranında açıldı.`,
      origin.agent?.name ?? origin.department.name,
    )
  }

  function reopenFactoryTaskCard() {
    const form = activeTaskDmsContext.value && putAway
    if (!form) return openFactoryTaskConfigCard(null, selection.activeDepartmentSpecialistAgents.value[0])
    return openForm(form.stepRef, originOf(form))
  }

  async function submitFactoryTaskConfigCardAndSend() {
    const form = activeTaskConfigCard.value
    await endTaskVoice()
    // A second press, or whoever has put the form away, comes too late.
    if (!form || form !== activeTaskConfigCard.value) return
    const userText = form.userPromptInput.trim()
    const directive = computedStructuredTaskPrompt.value
    const prompt = userText ? twoLayerPrompt(directive, userText) : directive
    const sending = send(form, prompt, directive)
    // It goes with the press: its conversation may still have to be found.
    reading.keepLinesWhile(() => (activeTaskConfigCard.value = null))
    unsent.delete(keyOf(form))
    keepLateWords(form)
    for (const field of fields) drafts.forget(subjectOf(form, field))
    activeTaskDmsContext.value = null
    const { outcome, conversationId, detail } = await sending
    if (outcome !== 'refused') return followSentTask({ form, prompt, conversationId: conversationId! })
    unsent.set(keyOf(form), form)
    activeTaskConfigCard.value ??= form
    const refusal = detail || 'Görev istemi gönderilemedi; kart doldurduğunuz gibi duruyor.'
    toast.showGuideToast(refusal, form.agentName, '⚠️')
  }

  /** What was said last may be understood too late to go along: it waits in the task's next form. */
  function keepLateWords(form: TaskConfigCard) {
    function keepWords(all: string, sent: string) {
      if (begun().includes(form)) return
      const next = begun().find((one) => keyOf(one) === keyOf(form)) ?? createTaskForm(form.stepRef, originOf(form))
      const late = all.slice(sent.length).trim()
      next.userCustomData = [next.userCustomData, late].filter(Boolean).join('\n')
      unsent.set(keyOf(next), next)
      toast.showGuideToast(`🎙️ Göreve yetişmedi, kartında bekliyor: "${late}"`, form.agentName, '⚠️')
    }
    watch(() => form.userCustomData, keepWords, { once: true })
  }

  function send(form: TaskConfigCard, text: string, directive: string) {
    const { agentName, dmsDocTitle, projectId, taskTitle } = form
    return composer.sendPrompt({
      text,
      goal: { of: 'factory', wanted: home! },
      taskCard: {
        isDualLayerTaskCard: true,
        projectId,
        taskTitle,
        agentName,
        userText: form.userPromptInput.trim(),
        systemDirectiveSnippet: directive.split('\n').slice(0, 5).join(' • '),
        expectedFile: form.expectedFile || dmsDocTitle,
        approvalGate: form.approvalGate,
      },
    })
  }

  function createApprovalForConfiguredTask() {
    const form = activeTaskConfigCard.value
    if (!form) return
    const { agentId, agentName, taskTitle, projectId } = form
    const approval = approvals.addApproval({
      projectId,
      department: departmentOf(form),
      agentId,
      agentName,
      taskTitle,
      title: `${taskTitle} — Parametre & Yürütme Onayı`,
      text: `Kapsam: ${form.scopeTarget} | Parametreler: ${form.techParameters}`,
    })
    approvals.announce(approval)
  }

  return {
    taskFormOrigin,
    computedStructuredTaskPrompt,
    openFactoryTaskConfigCard,
    reopenFactoryTaskCard,
    submitFactoryTaskConfigCardAndSend,
    createApprovalForConfiguredTask,
  }
}
