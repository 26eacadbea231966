import { expect, it } from 'vitest'
import { beginDay, dateText, fillDefaults } from './gamification'
import { normalizeQState } from './mastery'
import { mergeGamification, mergeQuestions } from './merge'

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

it('repairs what an older page or a stranger has stored', () => {
  const stored = { combo: 'x', badges: {}, cards_read: null, sound_fx: false, mood: 'good' } as object
  expect(fillDefaults(stored)).toMatchObject({ combo: 0, badges: [], cards_read: {}, sound_fx: false, mood: 'good' })
})

it('takes the later answer of each question, and the server’s when both are equally late', () => {
  const at = (last_answered_at: number, streak: number) => normalizeQState({ last_answered_at, streak })
  const own = { early: at(5, 1), late: at(9, 2), tie: at(7, 3), own: at(1, 4) }
  const server = { early: at(6, 6), late: at(8, 7), tie: at(7, 8), theirs: { streak: 9 } }
  const merged = mergeQuestions(own, server)
  const streaks = Object.fromEntries(Object.entries(merged).map(([id, question]) => [id, question.streak]))
  expect(streaks).toEqual({ early: 6, late: 2, tie: 8, own: 4, theirs: 9 })
})

it('takes the richer record of play without losing a badge or a read card', () => {
  const own = fillDefaults({ xp: 50, combo: 4, badges: ['combo_5'], cards_read: { 'a:0': true } })
  expect(mergeGamification(own, { xp: 50, combo: 9, badges: [] })).toBe(own)
  expect(
    mergeGamification(own, { xp: 60, combo: 9, badges: ['first_step'], cards_read: { 'a:1': true } }),
  ).toMatchObject({
    xp: 60,
    combo: 9,
    badges: ['combo_5', 'first_step'],
    cards_read: { 'a:0': true, 'a:1': true },
    daily_goal: 15,
  })
})
