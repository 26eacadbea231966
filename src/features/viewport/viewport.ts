import type { Viewport } from './contract'

export function createTovinViewportModule(): Viewport {
  return {}
}
