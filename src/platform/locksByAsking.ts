import type { Locks } from './locks'

const ANSWERED_WITHIN_MS = 400

/** A question, or its answer. */
interface Word {
  name: string
  /** Who asks. */
  rank: number
  isHeld?: boolean
}

/** Of those who ask at the same time, the page with the smallest number gets it. */
const ownRank = Math.random()

const held = new Set<string>()
const asked = new Map<string, (isHeld: boolean) => void>()
const pages = new BroadcastChannel('tovin_locks')
// oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has none
const say = (word: Word) => pages.postMessage(word)

/** Over plain http the pages ask each other. One that has ended does not answer. */
pages.onmessage = ({ data: { name, rank, isHeld } }: MessageEvent<Word>) => {
  if (isHeld) return void (rank === ownRank && asked.get(name)?.(true))
  if (held.has(name) || (asked.has(name) && ownRank < rank)) say({ name, rank, isHeld: true })
  // Whoever asks a little later has not heard this page's question, and could not answer it.
  else asked.get(name)?.(true)
}

const isHeldElsewhere = (name: string) =>
  new Promise<boolean>((resolve) => {
    asked.set(name, resolve)
    setTimeout(() => resolve(false), ANSWERED_WITHIN_MS)
    say({ name, rank: ownRank })
  }).finally(() => asked.delete(name))

export const locks: Locks = {
  async request(name, { ifAvailable }, act) {
    if (ifAvailable && (held.has(name) || (await isHeldElsewhere(name)))) return act(null)
    held.add(name)
    const result = await act({ name })
    held.delete(name)
    return result
  },
}
