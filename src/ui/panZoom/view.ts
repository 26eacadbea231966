export interface Point {
  x: number
  y: number
}

export interface Size {
  width: number
  height: number
}

export interface Limits {
  least: number
  greatest: number
}

/** How a drawing lies in its viewport: its point (x, y) shows at (`panX` + x × `zoom`, `panY` + y × `zoom`). */
export interface View {
  zoom: number
  panX: number
  panY: number
}

export const within = (value: number, { least, greatest }: Limits) => Math.min(greatest, Math.max(least, value))

/** Halves go up, also below zero. */
export const inWhole = (value: number) => Math.round(value) + 0
export const inHundredths = (value: number) => Math.round(value * 100) / 100
export const inThousandths = (value: number) => Math.round(value * 1000) / 1000

/** The zoom at which all of it just fits into the room. */
export const zoomToFit = (content: Size, room: Size) =>
  Math.min(room.width / content.width, room.height / content.height)

/** The point of the drawing shows at this place of the viewport. */
export const framed = (point: Point, at: Point, zoom: number): View => ({
  zoom,
  panX: inWhole(at.x - point.x * zoom),
  panY: inWhole(at.y - point.y * zoom),
})

/** Shows the whole drawing in the viewport's middle, with a margin on every side where the limits leave one. */
export function fitted(content: Size, viewport: Size, margin: number, limits: Limits): View {
  const room = { width: viewport.width - 2 * margin, height: viewport.height - 2 * margin }
  const zoom = inHundredths(within(zoomToFit(content, room), limits))
  return {
    zoom,
    panX: inWhole((viewport.width - content.width * zoom) / 2),
    panY: inWhole((viewport.height - content.height * zoom) / 2),
  }
}

/** What shows at this place of the viewport stays there. */
export function zoomedAbout(at: Point, view: View, zoom: number): View {
  if (zoom === view.zoom) return view
  return {
    zoom,
    panX: inWhole(at.x - ((at.x - view.panX) * zoom) / view.zoom),
    panY: inWhole(at.y - ((at.y - view.panY) * zoom) / view.zoom),
  }
}

/** Where in the drawing a place of the viewport lies. */
export const pointUnder = (at: Point, { zoom, panX, panY }: View): Point => ({
  x: (at.x - panX) / zoom,
  y: (at.y - panY) / zoom,
})

export const middleOf = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 })
export const distanceOf = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

/** The new pan along one side of a drawing that is scrolled: never beyond its ends, unless it lay there already. */
export const scrolled = (pan: number, by: number, length: number, room: number) =>
  within(pan - by, { least: Math.min(pan, room - length, 0), greatest: Math.max(pan, room - length, 0) })
