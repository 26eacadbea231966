import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'

/** Brings the workspace up after the device has been admitted: the socket first, then where the user left off. */
export async function startWorkspace(workspace: Workspace) {
  workspace.delivery.initChatWs()
  const lastConversation = localStore.read('tovin_active_conv_id')
  if (lastConversation) await workspace.conversations.loadConversation(lastConversation)
}
