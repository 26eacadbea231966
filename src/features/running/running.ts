import type { Running } from './contract'

export function createTovinRunningModule(): Running {
  return {}
}
