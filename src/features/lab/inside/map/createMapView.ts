import { watch, type ComputedRef } from 'vue'
import { usePanZoom } from '@/ui/panZoom/usePanZoom'
import type { Point, Size } from '@/ui/panZoom/view'
import type { MindMapGraph } from './graph'

const FIRST_ZOOM = 0.86

/** How the drawn map lies behind its window. It keeps its place while the window is closed. */
export function createMapView(graph: ComputedRef<MindMapGraph>) {
  const panZoom = usePanZoom({
    zoom: FIRST_ZOOM,
    limits: { least: 0.35, greatest: 2.2 },
    wheelStep: 0.1,
    isWithoutPinch: true,
    staysStill: '[data-mm-interactive="1"]',
  })
  const { panX, panY, viewport, zoom } = panZoom
  let room: Size | null = null
  let sizes: ResizeObserver | undefined
  /** The node that was pressed last: it stays under the finger while the map around it is drawn anew. */
  let held = ''

  function moveBy(x: number, y: number) {
    panX.value += x
    panY.value += y
  }

  /** The root in the middle. */
  function centre() {
    if (!viewport.value) return void (room = null)
    room = panZoom.viewportSize()
    panZoom.frame({ x: graph.value.cx, y: graph.value.cy }, { x: room.width / 2, y: room.height / 2 }, zoom.value)
  }

  function reset() {
    zoom.value = FIRST_ZOOM
    centre()
  }

  /** What was in the middle stays there when the window gets another size. */
  function keepMiddle() {
    const before = room
    if (!before) return centre()
    room = panZoom.viewportSize()
    moveBy((room.width - before.width) / 2, (room.height - before.height) / 2)
  }

  watch(viewport, (element) => {
    sizes?.disconnect()
    if (!element) return
    sizes = new ResizeObserver(keepMiddle)
    sizes.observe(element)
  })

  watch(graph, (now, before) => {
    const [from, to] = [placeOf(before, held), placeOf(now, held)]
    if (from && to) moveBy((from.x - to.x) * zoom.value, (from.y - to.y) * zoom.value)
    else moveBy((before.cx - now.cx) * zoom.value, (before.cy - now.cy) * zoom.value)
    held = ''
    if (viewport.value && !isInSight(now)) centre()
  })

  function isInSight({ width, height }: Size): boolean {
    const seen = panZoom.viewportSize()
    const overlaps = (pan: number, length: number, space: number) => pan < space && pan + length * zoom.value > 0
    return overlaps(panX.value, width, seen.width) && overlaps(panY.value, height, seen.height)
  }

  return { panZoom, centre, reset, hold: (key: string) => void (held = key) }
}

const placeOf = ({ branchNodes, subNodes }: MindMapGraph, key: string): Point | undefined =>
  [...branchNodes, ...subNodes].find((node) => node.key === key)
