import type { Status } from './contract'

export function createTovinStatusModule(): Status {
  return {}
}
