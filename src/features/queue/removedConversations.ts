import type { ConversationDetail } from '@/wire/conversations'
import { isWrittenHere } from '@/wire/prompts'
import { promptIdsOf, type StatusReply } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import { isUnconfirmed, type KeptItem } from './lists/mergeQueue'
import type { QueueList } from './lists/queueList'
import { storedQueues } from './lists/storedQueues'

/** Queues go on without a page: what is left of an older one here has run since. */
const MAY_STILL_WAIT_MS = 24 * 60 * 60 * 1000

const isOwn = (item: KeptItem) => isWrittenHere(item) || isUnconfirmed(item)

/** What waits in a conversation that somebody else has deleted is its writer's again; what was merged waits elsewhere. */
export function createReturning({ delivery, server }: Pick<Workspace, 'delivery' | 'server'>, list: QueueList) {
  async function returnFromRemoved(conversationId: string) {
    if (!list.listOf(conversationId).length) return
    const address = `/api/conversations/${encodeURIComponent(conversationId)}`
    const { status, body } = await server.get<ConversationDetail>(address)
    if (body?.id) return list.renameQueue(conversationId, body.id)
    if (status !== 404) return
    const ran = await latestAsked()
    for (const item of list.listOf(conversationId))
      if (isOwn(item) && !ran.has(item.id)) list.returnToWriter(conversationId, item, 'Sohbet silinmiş.')
      else list.drop(conversationId, item.id)
  }

  /** They may have run before the conversation went, and nobody here has heard of it. */
  async function latestAsked() {
    const { body } = await server.get<StatusReply>('/api/chat/status')
    return promptIdsOf(body?.recent_finished ?? [])
  }

  /** The same for what was deleted or merged while no page was open here. */
  async function returnLeftBehind(listed: ReadonlySet<string>) {
    const mayWait = ({ _confirmedAt = 0 }: KeptItem) => Date.now() - _confirmedAt < MAY_STILL_WAIT_MS
    // What is still on its way begins its conversation only when it arrives.
    const isMissing = (id: string) => !listed.has(id) && !delivery.hasPendingDelivery(id)
    for (const id of storedQueues.conversationIds())
      if (isMissing(id) && list.listOf(id).some(mayWait)) await returnFromRemoved(id)
  }

  return { returnFromRemoved, returnLeftBehind }
}
