import type { Browsing } from './contract'

export function createTovinBrowsingModule(): Browsing {
  return {}
}
