import type { Documents } from './contract'

export function createTovinDocumentsModule(): Documents {
  return {}
}
