/*
 * Keeps the user's position as a few ids and derives the records from them: the project id gives
 * the departments, these with the department id give the selected department, and that gives its
 * agents and tasks. Changing an id is therefore enough to move the whole page. The department
 * records live in one reactive map per project, which other modules change directly. The notice
 * made here is shared by the modules that are given this place.
 */
import { computed, reactive, ref } from 'vue'
import { timeWithSeconds } from '@/text/clock'
import { agentForTask, tasksOnShow, withProgress } from '@/text/agents/department'
import { useNotice } from '../../shared/notice'
import { buildDepartmentsForProject } from '../catalogue'
import type { MockupAgent, MockupDepartment, MockupRoutine, MockupTask } from '../records'
import { projects } from '../seed/projects'

/** Where the user stands: in which project, department and agent, and what is open there. */
export function createPlace() {
  const { notice: toastMessage, notify: showToast } = useNotice(3500)
  // Each project gets its own set of departments, built once and kept, so changes made in one
  // project are still there after switching away and back.
  const projectDepartmentsMap: Record<string, MockupDepartment[]> = reactive(
    Object.fromEntries(projects.map((project) => [project.id, buildDepartmentsForProject(project.name)])),
  )

  const activeProjectId = ref('tovin')
  const showProjectDropdown = ref(false)
  const activeDepartmentDetailId = ref<string | null>(null)
  const selectedDeptId = ref('yazilim')
  const selectedSpecialistAgentId = ref<string | null>(null)
  const deptTab = ref<'setup' | 'routines'>('setup')
  const activeRoutineId = ref<string | null>(null)
  const activeRoutineMode = ref<'config' | 'exec'>('config')
  const lastHealthCheckTime = ref('Az önce')
  const activePreviewDocId = ref<string | null>(null)

  const activeProject = computed(() => projects.find((one) => one.id === activeProjectId.value) ?? projects[0]!)
  // A derived view with progress worked out. Code that files results into a department takes the
  // record from projectDepartmentsMap instead.
  const currentDepartments = computed(() => projectDepartmentsMap[activeProject.value.id]!.map(withProgress))
  // An open detail page wins over the plain selection: with detail 'tasarim' and selection
  // 'yazilim' this is 'tasarim'. An id that matches nothing gives the first department, so a
  // project needs at least one.
  const selectedDept = computed(() => {
    const id = activeDepartmentDetailId.value ?? selectedDeptId.value
    return currentDepartments.value.find((one) => one.id === id) ?? currentDepartments.value[0]!
  })
  const activeSpecialistAgents = computed(() => selectedDept.value.specialistAgents)
  // The id is looked up among the selected department's agents, so an id that belongs to another
  // department gives null here although the id itself is still set.
  const activeSpecialistAgent = computed(
    () => activeSpecialistAgents.value.find((one) => one.id === selectedSpecialistAgentId.value) ?? null,
  )
  const activeDisplayedTasks = computed(() => tasksOnShow(selectedDept.value, activeSpecialistAgent.value))

  // The agent, detail page and preview belong to the old project and are cleared. The selected
  // department id is kept, so the same department opens in the new project if it has one with that
  // id.
  function chooseProject(id: string) {
    activeProjectId.value = id
    showProjectDropdown.value = false
    activeDepartmentDetailId.value = null
    selectedSpecialistAgentId.value = null
    activePreviewDocId.value = null
    // Read after the id was set, so the toast names the new project.
    showToast(`Aktif proje değiştirildi: ${activeProject.value.name}`)
  }

  // Both ids are set, so the department remains selected after its detail page is closed.
  function enterDepartmentDetail(id: string) {
    selectedDeptId.value = id
    activeDepartmentDetailId.value = id
    selectedSpecialistAgentId.value = null
    activeRoutineId.value = null
    activePreviewDocId.value = null
  }

  // Clears the detail id but not selectedDeptId, which then decides the selected department again.
  function exitDepartmentDetail() {
    activeDepartmentDetailId.value = null
    selectedSpecialistAgentId.value = null
  }

  function selectSpecialistAgent(agent: MockupAgent) {
    selectedSpecialistAgentId.value = agent.id
    showToast(`🤖 ${agent.name} seçildi. Görevler, dosyalar ve onaylar filtrelendi.`)
  }

  function clearSpecialistAgentFilter() {
    selectedSpecialistAgentId.value = null
    showToast('Ajan filtresi kaldırıldı; tüm birim görevleri gösteriliyor.')
  }

  function openRoutinePanel(routine: MockupRoutine, mode: 'config' | 'exec') {
    // Worked out before either ref is changed. With a routine open in 'config', asking for
    // 'config' again closes it, while 'exec' keeps it open and switches the panel.
    const isOpen = activeRoutineId.value === routine.id && activeRoutineMode.value === mode
    activeRoutineId.value = isOpen ? null : routine.id
    activeRoutineMode.value = mode
  }

  function toggleRoutine(routine: MockupRoutine) {
    // Flips the routine record itself; the toast below reads the new value, so these two lines
    // must keep their order.
    routine.active = !routine.active
    showToast(`${routine.title} ${routine.active ? 'aktif edildi.' : 'duraklatıldı.'}`)
  }

  function saveRoutine() {
    activeRoutineId.value = null
    showToast('Kaydedildi')
  }

  function runHealthCheck() {
    lastHealthCheckTime.value = timeWithSeconds()
    showToast(`${selectedDept.value.name} sağlık kontrolü tamamlandı: 200 OK.`)
  }

  return {
    projects,
    projectDepartmentsMap,
    toastMessage,
    showToast,
    activeProject,
    showProjectDropdown,
    activeDepartmentDetailId,
    selectedDeptId,
    selectedSpecialistAgentId,
    deptTab,
    activeRoutineId,
    activeRoutineMode,
    lastHealthCheckTime,
    activePreviewDocId,
    currentDepartments,
    selectedDept,
    activeSpecialistAgents,
    activeSpecialistAgent,
    activeDisplayedTasks,
    // Bound to the selected department: the same task may be given another agent, or none, when a
    // different department is selected.
    getAgentForTask: (task: MockupTask | null) => agentForTask(activeSpecialistAgents.value, task),
    chooseProject,
    enterDepartmentDetail,
    exitDepartmentDetail,
    selectSpecialistAgent,
    clearSpecialistAgentFilter,
    openRoutinePanel,
    toggleRoutine,
    saveRoutine,
    runHealthCheck,
  }
}

/**
 * Taken from the factory's return value, so a field added there is known to the modules that
 * receive the place.
 */
export type Place = ReturnType<typeof createPlace>
