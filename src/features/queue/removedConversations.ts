import type { ConversationDetail } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import { isUnconfirmed, type KeptItem } from './lists/mergeQueue'
import type { QueueList } from './lists/queueList'

/** Only who has written a prompt knows where its conversation stands. */
const isOwn = (item: KeptItem) => item._projectId !== undefined || isUnconfirmed(item)

/** What waits in a conversation that somebody else has deleted is its writer's again; what was merged waits elsewhere. */
export function createReturning(workspace: Pick<Workspace, 'server'>, list: QueueList) {
  return async function returnFromRemoved(conversationId: string) {
    if (!list.listOf(conversationId).length) return
    const address = `/api/conversations/${encodeURIComponent(conversationId)}`
    const { status, body } = await workspace.server.get<ConversationDetail>(address)
    if (status === 404)
      for (const item of list.listOf(conversationId))
        if (isOwn(item)) list.returnToWriter(conversationId, item, 'Sohbet silinmiş.')
        else list.drop(conversationId, item.id)
    else if (body?.id) list.renameQueue(conversationId, body.id)
  }
}
