/*
 * Holds two lists, task approvals and department messages, and derives from them the filtered
 * views and counts that the page shows. Approving or rejecting changes a record's status in place,
 * and the computed views follow from that. The selected agent, department and project are read
 * from the shared place, which also shows the toasts. Other modules add approvals through
 * addApproval, which fills in the current project and department.
 */
import { computed, ref } from 'vue'
import type { MockupApproval, MockupCommsMessage } from '../records'
import type { Place } from './place'

/**
 * 'internal' and 'external' are compared with a message's type, while 'approval' tests its
 * requiresApproval flag instead.
 */
type Filter = 'all' | 'internal' | 'external' | 'approval'

/** What waits for the user's word: approvals of tasks, and messages between the departments and the world. */
export function createDecisions(
  place: Place,
  seeds: { userApprovals: MockupApproval[]; messagesList: MockupCommsMessage[] },
) {
  // The ref wraps the seed array itself and makes no copy, so added approvals and changed statuses
  // also land in the seed objects.
  const userApprovals = ref(seeds.userApprovals)
  const approvalsFilterTab = ref<'all' | 'pending' | 'approved'>('all')
  const showApprovalsModal = ref(false)
  const messagesList = ref(seeds.messagesList)
  const msgFilter = ref<Filter>('all')
  const showCommsBoardModal = ref(false)

  // Without a selected agent all approvals pass. The test uses the raw selected id, not the agent
  // found in the current department.
  const displayedApprovals = computed(() => {
    const agentId = place.selectedSpecialistAgentId.value
    return userApprovals.value.filter((one) => !agentId || one.agentId === agentId)
  })
  // It runs inside the computed values below, so they track both the agent filter and the status
  // of each record.
  const withStatus = (status: MockupApproval['status']) =>
    displayedApprovals.value.filter((one) => one.status === status)
  const pendingApprovals = computed(() => withStatus('pending'))
  const approvedApprovals = computed(() => withStatus('approved'))
  // New approvals are put at the front, so the first pending one is the latest added. With none
  // pending this is null.
  const topPendingApproval = computed(() => pendingApprovals.value[0] ?? null)
  const filteredDetailedApprovals = computed(() =>
    approvalsFilterTab.value === 'all' ? displayedApprovals.value : withStatus(approvalsFilterTab.value),
  )

  // Under 'approval' a message stays listed after it has been decided, since its flag doesn't
  // change. The pending count below drops it at once.
  const filteredMessages = computed(() =>
    messagesList.value.filter(({ type, requiresApproval }) => {
      if (msgFilter.value === 'approval') return requiresApproval
      return msgFilter.value === 'all' || type === msgFilter.value
    }),
  )
  const isWaiting = (message: MockupCommsMessage) => message.requiresApproval && message.status === 'pending'
  const pendingApprovalCount = computed(() => messagesList.value.filter(isWaiting).length)

  // The change of status alone moves the card from the pending view to the approved one; the list
  // itself keeps its order and length.
  function approve(approval: MockupApproval) {
    approval.status = 'approved'
    place.showToast(`${approval.title} onaylandı!`)
  }

  // A rejected approval leaves the pending view and does not enter the approved one, but it stays
  // in userApprovals.
  function reject(approval: MockupApproval) {
    approval.status = 'rejected'
    place.showToast('Reddedildi')
  }

  function approveMessage(message: MockupCommsMessage) {
    message.status = 'approved'
    place.showToast('Kritik aksiyon onaylandı ve iletildi.')
  }

  function rejectMessage(message: MockupCommsMessage) {
    message.status = 'rejected'
    place.showToast('Kritik aksiyon reddedildi.')
  }

  /** Asks for a task's name and puts a request for its approval on top. */
  function createNewApprovalPrompt() {
    const suggestion = place.activeDisplayedTasks.value[0]?.title ?? 'Genel Görev'
    // Cancelling the prompt gives null, which the optional call turns into undefined. That and a
    // blank name both end here without a new card.
    const taskTitle = prompt('Hangi görev için onay kartı oluşturulsun?:', suggestion)?.trim()
    if (!taskTitle) return
    const { id, name } = place.selectedDept.value
    const agent = place.activeSpecialistAgent.value
    // With no agent selected, the department's id and a name made from the department's take the
    // agent's place. Such a card is hidden once an agent with another id is selected.
    addApproval({
      agentId: agent?.id ?? id,
      agentName: agent?.name ?? `${name} Uzmanı`,
      taskTitle,
      title: `${taskTitle} Onayı`,
      text: 'Kullanıcı tarafından oluşturulan onay talebi.',
      time: 'Az önce',
    })
    place.showToast('Yeni onay talebi eklendi.')
  }

  function addApproval(
    approval: Pick<MockupApproval, 'agentId' | 'agentName' | 'taskTitle' | 'title' | 'text' | 'time'>,
  ) {
    // The caller's fields are spread last, but the parameter type leaves out id, project,
    // department and status, so those are set here.
    userApprovals.value.unshift({
      id: `appr-${Date.now()}`,
      projectId: place.activeProject.value.id,
      deptId: place.selectedDept.value.id,
      deptName: place.selectedDept.value.name,
      status: 'pending',
      ...approval,
    })
  }

  return {
    showApprovalsModal,
    showCommsBoardModal,
    msgFilter,
    pendingApprovals,
    approvedApprovals,
    topPendingApproval,
    filteredDetailedApprovals,
    filteredMessages,
    isWaiting,
    pendingApprovalCount,
    approve,
    reject,
    approveMessage,
    rejectMessage,
    createNewApprovalPrompt,
    addApproval,
  }
}

export type Decisions = ReturnType<typeof createDecisions>
