import type { Queue } from './contract'

export function createTovinQueueModule(): Queue {
  return {}
}
