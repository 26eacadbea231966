import { localStore } from '@/platform/storage'
import type { KeptItem } from './mergeQueue'

const PREFIX = 'tovin_queue_'

/** This device's copy of each conversation's queue. */
export const storedQueues = {
  read(conversationId: string): KeptItem[] {
    const list = localStore.readJson<KeptItem[]>(PREFIX + conversationId)
    if (!Array.isArray(list)) return []
    // An edit does not outlive the view in which it was open.
    return list.filter((item) => item?.id).map(({ is_editing: _open, ...item }) => ({ ...item, text: item.text ?? '' }))
  },
  write: (conversationId: string, items: KeptItem[]) => localStore.writeJson(PREFIX + conversationId, items),
  remove: (conversationId: string) => localStore.remove(PREFIX + conversationId),
  conversationIds: () => localStore.keys(PREFIX).map((key) => key.slice(PREFIX.length)),
}
