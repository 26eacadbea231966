import { ifMarked } from '@/text/prompts/markers'
import { behindEndOf, commonSteps, promptsMatch, removeBlocksOf, removeContextBlocks } from '@/text/prompts/matching'
import { inOrder, remembered } from '@/text/prompts/scan'
import type { QueueItem } from '@/wire/prompts'
import type { ServerTask } from '@/wire/tasks'

/** Entries as older pages stored them may carry their id a second time. */
type Entry = QueueItem & { queueId?: string }
export type Task = ServerTask & { queueItemId?: string; id?: string }

const normalize = remembered(
  inOrder([
    ifMarked([
      behindEndOf('TOVIN_CONTEXT_PREFIX'),
      behindEndOf('TOVIN_AUTONOMOUS_PERSONA'),
      behindEndOf('TOVIN_AUTONOMOUS_SLASH_COMMAND'),
      ...removeBlocksOf('TOVIN_AUTONOMOUS_PERSONA'),
      ...removeBlocksOf('TOVIN_AUTONOMOUS_SLASH_COMMAND'),
      ...removeContextBlocks,
    ]),
    ...commonSteps,
  ]),
)

const normalizePromptMatch = (text: string | null | undefined) => normalize(String(text ?? ''))

export const hasId = (item: Entry, id: string | null | undefined) =>
  Boolean(id) && (item.id === id || item.queueId === id)

/** Questions about a list of waiting prompts, for whoever has nothing but the list. */
export const TovinQueueManager = {
  normalizePromptMatch,

  isItemRunning(item: Entry | null | undefined, task: Task | null | undefined): boolean {
    if (!item || !task) return false
    const isNamed = hasId(item, task.queue_item_id || task.queueItemId || task.item_id || task.id)
    return isNamed || promptsMatch(normalizePromptMatch(item.text), normalizePromptMatch(task.prompt))
  },

  /** From 1; also 1 for what is not in the list. */
  getItemPosition(list: Entry[] | null | undefined, id: string | null | undefined): number {
    const index = Array.isArray(list) ? list.findIndex((item) => item && hasId(item, id)) : -1
    return Math.max(index, 0) + 1
  },

  filterActiveAndDups(list: (Entry | null)[] | null | undefined, task: Task | null | undefined): Entry[] {
    if (!Array.isArray(list)) return []
    return list.filter((item): item is Entry => Boolean(item) && !TovinQueueManager.isItemRunning(item, task))
  },
}
