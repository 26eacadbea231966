import { shell } from '@/platform/shell'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { EventHandlers } from './dispatch'

type Heartbeat = ChatEventOf<'heartbeat' | 'update_available' | 'system_updated' | 'server_restarted'>

/** What the server says again and again: which turns run, and which release it has. */
export function heartbeatEvents(workspace: Pick<Workspace, 'catchingUp' | 'running' | 'updates'>): EventHandlers {
  function hear(event: Heartbeat) {
    const { checkForUpdates } = workspace.updates
    const tellsOfRelease = event.type !== 'heartbeat'
    if (tellsOfRelease) void checkForUpdates(false)
    if (event.tasks && typeof event.tasks === 'object') {
      const hasMissedEnd = workspace.running.applyServerTasks(event.tasks)
      if (hasMissedEnd) void workspace.catchingUp.checkActiveChatStatus(true)
    }
    if (hasNewerPages(event)) void checkForUpdates(false)
    if (hasNewerPackage(event)) void checkForUpdates(false)
    if (tellsOfRelease && event.type !== 'server_restarted') void checkForUpdates(false)
  }

  function hasNewerPages({ html_mtime }: Heartbeat): boolean {
    const loaded = workspace.updates.currentLoadedHtmlMtime()
    return Boolean(html_mtime && loaded && html_mtime > loaded)
  }

  function hasNewerPackage({ version_code }: Heartbeat): boolean {
    const installed = shell.call('getVersionCode', [])
    return Boolean(version_code && installed !== undefined && installed < version_code)
  }

  return { heartbeat: hear, update_available: hear, system_updated: hear, server_restarted: hear }
}
