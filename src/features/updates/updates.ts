import type { Updates } from './contract'

export function createTovinUpdatesModule(): Updates {
  return {}
}
