import { formatConvTime } from '@/text/times'
import type { Conversation } from '@/wire/conversations'
import type { WorkspaceView } from '@/workspace'
import { promptTime } from './listOrder'

type Tone = 'wait' | 'done' | 'note' | 'faint'

/** Its words, their look, and a title where they need one. */
export type ItemStatus = [string, Tone, string?]

type Known = Pick<WorkspaceView, 'conversations' | 'delivery' | 'running'>

/** What stands below a conversation's title: what it waits for or does now, else when it was last asked something. */
export function itemStatus(conversation: Conversation, { conversations, delivery, running }: Known): ItemStatus {
  const queued = running.getConvQueuedCount(conversation)
  if (running.isConvTunnelWaiting(conversation)) {
    const lockedFile = running.runningConversations[conversation.id]?.lockedFile || conversation.locked_file
    const place = running.getConvQueuePosition(conversation)
    return [lockedFile ? `🔒 Dosya (${lockedFile})` : `⏳ Bekliyor (#${place})`, 'wait']
  }
  if (running.isConvRunning(conversation)) {
    const more = queued ? ` +${queued}` : ''
    // Without a line nobody knows whether it still does.
    return delivery.isLineUp ? [`⚡ İşleniyor${more}`, 'done'] : [`⚡ İşleniyordu${more} (bağlantı yok)`, 'wait']
  }
  if (queued) return [`⏳ Sırada (+${queued})`, 'wait', `Kuyrukta ${queued} istem bekliyor`]
  const unread = conversations.getConvUnreadCount(conversation)
  if (unread) return [unread > 1 ? `${unread} Yeni` : 'Yeni', 'done']
  return [formatConvTime(promptTime(conversation)), 'faint']
}
