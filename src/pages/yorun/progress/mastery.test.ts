import { expect, it } from 'vitest'
import { afterAct, normalizeQState } from './mastery'
import type { QuestionProgress } from './records'

const answer = (before: QuestionProgress, is_correct: boolean, at: number, stage?: 1 | 2) =>
  afterAct(before, { question_id: 'q', is_correct, at, stage })
const decide = (before: QuestionProgress, learned: boolean) => afterAct(before, { question_id: 'q', learned, at: 99 })

/** stage · bilingual · greek · total, a crown when learned */
const short = (raw: Parameters<typeof normalizeQState>[0]) => {
  const q = normalizeQState(raw)
  return `${q.stage}·${q.bilingual_streak}·${q.greek_streak}·${q.streak}${q.mastered ? ' 👑' : ''}`
}

it.each([
  [undefined, '1·0·0·0'],
  [{ streak: 7 }, '2·5·2·7'],
  [{ streak: 4 }, '1·4·0·4'],
  [{ mastered: true, streak: 3 }, '2·5·5·10 👑'],
  [{ stage: 1, bilingual_streak: 9 }, '2·5·0·5'],
  [{ stage: 2, greek_streak: 5, mastered: false }, '2·5·5·10'],
  [{ stage: 2, greek_streak: -3 }, '2·5·0·5'],
  [{ stage: '2', streak: '8' }, '2·5·3·8'],
  [{ bilingual_streak: 'x', streak: 'x' }, '1·0·0·0'],
])('reads the stored record %j', (raw, expected) => expect(short(raw)).toBe(expected))

it.each([
  ['+++++', '2·5·0·5'],
  ['++++-+++++', '2·5·0·5'],
  ['++++-++++', '1·4·0·4'],
  ['+++++++++', '2·5·4·9'],
  ['+++++++++-', '2·5·0·5'],
  ['++++++++++', '2·5·5·10 👑'],
  ['+++++++++++', '2·5·5·10 👑'],
  ['++++++++++-', '2·5·0·5'],
])('after the answers %s', (answers, expected) => {
  const state = [...answers].reduce(
    (before, sign, place) => answer(before, sign === '+', place + 1),
    normalizeQState(null),
  )
  expect(short(state)).toBe(expected)
  expect([state.total_correct + state.total_wrong, state.last_answered_at]).toEqual([answers.length, answers.length])
})

it('lets the child practise a learned question for two more rounds', () => {
  const learned = normalizeQState({ mastered: true, last_answered_at: 9 })
  const again = decide(learned, false)
  expect([short(again), again.last_answered_at]).toEqual(['2·5·3·8', 9])
  expect(short(answer(answer(again, true, 1), true, 2))).toBe('2·5·5·10 👑')
  expect(short(decide(again, true))).toBe('2·5·5·10 👑')
})

it.each([
  ['in both languages is none in Greek alone', { streak: 7 }, 1, true, '2·5·2·7'],
  ['in both languages takes nothing from a learned question', { mastered: true }, 1, true, '2·5·5·10 👑'],
  ['in Greek alone shows that the first stage was done', { streak: 3 }, 2, true, '2·5·1·6'],
  ['that is wrong never leads back to the first stage', { streak: 8 }, 1, false, '2·5·0·5'],
] as const)('an answer %s', (_, before, stage, isCorrect, expected) =>
  expect(short(answer(normalizeQState(before), isCorrect, 1, stage))).toBe(expected),
)
