import { ref, shallowRef } from 'vue'
import type { Factory } from './contract'

export function createTovinFactoryModule(): Factory {
  const showFactoryModal = ref(false)
  const showFactoryDmsModal = ref(false)
  const showFactoryApprovalsModal = ref(false)
  const showFactoryCommsModal = ref(false)
  const factoryModalInstance: Factory['factoryModalInstance'] = shallowRef(null)
  const activeDepartmentDetailId = ref<string | null>(null)
  const activeTaskConfigCard = ref<object | null>(null)

  function goBackInFactory() {
    const inside = factoryModalInstance.value
    if (inside?.canGoBack()) inside.goBack()
    else if (activeDepartmentDetailId.value) activeDepartmentDetailId.value = null
    else closeFactoryModalSafe()
  }

  function closeFactoryModalSafe(event?: Event) {
    event?.stopPropagation()
    event?.preventDefault()
    const layers = [showFactoryModal, showFactoryDmsModal, showFactoryApprovalsModal, showFactoryCommsModal]
    for (const layer of layers) layer.value = false
    activeDepartmentDetailId.value = null
    activeTaskConfigCard.value = null
  }

  return {
    showFactoryModal,
    showFactoryDmsModal,
    showFactoryApprovalsModal,
    showFactoryCommsModal,
    factoryModalInstance,
    goBackInFactory,
    closeFactoryModalSafe,
    factorySelectedProject: ref('tovin'),
    activeDepartmentDetailId,
    activeTaskConfigCard,
    activeTaskDmsContext: ref(null),
  }
}
