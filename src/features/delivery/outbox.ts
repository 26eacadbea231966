import { generateUUID } from '@/platform/ids'
import { localStore } from '@/platform/storage'
import type { PromptPayload } from '@/wire/prompts'
import type { OutboxEntry } from './contract'

export const PENDING_OUTBOX_KEY = 'tovin_pending_prompt_outbox_v1'
export const PENDING_OUTBOX_TTL_MS = 15 * 60 * 1000

type StoredOutbox = Record<string, Partial<OutboxEntry>>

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

  /** Takes a prompt in. One that is handed over twice is the same prompt; an addition gets the id that it lacks. */
  function add(prompt: PromptPayload, lane: string): Parcel {
    const known = prompt.item_id && parcels.find(({ id }) => id === prompt.item_id)
    if (known) return known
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
    const stored = readStored()
    for (const [key, { payload, sentAt }] of Object.entries(stored)) {
      if (!payload || !sentAt || !isYoung(sentAt)) continue
      const id = payload.item_id || key
      if (parcels.some((parcel) => parcel.id === id)) continue
      parcels.push({ ...pack(id, { payload, sentAt }, payload.conversation_id || key), goesByHttp: true })
    }
    parcels.sort((a, b) => a.sentAt - b.sentAt)
  }

  /** The server has taken a prompt of one conversation into another: what follows goes there too. */
  function joinLanes(from: string, to: string) {
    for (const parcel of parcels) if (parcel.lane === from) parcel.lane = to
  }

  return {
    add,
    remove,
    restore,
    joinLanes,
    all: (): readonly Parcel[] => parcels,
    has: (parcel: Parcel) => parcels.includes(parcel),
    inLane: (lane: string) => parcels.filter((parcel) => parcel.lane === lane),
    of: (conversationId: string) => parcels.filter((parcel) => belongsTo(parcel, conversationId)),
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

const readStored = () => localStore.readJson<StoredOutbox>(PENDING_OUTBOX_KEY) ?? {}

function changeStored(change: (stored: StoredOutbox) => void) {
  const stored = readStored()
  change(stored)
  const young = Object.entries(stored).filter(([, entry]) => entry.payload && isYoung(entry.sentAt))
  if (young.length) localStore.writeJson(PENDING_OUTBOX_KEY, Object.fromEntries(young))
  else localStore.remove(PENDING_OUTBOX_KEY)
}
