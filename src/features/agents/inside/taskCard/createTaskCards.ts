import { computed, ref, watch } from 'vue'
import { fileOutcome } from '@/text/departments/outcome'
import { type CardPlace, taskTitleOf } from '@/text/departments/taskCard'
import { structuredPrompt } from '@/text/departments/taskPrompt'
import { twoLayerPrompt } from '@/text/factory/masterPrompt'
import type { TaskPlace } from '@/text/taskPlace'
import type { Workspace } from '@/workspace'
import type { Approvals } from '../approvals/createApprovals'
import type { Catalog } from '../catalog/createCatalog'
import type { SpecialistAgent, Task } from '../catalog/records'
import type { OpenConversation } from '../conversations/createOpening'
import type { Selection } from '../conversations/createSelection'
import { createTaskCard, type TaskConfigCard } from './card'

/** What remains of a card that was put away. */
export interface TaskDmsContext {
  agentId: string
  agentName: string
  taskTitle: string
  dmsDocTitle: string
  version: string
}

const taskOf = (card: TaskConfigCard) => taskTitleOf(card.stepRef, { name: card.projectName })
const keyOf = (card: TaskConfigCard) => [card.projectId, card.agentId, taskOf(card)].join('\n')

/** The card on which the owner fills in a task, and its way to the agent. One is open at a time. */
export function createTaskCards(
  workspace: Workspace,
  catalog: Catalog,
  selection: Selection,
  open: OpenConversation,
  approvals: Approvals,
) {
  const { agents, composer, reading, toast } = workspace
  const { activeTaskConfigCard, activeTaskDmsContext } = agents
  const { activeFactoryDepartment, activeSpecialistAgent, getAgentForTask } = selection
  const isSendingTaskCard = ref(false)
  /** Cards that were put away before they were sent, as they were filled in. */
  const unsent = new Map<string, TaskConfigCard>()
  /** The one to which the task's conversation still leads. */
  let putAway: TaskConfigCard | null = null
  /** Where the card on screen stands. */
  let home: TaskPlace | null = null

  watch(
    activeTaskConfigCard,
    (_, left) => {
      if (!left || isSendingTaskCard.value) return
      unsent.set(keyOf(left), left)
      putAway = left
      const { agentId, agentName, dmsDocTitle, targetVersion: version } = left
      activeTaskDmsContext.value = { agentId, agentName, taskTitle: taskOf(left), dmsDocTitle, version }
    },
    { flush: 'sync' },
  )

  const departmentOf = ({ projectId, departmentId }: TaskConfigCard) =>
    catalog.departmentsOf(projectId).find(({ id }) => id === departmentId)!

  /** Where the card on screen belongs. */
  const taskCardPlace = computed(() => {
    const card = activeTaskConfigCard.value
    return card && { project: catalog.metaOf(card.projectId), department: departmentOf(card) }
  })
  const computedStructuredTaskPrompt = computed(() => {
    const [card, place] = [activeTaskConfigCard.value, taskCardPlace.value]
    if (!card || !place) return ''
    return structuredPrompt(card, { ...place.project, name: card.projectName }, place.department)
  })

  function openFactoryTaskConfigCard(task: Task | null, chosen?: SpecialistAgent) {
    const agent = chosen ?? activeSpecialistAgent.value ?? getAgentForTask(task)
    const project = { id: catalog.projectId.value, name: catalog.activeFactoryProjectMeta.value.name }
    return openCard(task, { project, department: activeFactoryDepartment.value, agent })
  }

  async function openCard(task: Task | null, origin: CardPlace & { project: { id: string } }) {
    const card = createTaskCard(task, origin)
    const opened = await open({ title: card.threadTitle, about: card.taskTitle })
    if (!opened) return
    home = opened.place
    const kept = unsent.get(keyOf(card))
    activeTaskConfigCard.value = kept ? Object.assign(kept, { targetVersion: card.targetVersion }) : card
    toast.showGuideToast(
      `"${card.taskTitle}" veri girişi ve ayarlar kartı sohbet ekranında açıldı.`,
      origin.agent?.name ?? origin.department.name,
    )
  }

  /** The card goes back to its own agent, whichever department was looked at since. */
  function reopenFactoryTaskCard() {
    const card = activeTaskDmsContext.value && putAway
    if (!card) return openFactoryTaskConfigCard(null, selection.activeDepartmentSpecialistAgents.value[0])
    const department = departmentOf(card)
    const agent = department.specialistAgents.find(({ id }) => id === card.agentId)
    return openCard(card.stepRef, { project: { id: card.projectId, name: card.projectName }, department, agent })
  }

  async function submitFactoryTaskConfigCardAndSend() {
    const card = activeTaskConfigCard.value
    if (!card || isSendingTaskCard.value) return
    isSendingTaskCard.value = true
    const { outcome, detail } = await send(card, computedStructuredTaskPrompt.value)
    if (outcome === 'refused') {
      activeTaskConfigCard.value = card
      toast.showGuideToast(detail || 'Görev istemi gönderilemedi; kart doldurduğunuz gibi duruyor.', card.agentName)
    } else {
      fileOutcome(departmentOf(card), card)
      if (card.stepRef) card.stepRef.progress = 100
      unsent.delete(keyOf(card))
      activeTaskDmsContext.value = null
      reading.keepPlaceWhile(() => (activeTaskConfigCard.value = null))
    }
    isSendingTaskCard.value = false
  }

  function send(card: TaskConfigCard, directive: string) {
    const { agentName, dmsDocTitle, projectId, taskTitle } = card
    const userText = card.userPromptInput.trim()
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
        expectedFile: card.expectedFile || dmsDocTitle,
        approvalGate: card.approvalGate,
      },
    })
  }

  function createApprovalForConfiguredTask() {
    const card = activeTaskConfigCard.value
    if (!card) return
    const { agentId, agentName, taskTitle, projectId } = card
    const approval = approvals.addApproval({
      projectId,
      department: departmentOf(card),
      agentId,
      agentName,
      taskTitle,
      title: `${taskTitle} — Parametre & Yürütme Onayı`,
      text: `Kapsam: ${card.scopeTarget} | Parametreler: ${card.techParameters}`,
    })
    approvals.announce(approval)
  }

  return {
    isSendingTaskCard,
    taskCardPlace,
    computedStructuredTaskPrompt,
    openFactoryTaskConfigCard,
    reopenFactoryTaskCard,
    submitFactoryTaskConfigCardAndSend,
    createApprovalForConfiguredTask,
  }
}
