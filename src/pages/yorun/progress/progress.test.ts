import { describe, expect, it } from 'vitest'
import { beginDay, dateText, fillDefaults } from '../rewards/gamification'
import { normalizeQState } from './mastery'
import { mergePlay, mergeProgress } from './merge'

it.each([
  ['on the next day', '2027-03-04', 4, 0],
  ['on the same day', '2027-03-05', 3, 7],
  ['after three days', '2027-03-02', 1, 0],
  ['when the clock went back', '2027-03-09', 3, 0],
  ['on the very first day', undefined, 1, 0],
])('counts the days of study %s', (_, last_study_date, streak, today) => {
  const record = fillDefaults({ daily_streak: 3, today_correct: 7, last_study_date })
  beginDay(record, dateText(new Date(2027, 2, 5, 23, 59)))
  expect(record).toMatchObject({ daily_streak: streak, today_correct: today, last_study_date: '2027-03-05' })
})

it('counts a day once that has begun earlier on another tablet', () => {
  const ahead = fillDefaults({ daily_streak: 4, last_study_date: '2027-03-06' })
  let own = fillDefaults({ daily_streak: 3, last_study_date: '2027-03-05' })
  for (let time = 0; time < 3; time++) {
    own = mergePlay(own, ahead)
    beginDay(own, '2027-03-05')
  }
  expect(own.daily_streak).toBe(4)
})

it('repairs what an older page or a stranger has stored', () => {
  const stored = { combo: 'x', badges: {}, cards_read: null, sound_fx: false, mood: 'good' } as object
  expect(fillDefaults(stored)).toMatchObject({ combo: 0, badges: [], cards_read: {}, sound_fx: false, mood: 'good' })
})

it('takes the later answer of each question, and the server’s when both are equally late', () => {
  const at = (last_answered_at: number, streak: number) => normalizeQState({ last_answered_at, streak })
  const own = { early: at(5, 1), late: at(9, 2), tie: at(7, 3), own: at(1, 4), ahead: at(3, 6) }
  const server = { early: at(6, 6), late: at(8, 4), tie: at(7, 8), theirs: { streak: 9 }, ahead: at(4, 3) }
  const { questions } = mergeProgress({ questions: own, gamification: fillDefaults({}) }, { questions: server })
  const streaks = Object.fromEntries(Object.entries(questions).map(([id, question]) => [id, question.streak]))
  expect(streaks).toEqual({ early: 6, late: 2, tie: 8, own: 4, theirs: 9, ahead: 5 })
})

describe('two records of play', () => {
  const at = (updatedAt: number, more: object) => fillDefaults({ last_location: { updatedAt } as never, ...more })

  it('become the later one, with all that was earned or seen on either side', () => {
    const own = at(2, { combo: 4, best_combo: 9, badges: ['combo_5'], cards_read: { 'a:0': true }, sound_fx: false })
    const other = at(1, { combo: 7, best_combo: 7, badges: ['first_step'], cards_read: { 'a:1': true } })
    const badges = expect.arrayContaining(['combo_5', 'first_step'])
    const both = { combo: 4, best_combo: 9, badges, cards_read: { 'a:0': true, 'a:1': true }, sound_fx: false }
    expect([mergePlay(own, other), mergePlay(other, own)]).toMatchObject([both, both])
  })

  it.each([
    ['of one day', ['2027-03-05', 4, 9], ['2027-03-05', 1, 3], [4, 9]],
    ['of which one goes on with the other’s row of days', ['2027-03-05', 1, 2], ['2027-03-04', 6, 15], [7, 2]],
    ['with a gap between them', ['2027-03-05', 1, 2], ['2027-03-02', 6, 15], [1, 2]],
    ['of which one was never used', ['2027-03-05', 3, 2], [undefined, 1, 0], [3, 2]],
  ])('%s', (_, one, two, expected) => {
    const [own, other] = [one, two].map(([last_study_date, daily_streak, today_correct]) =>
      at(1, { last_study_date, daily_streak, today_correct }),
    )
    for (const { daily_streak, today_correct } of [mergePlay(own!, other!), mergePlay(other!, own!)])
      expect([daily_streak, today_correct]).toEqual(expected)
  })
})

it('forgets what is older than a reset, whoever has heard of it first', () => {
  const question = (last_answered_at: number) => normalizeQState({ streak: 6, last_answered_at })
  const before = { questions: { a: question(5), b: question(9) }, gamification: fillDefaults({ badges: ['combo_5'] }) }
  const after = { questions: {}, gamification: fillDefaults({ reset_at: 7 }) }
  expect(mergeProgress(before, after)).toEqual(after)
  expect(mergeProgress(after, before)).toEqual({ ...after, questions: { b: question(9) } })
})
