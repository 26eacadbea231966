import { later } from '@/platform/later'
import type { Network } from '@/platform/server'
import type { Workspace } from '@/workspace'
import type { Browsing } from './contract'

export function createTovinBrowsingModule(
  workspace: Pick<Workspace, 'delivery'>,
  network: Pick<Network, 'fetch'>,
): Browsing {
  const run = later(async () => (await import('./inside')).createBrowserTasks(workspace, network))
  return { runClientBrowserTask: async (task) => (await run())(task) }
}
