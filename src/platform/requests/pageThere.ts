import { isFromDisk } from '../addresses'
import type { Server } from '../server'
import { isAway } from './failures'

const ANSWER_WITHIN_MS = 10_000

/** Behind its new pages, a release often starts the server anew: whoever loads them right before finds neither. */
export const RESTART_MS = 10_000

/**
 * Whether this page would come if it were loaded anew. With a release the server often starts anew, too: what its gateway
 * says meanwhile would stand in the page's place, where nothing looks for the server any more.
 */
export async function isPageThere(server: Server): Promise<boolean> {
  if (isFromDisk()) return true
  const options = { anonymous: true, signal: AbortSignal.timeout(ANSWER_WITHIN_MS) }
  return !isAway(await server.request('GET', location.pathname, options, async () => true))
}
