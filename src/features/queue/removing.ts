import { watch } from 'vue'
import type { Workspace } from '@/workspace'
import { itemPath } from './handingOver/handingOver'
import type { QueueList } from './list'

const ASK_AGAIN_AFTER_MS = 5000
/** A request on a dead line must not hold up its own repetition. */
const ATTEMPT_TIMEOUT_MS = 30_000

/** Takes prompts out on the server. What its owner has removed must not run because a request got lost. */
export function createRemoving({ access, server }: Pick<Workspace, 'access' | 'server'>, list: QueueList) {
  const { removed, untoldRemovals, drop, tellRemoved } = list

  /** Keeps a late list from bringing entries back, unless the server refuses to let them go. */
  async function withdraw(ids: string[], path: string) {
    for (const id of ids) removed.add(id)
    untoldRemovals.add(...ids)
    tellRemoved(ids)
    const signal = AbortSignal.timeout(ATTEMPT_TIMEOUT_MS)
    const { ok, status } = await server.delete(path, { signal, keepalive: true })
    const isRefused = status >= 400 && status < 500
    if (ok || isRefused) untoldRemovals.remove(...ids)
    else setTimeout(() => withdrawEach(ids), ASK_AGAIN_AFTER_MS)
    if (isRefused) for (const id of ids) removed.delete(id)
  }

  /** One by one: what was written since the queue was emptied stays. */
  const withdrawEach = (ids: string[]) => ids.forEach((id) => void withdraw([id], itemPath(id)))

  function withdrawFromQueue(conversationId: string, id: string) {
    drop(conversationId, id)
    return withdraw([id], itemPath(id))
  }

  /** An earlier page may have ended before the server had heard of its removals. */
  function tellWhatIsLeft(status: string | null) {
    if (status === 'approved') withdrawEach(untoldRemovals.read())
  }
  watch(access.deviceStatus, tellWhatIsLeft, { immediate: true })

  return { withdraw, withdrawFromQueue }
}
