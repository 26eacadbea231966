import { expect, it } from 'vitest'
import { sanitizeUserPromptText } from '@/text/prompts/envelope'
import type { ChatMessage } from '@/wire/conversations'
import { joinCards, withoutAdditions } from './joining'

const prompt = (id: string, text: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  sender: 'user',
  text,
  ...more,
})
const answer = (id: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  sender: 'tovin',
  text: '',
  isStreaming: true,
  ...more,
})

it('adds the words once, and lets the answer go on where it is', () => {
  const tools = [{ state: 'running' }, { state: 'ACTIVE' }, { state: 'CANCELLED' }]
  const cards = [
    prompt('u0', 'testleri de  yaz'),
    answer('t0', { text: 'Yazdım', isStreaming: false }),
    prompt('u1', 'Planla'),
    answer('t1', { text: 'Başladım', thought: 'Önce plan', toolCalls: tools }),
    answer('t2'),
    prompt('u3', 'Yan görev'),
    answer('t3', { parallelConvId: 'side' }),
    prompt('q1', 'Bekle', { isQueued: true }),
    prompt('q2', 'Testleri de yaz', { isQueued: true }),
  ]
  const joined = joinCards(cards, { text: 'Testleri de yaz', reply: { id: 't1' } }, 'open')
  joinCards(cards, { text: 'Testleri de yaz', reply: null }, 'open')
  expect(joined).toMatchObject({ id: 'u1', text: 'Planla\n\n[Eklenen İstem]: Testleri de yaz', reply_to: { id: 't1' } })
  expect(cards.map(({ id }) => id)).toEqual(['u0', 't0', 'u1', 't1', 'u3', 't3', 'q1'])
  expect(cards[3]).toMatchObject({ text: 'Başladım', isStreaming: true, thoughtsByStep: { 0: 'Önce plan' } })
  expect(tools.map(({ state }) => state)).toEqual(['DONE', 'DONE', 'CANCELLED'])
})

it('shows what was just added, also when the prompt or an earlier addition has the same words', () => {
  const cards = [prompt('u1', 'devam et'), answer('t1'), prompt('q1', 'devam et', { isQueued: true })]
  const addition = { text: 'devam et', reply: null }
  joinCards(cards, { ...addition, isNew: true }, 'open')
  joinCards(cards, { ...addition, isNew: true }, 'open')
  expect(cards.map(({ text }) => text.match(/devam et/g)?.length)).toEqual([3, undefined, 1])
})

it('adds the words where they are seen, in front of what the server keeps behind a prompt', () => {
  const quoted = '<!-- TOVIN_REPLY_CONTEXT_START -->Eski <!-- TOVIN_ATTACHMENTS: [] --><!-- TOVIN_REPLY_CONTEXT_END -->'
  const cards = [prompt('u1', `${quoted}Planla\n\n<!-- TOVIN_ATTACHMENTS: [] -->`), answer('t1')]
  for (const text of ['Kısa', '<USER_REQUEST>Kısa</USER_REQUEST>', 'Öz'])
    joinCards(cards, { text, reply: null }, 'open')
  expect(sanitizeUserPromptText(cards[0]!.text)).toBe('Planla\n\n[Eklenen İstem]: Kısa\n\n[Eklenen İstem]: Öz')
  expect(withoutAdditions(cards[0]!.text, 'Planla')).toBe('Planla')
})

it('leaves words that waited the contact that they are about, and takes them from their place', () => {
  const waiting = '[CRM Kişi · Sıfır Bağlam: Ada]\n\nYaz'
  const cards = [prompt('u1', 'Planla'), answer('t1'), prompt('q1', waiting, { isQueued: true })]
  joinCards(cards, { text: `<USER_REQUEST>${waiting}</USER_REQUEST>`, reply: null }, 'open')
  expect(cards.map(({ text }) => text)).toEqual([`Planla\n\n[Eklenen İstem]: ${waiting}`, ''])
})

it('makes the cards that are missing', () => {
  const cards: ChatMessage[] = []
  joinCards(cards, { text: 'Ekle', reply: null }, 'open')
  expect(cards).toMatchObject([
    { sender: 'user', text: 'Ekle' },
    { sender: 'tovin', isStreaming: true, _isAppending: true },
  ])
  expect(cards[0]!.id).not.toBe(cards[1]!.id)
})
