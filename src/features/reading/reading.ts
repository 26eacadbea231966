import type { Reading } from './contract'

export function createTovinScrollSyncModule(): Reading {
  return {}
}
