import type { Shares } from './contract'

export function createTovinSharesModule(): Shares {
  return {}
}
