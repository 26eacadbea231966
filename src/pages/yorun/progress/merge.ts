import { daysBetween, fillDefaults } from '../rewards/gamification'
import { laterOf, normalizeQState } from './mastery'
import type { GamificationState, LearnerProgress, QuestionProgress, StoredProgress } from './records'

/**
 * How two copies of the child's progress become one: the tablet's and the server's, those of two tabs, and on the server
 * those of two tablets. Either may come from before any of this was known.
 */
export function mergeProgress(own: LearnerProgress, other: StoredProgress): LearnerProgress {
  const play = fillDefaults({ ...other.gamification })
  const theirs: Record<string, QuestionProgress> = {}
  for (const [id, question] of Object.entries(other.questions ?? {})) theirs[id] = normalizeQState(question)
  const resetAt = resetOf(own.gamification)
  if (resetOf(play) > resetAt) return { questions: theirs, gamification: play }

  const questions = { ...own.questions }
  for (const [id, question] of Object.entries(theirs)) {
    // A server that doesn't know the time of the reset has begun anew all the same.
    if (resetOf(play) < resetAt && question.last_answered_at < resetAt) continue
    questions[id] = own.questions[id] ? laterOf(normalizeQState(own.questions[id]), question) : question
  }
  return { questions, gamification: mergePlay(own.gamification, play) }
}

export const resetOf = (play: Partial<GamificationState> | undefined) => play?.reset_at ?? 0
const timeOf = (play: GamificationState) => play.last_location?.updatedAt ?? 0

/** The later record, with everything that was ever earned or seen. After a reset the other one doesn't count. */
export function mergePlay(own: GamificationState, other: GamificationState): GamificationState {
  if (resetOf(own) !== resetOf(other)) return resetOf(own) > resetOf(other) ? own : other
  const [earlier, later] = timeOf(other) > timeOf(own) ? [own, other] : [other, own]
  return {
    ...later,
    ...mergeDays(own, other),
    best_combo: Math.max(own.best_combo, other.best_combo),
    tts_listen_count: Math.max(own.tts_listen_count, other.tts_listen_count),
    badges: [...new Set([...earlier.badges, ...later.badges])],
    cards_read: { ...own.cards_read, ...other.cards_read },
    vocab_read: { ...own.vocab_read, ...other.vocab_read },
  }
}

/** One tablet may go on with the row of days that the other has begun. */
function mergeDays(own: GamificationState, other: GamificationState) {
  const isOtherLater = (other.last_study_date ?? '') > (own.last_study_date ?? '')
  const [later, earlier] = isOtherLater ? [other, own] : [own, other]
  const { last_study_date, daily_streak, today_correct } = later
  if (!last_study_date || !earlier.last_study_date) return { last_study_date, daily_streak, today_correct }
  const gap = daysBetween(earlier.last_study_date, last_study_date)
  return {
    last_study_date,
    daily_streak: gap <= daily_streak ? Math.max(daily_streak, gap + earlier.daily_streak) : daily_streak,
    today_correct: gap === 0 ? Math.max(today_correct, earlier.today_correct) : today_correct,
  }
}
