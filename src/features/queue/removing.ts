import { watch } from 'vue'
import { inTime } from '@/platform/requests/patience'
import type { Workspace } from '@/workspace'
import { itemPath } from './handingOver/handingOver'
import type { QueueList } from './list'

/** Not long: the prompt runs if the one before it ends first. */
const ASK_AGAIN_AFTER_MS = 1000

type Neighbours = Pick<Workspace, 'access' | 'delivery' | 'server'>

/** Takes prompts out on the server. What its owner has removed must not run because a request got lost. */
export function createRemoving({ access, delivery, server }: Neighbours, list: QueueList) {
  const { removed, untoldRemovals, drop, tellRemoved } = list
  /** Storage may be full: what this page has removed, it knows by itself. */
  const untold = new Set<string>()
  let nextAttempt: ReturnType<typeof setTimeout> | undefined

  /** Keeps a late list from bringing entries back, unless the server refuses to let them go. */
  function withdraw(ids: string[], path: string) {
    for (const id of ids) {
      removed.add(id)
      untold.add(id)
    }
    untoldRemovals.add(...ids)
    tellRemoved(ids)
    return tellServer(ids, path)
  }

  async function tellServer(ids: string[], path: string) {
    const { ok, status } = await server.delete(path, { ...inTime(), keepalive: true })
    const isRefused = status >= 400 && status < 500
    if (!ok && !isRefused) {
      clearTimeout(nextAttempt)
      nextAttempt = setTimeout(tellWhatIsLeft, ASK_AGAIN_AFTER_MS)
      return
    }
    for (const id of ids) untold.delete(id)
    untoldRemovals.remove(...ids)
    if (isRefused) for (const id of ids) removed.delete(id)
  }

  /** One by one: what was written since the queue was emptied stays. */
  function tellWhatIsLeft() {
    for (const id of new Set([...untold, ...untoldRemovals.read()])) void tellServer([id], itemPath(id))
  }

  function withdrawFromQueue(conversationId: string, id: string) {
    drop(conversationId, id)
    return withdraw([id], itemPath(id))
  }

  // An earlier page may have ended before the server had heard of its removals, and a request may hang on a dead line.
  const canBeHeard = () => access.deviceStatus.value === 'approved' && delivery.isLineUp.value
  watch(canBeHeard, (can) => can && tellWhatIsLeft(), { immediate: true })

  return { withdraw, withdrawFromQueue }
}
