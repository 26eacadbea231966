import type { ShallowRef } from 'vue'

/** The office, drawn as a floor plan. All else about it is made when a screen first shows it. */
export interface Floor {
  /** The plan, once it has been made. */
  floorPlan: ShallowRef<{ fitFloorToScreen(): void } | null>
  /** Shows the whole floor in the middle, where a screen has it. */
  fitFloorToScreen(): void
}
