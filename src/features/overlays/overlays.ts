import type { Overlays } from './contract'

export function createTovinOverlaysModule(): Overlays {
  return {}
}
