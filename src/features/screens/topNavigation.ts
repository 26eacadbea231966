import { computed, type ComputedRef, nextTick, ref, type Ref, shallowRef } from 'vue'
import { mainScreens } from './mainScreens'
import {
  boundsOf,
  clampOffset,
  displayedOffset,
  measuresFor,
  offsetShowing,
  type StripBounds,
  type StripMeasures,
} from './strip'

/** The strip of screen buttons: where it stands, and how finger, mouse and wheel move it. */
export interface TopNavigation {
  /** The element through which the strip is seen. */
  topNavWindow: Ref<HTMLElement | null>
  /** How far the strip has been moved, never above 0. */
  topNavScrollX: Ref<number>
  topNavDragDeltaX: Ref<number>
  isTopNavDragging: Ref<boolean>
  /** The window's inner width when it was last measured; 0 before that. */
  topNavViewportW: Ref<number>
  topNavTrackX: ComputedRef<number>
  topNavMinScroll: ComputedRef<number>
  canScrollTopNavLeft: ComputedRef<boolean>
  canScrollTopNavRight: ComputedRef<boolean>
  /** The light under the active button. */
  glassBubbleStyle: ComputedRef<Record<'transform' | 'width' | 'height' | 'borderRadius', string>>
  /** The light swells: a screen has just been chosen. */
  isBubbleEngulfing: Ref<boolean>
  getStepSize(): StripMeasures
  getTopNavBounds(): StripBounds
  /** Measures the window again. The strip calls it when it mounts and whenever its width changes. */
  syncTopNavViewport(): void
  ensureTopNavItemVisible(index: number): void
  onTopNavItemClick(id: string): void
  onTopNavTouchStart(event: TouchEvent): void
  onTopNavTouchMove(event: TouchEvent): void
  onTopNavTouchEnd(): void
  onTopNavMouseDown(event: MouseEvent): void
  onTopNavWheel(event: WheelEvent): void
}

const DRAG_FROM_PX = 5
const CLICKS_REST_MS = 260
const SWELL_MS = 350

interface Drag {
  x: number
  y: number
  hasMoved: boolean
  /** The direction that the finger took first. */
  axis: 'x' | 'y' | null
}

export function createTopNavigation(activeIndex: () => number, goTo: (screenId: string) => void) {
  const topNavWindow = shallowRef<HTMLElement | null>(null)
  const topNavScrollX = ref(0)
  const topNavDragDeltaX = ref(0)
  const isTopNavDragging = ref(false)
  const topNavViewportW = ref(0)
  const isBubbleEngulfing = ref(false)
  const pageWidth = ref(globalThis.innerWidth)
  const measures = computed(() => measuresFor(pageWidth.value))
  const bounds = computed(() => {
    const width = topNavViewportW.value || topNavWindow.value?.clientWidth || measures.value.fallbackWidth
    return boundsOf(measures.value, width, mainScreens.length)
  })
  const topNavMinScroll = computed(() => bounds.value.minScroll)
  const topNavTrackX = computed(() => {
    const drag = isTopNavDragging.value ? topNavDragDeltaX.value : 0
    return displayedOffset(topNavScrollX.value + drag, bounds.value)
  })
  let drag: Drag | null = null
  let clicksRestUntil = 0
  let swelling: ReturnType<typeof setTimeout> | undefined

  function syncTopNavViewport() {
    pageWidth.value = globalThis.innerWidth
    topNavViewportW.value = topNavWindow.value?.clientWidth || measures.value.fallbackWidth
    const { minScroll } = bounds.value
    topNavScrollX.value = Math.min(0, Math.max(minScroll, topNavScrollX.value))
  }

  function ensureTopNavItemVisible(index: number) {
    syncTopNavViewport()
    topNavScrollX.value = offsetShowing(index, topNavScrollX.value, measures.value, bounds.value)
  }

  function showActiveButton() {
    clearTimeout(swelling)
    isBubbleEngulfing.value = true
    swelling = setTimeout(() => (isBubbleEngulfing.value = false), SWELL_MS)
    void nextTick(() => ensureTopNavItemVisible(activeIndex()))
  }

  function beginDrag(x: number, y: number) {
    syncTopNavViewport()
    drag = { x, y, hasMoved: false, axis: null }
    topNavDragDeltaX.value = 0
    isTopNavDragging.value = true
  }

  function endDrag() {
    if (!drag) return
    const wasDragged = drag.hasMoved && Math.abs(topNavDragDeltaX.value) > DRAG_FROM_PX
    if (wasDragged) clicksRestUntil = Date.now() + CLICKS_REST_MS
    topNavScrollX.value = clampOffset(topNavScrollX.value + topNavDragDeltaX.value, bounds.value)
    drag = null
    isTopNavDragging.value = false
    topNavDragDeltaX.value = 0
  }

  function onTopNavTouchStart({ touches }: TouchEvent) {
    if (touches.length === 1) beginDrag(touches[0]!.clientX, touches[0]!.clientY)
  }

  function onTopNavTouchMove(event: TouchEvent) {
    if (!drag || event.touches.length !== 1) return
    const dx = event.touches[0]!.clientX - drag.x
    const dy = event.touches[0]!.clientY - drag.y
    if (!drag.axis && Math.max(Math.abs(dx), Math.abs(dy)) > DRAG_FROM_PX)
      drag.axis = Math.abs(dx) >= Math.abs(dy) ? 'x' : 'y'
    if (drag.axis !== 'x') return
    drag.hasMoved = true
    if (event.cancelable) event.preventDefault()
    topNavDragDeltaX.value = dx
  }

  function onTopNavMouseDown(event: MouseEvent) {
    if (event.button !== 0) return
    beginDrag(event.clientX, event.clientY)
    const follow = (move: MouseEvent) => {
      if (!drag) return
      const dx = move.clientX - drag.x
      if (Math.abs(dx) > DRAG_FROM_PX) drag.hasMoved = true
      if (!drag.hasMoved) return
      move.preventDefault()
      topNavDragDeltaX.value = dx
    }
    const release = () => {
      window.removeEventListener('mousemove', follow)
      window.removeEventListener('mouseup', release)
      endDrag()
    }
    window.addEventListener('mousemove', follow)
    window.addEventListener('mouseup', release)
  }

  function onTopNavWheel(event: WheelEvent) {
    event.preventDefault()
    syncTopNavViewport()
    if (bounds.value.minScroll >= 0) return
    const { deltaX, deltaY } = event
    const delta = Math.abs(deltaX) > Math.abs(deltaY) ? deltaX : deltaY
    topNavScrollX.value = clampOffset(topNavScrollX.value - delta, bounds.value)
  }

  const navigation: TopNavigation = {
    topNavWindow,
    topNavScrollX,
    topNavDragDeltaX,
    isTopNavDragging,
    topNavViewportW,
    topNavTrackX,
    topNavMinScroll,
    canScrollTopNavLeft: computed(() => topNavTrackX.value < -2),
    canScrollTopNavRight: computed(() => topNavTrackX.value > topNavMinScroll.value + 2),
    glassBubbleStyle: computed(() => {
      const { step, btnWidth, height, radius } = measures.value
      const left = activeIndex() * step
      return {
        transform: `translateX(${left}px)`,
        width: `${btnWidth}px`,
        height: `${height}px`,
        borderRadius: `${radius}px`,
      }
    }),
    isBubbleEngulfing,
    getStepSize: () => measures.value,
    getTopNavBounds: () => bounds.value,
    syncTopNavViewport,
    ensureTopNavItemVisible,
    onTopNavItemClick: (id) => {
      if (Date.now() >= clicksRestUntil) goTo(id)
    },
    onTopNavTouchStart,
    onTopNavTouchMove,
    onTopNavTouchEnd: endDrag,
    onTopNavMouseDown,
    onTopNavWheel,
  }
  return { navigation, showActiveButton }
}
