import { onScopeDispose, ref, shallowRef, type Ref } from 'vue'
import {
  distanceOf,
  framed,
  inHundredths,
  inThousandths,
  middleOf,
  pointUnder,
  within,
  zoomedAbout,
  type Limits,
  type Point,
  type Size,
  type View,
} from './view'

/** A press that moves no further than this is a tap. */
const TAP_PIXELS = 4
/** So long after a drag its click still comes. */
const CLICK_COMES_WITHIN_MS = 200
const WHEEL_IN = 1.12
const WHEEL_OUT = 0.88

export interface PanZoomOptions {
  /** The zoom at the start; 1 where nothing is said. */
  zoom?: number
  /** How far fingers and the wheel can zoom. */
  limits: Limits
  /** How far `zoomBy` can; the same where nothing is said. */
  buttonLimits?: Limits
  /** With this the wheel zooms in such steps, and only while the control or command key is held: alone it scrolls. */
  wheelStep?: number
  /** Fingers only move the drawing, however many there are. */
  isWithoutPinch?: boolean
  /** Presses that start inside such an element, a selector, move nothing. */
  staysStill?: string
}

export interface PanZoom {
  zoom: Ref<number>
  /** Where the drawing's upper left corner lies, in pixels from the viewport's. */
  panX: Ref<number>
  panY: Ref<number>
  /** The element in which the drawing lies. Without one only a mouse can move anything. */
  viewport: Ref<HTMLElement | null>
  /** A finger or the mouse holds the drawing. */
  isInteracting: Ref<boolean>
  /** True from a drag's first real move until its click has come and gone: what is pressed then was not meant. */
  hasMoved(): boolean
  /** The viewport's size; the window's where it has none. */
  viewportSize(): Size
  show(view: View): void
  /** Puts a point of the drawing at this place of the viewport. */
  frame(point: Point, at: Point, zoom: number): void
  /** A step of the zoom buttons, about the viewport's middle; below zero it zooms out. */
  zoomBy(delta: number): void
  onTouchStart(event: TouchEvent): void
  onTouchMove(event: TouchEvent): void
  onTouchEnd(event: TouchEvent): void
  onMouseDown(event: MouseEvent): void
  onMouseMove(event: MouseEvent): void
  onMouseUp(): void
  onWheel(event: WheelEvent): void
  /** The wheel is meant to scroll, not to zoom. */
  isScrolledBy(event: WheelEvent): boolean
}

interface Drag {
  from: Point
  pan: Point
}

interface Pinch {
  distance: number
  zoom: number
  /** What lay under the middle of the fingers. */
  point: Point
}

const placeOf = ({ clientX, clientY }: { clientX: number; clientY: number }): Point => ({ x: clientX, y: clientY })

/**
 * Moves and zooms a drawing with fingers, mouse and wheel. A gesture writes only the three cells of the view; `PanZoomStage`
 * draws by them. What a press inside does begins with `if (hasMoved()) return`.
 */
export function usePanZoom(options: PanZoomOptions): PanZoom {
  const { limits, buttonLimits = limits, isWithoutPinch = false, staysStill, wheelStep } = options
  const zoom = ref(options.zoom ?? 1)
  const panX = ref(0)
  const panY = ref(0)
  const viewport = shallowRef<HTMLElement | null>(null)
  const isInteracting = ref(false)
  let moved = false
  let clickTimer: ReturnType<typeof setTimeout> | undefined
  let drag: Drag | null = null
  let pinch: Pinch | null = null
  let isMouseDown = false

  const view = (): View => ({ zoom: zoom.value, panX: panX.value, panY: panY.value })
  const startDrag = (from: Point) => (drag = { from, pan: { x: panX.value, y: panY.value } })
  const isHeld = ({ target }: Event) =>
    staysStill !== undefined && target instanceof Element && target.closest(staysStill) !== null

  function show(next: View) {
    zoom.value = next.zoom
    panX.value = next.panX
    panY.value = next.panY
  }

  function viewportSize(): Size {
    const { clientWidth = 0, clientHeight = 0 } = viewport.value ?? {}
    return { width: clientWidth || window.innerWidth, height: clientHeight || window.innerHeight }
  }

  function inViewport({ x, y }: Point): Point {
    const { left, top } = viewport.value!.getBoundingClientRect()
    return { x: x - left, y: y - top }
  }

  function begin() {
    clearTimeout(clickTimer)
    moved = false
  }

  function end() {
    isInteracting.value = false
    drag = pinch = null
    clearTimeout(clickTimer)
    clickTimer = setTimeout(() => (moved = false), CLICK_COMES_WITHIN_MS)
  }

  function dragTo({ x, y }: Point) {
    if (!drag) return
    const [right, down] = [x - drag.from.x, y - drag.from.y]
    if (Math.abs(right) > TAP_PIXELS || Math.abs(down) > TAP_PIXELS) moved = true
    panX.value = drag.pan.x + right
    panY.value = drag.pan.y + down
  }

  function onTouchStart(event: TouchEvent) {
    const [first, second, third] = event.touches ?? []
    if (!first || !viewport.value || isHeld(event)) return
    begin()
    if (!second || isWithoutPinch) {
      pinch = null
      startDrag(placeOf(first))
      isInteracting.value = true
    } else if (!third) {
      event.preventDefault()
      const [a, b] = [placeOf(first), placeOf(second)]
      drag = null
      pinch = { distance: distanceOf(a, b), zoom: zoom.value, point: pointUnder(inViewport(middleOf(a, b)), view()) }
      isInteracting.value = true
    }
  }

  function onTouchMove({ touches }: TouchEvent) {
    const [first, second, third] = touches ?? []
    if (!first || !viewport.value || !isInteracting.value) return
    if (drag && (!second || isWithoutPinch)) dragTo(placeOf(first))
    else if (pinch && second && !third) pinchTo(placeOf(first), placeOf(second), pinch)
  }

  function pinchTo(a: Point, b: Point, start: Pinch) {
    const distance = distanceOf(a, b)
    if (!distance || !start.distance) return
    moved = true
    const next = within((start.zoom * distance) / start.distance, limits)
    // The pan goes by the exact zoom: by the rounded one, the drawing would tremble under the fingers.
    show({ ...framed(start.point, inViewport(middleOf(a, b)), next), zoom: inThousandths(next) })
  }

  function onTouchEnd({ touches }: TouchEvent) {
    const [first, second] = touches ?? []
    if (!first) return end()
    if (second) return
    pinch = null
    startDrag(placeOf(first))
  }

  /** The mouse may leave the viewport, or let go outside it. */
  function followMouse(isDown: boolean) {
    isMouseDown = isDown
    const change = isDown ? window.addEventListener : window.removeEventListener
    change('mousemove', onMouseMove)
    change('mouseup', onMouseUp)
  }

  function onMouseDown(event: MouseEvent) {
    if (event.button !== 0 || isHeld(event)) return
    begin()
    startDrag(placeOf(event))
    isInteracting.value = true
    followMouse(true)
  }

  function onMouseMove(event: MouseEvent) {
    if (isMouseDown) dragTo(placeOf(event))
  }

  function onMouseUp() {
    followMouse(false)
    end()
  }

  function onWheel(event: WheelEvent) {
    if (!viewport.value) return
    const isIn = event.deltaY < 0
    const turned = wheelStep ? zoom.value + (isIn ? wheelStep : -wheelStep) : zoom.value * (isIn ? WHEEL_IN : WHEEL_OUT)
    const next = inHundredths(within(turned, limits))
    show(zoomedAbout(inViewport(placeOf(event)), view(), next))
  }

  function zoomBy(delta: number) {
    const next = inHundredths(within(zoom.value + delta, buttonLimits))
    if (!viewport.value) return
    const { width, height } = viewportSize()
    show(zoomedAbout({ x: width / 2, y: height / 2 }, view(), next))
  }

  onScopeDispose(() => {
    clearTimeout(clickTimer)
    followMouse(false)
  }, true)

  return {
    zoom,
    panX,
    panY,
    viewport,
    isInteracting,
    hasMoved: () => moved,
    viewportSize,
    show,
    frame: (point, at, nextZoom) => show(framed(point, at, nextZoom)),
    zoomBy,
    onTouchStart,
    onTouchMove,
    onTouchEnd,
    onMouseDown,
    onMouseMove,
    onMouseUp,
    onWheel,
    isScrolledBy: ({ ctrlKey, metaKey }) => wheelStep !== undefined && !ctrlKey && !metaKey,
  }
}
