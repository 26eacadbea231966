import { generateUUID } from '@/platform/ids'
import { localStore } from '@/platform/storage'
import type { PromptPayload } from '@/wire/prompts'
import { storedFiles, storedReply } from '@/wire/storedPrompts'
import type { OutboxEntry } from './contract'

export const PENDING_OUTBOX_KEY = 'tovin_pending_prompt_outbox_v1'
export const PENDING_OUTBOX_TTL_MS = 15 * 60 * 1000

type StoredOutbox = Record<string, OutboxEntry>

/** A prompt that waits for its acknowledgement, and how far it has come. */
export interface Parcel extends OutboxEntry {
  /** The item id of its prompt. */
  id: string
  /** The conversation within which it keeps its place. */
  lane: string
  state: ParcelState
  /** It has left this page at least once, so that an event may be about it. */
  wasSent: boolean
  /** The road over the socket has been tried, or belonged to a page that is gone. */
  goesByHttp: boolean
  /** What happens next if nothing is heard: the end of the wait for the socket, or the next attempt over HTTP. */
  timer?: ReturnType<typeof setTimeout>
  /** The latest attempt over HTTP; the failure of an earlier one no longer counts. */
  journey?: symbol
  /** That attempt has no answer yet, and the next opening of the socket shall not repeat it. */
  isLeftAlone?: boolean
}

/** Waiting behind others; on its way; or given up until the line has been renewed. */
export type ParcelState = 'waiting' | 'underWay' | 'resting'

/**
 * The prompts that the server has not yet shown to have, oldest first, with a copy in local storage. Other tabs keep
 * theirs under the same key: each writes only what it knows better.
 */
export function createOutbox() {
  let parcels: Parcel[] = []
  /** Whoever asks first learns of what an earlier page has left behind. */
  const known = () => {
    if (!isRestored) restore()
    return parcels
  }
  let isRestored = false

  /** Takes a prompt in. One that is handed over twice is the same prompt; an addition gets the id that it lacks. */
  function add(prompt: PromptPayload, lane: string): Parcel {
    const present = prompt.item_id && known().find(({ id }) => id === prompt.item_id)
    if (present) return present
    const id = prompt.item_id || `append_${generateUUID()}`
    const entry = { payload: { ...prompt, item_id: id }, sentAt: Date.now() }
    const parcel = pack(id, entry, lane)
    parcels.push(parcel)
    changeStored((stored) => (stored[id] = entry))
    return parcel
  }

  function remove(parcel: Parcel) {
    clearTimeout(parcel.timer)
    parcels = parcels.filter((other) => other !== parcel)
    changeStored((stored) => delete stored[parcel.id])
  }

  /** Takes back what an earlier page, or another tab, has left behind. */
  function restore() {
    isRestored = true
    for (const [key, { payload, sentAt }] of Object.entries(readStored())) {
      const id = payload.item_id || key
      if (!isYoung(sentAt) || parcels.some((parcel) => parcel.id === id)) continue
      parcels.push({ ...pack(id, { payload, sentAt }, payload.conversation_id || key), goesByHttp: true })
    }
    parcels.sort((a, b) => a.sentAt - b.sentAt)
  }

  const outdated = () =>
    Object.entries(readStored()).filter(
      ([key, { payload, sentAt }]) => !isYoung(sentAt) && !known().some(({ id }) => id === (payload.item_id || key)),
    )

  /** What could not leave for so long that it may no longer be meant to run. It is the caller's now. */
  function removeOutdated(): PromptPayload[] {
    const taken = outdated()
    if (taken.length) changeStored((stored) => taken.forEach(([key]) => delete stored[key]))
    return taken.map(([, { payload }]) => payload)
  }

  /** The server has taken a prompt of one conversation into another: what follows goes there too. */
  function joinLanes(from: string, to: string) {
    for (const parcel of known()) if (parcel.lane === from) parcel.lane = to
  }

  /** Another tab may be carrying a prompt to the same conversation. */
  const isCarriedElsewhere = (conversationId: string) =>
    Object.values(readStored()).some(
      ({ payload, sentAt }) => payload.conversation_id === conversationId && isYoung(sentAt),
    )

  return {
    isCarriedElsewhere,
    add,
    remove,
    restore,
    hasOutdated: () => outdated().length > 0,
    removeOutdated,
    joinLanes,
    all: (): readonly Parcel[] => known(),
    has: (parcel: Parcel) => known().includes(parcel),
    inLane: (lane: string) => known().filter((parcel) => parcel.lane === lane),
    of: (conversationId: string) => known().filter((parcel) => belongsTo(parcel, conversationId)),
  }
}

export type Outbox = ReturnType<typeof createOutbox>

const pack = (id: string, entry: OutboxEntry, lane: string): Parcel => ({
  ...entry,
  id,
  lane,
  state: 'waiting',
  wasSent: false,
  goesByHttp: false,
})

const belongsTo = ({ lane, payload }: Parcel, conversationId: string) =>
  lane === conversationId || payload.conversation_id === conversationId

const isYoung = (sentAt = 0) => Date.now() - sentAt < PENDING_OUTBOX_TTL_MS

/** By item id; older pages kept a prompt under its conversation. What cannot be ours counts as absent. */
function readStored(): StoredOutbox {
  const stored = Object.entries(
    localStore.readJson<Record<string, Partial<OutboxEntry> | null>>(PENDING_OUTBOX_KEY) ?? {},
  )
  return Object.fromEntries(
    stored.flatMap(([key, entry]) => {
      const payload = entry?.payload
      if (typeof payload?.prompt !== 'string') return []
      const { attachments, reply_to } = payload
      const read = { ...payload, attachments: storedFiles(attachments), reply_to: storedReply(reply_to) }
      // Words of which nobody knows how old they are go back to their writer.
      return [[payload.item_id || key, { payload: read, sentAt: Number(entry!.sentAt) || 0 }]]
    }),
  )
}

function changeStored(change: (stored: StoredOutbox) => void) {
  const stored = readStored()
  change(stored)
  if (Object.keys(stored).length) localStore.writeJson(PENDING_OUTBOX_KEY, stored)
  else localStore.remove(PENDING_OUTBOX_KEY)
}
