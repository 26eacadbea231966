import type { Answer, Decision, QuestionProgress } from './records'

/**
 * The rule by which a question is learned: five right answers in a row in both languages, then five in Greek alone.
 * The page and the server share this file, because the server's copy of the progress may replace the tablet's.
 */
export const TARGET_STREAK = 5

type Raw = { [Field in keyof QuestionProgress]?: unknown } | null | undefined
type Standing = Pick<QuestionProgress, 'stage' | 'bilingual_streak' | 'greek_streak' | 'streak' | 'mastered'>

const number = (value: unknown) => Number(value ?? 0) || 0
const within = (value: number) => Math.min(TARGET_STREAK, Math.max(0, value))

const bilingual = (streak: number): Standing => ({
  stage: 1,
  bilingual_streak: within(streak),
  greek_streak: 0,
  streak: within(streak),
  mastered: false,
})

const greekOnly = (streak: number, mastered = false): Standing => ({
  stage: 2,
  bilingual_streak: TARGET_STREAK,
  greek_streak: within(streak),
  streak: TARGET_STREAK + within(streak),
  mastered,
})

/** Reads a record of any age, also a missing or an incomplete one. */
export function normalizeQState(raw: Raw): QuestionProgress {
  const total = number(raw?.streak)
  const inBoth = typeof raw?.bilingual_streak === 'number' ? raw.bilingual_streak : Math.min(TARGET_STREAK, total)
  const inGreek = typeof raw?.greek_streak === 'number' ? raw.greek_streak : total - TARGET_STREAK
  const isSecond = number(raw?.stage) ? number(raw?.stage) >= 2 : total >= TARGET_STREAK
  const standing = raw?.mastered
    ? greekOnly(TARGET_STREAK, true)
    : isSecond || inBoth >= TARGET_STREAK
      ? greekOnly(inGreek)
      : bilingual(inBoth)
  return {
    ...standing,
    total_correct: number(raw?.total_correct),
    total_wrong: number(raw?.total_wrong),
    awaiting_mastery_confirm: false,
    last_answered_at: number(raw?.last_answered_at),
  }
}

/** An answer in both languages is none in Greek alone, and nothing leads back from there. */
function next(before: QuestionProgress, { is_correct, stage = before.stage }: Answer): Standing {
  if (!is_correct) return before.stage === 1 && stage === 1 ? bilingual(0) : greekOnly(0)
  if (stage === 1) {
    if (before.stage === 2) return greekOnly(before.greek_streak, before.mastered)
    const streak = before.bilingual_streak + 1
    return streak < TARGET_STREAK ? bilingual(streak) : greekOnly(0)
  }
  const streak = within(before.greek_streak + 1)
  return greekOnly(streak, streak === TARGET_STREAK)
}

const afterAnswer = (before: QuestionProgress, answer: Answer): QuestionProgress => ({
  ...before,
  ...next(before, answer),
  total_correct: before.total_correct + (answer.is_correct ? 1 : 0),
  total_wrong: before.total_wrong + (answer.is_correct ? 0 : 1),
  last_answered_at: Math.floor(answer.at),
})

const afterDecision = (before: QuestionProgress, { learned }: Decision): QuestionProgress => ({
  ...before,
  ...(learned ? greekOnly(TARGET_STREAK, true) : greekOnly(TARGET_STREAK - 2)),
})

/** How the question stands after what the child has done with it. */
export const afterAct = (before: QuestionProgress, act: Answer | Decision): QuestionProgress =>
  'learned' in act ? afterDecision(before, act) : afterAnswer(before, act)

/** Two copies of one question: the later answer counts, the second copy's when both are equally late. */
export function laterOf(one: QuestionProgress, other: QuestionProgress): QuestionProgress {
  const later = other.last_answered_at >= one.last_answered_at ? other : one
  const isBehind = later.stage === 1 && (one.stage === 2 || other.stage === 2)
  return isBehind ? { ...later, ...greekOnly(0) } : later
}
