import { ref, shallowRef } from 'vue'
import type { Workspace } from '@/workspace'
import type { Factory } from './contract'

export function createTovinFactoryModule(workspace: Pick<Workspace, 'projects'>): Factory {
  const showFactoryModal = ref(false)
  const showFactoryDmsModal = ref(false)
  const showFactoryApprovalsModal = ref(false)
  const showFactoryCommsModal = ref(false)
  const factorySelectedProject = ref('tovin')
  const factoryModalInstance: Factory['factoryModalInstance'] = shallowRef(null)
  const activeDepartmentDetailId = ref<string | null>(null)
  const activeTaskConfigCard = ref<object | null>(null)
  const activeTaskDmsContext = ref<object | null>(null)

  const opensAtDocuments = ref(false)

  function openFactoryModal() {
    const { selectedProject } = workspace.projects
    if (selectedProject.value) factorySelectedProject.value = selectedProject.value.id.toLowerCase()
    activeDepartmentDetailId.value = null
    showFactoryModal.value = true
  }

  function openFactoryDmsModal() {
    opensAtDocuments.value = true
    openFactoryModal()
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
    showFactoryDmsModal.value = false
    activeTaskConfigCard.value = null
    activeTaskDmsContext.value = null
  }

  return {
    showFactoryModal,
    showFactoryDmsModal,
    showFactoryApprovalsModal,
    showFactoryCommsModal,
    factoryModalInstance,
    openFactoryModal,
    openFactoryDmsModal,
    opensAtDocuments,
    stepBackInFactory,
    closeFactoryModalSafe,
    stepAside,
    factorySelectedProject,
    activeDepartmentDetailId,
    activeTaskConfigCard,
    activeTaskDmsContext,
  }
}
