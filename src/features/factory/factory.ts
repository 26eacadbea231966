import { ref, shallowRef, watch } from 'vue'
import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { Factory } from './contract'

export function createTovinFactoryModule(workspace: Pick<Workspace, 'agents' | 'insideOf' | 'projects'>): Factory {
  const showFactoryModal = ref(false)
  const factorySelectedProject = ref('tovin')
  const factoryModalInstance: Factory['factoryModalInstance'] = shallowRef(null)

  function workOn(projectId: string) {
    factorySelectedProject.value = projectId.toLowerCase()
  }

  function followProject() {
    const { selectedProject } = workspace.projects
    if (selectedProject.value) workOn(selectedProject.value.id)
  }

  function openFactoryModal() {
    followProject()
    workspace.agents.activeDepartmentDetailId.value = null
    showFactoryModal.value = true
  }

  function stepBackInFactory() {
    const inside = factoryModalInstance.value
    const canGoBack = inside?.canGoBack() ?? false
    if (canGoBack) inside!.goBack()
    return canGoBack
  }

  function closeFactoryModalSafe(event?: Event) {
    event?.stopPropagation()
    event?.preventDefault()
    showFactoryModal.value = false
    workspace.agents.closeAgents()
  }

  function stepAside() {
    showFactoryModal.value = false
    workspace.agents.stepAside()
  }

  const conversations = later(async () => {
    const { createTaskConversations } = await import('./inside/createTaskConversations')
    return workspace.insideOf(createTaskConversations)
  })

  return {
    ...offer(conversations, 'findTaskConversation', 'showTaskConversation', 'conversationFor'),
    showFactoryModal,
    factorySelectedProject,
    workOn,
    isSprintRunning: ref(false),
    factoryModalInstance,
    openFactoryModal,
    stepBackInFactory,
    closeFactoryModalSafe,
    stepAside,
    startFactory: () => void watch(() => workspace.projects.selectedProject.value?.id, followProject),
  }
}
