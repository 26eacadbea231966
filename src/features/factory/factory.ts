import { ref, shallowRef, watch } from 'vue'
import { later, offer, persistently } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { Factory } from './contract'

export function createTovinFactoryModule(workspace: Workspace): Factory {
  const showFactoryModal = ref(false)
  const showFactoryDmsModal = ref(false)
  const showFactoryApprovalsModal = ref(false)
  const showFactoryCommsModal = ref(false)
  const isProjectChosenHere = ref(false)
  const factorySelectedProject = ref('tovin')
  const factoryModalInstance: Factory['factoryModalInstance'] = shallowRef(null)
  const agentsView: Factory['agentsView'] = ref('departments')
  const dmsActiveDeptFilter = ref<string | null>(null)
  const activeDepartmentDetailId = ref<string | null>(null)
  const activeTaskConfigCard: Factory['activeTaskConfigCard'] = ref(null)
  const activeTaskDmsContext: Factory['activeTaskDmsContext'] = ref(null)

  function followProject() {
    const { selectedProject } = workspace.projects
    if (selectedProject.value) factorySelectedProject.value = selectedProject.value.id.toLowerCase()
  }

  function openFactoryModal() {
    followProject()
    activeDepartmentDetailId.value = null
    showFactoryModal.value = true
  }

  function openAgents(view: 'departments' | 'documents') {
    agentsView.value = view
    showFactoryDmsModal.value = true
  }

  function openFactoryDmsModal(deptId?: string) {
    dmsActiveDeptFilter.value = deptId ?? null
    openAgents('documents')
  }

  function stepBackInFactory() {
    const inside = factoryModalInstance.value
    const canGoBack = inside?.canGoBack() ?? false
    if (canGoBack) inside!.goBack()
    else if (activeDepartmentDetailId.value) activeDepartmentDetailId.value = null
    else return false
    return true
  }

  function closeFactoryModalSafe(event?: Event) {
    event?.stopPropagation()
    event?.preventDefault()
    const layers = [showFactoryModal, showFactoryDmsModal, showFactoryApprovalsModal, showFactoryCommsModal]
    for (const layer of layers) layer.value = false
    activeDepartmentDetailId.value = null
    activeTaskConfigCard.value = null
  }

  function stepAside() {
    showFactoryModal.value = false
    showFactoryDmsModal.value &&= isProjectChosenHere.value
    activeTaskConfigCard.value = null
    activeTaskDmsContext.value = null
  }

  function startFactory() {
    watch(() => workspace.projects.selectedProject.value?.id, followProject)
    addEventListener('message', ({ origin, data }) => {
      if (origin === location.origin && ['OPEN_TASK_CONVERSATION', 'CLOSE_FACTORY_MODAL'].includes(data?.type))
        void persistently(() => import('./agents/receiveFromPage')).then((code) =>
          code.receiveFromPage(workspace, data),
        )
    })
  }

  const chats = later(async () => {
    const { createTaskConversations } = await import('./agents/conversations/taskConversations')
    return workspace.insideOf(createTaskConversations)
  })

  return {
    ...offer(chats, 'conversationFor'),
    showFactoryModal,
    showFactoryDmsModal,
    showFactoryApprovalsModal,
    showFactoryCommsModal,
    isProjectChosenHere,
    factoryModalInstance,
    openFactoryModal,
    openFactoryDmsModal,
    openFactoryAgents: () => openAgents('departments'),
    agentsView,
    dmsActiveDeptFilter,
    stepBackInFactory,
    closeFactoryModalSafe,
    stepAside,
    factorySelectedProject,
    activeDepartmentDetailId,
    activeTaskConfigCard,
    activeTaskDmsContext,
    startFactory,
  }
}
