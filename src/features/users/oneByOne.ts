/**
 * Saves one state of a thing after another, never two at once: what changes meanwhile goes out with the next save, which
 * takes the newest state. So the server cannot end with an older one. The last save has to outlive the page.
 */
export function createSaves(save: (key: string, isLast?: boolean) => Promise<void>, moment: () => number) {
  /** The last save of each thing that is not saved yet. */
  const lines = new Map<string, Promise<unknown>>()
  const waiting = new Set<string>()
  const running = new Set<string>()
  const changedAt = new Map<string, number>()

  /** Does something else with the thing, when those before are done. */
  async function inTurn<Answer>(key: string, work: () => Promise<Answer>): Promise<Answer> {
    const turn = lines.get(key)?.then(work) ?? work()
    lines.set(key, turn)
    const answer = await turn
    if (lines.get(key) === turn) lines.delete(key)
    // A list that was asked for before the server had this is older than what stands.
    changedAt.set(key, moment())
    return answer
  }

  async function changed(key: string) {
    changedAt.set(key, moment())
    if (waiting.has(key)) return
    waiting.add(key)
    await inTurn(key, async () => {
      waiting.delete(key)
      running.add(key)
      await save(key)
      running.delete(key)
    })
  }

  // The browser breaks off what a page has begun when it ends, and nothing waits for its turn any longer.
  addEventListener('pagehide', () => {
    for (const key of new Set([...running, ...waiting])) void save(key, true)
  })

  return {
    changed,
    inTurn,
    /** Whether an answer tells something newer than what was set here. Its own save knows what it has sent. */
    isNews: (key: string, askedAt: number, isOwnSave = false) =>
      askedAt > (changedAt.get(key) ?? 0) && (isOwnSave || !lines.has(key)),
  }
}
