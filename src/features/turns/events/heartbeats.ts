import { shell } from '@/platform/shell'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { EventHandlers } from './dispatch'

type Heartbeat = ChatEventOf<'heartbeat' | 'update_available' | 'system_updated' | 'server_restarted'>

/** What the server says again and again: which turns run, and which release it has. */
export function heartbeatEvents(
  workspace: Pick<Workspace, 'composer' | 'conversations' | 'delivery' | 'running' | 'status' | 'turns' | 'updates'>,
): EventHandlers {
  function hear(event: Heartbeat) {
    const { checkForUpdates } = workspace.updates
    const tellsOfRelease = event.type !== 'heartbeat'
    if (tellsOfRelease) void checkForUpdates(false)
    if (event.tasks && typeof event.tasks === 'object') {
      workspace.running.applyServerTasks(event.tasks)
      if (looksBusyFor(event.tasks)) void workspace.status.checkActiveChatStatus(true)
    }
    if (hasNewerPages(event)) void checkForUpdates(false)
    if (hasNewerPackage(event)) void checkForUpdates(false)
    if (tellsOfRelease && event.type !== 'server_restarted') void checkForUpdates(false)
  }

  /** The open conversation shows a turn that the server does not know, and no prompt is on its way there. */
  function looksBusyFor(tasks: object): boolean {
    const { composer, conversations, delivery, turns } = workspace
    const openId = conversations.activeConversationId.value
    if (!openId || openId in tasks || composer.isSending.value || delivery.hasPendingDelivery(openId)) return false
    return turns.isGenerating.value || conversations.messages.value.some(({ isStreaming }) => isStreaming)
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
