import type { Ref } from 'vue'

/** The office's floor plan: one canvas, moved and scaled inside a viewport. */
export interface Floor {
  /** The element that shows the plan, while there is one. */
  floorplanViewport: Ref<HTMLElement | null>
  /** The plan is drawn for a narrow screen. */
  isMobileFloor: Ref<boolean>
  floorZoom: Ref<number>
  floorPanX: Ref<number>
  floorPanY: Ref<number>
  /** Chooses the layout that suits the width, and shows the whole floor in the middle. */
  fitFloorToScreen(): void
}
