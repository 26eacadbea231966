import { computed, ref, shallowRef } from 'vue'
import { agentForTask, tasksOnShow } from '@/text/agents/department'
import { createDrafts } from '@/ui/fields/drafts'
import type { Workspace } from '@/workspace'
import type { Catalog } from './createCatalog'
import type { DepartmentDocument, SpecialistAgent, Task } from './records'
import { taskRequest } from '../conversations/prompts'

/** What is chosen in the agents' windows: a department, one of its agents, and one of its tasks. */
export function createSelection(
  { agents: door, factory, projects, toast }: Pick<Workspace, 'agents' | 'factory' | 'projects' | 'toast'>,
  catalog: Catalog,
) {
  const { activeFactoryProjectMeta, computedFactoryDepartments } = catalog
  /** The id of a department: the agents work in its name. */
  const selectedAgentId = ref('yazilim')
  const selectedSpecialistAgentId = ref<string | null>(null)
  const selectedFactoryTask = shallowRef<Task | null>(null)
  /** What the chosen task is asked for with. What the owner makes of it outlives the page. */
  const taskPrompt = ref('')
  const drafts = createDrafts()
  const wordingOf = (prompt: () => string) => drafts.field(() => `request ${prompt()}`, prompt)
  const factoryTaskPromptInput = wordingOf(() => taskPrompt.value)
  const activeSkillTab = ref<'checklist' | 'profile'>('checklist')
  const activeFactoryRoutineId = ref<string | null>(null)
  const activeFactoryPreviewDoc = ref<DepartmentDocument | null>(null)

  const activeFactoryDepartment = computed(() => {
    const departments = computedFactoryDepartments.value
    return departments.find(({ id }) => id === selectedAgentId.value) ?? departments[0]!
  })
  const activeDepartmentSpecialistAgents = computed(() => activeFactoryDepartment.value.specialistAgents)
  const activeSpecialistAgent = computed(() =>
    activeDepartmentSpecialistAgents.value.find(({ id }) => id === selectedSpecialistAgentId.value),
  )
  const activeDisplayedTasks = computed<(Task & { progress: number })[]>(() =>
    tasksOnShow(activeFactoryDepartment.value, activeSpecialistAgent.value),
  )

  function clearAgent() {
    selectedSpecialistAgentId.value = null
    selectedFactoryTask.value = null
  }

  function selectFactoryProject(projectId: string) {
    const id = projectId.toLowerCase() || 'tovin'
    factory.workOn(id)
    clearAgent()
    activeFactoryPreviewDoc.value = null
    const project = catalog.listedProject(id)
    if (project) {
      door.isProjectChosenHere.value = true
      void projects.selectProject(project).finally(() => (door.isProjectChosenHere.value = false))
    }
    toast.showGuideToast(`Aktif proje değiştirildi: ${activeFactoryProjectMeta.value.name}`, 'Proje Seçici')
  }

  function selectFactoryDepartment(departmentId: string) {
    selectedAgentId.value = departmentId
    activeFactoryRoutineId.value = null
    activeFactoryPreviewDoc.value = null
    clearAgent()
  }

  function enterFactoryDepartmentDetail(departmentId: string) {
    selectFactoryDepartment(departmentId)
    door.activeDepartmentDetailId.value = departmentId
    selectSpecialistAgent(activeDepartmentSpecialistAgents.value[0])
  }

  function exitFactoryDepartmentDetail() {
    door.activeDepartmentDetailId.value = null
    clearAgent()
  }

  /** His pill lights up: a notice would only cover what has just been opened. */
  function selectSpecialistAgent(agent?: SpecialistAgent) {
    if (!agent) return
    selectedSpecialistAgentId.value = agent.id
    activeSkillTab.value = 'checklist'
    const [first] = agent.tasks
    if (first) selectFactoryTaskItem(first, agent)
    else selectedFactoryTask.value = null
  }

  function clearSpecialistAgentFilter() {
    clearAgent()
    const { name } = activeFactoryDepartment.value
    toast.showGuideToast('Ajan filtresi kaldırıldı; tüm departman görevleri gösteriliyor.', name)
  }

  const getAgentForTask = (task?: Task | null) => agentForTask(activeDepartmentSpecialistAgents.value, task)

  function selectFactoryTaskItem(task: Task, agent?: SpecialistAgent) {
    selectedFactoryTask.value = task
    const who = agent ?? activeSpecialistAgent.value ?? getAgentForTask(task)
    const place = [activeFactoryProjectMeta.value.name, activeFactoryDepartment.value.name, who?.name]
    taskPrompt.value =
      task.prompt ||
      taskRequest(
        place,
        task,
        'Lütfen bu görevi ilgili departman standartlarına ve proje mimarisine uygun şekilde yürüt ve çıktıyı raporla.',
      )
  }

  return {
    selectedAgentId,
    selectedSpecialistAgentId,
    selectedFactoryTask,
    taskPrompt,
    factoryTaskPromptInput,
    wordingOf,
    activeSkillTab,
    activeFactoryRoutineId,
    activeFactoryPreviewDoc,
    activeFactoryDepartment,
    activeDepartmentSpecialistAgents,
    activeSpecialistAgent,
    activeDisplayedTasks,
    selectFactoryProject,
    selectFactoryDepartment,
    enterFactoryDepartmentDetail,
    exitFactoryDepartmentDetail,
    selectSpecialistAgent,
    clearSpecialistAgentFilter,
    getAgentForTask,
    selectFactoryTaskItem,
  }
}

export type Selection = ReturnType<typeof createSelection>
