import { notYet } from '@/platform/notYet'
import type { Browsing } from './contract'

export function createTovinBrowsingModule(): Browsing {
  return { runClientBrowserTask: notYet('runClientBrowserTask') }
}
