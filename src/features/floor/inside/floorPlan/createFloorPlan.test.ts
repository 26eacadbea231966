// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createOffice } from '../../../../../tests/support/office'
import { createFloorPlan } from './createFloorPlan'

function planIn(clientWidth: number, clientHeight: number) {
  const workspace = createOffice()
  const plan = workspace.insideOf(createFloorPlan)
  plan.floorplanViewport.value = { clientWidth, clientHeight } as HTMLElement
  plan.fitFloorToScreen()
  const view = () => [plan.floorZoom.value, plan.floorPanX.value, plan.floorPanY.value]
  return { workspace, plan, view }
}

it.each([
  [390, 844, true, [0.5, 5, 132]],
  [899, 100, true, [0.15, 393, -37]],
  [900, 1080, false, [0.59, 25, 269]],
  [1920, 1080, false, [1.12, 154, 25]],
])('shows the whole floor in %i × %i', (width, height, isMobile, expected) => {
  const { plan, view } = planIn(width, height)
  expect([plan.isMobileFloor.value, view()]).toEqual([isMobile, expected])
})

it.each([
  [390, 844, 'm-room-dept-3', [0.48, 13, 93]],
  [639, 800, 'm-room-dept-3', [0.65, 73, 6]],
  [640, 800, 'm-room-dept-3', [0.76, 31, 79]],
  [1920, 1080, 'room-dept-2', [0.85, 42, 387]],
])('frames a room in %i × %i', (width, height, id, expected) => {
  const { plan, view } = planIn(width, height)
  plan.jumpToRoom(plan.floorRooms.value.find((room) => room.id === id)!)
  expect(view()).toEqual(expected)
  expect(plan.activeRoomId.value).toBe(id)
})

it('leads from a step to its department, and back to the whole floor', () => {
  const { plan, view } = planIn(1920, 1080)
  const whole = view()
  const rooms = plan.floorPipelineSteps.map((step) => {
    plan.selectFloorPipelineStep(step)
    return plan.activeRoomId.value.at(-1)
  })
  expect(rooms.join('')).toBe('11723431')
  expect(plan.activeFloorPipelineStep.value).toBe('step-08')
  plan.resetFloorZoom()
  expect([plan.activeRoomId.value, view()]).toEqual(['all', whole])
})

it('comes back within the limits after a fit beyond them', () => {
  const { plan } = planIn(8000, 6000)
  expect(plan.floorZoom.value).toBeGreaterThan(3)
  plan.zoomFloor(0.1)
  expect(plan.floorZoom.value).toBe(2.5)
})

it('fits the floor for the neighbours once a screen has it, and until then does nothing', () => {
  const { workspace, plan, view } = planIn(1920, 1080)
  const whole = view()
  plan.zoomFloor(0.5)
  workspace.floor.fitFloorToScreen()
  expect(view()).toEqual(whole)
  expect(() => createOffice().floor.fitFloorToScreen()).not.toThrow()
})
