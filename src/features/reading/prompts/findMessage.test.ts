// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { answer, prompt } from '../../../../tests/support/openChat'
import { findMessage, type MessageReference, prefixOf } from './findMessage'

const long = 'Ödeme akışının bütün adımlarını sırayla anlat, sonra eksik kalanları da listele.'
const persona = 'Kıdemli bir geliştirici gibi düşün, önce planla ve sonra dikkatle uygula.'
const directive = `<!-- TOVIN_AUTONOMOUS_PERSONA_START -->${persona}<!-- TOVIN_AUTONOMOUS_PERSONA_END -->\n`
const cards = [
  prompt('p1', 'devam et'),
  answer('s1', 'Tamam, devam ediyorum.'),
  prompt('p2', `[Bu istem önceki yanıta istinaden yazılmıştır.]\n<!-- not -->${long}`),
  answer('s2', 'İşte adımlar.'),
  prompt('p3', 'devam et'),
  prompt('p4', `${directive}devam`),
  prompt('q1', 'devam et', { isQueued: true }),
]

it.each<[string, MessageReference, string | null]>([
  ['by its id, also while it waits', { id: 'q1' }, 'q1'],
  ['never one of the other sender', { id: 's1', sender: 'user' }, null],
  ['by its words when the id is gone: the latest of equal ones', { id: 'user_1', textPrefix: 'devam et' }, 'p3'],
  ['behind what the server has put before it', { textPrefix: long.slice(0, 80), sender: 'user' }, 'p2'],
  ['by its own words, not by a directive that stands before each', { textPrefix: `${directive}${long}` }, 'p2'],
  ['when its end has been changed', { textPrefix: 'İşte adımlar. Hepsi burada.' }, 's2'],
  ['by its place when nothing else helps', { id: 'x', textPrefix: 'bambaşka', sender: 'tovin', index: 3 }, 's2'],
  ['not at the place of a waiting prompt', { index: 6 }, null],
  ['nothing by nothing', { textPrefix: '  ' }, null],
])('finds a message again %s', (_how, reference, id) => {
  expect(findMessage(cards, reference)?.id ?? null).toBe(id)
})

it.each([
  (words: string) => `[KRİTİK SİSTEM DİREKTİFİ: Canlı veritabanına yazma, önce her zaman yedeğini al.]\n\n${words}`,
  (words: string) => `[Doküman: teklif.pdf (/belgeler/2026/musteriler/teklif-son-hali.pdf)]\n\n${words}`,
])('tells prompts apart before which the same stands', (stored) => {
  const asked = [prompt('p1', stored(long)), prompt('p2', stored('Bambaşka bir şey sor.'))]
  expect(findMessage(asked, { id: 'user_1', textPrefix: prefixOf(stored(long)), sender: 'user' })?.id).toBe('p1')
})
