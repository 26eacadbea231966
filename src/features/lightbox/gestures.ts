import { ref } from 'vue'
import { pinched, type Point } from './zoom'

/** What the gestures change. */
interface Picture {
  zoom: () => number
  setZoom: (zoom: number) => void
  pan: () => Point
  /** Within reach. */
  moveTo: (pan: Point) => void
  toggleZoom: (x: number, y: number) => void
  close: () => void
}

/** A press that moves no further is a click. */
const STILL = 4
const DOUBLE_TAP_MS = 320

const positionOf = ({ clientX: x, clientY: y }: MouseEvent | Touch): Point => ({ x, y })
const distanceBetween = ([one, other]: TouchList) =>
  Math.hypot(one!.clientX - other!.clientX, one!.clientY - other!.clientY)

/** Click, drag, double click, tap, double tap and pinch share one surface. */
export function createGestures({ zoom, setZoom, pan, moveTo, toggleZoom, close }: Picture) {
  const isLightboxDragging = ref(false)
  let pressed = { at: { x: 0, y: 0 }, pan: { x: 0, y: 0 } }
  /** The click that may still follow belongs to a drag or a pinch. */
  let hasDragged = false
  let pinch: { distance: number; zoom: number } | null = null
  let lastTapTime = 0
  let isDoubleTap = false
  let closing: ReturnType<typeof setTimeout> | undefined

  const stayOpen = () => clearTimeout(closing)

  function forget() {
    stayOpen()
    isLightboxDragging.value = false
    hasDragged = false
    pinch = null
  }

  function press(at: Point) {
    stayOpen()
    isLightboxDragging.value = true
    hasDragged = false
    pressed = { at, pan: { ...pan() } }
  }

  function drag(to: Point) {
    if (!isLightboxDragging.value) return
    const by = { x: to.x - pressed.at.x, y: to.y - pressed.at.y }
    if (Math.abs(by.x) > STILL || Math.abs(by.y) > STILL) hasDragged = true
    moveTo({ x: pressed.pan.x + by.x, y: pressed.pan.y + by.y })
  }

  function onLightboxTouchStart({ touches }: TouchEvent) {
    stayOpen()
    if (touches.length === 1) tap(positionOf(touches[0]!))
    if (touches.length !== 2) return
    isLightboxDragging.value = false
    pinch = { distance: distanceBetween(touches), zoom: zoom() }
  }

  function tap(at: Point) {
    const now = Date.now()
    isDoubleTap = now - lastTapTime < DOUBLE_TAP_MS
    lastTapTime = isDoubleTap ? 0 : now
    if (isDoubleTap) toggleZoom(at.x, at.y)
    else press(at)
  }

  function onLightboxTouchMove(event: TouchEvent) {
    const { touches } = event
    if (event.cancelable) event.preventDefault()
    if (touches.length === 1) drag(positionOf(touches[0]!))
    if (touches.length !== 2 || !pinch?.distance) return
    setZoom(pinched(pinch.zoom, pinch.distance, distanceBetween(touches)))
    hasDragged = true
  }

  function onLightboxTouchEnd(event: TouchEvent) {
    // The platform would make a click and a double click of it as well.
    if (isDoubleTap && event.cancelable) event.preventDefault()
    if (event.touches.length) return
    isLightboxDragging.value = false
    isDoubleTap = false
    pinch = null
  }

  function onLightboxDblClick(event: MouseEvent) {
    event.stopPropagation()
    stayOpen()
    toggleZoom(event.clientX, event.clientY)
  }

  /** A click closes, unless it turns out to be the first half of a double one. */
  function onLightboxBackdropClick() {
    stayOpen()
    if (!hasDragged) closing = setTimeout(close, DOUBLE_TAP_MS)
    hasDragged = false
  }

  return {
    forget,
    offered: {
      isLightboxDragging,
      onLightboxMouseDown: (event: MouseEvent) => void (event.button === 0 && press(positionOf(event))),
      onLightboxMouseMove: (event: MouseEvent) => drag(positionOf(event)),
      onLightboxMouseUp: () => void (isLightboxDragging.value = false),
      onLightboxTouchStart,
      onLightboxTouchMove,
      onLightboxTouchEnd,
      onLightboxDblClick,
      onLightboxBackdropClick,
    },
  }
}
