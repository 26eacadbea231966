import { computed, ref } from 'vue'
import { usePanZoom } from '@/ui/panZoom/usePanZoom'
import { fitted, inHundredths, within, zoomToFit } from '@/ui/panZoom/view'
import type { Workspace } from '@/workspace'
import { floorPipelineSteps, floorRoomsDesktop, floorRoomsMobile } from '../seed/floor'
import type { FloorPipelineStep, FloorRoom } from './rooms'

/** Below this width the rooms stand in one column. */
const MOBILE_BELOW = 900
/** Below this one a drawer covers the lower part of the floor. */
const NARROW_BELOW = 640
const canvases = {
  mobile: { width: 760, height: 1160, margin: 6 },
  desktop: { width: 1440, height: 920, margin: 24 },
}
const framings = {
  narrow: { margin: 24, heightShare: 0.5, limits: { least: 0.28, greatest: 0.65 }, at: 0.35 },
  wide: { margin: 48, heightShare: 1, limits: { least: 0.28, greatest: 0.85 }, at: 0.5 },
}

/** The office as one drawing: its rooms, and the steps that lead through them. */
export function createFloorPlan(workspace: Pick<Workspace, 'floor'>) {
  const map = usePanZoom({ limits: { least: 0.2, greatest: 3 }, buttonLimits: { least: 0.2, greatest: 2.5 } })
  const activeRoomId = ref('all')
  const activeFloorPipelineStep = ref('step-01')
  const isMobileFloor = ref(globalThis.innerWidth < MOBILE_BELOW)
  const floorRooms = computed(() => (isMobileFloor.value ? floorRoomsMobile : floorRoomsDesktop))

  /** Also chooses the layout: a window that only changes its size leaves the rooms where they are. */
  function fitFloorToScreen() {
    const { width, height } = map.viewportSize()
    isMobileFloor.value = width < MOBILE_BELOW
    if (!map.viewport.value) return
    const canvas = isMobileFloor.value ? canvases.mobile : canvases.desktop
    map.show(fitted(canvas, { width, height }, canvas.margin, { least: 0.15, greatest: Infinity }))
  }

  function resetFloorZoom() {
    activeRoomId.value = 'all'
    fitFloorToScreen()
  }

  function jumpToRoom(room: FloorRoom) {
    activeRoomId.value = room.id
    if (!map.viewport.value) return
    if (room.id === 'all') return fitFloorToScreen()
    const { width, height } = map.viewportSize()
    const { margin, heightShare, limits, at } = width < NARROW_BELOW ? framings.narrow : framings.wide
    const free = {
      width: Math.max(200, width - 2 * margin),
      height: Math.max(200, height * heightShare - 2 * margin),
    }
    const zoom = inHundredths(within(zoomToFit({ width: room.w, height: room.h }, free), limits))
    map.frame({ x: room.cx, y: room.cy }, { x: width / 2, y: height * at }, zoom)
  }

  function selectFloorPipelineStep(step: FloorPipelineStep) {
    activeFloorPipelineStep.value = step.id
    const room = floorRooms.value.find(({ id }) => id.endsWith(`room-dept-${step.deptId}`))
    if (room) jumpToRoom(room)
  }

  workspace.floor.floorPlan.value = { fitFloorToScreen }

  return {
    /** The whole record, for the stage that draws by it. */
    floorMap: map,
    floorZoom: map.zoom,
    floorPanX: map.panX,
    floorPanY: map.panY,
    floorplanViewport: map.viewport,
    isFloorInteracting: map.isInteracting,
    isFloorPinching: map.isInteracting,
    floorHasMoved: map.hasMoved,
    activeRoomId,
    isMobileFloor,
    floorRooms,
    floorPipelineSteps,
    activeFloorPipelineStep,
    fitFloorToScreen,
    resetFloorZoom,
    jumpToRoom,
    selectFloorPipelineStep,
    zoomFloor: map.zoomBy,
    onFloorWheel: map.onWheel,
    onFloorTouchStart: map.onTouchStart,
    onFloorTouchMove: map.onTouchMove,
    onFloorTouchEnd: map.onTouchEnd,
    onFloorMouseDown: map.onMouseDown,
    onFloorMouseMove: map.onMouseMove,
    onFloorMouseUp: map.onMouseUp,
  }
}
