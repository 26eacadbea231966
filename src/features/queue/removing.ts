import type { Workspace } from '@/workspace'
import { itemPath } from './handingOver/handingOver'
import type { QueueList } from './list'

const ASK_AGAIN_AFTER_MS = 5000
/** A request on a dead line must not hold up its own repetition. */
const ATTEMPT_TIMEOUT_MS = 30_000

/** Takes prompts out on the server. What its owner has removed must not run because a request got lost. */
export function createRemoving(workspace: Pick<Workspace, 'server'>, list: QueueList) {
  const { removed, drop, tellRemoved } = list

  /** Keeps a late list from bringing entries back, unless the server refuses to let them go. */
  async function withdraw(ids: string[], path: string) {
    for (const id of ids) removed.add(id)
    tellRemoved(ids)
    const { ok, status } = await workspace.server.delete(path, { signal: AbortSignal.timeout(ATTEMPT_TIMEOUT_MS) })
    if (ok) return
    if (status >= 400 && status < 500) for (const id of ids) removed.delete(id)
    // One by one: what was written since the queue was emptied stays.
    else setTimeout(() => ids.forEach((id) => void withdraw([id], itemPath(id))), ASK_AGAIN_AFTER_MS)
  }

  function withdrawFromQueue(conversationId: string, id: string) {
    drop(conversationId, id)
    return withdraw([id], itemPath(id))
  }

  return { withdraw, withdrawFromQueue }
}
