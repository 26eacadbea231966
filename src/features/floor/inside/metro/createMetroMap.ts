import { computed, ref, shallowRef, watch } from 'vue'
import { usePanZoom } from '@/ui/panZoom/usePanZoom'
import { fitted } from '@/ui/panZoom/view'
import type { Workspace } from '@/workspace'
import { createFolds } from '../folds'
import { getStationTitleLines, getStepLines } from './labels'
import { metroStationsByProject } from './stationTable'
import type { MetroStation } from './station'
import { resolveVentureKey } from './venture'

const canvas = { width: 1480, height: 570 }
const NARROW_BELOW = 640
const baseYs: Record<string, number> = { M1: 130, M2: 280, M3: 430 }

/** The ways of the ventures' work as a transit map: the stations of the selected project, their steps and drawers. */
export function createMetroMap(workspace: Pick<Workspace, 'projects'>) {
  const { projects } = workspace
  window.METRO_STATIONS_BY_PROJECT = metroStationsByProject
  const map = usePanZoom({
    zoom: 0.8,
    limits: { least: 0.2, greatest: 3 },
    buttonLimits: { least: 0.2, greatest: 2.5 },
  })

  const selectedMetroVentureProjectId = ref('tovin')
  /** The workflow library follows the project, too. */
  const selectedWorkflowProjectFilter = ref('all')
  const selectedMetroLine = ref('all')
  const selectedMetroJob = shallowRef<MetroStation | null>(null)
  const isJobDrawerOpen = ref(false)
  const isDecisionDrawerOpen = ref(false)
  const expandedMetroStationId = ref<string | null>(null)
  const selectedMetroStepIndex = ref<number | null>(null)
  const showMetroSkillDetails = ref(true)
  const jobSteps = createFolds<number>()
  const jobStepSkills = createFolds<number>(true)
  const workflowTasks = createFolds<number>()

  const metroStations = computed(
    () =>
      metroStationsByProject[resolveVentureKey(selectedMetroVentureProjectId.value)] ?? metroStationsByProject.tovin!,
  )
  const filteredMetroStations = computed(() =>
    metroStations.value.filter(({ line }) => ['all', line].includes(selectedMetroLine.value)),
  )

  const expandedStation = computed(() =>
    filteredMetroStations.value.find(({ id }) => id === expandedMetroStationId.value),
  )
  /** One without steps gets the room of four. */
  const treeHeight = computed(() => (expandedStation.value ? (expandedStation.value.steps.length || 4) * 38 + 50 : 0))
  const metroSvgHeight = computed(() => canvas.height + (treeHeight.value && treeHeight.value + 40))

  const currentVentureProject = computed(() => {
    const id = selectedMetroVentureProjectId.value || projects.selectedProject.value?.id || 'tovin'
    const found = projects.projectsList.value.find((project) => [id, resolveVentureKey(id)].includes(project.id))
    return found ?? { id, name: id.toUpperCase(), code: id.slice(0, 4).toUpperCase(), icon: '🎯' }
  })
  const currentVentureCode = computed(
    () => currentVentureProject.value.code || currentVentureProject.value.name || 'GİRİŞİM',
  )
  const currentVentureName = computed(() => currentVentureProject.value.name || 'Girişim')

  watch(
    projects.selectedProject,
    (project) => {
      if (!project?.id) return
      selectedMetroVentureProjectId.value = selectedWorkflowProjectFilter.value = resolveVentureKey(project.id)
    },
    { immediate: true },
  )
  watch(
    metroStations,
    (stations) => {
      selectedMetroJob.value = stations.find(({ id }) => id === selectedMetroJob.value?.id) ?? stations[0]!
    },
    { immediate: true },
  )

  /** An open tree of steps pushes the lines below its own down. */
  function getLineBaseY(line: string) {
    const base = baseYs[line] ?? baseYs.M1!
    const isPushed = expandedStation.value && line in baseYs && expandedStation.value.line < line
    return isPushed ? base + treeHeight.value + 30 : base
  }
  const getStationY = ({ line }: MetroStation) => getLineBaseY(line)

  function toggleMetroStationTree({ id }: MetroStation) {
    if (map.hasMoved()) return
    expandedMetroStationId.value = expandedMetroStationId.value === id ? null : id
  }

  function openMetroJobDetails(station: MetroStation) {
    if (map.hasMoved()) return
    selectedMetroJob.value = station
    isDecisionDrawerOpen.value = station.isSwitch === true
    isJobDrawerOpen.value = !isDecisionDrawerOpen.value
  }

  function handleMetroStationClick(station: MetroStation) {
    toggleMetroStationTree(station)
    openMetroJobDetails(station)
  }

  function selectMetroStep(station: MetroStation, index: number) {
    if (map.hasMoved()) return
    selectedMetroStepIndex.value = index
    jobSteps.set(index, true)
    openMetroJobDetails(station)
  }

  function approveBlindspotFix(switchId?: string) {
    alert(`✓ Onaylandı: ${switchId || 'M1-K1'} kör nokta makası başarıyla çözümlendi ve ana hatta bağlandı.`)
    isDecisionDrawerOpen.value = false
  }

  function runJobSimulated({ name, agent, doneWhen }: MetroStation) {
    alert(
      `⚡ İş Başlatıldı:\n\n[${name}]\nLider Ajan: ${agent}\nBitiş Kriteri: ${doneWhen}\n\nİş arka planda deterministik olarak yürütülüyor.`,
    )
  }

  function fitMetroToScreen() {
    if (!map.viewport.value) return
    const size = map.viewportSize()
    if (size.width < NARROW_BELOW) map.show({ zoom: 0.75, panX: 16, panY: 28 })
    else map.show(fitted(canvas, size, 36, { least: 0.6, greatest: 1 }))
  }

  function jumpToStation(station: MetroStation) {
    if (!map.viewport.value) return
    const { width, height } = map.viewportSize()
    const [zoom, share] = width < NARROW_BELOW ? [0.75, 0.38] : [0.9, 0.5]
    map.frame(station, { x: width / 2, y: height * share }, zoom)
    openMetroJobDetails(station)
  }

  return {
    /** The whole record, for the stage that draws by it. */
    metroMap: map,
    metroZoom: map.zoom,
    metroPanX: map.panX,
    metroPanY: map.panY,
    metroViewport: map.viewport,
    isMetroInteracting: map.isInteracting,
    selectedMetroVentureProjectId,
    selectedWorkflowProjectFilter,
    selectedMetroLine,
    selectedMetroJob,
    isJobDrawerOpen,
    isDecisionDrawerOpen,
    expandedMetroStationId,
    selectedMetroStepIndex,
    expandedJobStepIndexes: jobSteps.flags,
    showJobStepSkillDetails: jobStepSkills.flags,
    expandedWorkflowDrawerTasks: workflowTasks.flags,
    showMetroSkillDetails,
    metroStations,
    filteredMetroStations,
    expandedStation,
    treeHeight,
    metroSvgHeight,
    currentVentureProject,
    currentVentureCode,
    currentVentureName,
    getStationTitleLines,
    getStepLines,
    getLineBaseY,
    getStationY,
    toggleMetroStationTree,
    selectMetroStation: toggleMetroStationTree,
    handleMetroStationClick,
    selectMetroStep,
    openMetroJobDetails,
    toggleJobStepAccordion: jobSteps.toggle,
    isJobStepExpanded: jobSteps.isOpen,
    toggleJobStepSkillDetails: jobStepSkills.toggle,
    isJobStepSkillExpanded: jobStepSkills.isOpen,
    toggleWorkflowDrawerTask: workflowTasks.toggle,
    isWorkflowDrawerTaskExpanded: workflowTasks.isOpen,
    approveBlindspotFix,
    runJobSimulated,
    zoomMetro: map.zoomBy,
    fitMetroToScreen,
    resetMetroZoom: fitMetroToScreen,
    jumpToStation,
    onMetroWheel: map.onWheel,
    onMetroTouchStart: map.onTouchStart,
    onMetroTouchMove: map.onTouchMove,
    onMetroTouchEnd: map.onTouchEnd,
    onMetroMouseDown: map.onMouseDown,
    onMetroMouseMove: map.onMouseMove,
    onMetroMouseUp: map.onMouseUp,
  }
}
