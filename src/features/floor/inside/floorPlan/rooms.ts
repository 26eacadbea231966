export interface FloorRoom {
  id: string
  name: string
  icon: string
  /** Its middle and its size on the canvas. */
  cx: number
  cy: number
  w: number
  h: number
}

export interface FloorPipelineStep {
  id: string
  name: string
  /** The number of the department whose room it leads to. */
  deptId: string
  agent: string
  desc: string
}
