import { createHash } from 'node:crypto'
import { afterAnswer, afterDecision, normalizeQState } from '../../src/pages/yorun/progress/mastery.ts'
import type { GamificationState, QuestionProgress } from '../../src/pages/yorun/progress/records.ts'
import type { Company } from '../company.ts'

interface Learner {
  questions: Record<string, QuestionProgress>
  gamification?: GamificationState
  /** The latest reports: a tablet that missed the reply sends the same one again. */
  heard: string[]
}

export interface Report {
  question_id: string
  gamification: GamificationState
}

const remembered = 200
const timeOf = (play: GamificationState | undefined) => play?.last_location?.updatedAt ?? 0

/** The later record, with everything that was ever earned or seen. */
function merge(kept: GamificationState | undefined, told: GamificationState): GamificationState {
  const newer = timeOf(told) >= timeOf(kept) ? told : kept!
  return {
    ...newer,
    badges: [...new Set([...(kept?.badges ?? []), ...(told.badges ?? [])])],
    cards_read: { ...kept?.cards_read, ...told.cards_read },
    vocab_read: { ...kept?.vocab_read, ...told.vocab_read },
  }
}

/** The server's copy of what the child has learned, by the same rules as on the tablet. */
export function createLearner({ records }: Pick<Company, 'records'>) {
  const shelf = records.shelf<Learner>('yorun_progress')
  const key = 'lomi'
  const read = (): Learner => shelf.get(key) ?? { questions: {}, heard: [] }

  function hear(report: Report, change: (before: QuestionProgress) => QuestionProgress) {
    const learner = read()
    const mark = createHash('sha1').update(JSON.stringify(report)).digest('base64url')
    if (learner.heard.includes(mark)) return
    const { question_id: id, gamification } = report
    shelf.put(key, {
      questions: { ...learner.questions, [id]: change(normalizeQState(learner.questions[id])) },
      gamification: merge(learner.gamification, gamification),
      heard: [...learner.heard, mark].slice(-remembered),
    })
  }

  return {
    progress() {
      const { questions, gamification } = read()
      return { questions, gamification }
    },
    // The answer is as old as the tablet says: by its clock it compares.
    answer: (report: Report & { is_correct: boolean }) =>
      hear(report, (before) => afterAnswer(before, report.is_correct, timeOf(report.gamification))),
    decide: (report: Report & { learned: boolean }) => hear(report, (before) => afterDecision(before, report.learned)),
    reset: () => shelf.remove(key),
  }
}
