import { locks } from './locks'
import { localStore } from './storage'

/** What was told last on this device, and when. */
const key = 'tovin_device_notices'
const REMEMBERED = 50
/** By then all tabs that are awake have heard of it. */
const HEARD_BY_ALL_MS = 3000
const OTHERS_FIRST_MS = 300

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/**
 * All tabs of a device hear of the same things, and one tells them. A tab that has slept hears of them when it wakes up:
 * by when they happened it knows whether they were told.
 */
export function createTellingInOneTab() {
  /** What this tab has just told. When it hears the same again, that is something new. */
  const ownNews = new Set<string | number>()

  return async function inOneTab(id: string | number, happenedAt: number, tell: () => void) {
    if (ownNews.has(id)) return tell()
    // The browser lets no tab sound in which nobody has pressed anything yet.
    if (navigator.userActivation?.hasBeenActive === false) await pause(OTHERS_FIRST_MS)
    const all = await locks()
    await all.request(`${key} ${id}`, { ifAvailable: true }, async (lock) => {
      const told = localStore.readJson<[string | number, number][]>(key) ?? []
      // The server's clock is known to a second.
      if (!lock || told.some(([one, at]) => one === id && at > happenedAt - HEARD_BY_ALL_MS)) return
      localStore.writeJson(key, [...told.filter(([one]) => one !== id), [id, Date.now()]].slice(-REMEMBERED))
      ownNews.add(id)
      tell()
      await pause(HEARD_BY_ALL_MS)
      ownNews.delete(id)
    })
  }
}
