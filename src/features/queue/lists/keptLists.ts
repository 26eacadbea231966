import { ref } from 'vue'
import { awaitsWords } from '@/text/prompts/spokenPrompts'
import { type KeptItem, timeOf, versionOf } from './mergeQueue'
import { storedQueues } from './storedQueues'

export type KeptLists = ReturnType<typeof createKeptLists>

/** The queues as this device has them: the open conversation's on screen, and a stored copy of each. */
export function createKeptLists() {
  const items = ref<KeptItem[]>([])
  /** The conversation whose queue `items` is. */
  const owner = ref<string | null>(null)
  /** What this page has seen go. The copy may be another tab's, which has not heard of it yet. */
  const gone = new Set<string>()
  /** What is missing in the copy that all tabs share may be new in another one: so removals are told by name. */
  const removals = new BroadcastChannel('tovin_queue_removed')
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has none: it ends at ours
  const announceRemoved = (ids: string[]) => removals.postMessage(ids)

  /** The prompts that this page has opened for an edit. That one is open elsewhere is not for us to say. */
  const editedHere = new Set<string>()
  const asKnownHere = <Item extends Partial<KeptItem>>(item: Item): Item =>
    item.is_editing && !editedHere.has(item.id!) ? { ...item, is_editing: undefined } : item

  /** The conversations whose queue the server is asked to empty. It hears of nothing new there until it has answered. */
  const beingEmptied = new Set<string>()

  const isOpen = (conversationId: string | null | undefined) =>
    Boolean(conversationId) && conversationId === owner.value

  const storedOf = (conversationId: string) => storedQueues.read(conversationId).filter(({ id }) => !gone.has(id))

  /** All tabs of the device write the same copies: what only another one knows stands in its place. */
  function listOf(conversationId: string): KeptItem[] {
    const stored = storedOf(conversationId)
    if (!isOpen(conversationId)) return stored
    const others = stored.filter(({ id }) => !items.value.some((item) => item.id === id))
    const own = items.value.map((item) =>
      withOtherTab(
        item,
        stored.find(({ id }) => id === item.id),
      ),
    )
    return others.reduce(putByAge, own)
  }

  const find = (conversationId: string, id: string) => listOf(conversationId).find((item) => item.id === id)

  /** The one writer: the list on screen and the stored copy change together. */
  function change(conversationId: string, apply: (list: KeptItem[]) => KeptItem[]): KeptItem[] {
    const before = listOf(conversationId)
    const list = apply(before)
    for (const { id } of before) gone.add(id)
    for (const { id } of list) gone.delete(id)
    if (isOpen(conversationId)) items.value = list
    storedQueues.write(conversationId, list)
    return list
  }

  const changeItem = (conversationId: string, id: string, facts: Partial<KeptItem>) =>
    change(conversationId, (list) => list.map((item) => (item.id === id ? { ...item, ...facts } : item)))

  const drop = (conversationId: string, id: string) =>
    change(conversationId, (list) => list.filter((item) => item.id !== id))

  /** Two tabs may write the copy at the same moment: the later one knows nothing of what the other has added. */
  function keepShown() {
    if (owner.value && items.value.length) change(owner.value, (list) => list)
  }

  function open(conversationId: string | null) {
    keepShown()
    owner.value = conversationId
    items.value = conversationId ? storedOf(conversationId) : []
  }

  return {
    items,
    owner,
    removals,
    announceRemoved,
    editedHere,
    asKnownHere,
    beingEmptied,
    isOpen,
    listOf,
    find,
    change,
    changeItem,
    drop,
    keepShown,
    open,
  }
}

/** Before what was written later; the others stay as they stand. */
function putByAge(list: KeptItem[], item: KeptItem): KeptItem[] {
  const next = list.findIndex(({ created_at }) => timeOf(created_at) > timeOf(item.created_at))
  return list.toSpliced(next < 0 ? list.length : next, 0, item)
}

/** Another tab may know more of an entry: its words, its files, or that the server has it. */
function withOtherTab(item: KeptItem, stored: KeptItem | undefined): KeptItem {
  if (!stored) return item
  const apart =
    Number(awaitsWords(item)) - Number(awaitsWords(stored)) ||
    versionOf(stored) - versionOf(item) ||
    (stored._confirmed ?? -1) - (item._confirmed ?? -1)
  return apart > 0 ? { ...stored, is_editing: item.is_editing } : item
}
