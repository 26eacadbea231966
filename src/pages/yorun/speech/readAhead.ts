const MOST_AT_ONCE = 3

/**
 * Fetches what may be wanted next, the most wanted first and a few at a time: what somebody asks for now must not stand
 * in line behind it. A new list drops all that was on the old one only.
 */
export function createReadAhead<Item extends { key: string }>(
  fetchOne: (item: Item, signal: AbortSignal) => Promise<void>,
) {
  let waiting: Item[] = []
  const running = new Map<string, AbortController>()

  function goOn() {
    while (running.size < MOST_AT_ONCE && waiting.length > 0) {
      const item = waiting.shift()!
      if (running.has(item.key)) continue
      const controller = new AbortController()
      running.set(item.key, controller)
      void fetchOne(item, controller.signal).finally(() => {
        running.delete(item.key)
        goOn()
      })
    }
  }

  return function want(items: Item[]) {
    waiting = [...items]
    for (const [key, controller] of running) if (!items.some((item) => item.key === key)) controller.abort()
    goOn()
  }
}
