export interface Point {
  x: number
  y: number
}

/** How a picture lies on the screen: moved by `pan`, and enlarged about its own centre. */
export interface View {
  zoom: number
  pan: Point
}

export interface Size {
  width: number
  height: number
}

export const LEAST_ZOOM = 0.5
export const GREATEST_ZOOM = 5
const BUTTON_STEP = 0.3
const WHEEL_STEP = 0.25
const CLOSE_UP = 2.5
/** Above this, the picture counts as enlarged. */
const ENLARGED = 1.1
/** So far beyond its edges an enlarged picture can be pulled, and so far a whole one. */
const SLACK = 250
const SLACK_OF_WHOLE = 60

export const whole = (): View => ({ zoom: 1, pan: { x: 0, y: 0 } })

const within = (value: number, least: number, greatest: number) => Math.min(greatest, Math.max(least, value))
const inTenths = (zoom: number) => within(Math.round(zoom * 10) / 10, LEAST_ZOOM, GREATEST_ZOOM)
const inHundredths = (zoom: number) => within(Math.round(zoom * 100) / 100, LEAST_ZOOM, GREATEST_ZOOM)
/** A picture that is not enlarged goes back to the middle. */
const centredWhenWhole = (view: View): View => (view.zoom <= 1 ? { ...whole(), zoom: view.zoom } : view)

/** Keeps the picture within reach. */
export function clampPan({ x, y }: Point, zoom: number, { width, height }: Size): Point {
  const limit = (side: number) => (zoom > 1 ? (side * (zoom - 1)) / 2 + SLACK : SLACK_OF_WHOLE)
  const clamp = (offset: number, side: number) => Math.round(within(offset, -limit(side), limit(side)))
  return { x: clamp(x, width), y: clamp(y, height) }
}

export const zoomedIn = ({ zoom, pan }: View): View => ({ zoom: inTenths(zoom + BUTTON_STEP), pan })

export const zoomedOut = ({ zoom, pan }: View): View => centredWhenWhole({ zoom: inTenths(zoom - BUTTON_STEP), pan })

export function wheeled({ zoom, pan }: View, deltaY: number, screen: Size): View {
  const next = inHundredths(zoom + (deltaY < 0 ? WHEEL_STEP : -WHEEL_STEP))
  return centredWhenWhole({ zoom: next, pan: clampPan(pan, next, screen) })
}

/** Enlarges so that the point stays where it is, or shows the whole picture again. */
export function toggled({ zoom }: View, screen: Size, point?: Point): View {
  if (zoom > ENLARGED) return whole()
  if (!point) return { ...whole(), zoom: CLOSE_UP }
  const offset = (at: number, side: number) => (1 - CLOSE_UP) * (at - side / 2)
  const pan = { x: offset(point.x, screen.width), y: offset(point.y, screen.height) }
  return { zoom: CLOSE_UP, pan: clampPan(pan, CLOSE_UP, screen) }
}

/** Two fingers that were `from` apart are `to` apart now. */
export const pinched = (zoomBefore: number, from: number, to: number) => inHundredths((zoomBefore * to) / from)
