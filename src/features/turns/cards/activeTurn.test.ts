// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import { answer, openChat, prompt, streaming } from '../../../../tests/support/openChat'

beforeEach(() => localStorage.clear())

const thirty = 'faturayı kes ve müşteriye yolla'
const spoken = (id: string) => prompt(id, 'Ses işleniyor...', { _isVoiceTranscribing: true })

it.each<[string, ChatMessage[], [string?, string?], string[], number]>([
  [
    'finds the prompt by its id before a newer one of the same words',
    [prompt('user_1', 'devam'), streaming('tovin_1'), prompt('user_2', 'devam')],
    ['devam', 'user_1'],
    ['user: devam', '~tovin: ', 'user: devam'],
    1,
  ],
  [
    'takes the fuller words for a long prompt',
    [prompt('user_1', thirty), streaming('tovin_1')],
    [`${thirty} hemen`],
    [`user: ${thirty} hemen`, '~tovin: '],
    1,
  ],
  [
    'lets a short one stand for itself',
    [prompt('user_1', 'fatura kes'), streaming('tovin_1', 'Kesiyorum')],
    ['fatura kes hemen'],
    ['user: fatura kes', '~tovin: Kesiyorum', 'user: fatura kes hemen', '~tovin: '],
    3,
  ],
  [
    'draws a new pair for words that were answered before',
    [prompt('user_1', 'devam'), answer('tovin_1', 'Bitti.')],
    ['devam'],
    ['user: devam', 'tovin: Bitti.', 'user: devam', '~tovin: '],
    3,
  ],
  [
    'fills the newest spoken prompt',
    [spoken('vreq_1'), spoken('vreq_2')],
    ['kes', 'msg_queue_1'],
    ['user: Ses işleniyor...', 'user: kes', '~tovin: '],
    2,
  ],
  ['needs no prompt', [], [], ['~tovin: '], 0],
  [
    'drops the empty card that was drawn for the same turn',
    [streaming('tovin_0', 'Sürüyor'), prompt('user_1', 'yaz'), streaming('tovin_1')],
    ['yaz', 'user_1'],
    ['~tovin: Sürüyor', 'user: yaz'],
    0,
  ],
  [
    'but not one that runs beside it',
    [streaming('tovin_0', 'Sürüyor'), prompt('user_1', 'yaz'), streaming('tovin_1', '', { isParallel: true })],
    ['yaz', 'user_1'],
    ['~tovin: Sürüyor', 'user: yaz', '~tovin: '],
    2,
  ],
])('a running turn %s', async (_, cards, [text, id], expected, index) => {
  const page = await openChat([])
  page.conversations.arrangeCards(cards.map((card) => ({ ...card })))
  const found = page.turns.ensureActiveTurnInMessages(text, id)
  expect(page.shown()).toEqual(expected)
  expect(found).toBe(page.conversations.messages.value[index])
  expect(page.turns.isGenerating.value).toBe(true)
})

it('has no cards in another conversation', async () => {
  const page = await openChat([])
  expect(page.turns.ensureActiveTurnInMessages('yaz', null, 'else')).toBeNull()
  expect([page.shown(), page.turns.isGenerating.value]).toEqual([[], false])
})
