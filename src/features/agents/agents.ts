import { ref } from 'vue'
import { later } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { Agents } from './contract'

export function createTovinAgentsModule(workspace: Pick<Workspace, 'documents' | 'factory' | 'insideOf'>): Agents {
  const pages = later(() => import('./inside/receiveFromPage'))
  const showFactoryDmsModal = ref(false)
  const showFactoryApprovalsModal = ref(false)
  const showFactoryCommsModal = ref(false)
  const isProjectChosenHere = ref(false)
  const agentsView: Agents['agentsView'] = ref('departments')
  const dmsActiveDeptFilter = ref<string | null>(null)
  const activeDepartmentDetailId = ref<string | null>(null)
  const activeTaskConfigCard: Agents['activeTaskConfigCard'] = ref(null)
  const activeTaskDmsContext: Agents['activeTaskDmsContext'] = ref(null)

  function openAgents(view: 'departments' | 'documents') {
    agentsView.value = view
    showFactoryDmsModal.value = true
  }

  function openFactoryDmsModal(deptId?: string) {
    dmsActiveDeptFilter.value = deptId ?? null
    openAgents('documents')
  }

  function closeAgents() {
    for (const layer of [showFactoryDmsModal, showFactoryApprovalsModal, showFactoryCommsModal]) layer.value = false
    activeDepartmentDetailId.value = null
    activeTaskConfigCard.value = null
  }

  function stepAside() {
    showFactoryDmsModal.value &&= isProjectChosenHere.value
    activeTaskConfigCard.value = null
    activeTaskDmsContext.value = null
  }

  function startAgents() {
    addEventListener('message', ({ origin, data }) => {
      if (origin === location.origin && ['OPEN_TASK_CONVERSATION', 'CLOSE_FACTORY_MODAL'].includes(data?.type))
        void pages().then((code) => code.receiveFromPage(workspace, data))
    })
  }

  return {
    showFactoryDmsModal,
    showFactoryApprovalsModal,
    showFactoryCommsModal,
    isProjectChosenHere,
    openFactoryDmsModal,
    openFactoryAgents: () => openAgents('departments'),
    agentsView,
    dmsActiveDeptFilter,
    activeDepartmentDetailId,
    activeTaskConfigCard,
    activeTaskDmsContext,
    closeAgents,
    stepAside,
    startAgents,
  }
}
