import { nextStamp } from '@/platform/ids'
import type { Reply } from '@/platform/server'
import { untilAnswered } from '@/platform/requests/patience'
import { localStore } from '@/platform/storage'
import { storedFilesIfAny } from '@/wire/storedPrompts'
import type { ChangedItem } from './sender'

const KEY = 'tovin_untold_prompts'

/** The last version of a prompt that waits here no longer: its new words, or that its owner has taken it out. */
export interface LateChange {
  /** Tells it from the others about the same prompt. */
  at?: number
  conversationId: string
  item: ChangedItem
  isGone?: boolean
}

const isLateChange = (value: Partial<LateChange> | null): value is LateChange => typeof value?.item?.id === 'string'

/**
 * What the server has not heard of prompts that have left this device's list, because they have started or were taken
 * out. It is told all the same, one after the other, until the server has answered, also after a reload.
 */
export function createLateChanges(sendOne: (one: LateChange) => Promise<Reply>) {
  /** Storage may be full: what this page has to send, it knows by itself. */
  let own: LateChange[] = []
  let isSending = false
  let round = 0

  function stored(): LateChange[] {
    const list = localStore.readJson<LateChange[]>(KEY)
    if (!Array.isArray(list)) return []
    return list.filter(isLateChange).map(({ item, ...rest }) => ({
      ...rest,
      item: { ...item, attachments: storedFilesIfAny(item.attachments) },
    }))
  }

  function change(apply: (list: LateChange[]) => LateChange[]) {
    own = apply(own)
    const list = apply(stored())
    if (list.length) localStore.writeJson(KEY, list)
    else localStore.remove(KEY)
  }

  const next = () => own[0] ?? stored()[0]

  /** One request may tell all of it; if it fails, they are sent one by one. */
  async function send(changes: LateChange[], sendAtOnce?: () => Promise<Reply>) {
    if (!changes.length) return
    const added = changes.map((one) => ({ ...one, at: nextStamp() }))
    change((list) => [...list, ...added])
    if (!sendAtOnce) return sendAll()
    const { ok } = await sendAtOnce()
    if (ok) change((list) => list.filter(({ at }) => !added.some((one) => one.at === at)))
    return sendAll()
  }

  /** Begins anew when the line is back: what hangs on the old one would hold up the rest. */
  async function sendAll(isAnew = false): Promise<void> {
    if (isSending && !isAnew) return
    isSending = true
    const ownRound = ++round
    const isNewest = (): boolean => ownRound === round
    for (let one = next(); one; one = next()) {
      const { at } = one
      await untilAnswered(() => sendOne(one!), { isStillMeant: isNewest })
      if (!isNewest()) return
      // Another tab may have told it, too, and may have added others.
      change((list) => list.filter((other) => other.at !== at))
    }
    isSending = false
  }

  return { send, sendAll, removals: () => stored().flatMap(({ isGone, item }) => (isGone ? item.id : [])) }
}
