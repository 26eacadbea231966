// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { usePanZoom, type PanZoom, type PanZoomOptions } from './usePanZoom'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function drawing(options: Partial<PanZoomOptions> = {}) {
  const panZoom = usePanZoom({
    limits: { least: 0.2, greatest: 3 },
    buttonLimits: { least: 0.2, greatest: 2.5 },
    ...options,
  })
  const viewport = document.createElement('div')
  vi.spyOn(viewport, 'getBoundingClientRect').mockReturnValue(new DOMRect(10, 20, 400, 300))
  vi.spyOn(viewport, 'clientWidth', 'get').mockReturnValue(400)
  vi.spyOn(viewport, 'clientHeight', 'get').mockReturnValue(300)
  panZoom.viewport.value = viewport
  return panZoom
}

type Finger = [x: number, y: number]
const touch = (...fingers: Finger[]) => {
  const touches = fingers.map(([clientX, clientY]) => ({ clientX, clientY }))
  return { touches, preventDefault: vi.fn() } as unknown as TouchEvent
}
const mouse = (clientX: number, clientY: number, more = {}) => ({ button: 0, clientX, clientY, ...more }) as MouseEvent
const look = ({ zoom, panX, panY }: PanZoom) => [zoom.value, panX.value, panY.value]

it('takes four pixels for a tap, and five for a drag whose click does not count', async () => {
  const map = drawing()
  map.onMouseDown(mouse(100, 100))
  map.onMouseMove(mouse(104, 96))
  expect([map.hasMoved(), map.panX.value]).toEqual([false, 4])
  map.onMouseMove(mouse(105, 100))
  window.dispatchEvent(new MouseEvent('mouseup'))
  expect([map.hasMoved(), map.isInteracting.value]).toEqual([true, false])
  await vi.advanceTimersByTimeAsync(199)
  expect(map.hasMoved()).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(map.hasMoved()).toBe(false)
})

it('lets no drag end the next one: its click would count', async () => {
  const map = drawing()
  for (const pause of [100, 150]) {
    map.onTouchStart(touch([0, 0]))
    map.onTouchMove(touch([50, 0]))
    if (pause === 150) await vi.advanceTimersByTimeAsync(pause)
    expect(map.hasMoved()).toBe(true)
    map.onTouchEnd(touch())
    await vi.advanceTimersByTimeAsync(pause)
  }
})

it('pinches about the fingers, up to its limits, and goes on as a pan without a jump', () => {
  const map = drawing()
  const start = touch([110, 120], [210, 120])
  map.onTouchStart(start)
  expect(start.preventDefault).toHaveBeenCalled()
  map.onTouchMove(touch([110, 120], [233.4, 120]))
  // The middle of the fingers was at 150, 100, and is at 161.7, 100 now.
  expect(look(map)).toEqual([1.234, -23, -23])
  expect(map.hasMoved()).toBe(true)
  map.onTouchMove(touch([110, 120], [510, 120]))
  expect(map.zoom.value).toBe(3)
  const before = look(map)
  map.onTouchEnd(touch([510, 120]))
  map.onTouchMove(touch([510, 120]))
  expect(look(map)).toEqual(before)
  map.onTouchMove(touch([500, 130]))
  expect(look(map)).toEqual([3, before[1]! - 10, before[2]! + 10])
})

it('stays still under three fingers, until a new touch begins', () => {
  const map = drawing()
  map.onTouchStart(touch([0, 0], [50, 0], [90, 0]))
  map.onTouchMove(touch([0, 90], [50, 90], [90, 90]))
  map.onTouchEnd(touch([0, 90]))
  map.onTouchMove(touch([50, 50]))
  expect([...look(map), map.isInteracting.value]).toEqual([1, 0, 0, false])
})

it.each([
  ['in', -1, 0.8, 0.9],
  ['out', 1, 0.8, 0.7],
  ['out without a delta', 0, 1, 0.88],
  ['in at the upper limit', -1, 3, 3],
  ['out at the lower limit', 1, 0.2, 0.2],
  ['in from above the limit', -1, 4, 3],
])('turns the wheel %s', (_, deltaY, zoom, expected) => {
  const map = drawing({ zoom })
  map.onWheel(mouse(10, 20, { deltaY }) as WheelEvent)
  expect(look(map)).toEqual([expected, 0, 0])
})

it('zooms by buttons about the middle, within limits of their own', () => {
  const map = drawing()
  map.zoomBy(0.2)
  expect(look(map)).toEqual([1.2, -40, -30])
  map.zoom.value = 2.8
  map.zoomBy(0.2)
  expect(map.zoom.value).toBe(2.5)
})

it('leaves what is pressed in its place, and lets the wheel scroll until a key is held', () => {
  const map = drawing({
    limits: { least: 0.35, greatest: 2.2 },
    buttonLimits: undefined,
    staysStill: '.node',
    wheelStep: 0.1,
  })
  const node = Object.assign(document.createElement('i'), { className: 'node' })
  map.onMouseDown(mouse(0, 0, { target: node }))
  map.onMouseMove(mouse(50, 50))
  expect(look(map)).toEqual([1, 0, 0])
  const turn = (more = {}) => mouse(10, 20, { deltaY: -1, ...more }) as WheelEvent
  expect([map.isScrolledBy(turn()), map.isScrolledBy(turn({ ctrlKey: true }))]).toEqual([true, false])
  for (let turns = 0; turns < 3; turns++) map.onWheel(turn())
  expect(map.zoom.value).toBe(1.3)
})
