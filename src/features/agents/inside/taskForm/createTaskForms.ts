import { computed, ref, watch } from 'vue'
import { fileOutcome } from '@/text/agents/outcome'
import { type TaskOrigin, taskTitleOf } from '@/text/agents/taskForm'
import { structuredPrompt } from '@/text/agents/structuredPrompt'
import { twoLayerPrompt } from '@/text/factory/masterPrompt'
import type { TaskPlace } from '@/text/factory/taskPlace'
import type { Workspace } from '@/workspace'
import type { Approvals } from '../approvals/createApprovals'
import type { Catalog } from '../catalog/createCatalog'
import type { SpecialistAgent, Task } from '../catalog/records'
import type { OpenConversation } from '../conversations/createOpening'
import type { Selection } from '../catalog/createSelection'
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

/** The form on which the owner fills in a task, and its way to the agent. One is open at a time. */
export function createTaskForms(
  workspace: Pick<Workspace, 'agents' | 'composer' | 'reading' | 'toast'>,
  catalog: Catalog,
  selection: Selection,
  open: OpenConversation,
  approvals: Approvals,
) {
  const { agents, composer, reading, toast } = workspace
  const { activeTaskConfigCard, activeTaskDmsContext } = agents
  const { activeFactoryDepartment, activeSpecialistAgent, getAgentForTask } = selection
  const isSendingTaskForm = ref(false)
  /** Forms that were put away before they were sent, as they were filled in. */
  const unsent = new Map<string, TaskConfigCard>()
  /** The one to which the task's conversation still leads. */
  let putAway: TaskConfigCard | null = null
  /** Where the form on screen stands. */
  let home: TaskPlace | null = null

  watch(
    activeTaskConfigCard,
    (_, left) => {
      if (!left || isSendingTaskForm.value) return
      unsent.set(keyOf(left), left)
      putAway = left
      const { agentId, agentName, dmsDocTitle, targetVersion: version } = left
      activeTaskDmsContext.value = { agentId, agentName, taskTitle: taskOf(left), dmsDocTitle, version }
    },
    { flush: 'sync' },
  )

  const departmentOf = ({ projectId, departmentId }: TaskConfigCard) =>
    catalog.departmentsOf(projectId).find(({ id }) => id === departmentId)!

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
    const kept = unsent.get(keyOf(form))
    activeTaskConfigCard.value = kept ? Object.assign(kept, { targetVersion: form.targetVersion }) : form
    toast.showGuideToast(
      `"${form.taskTitle}" veri girişi ve ayarlar kartı sohbet ekranında açıldı.`,
      origin.agent?.name ?? origin.department.name,
    )
  }

  /** The form goes back to its own agent, whichever department was looked at since. */
  function reopenFactoryTaskCard() {
    const form = activeTaskDmsContext.value && putAway
    if (!form) return openFactoryTaskConfigCard(null, selection.activeDepartmentSpecialistAgents.value[0])
    const department = departmentOf(form)
    const agent = department.specialistAgents.find(({ id }) => id === form.agentId)
    return openForm(form.stepRef, { project: { id: form.projectId, name: form.projectName }, department, agent })
  }

  async function submitFactoryTaskConfigCardAndSend() {
    const form = activeTaskConfigCard.value
    if (!form || isSendingTaskForm.value) return
    isSendingTaskForm.value = true
    const { outcome, detail } = await send(form, computedStructuredTaskPrompt.value)
    if (outcome === 'refused') {
      activeTaskConfigCard.value = form
      toast.showGuideToast(detail || 'Görev istemi gönderilemedi; kart doldurduğunuz gibi duruyor.', form.agentName)
    } else {
      fileOutcome(departmentOf(form), form)
      if (form.stepRef) form.stepRef.progress = 100
      unsent.delete(keyOf(form))
      activeTaskDmsContext.value = null
      reading.keepPlaceWhile(() => (activeTaskConfigCard.value = null))
    }
    isSendingTaskForm.value = false
  }

  function send(form: TaskConfigCard, directive: string) {
    const { agentName, dmsDocTitle, projectId, taskTitle } = form
    const userText = form.userPromptInput.trim()
    return composer.sendPrompt({
      text: userText ? twoLayerPrompt(directive, userText) : directive,
      goal: { of: 'factory', wanted: home! },
      taskCard: {
        isDualLayerTaskCard: true,
        projectId,
        taskTitle,
        agentName,
        userText,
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
    isSendingTaskForm,
    taskFormOrigin,
    computedStructuredTaskPrompt,
    openFactoryTaskConfigCard,
    reopenFactoryTaskCard,
    submitFactoryTaskConfigCardAndSend,
    createApprovalForConfiguredTask,
  }
}
