import { expect, it } from 'vitest'
import { INITIAL_CURRICULUM } from '../content/curriculum'
import { INITIAL_QUESTIONS } from '../content/questions/bank'
import { fillDefaults } from '../progress/gamification'
import { normalizeQState } from '../progress/mastery'
import type { GamificationState, LearnerProgress, QuestionProgress } from '../progress/records'
import { newBadges } from './badges'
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
  const highest = [cardsMaxXp, vocabMaxXp, listenMaxXp, stage1MaxXp, stage2MaxXp, badgesMaxXp]
  expect(highest).toEqual([630, 240, 150, 1800, 3600, 720])
  expect(all).toMatchObject({ totalEarnedXp: 0, totalMaxXp: 7140, totalCards: 63, totalVocab: 24 })
})

it.each<[string, Partial<GamificationState>, Answered, number]>([
  ['a card and a word', { cards_read: { 'hist-ch1:0': true }, vocab_read: { 'hist-ch1:4': true } }, {}, 20],
  ['a card that is no longer there', { cards_read: { 'hist-ch1:11': true } }, {}, 0],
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

it.each<[string, Partial<GamificationState>, Answered, string[]]>([
  ['nothing', {}, {}, []],
  ['the first right answer', {}, { 'q-ch1-01': { total_correct: 1 } }, ['first_step']],
  ['ten in a row once', { best_combo: 10, badges: ['combo_5'] }, {}, ['combo_10']],
  ['a day without a goal', { today_correct: 15, daily_goal: 0 }, {}, ['daily_hero']],
  ['the third chapter', {}, learned('hist-ch3'), ['stage2_unlock', 'first_mastery', 'ch2_3_master']],
  [
    'everything',
    { tts_listen_count: 15 },
    learned(''),
    ['stage2_unlock', 'first_mastery', 'audio_explorer', 'ch1_master', 'ch2_3_master', 'exam_ready'],
  ],
])('gives badges for %s', (_, play, questions, expected) => {
  expect(badges(progress(play, questions))).toEqual(expected)
})
