import { computed, ref } from 'vue'
import { nextStamp } from '@/platform/ids'
import { folded } from '@/text/folded'
import { timeOfDay } from '@/text/clock'
import { notedHere } from '@/text/notedHere'
import type { Workspace } from '@/workspace'
import { askInWriting } from '../asking/askInWriting'
import type { Catalog } from '../catalog/createCatalog'
import type { Task } from '../catalog/records'
import type { Chats } from '../conversations/createChats'
import type { Selection } from '../catalog/createSelection'

export interface FactoryApproval {
  id: string
  projectId: string
  deptId: string
  deptName: string
  agentId: string
  agentName: string
  taskTitle: string
  title: string
  text: string
  status: 'pending' | 'approved' | 'rejected'
  time: string
}

type NewApproval = Omit<FactoryApproval, 'id' | 'deptId' | 'deptName' | 'status' | 'time'> & {
  department: { id: string; name: string }
}

/** What agents and owner have laid before the owner, newest first. */
export function createApprovals(
  workspace: Pick<Workspace, 'conversations' | 'factory' | 'insideOf' | 'notices' | 'questions'>,
  catalog: Catalog,
  selection: Selection,
  chats: Chats,
) {
  const { conversations, factory, notices } = workspace
  const { metaOf } = catalog
  const { activeFactoryDepartment, activeSpecialistAgent, getAgentForTask, selectedAgentId } = selection
  const factoryUserApprovals = ref<FactoryApproval[]>([])
  const approvalsFilterTab = ref<'all' | 'pending' | 'approved'>('all')

  const displayedFactoryApprovals = computed(() => {
    const agentId = selection.selectedSpecialistAgentId.value
    return factoryUserApprovals.value.filter((approval) => !agentId || approval.agentId === agentId)
  })
  const withStatus = (status: FactoryApproval['status']) =>
    displayedFactoryApprovals.value.filter((approval) => approval.status === status)
  const displayedPendingApprovalsCount = computed(() => withStatus('pending').length)
  const displayedCompletedApprovalsCount = computed(() => withStatus('approved').length)
  const topPendingApproval = computed(() => withStatus('pending')[0])
  const filteredDetailedApprovals = computed(() =>
    approvalsFilterTab.value === 'all' ? displayedFactoryApprovals.value : withStatus(approvalsFilterTab.value),
  )

  /** The same one is not asked for twice. */
  function addApproval({ department, ...facts }: NewApproval) {
    const { agentId, projectId, text, title } = facts
    const isSame = (one: FactoryApproval) =>
      one.projectId === projectId && one.agentId === agentId && one.title === title && one.text === text
    const asked = factoryUserApprovals.value.find((one) => one.status === 'pending' && isSame(one))
    if (asked) return asked
    const approval: FactoryApproval = {
      ...facts,
      id: `appr-${nextStamp()}`,
      deptId: department.id,
      deptName: department.name,
      status: 'pending',
      time: timeOfDay(),
    }
    factoryUserApprovals.value.unshift(approval)
    return factoryUserApprovals.value[0]!
  }

  const contextOf = ({ agentName, taskTitle, title, ...approval }: FactoryApproval) => ({
    projectId: approval.projectId,
    projectName: metaOf(approval.projectId).name,
    agentName,
    conversationTitle: taskTitle || title,
  })

  /** The notice leads to the conversation in which the approval is to be talked about. */
  const announce = (approval: FactoryApproval, conversationId = conversations.activeConversationId.value) =>
    notices.notifyAgentQuestion(`${approval.title}: ${approval.text}`, { ...contextOf(approval), conversationId })

  async function createApprovalForTask(task: Task) {
    const agent = activeSpecialistAgent.value ?? getAgentForTask(task)
    const [projectId, department] = [catalog.projectId.value, activeFactoryDepartment.value]
    const answers = await askInWriting(
      workspace,
      'Onay Talebi',
      'Onaya Sun',
      { label: `"${task.title}" görevi için onay başlığı girin:`, answer: `${task.title} Onayı`, about: projectId },
      {
        label: 'Onay talep açıklamasını girin:',
        answer: `"${task.desc.replace(/\.$/, '')}" tamamlandı; kullanıcı onayı bekleniyor.`,
        isLong: true,
      },
    )
    const [title, text] = answers ?? []
    if (!title) return
    const approval = addApproval({
      projectId,
      department,
      agentId: agent?.id ?? department.id,
      agentName: agent?.name ?? `${department.name} Ajanı`,
      taskTitle: task.title,
      title,
      text: text || `${task.title} için kritik onay talebi.`,
    })
    announce(approval, (await chats.openTaskConversation(task, approval)) ?? undefined)
  }

  async function createNewApprovalCardPrompt() {
    const tasks = selection.activeDisplayedTasks.value
    const [answer] =
      (await askInWriting(workspace, 'Yeni Onay', 'Devam Et', {
        label: 'Hangi görev için onay kartı oluşturulsun?:',
        answer: tasks[0]?.title ?? 'Genel Görev',
        about: catalog.projectId.value,
      })) ?? []
    if (!answer) return
    const desc = 'Kullanıcı tarafından oluşturulan görev onay talebi.'
    const named = tasks.find(({ title }) => folded(title).includes(folded(answer)))
    await createApprovalForTask(named ?? { id: 'manual-task', title: answer, desc })
  }

  function quickApproveFromRow(approval: FactoryApproval) {
    if (approval.status !== 'pending') return
    approval.status = 'approved'
    const outcome = `"${approval.title}" onaylandı. ${notedHere('gönderim')}.`
    notices.notifyAgentDecision(outcome, contextOf(approval))
  }

  /** The list holds the approvals of all projects and departments: each is talked about where it was asked for. */
  function openApprovalTaskConversation(approval: FactoryApproval) {
    const { deptId, id, taskTitle: title, text: desc } = approval
    factory.workOn(approval.projectId)
    if (deptId !== selectedAgentId.value) selection.selectFactoryDepartment(deptId)
    return chats.openTaskConversation({ id: `step-${id}`, title, desc }, approval)
  }

  return {
    approvalsFilterTab,
    displayedPendingApprovalsCount,
    displayedCompletedApprovalsCount,
    topPendingApproval,
    filteredDetailedApprovals,
    addApproval,
    announce,
    createApprovalForTask,
    createNewApprovalCardPrompt,
    quickApproveFromRow,
    openApprovalTaskConversation,
  }
}

export type Approvals = ReturnType<typeof createApprovals>
