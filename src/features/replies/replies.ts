import type { Replies } from './contract'

export function createTovinRepliesModule(): Replies {
  return {}
}
