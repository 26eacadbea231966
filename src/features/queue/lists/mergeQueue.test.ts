import { expect, it } from 'vitest'
import { transcribingText } from '@/text/prompts/spokenPrompts'
import type { ChatMessage } from '@/wire/conversations'
import { type KeptItem, mergeQueue, type QueueSources } from './mergeQueue'

const at = (minute: number) => new Date(Date.UTC(2026, 0, 1, 9, minute)).toISOString()
const sec = (minute: number) => Date.parse(at(minute)) / 1000
const item = (id: string, minute: number, more: Partial<KeptItem> = {}): KeptItem => ({
  id,
  text: id,
  created_at: at(minute),
  _version: 1,
  ...more,
})
const asked = (id: string, minute: number, text = id): ChatMessage => ({
  id,
  sender: 'user',
  text,
  created_at: at(minute),
})
const again = { text: 'devam et' }
const confirmed = { _version: 1, _confirmed: 1 }

it.each<[string, Partial<QueueSources>, string[]]>([
  ['keeps the server’s order', { server: [item('a', 2, { seq_id: 1 }), item('b', 1, { seq_id: 2 })] }, ['a', 'b']],
  ['skips empty entries', { server: [null, item('a', 1)] }, ['a']],
  [
    'keeps a prompt that the server has not heard of, in its place',
    { server: [item('a', 1), item('c', 3)], local: [item('b', 2)] },
    ['a', 'b', 'c'],
  ],
  [
    'forgets what ran or went on another device',
    { server: [item('a', 1)], local: [item('a', 1, confirmed), item('b', 2, confirmed)] },
    ['a'],
  ],
  [
    'keeps a prompt that was confirmed after the list was made',
    { listedAt: 100, local: [item('a', 1, { ...confirmed, _confirmedAt: 101 }), item('b', 2, confirmed)] },
    ['a'],
  ],
  [
    'keeps prompts of the same words apart',
    { server: [item('a', 1, again), item('b', 2, again)], local: [item('c', 3, again)] },
    ['a', 'b', 'c'],
  ],
  [
    'takes out the running entry, and no other of its words',
    { server: [item('a', 1, again), item('b', 2, again)], running: { queue_item_id: 'b', prompt: 'devam et' } },
    ['a'],
  ],
  [
    'leaves the queue alone while a prompt runs that never was in it',
    { server: [item('a', 1, again)], running: { item_id: 'user_1', prompt: 'devam et', started_at: sec(5) } },
    ['a'],
  ],
  [
    'knows a nameless turn by its words, once',
    { server: [item('a', 1, again), item('b', 2, again)], running: { prompt: 'Devam  et', started_at: sec(3) } },
    ['b'],
  ],
  [
    'but not by words that were written after it began',
    { server: [item('a', 4, again)], running: { prompt: 'devam et', started_at: sec(3) } },
    ['a'],
  ],
  [
    'drops an offline prompt that has run after all',
    { local: [item('a', 1), item('b', 2)], transcript: [asked('a', 3)] },
    ['b'],
  ],
  [
    'keeps it when another prompt with its words has run',
    { local: [item('a', 1, again)], transcript: [asked('task_1_user', 3, 'devam et')] },
    ['a'],
  ],
  [
    'does not take a nameless turn for a prompt that never left this device',
    { local: [item('a', 1, again), item('b', 2, again)], running: { prompt: 'devam et', started_at: sec(3) } },
    ['a', 'b'],
  ],
  [
    'never drops what the server lists, whatever was asked before',
    { server: [item('a', 1, again)], transcript: [asked('task_1_user', 3, 'devam et')] },
    ['a'],
  ],
  ['does not bring back what was just removed', { server: [item('a', 1)], removed: new Set(['a']) }, []],
  ['counts the copy on screen before the stored one', { local: [item('a', 1), item('a', 1, confirmed)] }, ['a']],
])('%s', (_what, sources, ids) =>
  expect(mergeQueue({ server: [], local: [], ...sources }).map(({ id }) => id)).toEqual(ids),
)

it.each([
  { listed: { text: 'eski' }, wins: 'yeni' },
  { listed: { text: 'eski', updated_at: new Date(90).toISOString() }, wins: 'yeni' },
  { listed: { text: 'daha yeni', updated_at: new Date(110).toISOString() }, wins: 'daha yeni' },
])('takes no older words from a list that was made before the edit arrived: $wins', ({ listed, wins }) => {
  const edited = item('a', 1, { text: 'yeni', ...confirmed, _confirmedAt: 100 })
  const [entry] = mergeQueue({ listedAt: 95, server: [item('a', 1, listed)], local: [edited] })
  expect(entry).toMatchObject({ text: wins, ...confirmed })
})

it('lets the words of a recording win over the text that kept their place, whichever is newer', () => {
  const place = item('a', 1, { text: transcribingText, _isVoiceTranscribing: true, ...confirmed, _confirmedAt: 100 })
  const spoken = { ...place, text: 'Gündem hazırla', _isVoiceTranscribing: undefined }
  for (const [listed, local] of [
    [spoken, place],
    [place, spoken],
  ] as const)
    for (const listedAt of [95, 105]) {
      const [entry] = mergeQueue({ listedAt, server: [listed], local: [local] })
      expect(entry).toMatchObject({ text: 'Gündem hazırla', _isVoiceTranscribing: undefined })
    }
})

it('lets an edit win until the server has it', () => {
  const edit = { text: 'yeni', attachments: [], updated_at: at(9), _version: 2 }
  const server = [item('a', 1, { text: 'eski', position: 0 }), item('b', 2, { position: 1 })]
  expect(mergeQueue({ server, local: [item('a', 1, edit)] })[0]).toMatchObject({ ...edit, _confirmed: 0 })
  expect(mergeQueue({ server, local: [item('a', 1, { ...edit, _confirmed: 2 })] })[0]).toMatchObject({
    text: 'eski',
    _confirmed: 2,
  })
})

it('lets uploaded files win until the server has them', () => {
  const file = (url: string) => [{ id: 'f', name: 'a.pdf', filename: 'a.pdf', path: '', size: 1, type: '', url }]
  const [local, uploaded] = [file('blob:1'), file('/api/uploads/a.pdf')]
  const server = [item('a', 1, { attachments: local })]
  const copy = item('a', 1, { attachments: uploaded, _version: 2, _confirmed: 1 })
  expect(mergeQueue({ server, local: [copy] })[0]).toMatchObject({ attachments: uploaded, _confirmed: 1 })
})

it('compares times on one clock', () => {
  const running = { prompt: 'devam et', started_at: sec(9) }
  const serverIsAhead = (epochSeconds: number) => (epochSeconds - 600) * 1000
  expect(mergeQueue({ server: [item('a', 4, again)], local: [], running, deviceTime: serverIsAhead })).toHaveLength(1)
})
