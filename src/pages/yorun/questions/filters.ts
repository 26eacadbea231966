import type { LessonQuestion } from '../content/records'
import type { QuestionProgress } from '../progress/records'

export type PracticeFilter = 'all' | 'stage1' | 'stage2' | 'mastered' | 'priority' | 'unmastered'

export const filters: Record<PracticeFilter, (progress: QuestionProgress, question: LessonQuestion) => boolean> = {
  all: () => true,
  stage1: ({ stage, mastered }) => stage === 1 && !mastered,
  stage2: ({ stage, mastered }) => stage === 2 && !mastered,
  mastered: ({ mastered }) => mastered,
  priority: (_, question) => question.priority_fix === true,
  unmastered: ({ mastered }) => !mastered,
}

/** The question closest to its next step: Greek alone before both languages, then the longest streak, then the first. */
export function findTargetQuestion(
  questions: readonly LessonQuestion[],
  progressOf: (id: string) => QuestionProgress,
): LessonQuestion | undefined {
  let best: { question: LessonQuestion; score: number } | undefined
  for (const question of questions) {
    const { mastered, stage, streak } = progressOf(question.id)
    const score = (stage === 2 ? 100 : 0) + 10 * streak
    if (!mastered && score > (best?.score ?? -1)) best = { question, score }
  }
  return best?.question
}
