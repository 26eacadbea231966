import { expect, it } from 'vitest'
import { createTovinFloorModule } from './floor'

it.each([
  [390, 844, true, 0.5, 5, 132],
  [899, 100, true, 0.15, 393, -37],
  [1920, 1080, false, 1.12, 154, 25],
])('shows the whole floor in %i × %i', (clientWidth, clientHeight, isMobile, zoom, x, y) => {
  const floor = createTovinFloorModule()
  floor.floorplanViewport.value = { clientWidth, clientHeight } as HTMLElement
  floor.fitFloorToScreen()
  const { isMobileFloor, floorZoom, floorPanX, floorPanY } = floor
  expect([isMobileFloor.value, floorZoom.value, floorPanX.value, floorPanY.value]).toEqual([isMobile, zoom, x, y])
})
