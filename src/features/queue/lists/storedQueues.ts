import { localStore } from '@/platform/storage'
import { storedFilesIfAny, storedReply, storedText } from '@/wire/storedPrompts'
import type { KeptItem } from './mergeQueue'

const PREFIX = 'tovin_queue_'

/** This device's copy of each conversation's queue. */
export const storedQueues = {
  keyOf: (conversationId: string) => PREFIX + conversationId,
  read(conversationId: string): KeptItem[] {
    const list = localStore.readJson<KeptItem[]>(PREFIX + conversationId)
    if (!Array.isArray(list)) return []
    return list
      .filter((item) => typeof item?.id === 'string' && item.id)
      .map(({ is_editing: _open, ...item }) => ({
        // An edit does not outlive the view in which it was open.
        ...item,
        text: storedText(item.text),
        attachments: storedFilesIfAny(item.attachments),
        reply_to: storedReply(item.reply_to),
      }))
  },
  write: (conversationId: string, items: KeptItem[]) => localStore.writeJson(PREFIX + conversationId, items),
  remove: (conversationId: string) => localStore.remove(PREFIX + conversationId),
  conversationIds: () => localStore.keys(PREFIX).map((key) => key.slice(PREFIX.length)),
}
