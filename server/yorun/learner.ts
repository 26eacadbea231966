import { afterAct, normalizeQState } from '../../src/pages/yorun/progress/mastery.ts'
import { mergePlay, resetOf } from '../../src/pages/yorun/progress/merge.ts'
import type { Answer, Decision, GamificationState, QuestionProgress } from '../../src/pages/yorun/progress/records.ts'
import { beginDay, fillDefaults } from '../../src/pages/yorun/rewards/gamification.ts'
import type { Company } from '../company.ts'

/** `told_at` names it: a tablet's clock may be ahead, but nothing was done later than it is heard. */
type Act = (Answer | Decision) & { told_at?: number }
type Questions = Record<string, QuestionProgress>

interface Learner {
  /** How the questions stood before the acts below. */
  questions: Questions
  /** The latest ones, in the order in which the child did them: tablets come back from a dead network when they like. */
  acts: Act[]
  gamification?: GamificationState
}

/** What a tablet tells. Older pages say neither the time nor the stage. */
export type Report = (Omit<Answer, 'at'> | Omit<Decision, 'at'>) & { at?: number; gamification: GamificationState }

const remembered = 300
const DAY = 86_400

const nameOf = (act: Act) => `${act.question_id} ${act.told_at ?? act.at} ${'learned' in act ? 'decision' : 'answer'}`

/** Somewhere on earth it is tomorrow already, but nowhere the day after. */
function withoutFuture(play: GamificationState, now: number): GamificationState {
  const { last_study_date: day, last_location: place } = play
  if (day && Date.parse(day) / 1000 > now + DAY) delete play.last_study_date
  if (place && place.updatedAt > now) play.last_location = { ...place, updatedAt: Math.floor(now) }
  return play
}

const standing = (questions: Questions, acts: Act[]): Questions =>
  acts.reduce(
    (all, act) => ({ ...all, [act.question_id]: afterAct(normalizeQState(all[act.question_id]), act) }),
    questions,
  )

/** The server's copy of what the child has learned, by the same rules as on the tablet. */
export function createLearner({ records }: Pick<Company, 'records'>) {
  const shelf = records.shelf<Learner>('yorun_progress')
  /** The names of the acts that are not remembered any more: the same report may still come again. */
  const forgotten = records.shelf<true>('yorun_forgotten_acts')
  const key = 'lomi'
  const read = (): Learner => ({ questions: {}, acts: [], ...shelf.get(key) })

  function hear({ gamification, at: told_at = gamification.last_location?.updatedAt ?? 0, ...report }: Report) {
    const { questions, acts, gamification: kept } = read()
    const now = Date.now() / 1000
    const at = Math.min(told_at, now)
    const told = withoutFuture(fillDefaults({ ...gamification }), now)
    // A tablet that has not heard of the reset still counts on from before: its answer is a first one here.
    const isUnaware = resetOf(told) < resetOf(kept)
    const act = { ...report, at, told_at, ...(isUnaware && { stage: 1 }) } as Act
    const isFromBefore = isUnaware && (at <= resetOf(kept) || 'learned' in act)
    // One that missed the reply sends the same report again.
    const name = nameOf(act)
    if (isFromBefore || forgotten.get(name) || acts.some((known) => nameOf(known) === name)) return

    const all = [...acts, act].toSorted((one, other) => one.at - other.at)
    const old = all.splice(0, Math.max(0, all.length - remembered))
    records.together(() => {
      for (const one of old) forgotten.put(nameOf(one), true)
      shelf.put(key, { questions: standing(questions, old), acts: all, gamification: play(kept, told, act) })
    })
  }

  function play(kept: GamificationState | undefined, told: GamificationState, act: Act): GamificationState {
    if (!kept) return told
    // The right answers that two tablets hear on one day add up.
    const counted = fillDefaults({ ...kept })
    const day = told.last_study_date ?? ''
    if (day > (kept.last_study_date ?? '')) beginDay(counted, day)
    if ('is_correct' in act && act.is_correct && counted.last_study_date === day) counted.today_correct++
    // Only a parent begins anew, never a report.
    return resetOf(told) > resetOf(kept) ? counted : mergePlay(told, counted)
  }

  return {
    progress() {
      const { questions, acts, gamification } = read()
      return { questions: standing(questions, acts), gamification }
    },
    hear,
    /** Answers from when on everything counts again. */
    reset(): number {
      const latest = Math.max(0, ...read().acts.map(({ at }) => at))
      const reset_at = Math.max(Date.now() / 1000, latest)
      shelf.put(key, { questions: {}, acts: [], gamification: fillDefaults({ reset_at }) })
      return reset_at
    },
  }
}
