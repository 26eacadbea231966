import type { computed, Ref, ref } from 'vue'
import { promptsMatch } from '@/text/prompts/matching'
import type { QueueItem } from '@/wire/prompts'
import { hasId, type Task, TovinQueueManager } from './queueManager'

const { filterActiveAndDups, getItemPosition, normalizePromptMatch } = TovinQueueManager

/** A list of waiting prompts with what one asks of it. It knows of no conversation and stores nothing. */
export function createQueueStore<Item extends QueueItem = QueueItem>(framework: {
  ref: typeof ref
  computed: typeof computed
}) {
  const items = framework.ref([]) as Ref<Item[]>
  const editingItem = framework.ref(null) as Ref<Item | null>

  /** Takes over a list of the server's, without the prompt that runs. */
  function syncFromServer(list: (Item | null)[], task: Task | null = null) {
    if (Array.isArray(list)) items.value = filterActiveAndDups(list, task) as Item[]
  }

  /** A prompt has started: whatever looks like it goes. */
  function purgeActivePrompt(promptText: string | null, id: string | null = null) {
    const words = promptText?.trim() ?? ''
    const normalised = normalizePromptMatch(words)
    const isPartOf = (text: string) => Boolean(words && text) && (text.includes(words) || words.includes(text))
    items.value = items.value.filter(
      (item) =>
        !hasId(item, id) &&
        !promptsMatch(normalizePromptMatch(item.text), normalised) &&
        !isPartOf(item.text?.trim() ?? ''),
    )
  }

  return {
    items,
    editingItem,
    count: framework.computed(() => items.value.length),
    hasItems: framework.computed(() => items.value.length > 0),
    syncFromServer,
    purgeActivePrompt,
    getPosition: (id: string | null | undefined) => getItemPosition(items.value, id),
    setEditing: (item: Item | null) => void (editingItem.value = item && { ...item }),
    clearEditing: () => void (editingItem.value = null),
  }
}
