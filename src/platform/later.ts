const LONGEST_PAUSE_MS = 15_000

const toFetch = new Set<() => Promise<unknown>>()

/**
 * Code that the page can begin without. It is fetched when it is first needed, if it is not there by then, and asked
 * for until it arrives: what needs it goes on when the network is back.
 */
export function later<T>(load: () => Promise<T>): () => Promise<T> {
  let code: Promise<T> | undefined
  const get = () => (code ??= persistently(load))
  toFetch.add(get)
  return get
}

async function persistently<T>(load: () => Promise<T>): Promise<T> {
  for (let pause = 800; ; pause = Math.min(2 * pause, LONGEST_PAUSE_MS))
    try {
      return await load()
    } catch (error) {
      console.warn('[Later]', error)
      await new Promise((resolve) => setTimeout(resolve, pause))
    }
}

/** Fetches one after another what is not there yet, each when the page has nothing else to do. */
export async function fetchAhead() {
  for (const get of toFetch) {
    await new Promise<unknown>((goOn) => (window.requestIdleCallback ?? setTimeout)(goOn))
    await get()
  }
}
