import { expect, it } from 'vitest'
import type { Reply } from '../server'
import { createReading } from './reading'

/** A reading whose answers come when the test says so. */
function heldReading() {
  const answers: ((body: string | null) => void)[] = []
  const reading = createReading(
    (_words: string) =>
      new Promise<Reply<string>>((resolve) =>
        answers.push((body) => resolve({ ok: body !== null, status: body === null ? 500 : 200, body, detail: '' })),
      ),
  )
  return { ...reading, answers }
}

it('lets only the newest answer count, in whichever order they come', async () => {
  const { answer, isReading, read, answers } = heldReading()
  const [first, second] = [read('a'), read('ab')]
  answers[1]!('ab bulundu')
  expect(await second).toMatchObject({ body: 'ab bulundu' })
  answers[0]!('a bulundu')
  expect(await first).toBeNull()
  expect([answer.value, isReading.value]).toEqual(['ab bulundu', false])
})

it('goes on reading while the newest answer is awaited', async () => {
  const { isReading, read, answers } = heldReading()
  const first = read('a')
  void read('ab')
  answers[0]!('a bulundu')
  await first
  expect(isReading.value).toBe(true)
})

it('leaves what stands when an answer is refused, or older than a change', async () => {
  const { answer, isReading, hasFailed, read, apply, answers } = heldReading()
  apply('liste')
  const refused = read('a')
  answers[0]!(null)
  await refused
  expect([answer.value, hasFailed.value]).toEqual(['liste', true])

  const old = read('a')
  apply('kaydedilen liste')
  answers[1]!('eski liste')
  await old
  expect([answer.value, isReading.value, hasFailed.value]).toEqual(['kaydedilen liste', false, false])
})
