import type { Snapshot } from './contract'

export function createTovinSnapshotModule(): Snapshot {
  return {}
}
