/*
 * Turns touch events into the zoom and offset of a picture, or into a step to its neighbour. A
 * touch start records either a pinch or a single finger, moves update the refs from that record,
 * and the end decides between swipe and tap. Handlers share `start`, `pinch`, `panOrigin` and
 * `lastTap`, so a gesture must reach them in the order start, move, end. Buttons, keys and the
 * wheel go through zoomBy instead and leave that record alone.
 */
import { ref } from 'vue'

export interface ZoomOptions {
  least: number
  greatest: number
  /** Above it one finger moves the picture, at or below it a swipe leads to the next one. */
  pansAbove: number
  doubleTapTo: number
}

interface Point {
  x: number
  y: number
}

const TAP_PIXELS = 12
const DOUBLE_TAP_MS = 300
const SWIPE_PIXELS = 42
const SWIPE_SLOPE = 1.25
/**
 * Fingers rarely land on exactly 1, so up to this value the picture counts as being at its own
 * size.
 */
const NEARLY_ONE = 1.05
/**
 * Fingers that start this close together give no usable ratio: the divisor would be tiny or zero
 * and the zoom would leap.
 */
const LEAST_PINCH = 10

const placeOf = ({ clientX, clientY }: { clientX: number; clientY: number }): Point => ({ x: clientX, y: clientY })

/**
 * Gives 0 when there are fewer than two touches.
 */
export const getTouchDistance = ([a, b]: ArrayLike<Touch> & Iterable<Touch>) =>
  a && b ? Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY) : 0

/** Which way a finger swiped: +1 to the next one, -1 to the one before, 0 for anything but a swipe. */
export function swipeOf(from: Point, to: Point) {
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  // Both limits are strict, and the slope keeps a mostly vertical movement from counting as a
  // swipe.
  const isSwipe = Math.abs(dx) > SWIPE_PIXELS && Math.abs(dx) > SWIPE_SLOPE * Math.abs(dy)
  return isSwipe ? (dx < 0 ? 1 : -1) : 0
}

/** A picture that fingers zoom and move, and that gives way to its neighbour when it is swiped at its own size. */
export function usePictureZoom(options: ZoomOptions, { prev, next }: { prev(): void; next(): void }) {
  const { least, greatest, pansAbove, doubleTapTo } = options
  const zoom = ref(1)
  const panX = ref(0)
  const panY = ref(0)
  let start: Point | null = null
  let panOrigin: Point = { x: 0, y: 0 }
  let pinch: { distance: number; zoom: number } | null = null
  let lastTap = 0

  const within = (value: number) => Math.min(greatest, Math.max(least, value))
  const centre = () => (panX.value = panY.value = 0)

  // Sets the value without `within`, so callers must pass one inside the limits.
  function zoomTo(value: number) {
    zoom.value = value
    centre()
  }
  const reset = () => zoomTo(1)

  /** A step of a button, a key or the wheel. */
  function zoomBy(delta: number) {
    zoom.value = within(zoom.value + delta)
    // Only a step outwards centres the picture; a step inwards keeps the offset.
    if (delta < 0 && zoom.value <= NEARLY_ONE) centre()
  }

  function panTo({ x, y }: Point) {
    panX.value = x - panOrigin.x
    panY.value = y - panOrigin.y
  }
  // Remembers the finger's place minus the present offset, so that the picture doesn't jump when
  // touched. With panX 20 and a finger at 100 the origin is 80; moving to 110 gives panX 30.
  const holdAt = ({ x, y }: Point) => (panOrigin = { x: x - panX.value, y: y - panY.value })

  const isOnButton = (event: Event) => Boolean((event.target as Element | null)?.closest('button'))

  function onTouchStart(event: TouchEvent) {
    if (isOnButton(event)) return
    const { touches } = event
    if (touches.length === 2) {
      // The zoom at the start is kept because each move scales from it, not from the last value,
      // so errors don't add up.
      pinch = { distance: getTouchDistance(touches), zoom: zoom.value }
      event.preventDefault()
    } else if (touches.length === 1) {
      pinch = null
      start = placeOf(touches[0]!)
      holdAt(start)
    }
  }

  function onTouchMove(event: TouchEvent) {
    const { touches } = event
    if (pinch && touches.length === 2) {
      event.preventDefault()
      if (pinch.distance > LEAST_PINCH) zoom.value = within((pinch.zoom * getTouchDistance(touches)) / pinch.distance)
    } else if (!pinch && start && touches.length === 1 && zoom.value > pansAbove) {
      event.preventDefault()
      panTo(placeOf(touches[0]!))
    }
  }

  function onTouchEnd(event: TouchEvent) {
    if (pinch) {
      // With two fingers still down the pinch goes on.
      if (event.touches.length >= 2) return
      // Clearing `start` too keeps the last finger's lift from being read as a tap or a swipe.
      pinch = start = null
      if (zoom.value <= NEARLY_ONE) reset()
      return
    }
    const lifted = event.changedTouches[0]
    if (!lifted || !start || isOnButton(event)) return
    const from = start
    const to = placeOf(lifted)
    start = null
    // Above `pansAbove` the movement has already panned the picture, so it must not lead to a
    // neighbour as well.
    const direction = zoom.value <= pansAbove ? swipeOf(from, to) : 0
    if (direction === 1) next()
    else if (direction === -1) prev()
    else if (Math.abs(to.x - from.x) < TAP_PIXELS && Math.abs(to.y - from.y) < TAP_PIXELS) tap(event.timeStamp)
  }

  function tap(now: number) {
    const isSecond = lastTap > 0 && now - lastTap < DOUBLE_TAP_MS
    // Back to 0 after a pair, so a quick third tap starts anew instead of toggling again.
    lastTap = isSecond ? 0 : now
    if (isSecond) zoomTo(zoom.value > NEARLY_ONE ? 1 : doubleTapTo)
  }

  return { zoom, panX, panY, zoomBy, reset, centre, holdAt, panTo, onTouchStart, onTouchMove, onTouchEnd }
}

export type PictureZoom = ReturnType<typeof usePictureZoom>

export const percent = (zoom: number) => `${Math.round(zoom * 100)}%`
export const inHundredths = (value: number) => Math.round(value * 100) / 100
