import { expect, it } from 'vitest'
import { INITIAL_CURRICULUM } from '../content/curriculum'
import { buildChapterStoryDeck } from '../content/deck'
import { INITIAL_QUESTIONS } from '../content/questions/bank'
import { normalizeQState } from '../progress/mastery'
import type { GamificationState, LearnerProgress, QuestionProgress } from '../progress/records'
import { newBadges, YORUN_BADGES } from './badges'
import { fillDefaults } from './gamification'
import { getLevelInfo } from './levels'
import { computeXpBreakdown } from './xp'

type Answered = Record<string, Partial<QuestionProgress>>

const progress = (play: Partial<GamificationState> = {}, questions: Answered = {}): LearnerProgress => ({
  questions: Object.fromEntries(Object.entries(questions).map(([id, raw]) => [id, normalizeQState(raw)])),
  gamification: fillDefaults(play),
})
const xp = (of: LearnerProgress) => computeXpBreakdown(of, INITIAL_QUESTIONS, INITIAL_CURRICULUM)
const badges = (of: LearnerProgress) => newBadges(of, INITIAL_QUESTIONS).map(({ id }) => id)
const learned = (chapterId: string): Answered =>
  Object.fromEntries(
    INITIAL_QUESTIONS.filter((one) => one.chapter_id.startsWith(chapterId)).map(({ id }) => [id, { mastered: true }]),
  )

it('knows how many points there are', () => {
  const { cardsMaxXp, vocabMaxXp, listenMaxXp, stage1MaxXp, stage2MaxXp, badgesMaxXp, ...all } = xp(progress())
  const history = INITIAL_CURRICULUM.subjects[0]!.chapters
  const cards = history.flatMap(buildChapterStoryDeck).length
  const words = history.flatMap(({ vocab }) => vocab).length
  const badgeBonus = YORUN_BADGES.reduce((sum, { xpBonus }) => sum + xpBonus, 0)
  expect([cardsMaxXp, vocabMaxXp, listenMaxXp, badgesMaxXp]).toEqual([10 * cards, 10 * words, 150, badgeBonus])
  expect(all).toMatchObject({ totalEarnedXp: 0, totalCards: cards, totalVocab: words })
  expect(all.totalMaxXp).toBe(10 * (cards + words) + 150 + stage1MaxXp + stage2MaxXp + badgeBonus)
})

it('counts on 45 questions at least, and on each of the chapter’s cards and words', () => {
  const highest = (questions: number) => {
    const bank = Array.from({ length: questions }, () => INITIAL_QUESTIONS[0]!)
    const { stage1MaxXp, stage2MaxXp, cardsMaxXp, vocabMaxXp } = computeXpBreakdown(progress(), bank, {
      ...INITIAL_CURRICULUM,
      subjects: [],
    })
    return [stage1MaxXp, stage2MaxXp, cardsMaxXp, vocabMaxXp]
  }
  expect([highest(0), highest(50)]).toEqual([
    [1800, 3600, 190, 240],
    [2000, 4000, 190, 240],
  ])
})

it.each<[string, Partial<GamificationState>, Answered, number]>([
  ['a card and a word', { cards_read: { 'hist-ch1:0': true }, vocab_read: { 'hist-ch1:4': true } }, {}, 20],
  ['a card that is no longer there', { cards_read: { 'hist-ch1:99': true } }, {}, 0],
  ['a card of another subject', { cards_read: { 'math-ch1:0': true } }, {}, 0],
  ['more listens than count', { tts_listen_count: 31 }, {}, 150],
  ['four steps in both languages', {}, { 'q-ch1-01': { streak: 4 } }, 20],
  ['the second stage', {}, { 'q-ch1-01': { streak: 5 } }, 40],
  ['four steps in Greek', {}, { 'q-ch1-01': { streak: 9 } }, 80],
  ['a learned question', {}, { 'q-ch1-01': { mastered: true } }, 120],
  ['a question that nobody knows', {}, { gone: { mastered: true } }, 0],
  ['badges, each once', { badges: ['first_step', 'first_step', 'unknown'] }, {}, 20],
])('gives points for %s', (_, play, questions, points) => {
  expect(xp(progress(play, questions)).totalEarnedXp).toBe(points)
})

it.each([
  [0, 1, 4],
  [99, 1, 99],
  [100, 2, 4],
  [2499, 6, 100],
  [2500, 7, 100],
])('%i points are level %i', (points, level, pct) => {
  const info = getLevelInfo(points)
  expect([info.current.level, info.pct, info.next?.level]).toEqual([level, pct, level < 7 ? level + 1 : undefined])
})

it.each<[string, Partial<GamificationState>, Answered, earned: string[], notYet: string[]]>([
  ['the first right answer', {}, { 'q-ch1-01': { total_correct: 1 } }, ['first_step'], ['stage2_unlock']],
  ['ten in a row once', { best_combo: 10, badges: ['combo_5'] }, {}, ['combo_10'], ['combo_5']],
  ['a day without a goal', { today_correct: 15, daily_goal: 0 }, {}, ['daily_hero'], []],
  [
    'the third chapter',
    {},
    learned('hist-ch3'),
    ['stage2_unlock', 'first_mastery', 'ch2_3_master'],
    ['ch1_master', 'exam_ready'],
  ],
  ['everything', { tts_listen_count: 15 }, learned(''), ['audio_explorer', 'ch1_master', 'exam_ready'], ['combo_5']],
])('gives badges for %s', (_, play, questions, earned, notYet) => {
  const given = badges(progress(play, questions))
  expect(given).toEqual(expect.arrayContaining(earned))
  expect(given.filter((id) => notYet.includes(id))).toEqual([])
})

it('gives no badge for nothing', () => expect(badges(progress())).toEqual([]))
