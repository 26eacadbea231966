import { setImmediate, setTimeout } from 'node:timers/promises'

const shortest = 1
const longest = 50

/** The agent's clock: it can run faster than ours, and stand still. */
export function createPace(speed: number) {
  const pace = { speed, pause }

  async function pause(milliseconds: number, signal: AbortSignal) {
    for (let left = milliseconds; left > 0;) {
      const wait = pace.speed ? Math.min(left / pace.speed, longest) : longest
      await (wait < shortest ? setImmediate() : setTimeout(wait))
      signal.throwIfAborted()
      left -= wait * pace.speed
    }
  }

  return pace
}

export type Pace = ReturnType<typeof createPace>
