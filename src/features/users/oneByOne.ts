/**
 * Saves one state of a thing after another, never two at once: what changes meanwhile goes out with the next save, which
 * takes the newest state. So the server cannot end with an older one.
 */
export function createSaves(save: (key: string) => Promise<void>, moment: () => number) {
  const running = new Set<string>()
  const waiting = new Set<string>()
  const changedAt = new Map<string, number>()

  async function changed(key: string) {
    changedAt.set(key, moment())
    waiting.add(key)
    if (running.has(key)) return
    running.add(key)
    while (waiting.delete(key)) await save(key)
    running.delete(key)
    // A list that was asked for before the server had this is older than what stands.
    changedAt.set(key, moment())
  }

  return {
    changed,
    /** Whether an answer tells something newer than what was set here. Its own save knows what it has sent. */
    isNews: (key: string, askedAt: number, isOwnSave = false) =>
      askedAt > (changedAt.get(key) ?? 0) && (isOwnSave || !running.has(key)),
  }
}
