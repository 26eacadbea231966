import type { LessonQuestion } from '../content/records'
import type { QuestionProgress } from './records'

/** How many questions stand where. */
export interface StageCounts {
  total: number
  stage1: number
  stage2: number
  mastered: number
}

export function countStages(
  questions: readonly LessonQuestion[],
  progressOf: (id: string) => QuestionProgress,
): StageCounts {
  const all = questions.map(({ id }) => progressOf(id))
  const mastered = all.filter((one) => one.mastered).length
  const stage2 = all.filter((one) => one.stage === 2 && !one.mastered).length
  return { total: all.length, stage1: all.length - mastered - stage2, stage2, mastered }
}
