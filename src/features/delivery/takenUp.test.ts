import { expect, it } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import { isTakenUp } from './takenUp'

const at = (second: number) => new Date(second * 1000).toISOString()
const prompt = (text: string, created: number): ChatMessage => ({
  id: `p${created}`,
  sender: 'user',
  text,
  created_at: at(created),
})
const answer = (finished?: number): ChatMessage => ({
  id: `a${finished}`,
  sender: 'tovin',
  text: '',
  ...(finished ? { finished_at_iso: at(finished) } : { isStreaming: true }),
})

/** The addition "devam" was handed over at second 100. */
it.each<[string, ChatMessage[], boolean]>([
  ['in the running turn', [prompt('Planla\n\n[Eklenen İstem]: devam', 90), answer()], true],
  [
    'in a turn that has ended since',
    [prompt('Planla\n\n[Eklenen İstem]: devam', 90), answer(110), prompt('x', 111)],
    true,
  ],
  [
    'the same words in an older turn',
    [prompt('Planla\n\n[Eklenen İstem]: devam', 50), answer(60), prompt('x', 90)],
    false,
  ],
  ['other words', [prompt('Planla\n\n[Eklenen İstem]: devam et', 90), answer()], false],
  ['as a prompt of its own, because no turn ran any more', [prompt('Devam', 102), answer(103)], true],
  ['the running prompt itself has the same words', [prompt('devam', 90), answer()], false],
])('an addition that is there: %s', (_, messages, expected) => {
  expect(isTakenUp(messages, 'devam', 100_000, (iso) => Date.parse(iso ?? ''))).toBe(expected)
})
