import { localStore } from '@/platform/storage'
import { LISTENS_THAT_COUNT } from '../rewards/xp'
import type { GamificationState } from './records'

const SEEN_KEY = 'tovin_yorun_seen_v1'

type Marks = 'cards_read' | 'vocab_read'
type Seen = Record<Marks, Record<string, number>> & { listens: number[] }

const read = (): Seen => ({ cards_read: {}, vocab_read: {}, listens: [], ...localStore.readJson<Seen>(SEEN_KEY) })

/*
 * The progress says that a card was seen, not when. A tablet that was away hears late of a reset, and what the child has
 * looked at and listened to since then still counts: so each tablet notes the times, in epoch seconds.
 */

export function noteSeen(marks: Marks, card: string, at: number) {
  const seen = read()
  seen[marks][card] = at
  localStore.writeJson(SEEN_KEY, seen)
}

export function noteListen(at: number) {
  const seen = read()
  localStore.writeJson(SEEN_KEY, { ...seen, listens: [...seen.listens, at].slice(-LISTENS_THAT_COUNT) })
}

export function keepSeenSince(resetAt: number, play: GamificationState) {
  const { listens, ...seen } = read()
  for (const marks of ['cards_read', 'vocab_read'] as const)
    for (const [card, at] of Object.entries(seen[marks])) if (at > resetAt) play[marks][card] = true
  play.tts_listen_count = Math.max(play.tts_listen_count, listens.filter((at) => at > resetAt).length)
}
