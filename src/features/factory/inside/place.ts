import { computed, nextTick, reactive, ref, shallowRef } from 'vue'
import { localStore } from '@/platform/storage'
import { findTaskByCode, type FactoryLine, taskElementId, tasksOf } from '@/text/factory/line'

export type FactoryView = 'departments' | 'agents' | 'features'

const LAST_DEPARTMENT = 'tovin_factory_last_dept_id'
const SCROLLS = 'tovin_factory_dept_scrolls'
const FIRST_DEPARTMENT = 'dept-scope'
const ROOM_FOR_BOTH = 768
const SETTLED_AFTER_MS = 30
const SHOWN_AFTER_MS = 120
const LIT_FOR_MS = 3000

export const isTabletOrDesktop = () => (innerWidth || screen.width || 0) >= ROOM_FOR_BOTH

function storedScrolls(): Record<string, number> {
  const stored = localStore.readJson(SCROLLS)
  return stored && typeof stored === 'object' && !Array.isArray(stored) ? (stored as Record<string, number>) : {}
}

/** Where one is in the factory: the screen, its list or its detail, what is chosen there, and the ways between them. */
export function createPlace(line: FactoryLine) {
  const activeView = ref<FactoryView>('departments')
  const mobileActivePane = ref<'menu' | 'detail'>(isTabletOrDesktop() ? 'detail' : 'menu')
  const selectedDeptId = ref(isTabletOrDesktop() ? localStore.read(LAST_DEPARTMENT) || FIRST_DEPARTMENT : null)
  const deptSubTab = ref<'tasks' | 'dms_all'>('tasks')
  const selectedAgentId = ref('aksakallar')
  const agentSubTab = ref<'overview' | 'approvals_hub'>('overview')
  const expandedTaskIds = ref<string[]>([])
  const highlightedTaskCode = ref<string | null>(null)
  /** The column that shows a department; each department keeps its own place in it. */
  const deptDetailScrollRef = shallowRef<HTMLElement | null>(null)
  const deptScrollPositions = storedScrolls()

  const currentDept = computed(
    () => line.departments.find(({ id }) => id === selectedDeptId.value) ?? line.departments[0]!,
  )

  const showDetail = () => void (mobileActivePane.value = 'detail')

  function handleSwitchView(view: FactoryView) {
    activeView.value = view
    mobileActivePane.value = isTabletOrDesktop() ? 'detail' : 'menu'
  }

  // Departments

  function onDeptDetailScroll() {
    if (!selectedDeptId.value || !deptDetailScrollRef.value) return
    deptScrollPositions[selectedDeptId.value] = deptDetailScrollRef.value.scrollTop
    localStore.writeJson(SCROLLS, deptScrollPositions)
  }

  /** Twice, because some content settles a frame late. */
  async function restoreDeptScroll(deptId = selectedDeptId.value) {
    const top = (deptId && deptScrollPositions[deptId]) || 0
    const scroll = () => deptDetailScrollRef.value?.scrollTo?.({ top, behavior: 'instant' })
    await nextTick()
    scroll()
    setTimeout(scroll, SETTLED_AFTER_MS)
  }

  function selectDepartment(deptId: string) {
    if (deptId !== selectedDeptId.value) {
      onDeptDetailScroll()
      selectedDeptId.value = deptId
      deptSubTab.value = 'tasks'
      localStore.write(LAST_DEPARTMENT, deptId)
    }
    showDetail()
    void restoreDeptScroll(deptId)
  }

  function showArchive() {
    activeView.value = 'departments'
    deptSubTab.value = 'dms_all'
    showDetail()
  }

  // Tasks

  function toggleSubsteps(taskId: string) {
    const isOpen = expandedTaskIds.value.includes(taskId)
    expandedTaskIds.value = isOpen
      ? expandedTaskIds.value.filter((id) => id !== taskId)
      : [...expandedTaskIds.value, taskId]
  }

  function jumpToDepartmentTask({ id, deptId }: { id: string; deptId: string }) {
    activeView.value = 'departments'
    selectedDeptId.value = deptId
    deptSubTab.value = 'tasks'
    if (!expandedTaskIds.value.includes(id)) toggleSubsteps(id)
    showDetail()
  }

  let lit: ReturnType<typeof setTimeout> | undefined

  function jumpToTaskByCode(code: string) {
    const task = findTaskByCode(line, code)
    const department = task && line.departments.find((one) => tasksOf(one).includes(task))
    if (!department) return
    jumpToDepartmentTask({ id: task.id, deptId: department.id })
    highlightedTaskCode.value = code
    clearTimeout(lit)
    lit = setTimeout(() => (highlightedTaskCode.value = null), LIT_FOR_MS)
    setTimeout(() => {
      const card = document.getElementById(taskElementId(code))
      card?.focus({ preventScroll: true })
      card?.scrollIntoView({ behavior: 'smooth', block: 'center' })
    }, SHOWN_AFTER_MS)
  }

  // Agents

  function showAgent(agentId: string, tab: 'overview' | 'approvals_hub') {
    selectedAgentId.value = agentId
    agentSubTab.value = tab
    activeView.value = 'agents'
    showDetail()
  }

  return reactive({
    activeView,
    mobileActivePane,
    selectedDeptId,
    deptSubTab,
    selectedAgentId,
    agentSubTab,
    expandedTaskIds,
    highlightedTaskCode,
    deptDetailScrollRef,
    currentDept,
    showDetail,
    handleSwitchView,
    onDeptDetailScroll,
    restoreDeptScroll,
    selectDepartment,
    showArchive,
    toggleSubsteps,
    jumpToDepartmentTask,
    jumpToTaskByCode,
    navigateToAgent: (agentId: string) => showAgent(agentId, 'overview'),
    navigateToApprovals: (agentId: string) => showAgent(agentId, 'approvals_hub'),
    canGoBack: () => mobileActivePane.value === 'detail',
    goBack: () => void (mobileActivePane.value = 'menu'),
  })
}

export type Place = ReturnType<typeof createPlace>
