import type { Curriculum, CurriculumChapter, LessonQuestion } from '../content/records'
import { normalizeQState } from '../progress/mastery'
import type { LearnerProgress } from '../progress/records'
import { YORUN_BADGES } from './badges'

export interface XpBreakdown {
  cardsXp: number
  cardsMaxXp: number
  readCards: number
  totalCards: number
  vocabXp: number
  vocabMaxXp: number
  readVocab: number
  totalVocab: number
  listenXp: number
  listenMaxXp: number
  listenCount: number
  stage1Xp: number
  stage1MaxXp: number
  stage2Xp: number
  stage2MaxXp: number
  badgesXp: number
  badgesMaxXp: number
  totalEarnedXp: number
  totalMaxXp: number
}

export const LISTENS_THAT_COUNT = 30

/** The summary card and one for each fact. */
const deckLength = (chapter: CurriculumChapter) =>
  chapter.sections.reduce((length, section) => length + section.bullets.length, 1)

/**
 * The points are never added up: the same progress always gives the same sum, on every device and after every merge.
 */
export function computeXpBreakdown(
  progress: LearnerProgress,
  questions: readonly LessonQuestion[],
  curriculum: Curriculum,
): XpBreakdown {
  const { cards_read, vocab_read, tts_listen_count, badges } = progress.gamification
  const chapters = curriculum.subjects[0]?.chapters ?? []
  const count = (marks: Record<string, true>, length: (chapter: CurriculumChapter) => number) => {
    const keys = chapters.flatMap((chapter) =>
      Array.from({ length: length(chapter) }, (_, at) => `${chapter.id}:${at}`),
    )
    return { seen: keys.filter((key) => marks[key]).length, all: keys.length }
  }
  const cards = count(cards_read, deckLength)
  const vocab = count(vocab_read, (chapter) => chapter.vocab.length)
  const listenCount = Math.min(LISTENS_THAT_COUNT, tts_listen_count)

  let stage1Xp = 0
  let stage2Xp = 0
  for (const { id } of questions) {
    const { stage, bilingual_streak, greek_streak, mastered } = normalizeQState(progress.questions[id])
    stage1Xp += 5 * bilingual_streak + (stage === 2 ? 15 : 0)
    stage2Xp += 10 * greek_streak + (mastered ? 30 : 0)
  }
  const expected = Math.max(45, questions.length)
  const bonus = (of: typeof YORUN_BADGES) => of.reduce((sum, badge) => sum + badge.xpBonus, 0)

  const earned = {
    cardsXp: 10 * cards.seen,
    vocabXp: 10 * vocab.seen,
    listenXp: 5 * listenCount,
    stage1Xp,
    stage2Xp,
    badgesXp: bonus(YORUN_BADGES.filter(({ id }) => badges.includes(id))),
  }
  const highest = {
    cardsMaxXp: Math.max(190, 10 * cards.all),
    vocabMaxXp: Math.max(240, 10 * vocab.all),
    listenMaxXp: 5 * LISTENS_THAT_COUNT,
    stage1MaxXp: 40 * expected,
    stage2MaxXp: 80 * expected,
    badgesMaxXp: bonus(YORUN_BADGES),
  }
  const sum = (values: object) => Object.values(values).reduce((total: number, value: number) => total + value, 0)
  return {
    ...earned,
    ...highest,
    readCards: cards.seen,
    totalCards: cards.all,
    readVocab: vocab.seen,
    totalVocab: vocab.all,
    listenCount,
    totalEarnedXp: sum(earned),
    totalMaxXp: sum(highest),
  }
}
