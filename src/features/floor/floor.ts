import { shallowRef } from 'vue'
import type { Floor } from './contract'

export function createTovinFloorModule(): Floor {
  const floorPlan: Floor['floorPlan'] = shallowRef(null)
  return { floorPlan, fitFloorToScreen: () => floorPlan.value?.fitFloorToScreen() }
}
