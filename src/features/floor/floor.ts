import { ref, shallowRef } from 'vue'
import type { Floor } from './contract'

const MOBILE_BELOW = 900
const SMALLEST_ZOOM = 0.15
const canvases = {
  mobile: { width: 760, height: 1160, margin: 6 },
  desktop: { width: 1440, height: 920, margin: 24 },
}

export function createTovinFloorModule(): Floor {
  const floorplanViewport = shallowRef<HTMLElement | null>(null)
  const isMobileFloor = ref(isNarrow(globalThis.innerWidth))
  const floorZoom = ref(1)
  const floorPanX = ref(0)
  const floorPanY = ref(0)

  function fitFloorToScreen() {
    const viewport = floorplanViewport.value
    const width = viewport?.clientWidth || globalThis.innerWidth
    const height = viewport?.clientHeight || globalThis.innerHeight
    isMobileFloor.value = isNarrow(width)
    if (!viewport) return
    const canvas = isMobileFloor.value ? canvases.mobile : canvases.desktop
    const scale = Math.min((width - 2 * canvas.margin) / canvas.width, (height - 2 * canvas.margin) / canvas.height)
    floorZoom.value = Math.round(Math.max(SMALLEST_ZOOM, scale) * 100) / 100
    floorPanX.value = Math.round((width - canvas.width * floorZoom.value) / 2)
    floorPanY.value = Math.round((height - canvas.height * floorZoom.value) / 2)
  }

  return { floorplanViewport, isMobileFloor, floorZoom, floorPanX, floorPanY, fitFloorToScreen }
}

const isNarrow = (width: number) => width < MOBILE_BELOW
