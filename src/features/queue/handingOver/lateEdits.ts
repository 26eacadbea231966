import type { Reply } from '@/platform/server'
import { localStore } from '@/platform/storage'
import { storedFiles } from '@/wire/storedPrompts'
import type { KeptItem } from '../lists/mergeQueue'
import type { ChangedItem } from './handingOver'

const KEY = 'tovin_late_prompt_edits'
const ASK_AGAIN_AFTER_MS = 5000

interface LateEdit {
  conversationId: string
  item: ChangedItem
}

const isLateEdit = (value: Partial<LateEdit> | null): value is LateEdit =>
  typeof value?.conversationId === 'string' && typeof value.item?.id === 'string'

/**
 * A waiting prompt may leave this device's list before an edit of it has arrived. The edit is told all the same, until
 * the server has answered, also after a reload.
 */
export function createLateEdits(tell: (conversationId: string, item: ChangedItem) => Promise<Reply>) {
  let isTelling = false

  function read(): LateEdit[] {
    const stored = localStore.readJson<LateEdit[]>(KEY)
    if (!Array.isArray(stored)) return []
    return stored.filter(isLateEdit).map(({ item, ...edit }) => ({
      ...edit,
      item: { ...item, attachments: item.attachments && storedFiles(item.attachments) },
    }))
  }

  function write(edits: LateEdit[]) {
    if (edits.length) localStore.writeJson(KEY, edits)
    else localStore.remove(KEY)
  }

  function keepEdit(conversationId: string, item: ChangedItem) {
    write([...read(), { conversationId, item }])
    return tellLateEdits()
  }

  /** Looks after the entries that have just left a queue by themselves. */
  function keepEditsOf(conversationId: string, started: KeptItem[]) {
    for (const item of started)
      if (item.updated_at && item._isConfirmed === false) void keepEdit(conversationId, { ...item, is_editing: false })
  }

  async function tellLateEdits() {
    if (isTelling) return
    isTelling = true
    for (let [edit] = read(); edit; [edit] = read()) {
      const { status } = await tell(edit.conversationId, edit.item)
      if (!status || status >= 500) {
        setTimeout(() => void tellLateEdits(), ASK_AGAIN_AFTER_MS)
        break
      }
      const told = JSON.stringify(edit)
      // Another tab may have told it, too, and may have added others.
      write(read().filter((one) => JSON.stringify(one) !== told))
    }
    isTelling = false
  }

  return { keepEdit, keepEditsOf, tellLateEdits }
}
