import { nextStamp } from '@/platform/ids'
import type { Reply } from '@/platform/server'
import { untilAnswered } from '@/platform/requests/patience'
import { localStore } from '@/platform/storage'
import { storedFiles } from '@/wire/storedPrompts'
import type { ChangedItem } from './handingOver'

const KEY = 'tovin_untold_prompts'

/** The last version of a prompt that waits here no longer: its new words, or that its owner has taken it out. */
export interface Untold {
  /** Tells it from the others about the same prompt. */
  at?: number
  conversationId: string
  item: ChangedItem
  isGone?: boolean
}

const isUntold = (value: Partial<Untold> | null): value is Untold => typeof value?.item?.id === 'string'

/**
 * What the server has not heard of prompts that have left this device's list, because they have started or were taken
 * out. It is told all the same, one after the other, until the server has answered, also after a reload.
 */
export function createUntold(tell: (one: Untold) => Promise<Reply>) {
  /** Storage may be full: what this page has to tell, it knows by itself. */
  let own: Untold[] = []
  let isTelling = false
  let round = 0

  function stored(): Untold[] {
    const list = localStore.readJson<Untold[]>(KEY)
    if (!Array.isArray(list)) return []
    return list.filter(isUntold).map(({ item, ...rest }) => ({
      ...rest,
      item: { ...item, attachments: item.attachments && storedFiles(item.attachments) },
    }))
  }

  function change(apply: (list: Untold[]) => Untold[]) {
    own = apply(own)
    const list = apply(stored())
    if (list.length) localStore.writeJson(KEY, list)
    else localStore.remove(KEY)
  }

  const next = () => own[0] ?? stored()[0]

  /** One request may tell all of it; if it fails, they are told one by one. */
  async function keep(untold: Untold[], tellAtOnce?: () => Promise<Reply>) {
    if (!untold.length) return
    const added = untold.map((one) => ({ ...one, at: nextStamp() }))
    change((list) => [...list, ...added])
    if (!tellAtOnce) return tellAll()
    const { ok } = await tellAtOnce()
    if (ok) change((list) => list.filter(({ at }) => !added.some((one) => one.at === at)))
    return tellAll()
  }

  /** Begins anew when the line is back: what hangs on the old one would hold up the rest. */
  async function tellAll(isAnew = false): Promise<void> {
    if (isTelling && !isAnew) return
    isTelling = true
    const ownRound = ++round
    const isNewest = (): boolean => ownRound === round
    for (let one = next(); one; one = next()) {
      const { at } = one
      await untilAnswered(() => tell(one!), { isStillMeant: isNewest })
      if (!isNewest()) return
      // Another tab may have told it, too, and may have added others.
      change((list) => list.filter((other) => other.at !== at))
    }
    isTelling = false
  }

  return { keep, tellAll, removals: () => stored().flatMap(({ isGone, item }) => (isGone ? item.id : [])) }
}
