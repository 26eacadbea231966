import { normalizeQState } from './mastery'
import type { GamificationState, QuestionProgress, StoredProgress } from './records'

type Questions = Record<string, QuestionProgress>

/** Of each question the later answer counts; the server's, when both are equally late. */
export function mergeQuestions(own: Questions, server: NonNullable<StoredProgress['questions']>): Questions {
  const merged = { ...own }
  for (const [id, theirs] of Object.entries(server)) {
    const ours = own[id]
    const isNewer = !ours || normalizeQState(theirs).last_answered_at >= (ours.last_answered_at || 0)
    merged[id] = normalizeQState(isNewer ? theirs : ours)
  }
  return merged
}

/** The richer record wins; what was once earned or seen on either side stays. */
export function mergeGamification(own: GamificationState, server: Partial<GamificationState>): GamificationState {
  if ((server.xp ?? 0) <= own.xp) return own
  return {
    ...own,
    ...server,
    badges: [...new Set([...own.badges, ...(Array.isArray(server.badges) ? server.badges : [])])],
    cards_read: { ...own.cards_read, ...server.cards_read },
    vocab_read: { ...own.vocab_read, ...server.vocab_read },
  }
}
