import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createQuestions } from './questions'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('asks one question at a time, and a second tap on the first answers nothing else', async () => {
  const { question, ask, answer } = createQuestions()
  const answers: unknown[] = []
  void ask({ title: 'Sil?', confirm: 'Sil' }).then((isYes) => answers.push(['Sil', isYes]))
  void ask({ title: 'Yayınla?', confirm: 'Yayınla' }).then((isYes) => answers.push(['Yayınla', isYes]))
  await vi.advanceTimersByTimeAsync(0)
  expect(question.value?.title).toBe('Sil?')
  answer(true)
  answer(true)
  await vi.advanceTimersByTimeAsync(100)
  answer(true)
  expect([question.value, answers]).toEqual([null, [['Sil', true]]])
  await vi.advanceTimersByTimeAsync(300)
  expect(question.value?.title).toBe('Yayınla?')
  answer(false)
  await vi.advanceTimersByTimeAsync(0)
  expect(answers).toEqual([
    ['Sil', true],
    ['Yayınla', false],
  ])
})
