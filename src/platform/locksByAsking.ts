import type { Locks } from './locks'

const ANSWERED_WITHIN_MS = 400

/** A question, or its answer. */
interface Word {
  name: string
  isHeld?: boolean
}

const own = new Set<string>()
const asked = new Map<string, (isHeld: boolean) => void>()
const pages = new BroadcastChannel('tovin_locks')
// oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has none
const say = (word: Word) => pages.postMessage(word)

/** Over plain http the pages ask each other. One that has ended does not answer. */
pages.onmessage = ({ data: { name, isHeld } }: MessageEvent<Word>) => {
  if (isHeld) asked.get(name)?.(true)
  else if (own.has(name)) say({ name, isHeld: true })
}

const isHeldElsewhere = (name: string) =>
  new Promise<boolean>((resolve) => {
    asked.set(name, resolve)
    setTimeout(() => resolve(false), ANSWERED_WITHIN_MS)
    say({ name })
  })

export const locks: Locks = {
  async request(name, { ifAvailable }, act) {
    if (ifAvailable && (own.has(name) || (await isHeldElsewhere(name)))) return act(null)
    own.add(name)
    const result = await act({ name })
    own.delete(name)
    return result
  },
}
