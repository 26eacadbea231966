import { computed, ref } from 'vue'
import type { Workspace } from '@/workspace'
import { createFloorPlan } from '../floorPlan/createFloorPlan'
import { createFolds } from '../folds'
import { createMetroMap } from '../metro/createMetroMap'
import { missions } from '../seed/agents/missions'
import { createDefaultPersona, createPersona } from './createPersona'
import type { AgentPersona } from './persona'

/** The agent who was tapped on the floor: who it is, what it does for the venture, and a way to talk to it. */
export function createAgentDrawer(workspace: Pick<Workspace, 'composer' | 'insideOf'>) {
  const { floorHasMoved } = workspace.insideOf(createFloorPlan)
  const { selectedMetroVentureProjectId } = workspace.insideOf(createMetroMap)
  const selectedAgent = ref(createDefaultPersona())
  const isDrawerOpenOnMobile = ref(false)
  const tasks = createFolds<string>()

  const selectedAgentDept = computed(() => selectedAgent.value.dept || 'Operasyon')
  const currentAgentProjectMission = computed(() => {
    const { id, projectMission } = selectedAgent.value
    const mission = missions[selectedMetroVentureProjectId.value || 'tovin']?.[id]
    return mission || projectMission || 'Girişimin mimari ve operasyonel hedeflerini yürütür.'
  })

  function selectAgentById(id: string) {
    if (floorHasMoved()) return
    const agent = createPersona(id)
    if (!agent) return
    selectedAgent.value = agent
    isDrawerOpenOnMobile.value = true
  }

  function assignDirectTask(agent: AgentPersona = selectedAgent.value) {
    isDrawerOpenOnMobile.value = false
    void workspace.composer.preparePrompt(`@${agent.name || 'Kutay'} `)
  }

  function openAgentLogs({ name }: AgentPersona) {
    alert(`${name} için son operasyonel kütük dökümü açılıyor...`)
  }

  return {
    selectedAgent,
    isDrawerOpenOnMobile,
    selectedAgentDept,
    currentAgentProjectMission,
    expandedAgentTasks: tasks.flags,
    selectAgentById,
    assignDirectTask,
    openAgentLogs,
    toggleAgentTaskDetails: tasks.toggle,
    isAgentTaskExpanded: tasks.isOpen,
  }
}
