const free = 4
const longestWaitInSeconds = 300

interface Tries {
  count: number
  /** The next one is heard from then on, in epoch seconds. */
  from: number
}

/**
 * Slows down whoever tries one PIN after another: after a few, each try makes the wait for the next one twice as long.
 * A try counts from its beginning, so that many at once are no way around it.
 */
export function createTries(now = () => Date.now() / 1000) {
  const tries = new Map<string, Tries>()
  return {
    /** Answers how many seconds are left to wait; 0 lets the try go ahead. */
    begin(who: string): number {
      const { count, from } = tries.get(who) ?? { count: 0, from: 0 }
      if (now() < from) return Math.ceil(from - now())
      const wait = count + 1 < free ? 0 : Math.min(2 ** (count + 1 - free), longestWaitInSeconds)
      tries.set(who, { count: count + 1, from: now() + wait })
      return 0
    },
    succeeded: (who: string) => void tries.delete(who),
  }
}
