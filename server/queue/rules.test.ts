import { expect, test } from 'vitest'
import type { Attachment } from '../../src/wire/attachments.ts'
import { type Circumstances, type Entry, isReady, longestEdit, mergeEntry, nextToStart } from './rules.ts'

const now = Date.parse('2026-03-01T10:00:00Z')
const entry = (facts: Partial<Entry> = {}): Entry => ({
  id: 'a',
  text: 'Eski',
  conversation_id: 'c',
  seq_id: 1,
  ...facts,
})
const file = (url: string) => ({ url }) as Attachment
const local = [file('blob:http://x/1')]
const uploaded = [file('/api/uploads/1.png')]
const early = '2026-03-01T09:00:00Z'
const late = '2026-03-01T09:30:00Z'

test.each<[string, Partial<Entry>, boolean]>([
  ['an ordinary entry', {}, true],
  ['one with an uploaded file', { attachments: uploaded }, true],
  ['one whose file is still on its way', { attachments: local }, false],
  ['one that is being spoken', { _isVoiceTranscribing: true }, false],
  ['one that is being edited', { is_editing: true, editing_since: now - 1000 }, false],
  ['one whose edit nobody ended', { is_editing: true, editing_since: now - longestEdit }, true],
])('%s', (_name, facts, ready) => {
  expect(isReady(entry(facts), now)).toBe(ready)
})

test.each<[string, Partial<Entry>, Partial<Entry>, Partial<Entry>]>([
  ['new words', {}, { text: 'Yeni', updated_at: late }, { text: 'Yeni' }],
  ['words from before the last edit', { updated_at: late }, { text: 'Yeni', updated_at: early }, { text: 'Eski' }],
  ['words of a device that missed the edit', { updated_at: late }, { text: 'Yeni' }, { text: 'Eski' }],
  ['files that are uploaded now', { attachments: local }, { attachments: uploaded }, { attachments: uploaded }],
  [
    'files uploaded after an edit',
    { attachments: local, updated_at: late },
    { attachments: uploaded },
    { attachments: uploaded },
  ],
  ['files from before the upload', { attachments: uploaded }, { attachments: local }, { attachments: uploaded }],
  ['a finished recording', { _isVoiceTranscribing: true }, { text: 'Yeni' }, { text: 'Yeni' }],
  ['a recording that is finished here', {}, { text: 'Ses işleniyor', _isVoiceTranscribing: true }, { text: 'Eski' }],
  ['an edit that another device saw begin', { is_editing: false }, { is_editing: true }, { is_editing: false }],
])('a list brings %s', (_name, kept, told, expected) => {
  expect(mergeEntry(entry(kept), { ...entry(), ...told })).toMatchObject(expected)
})

const waiting = [
  entry({ id: 'edited', is_editing: true, editing_since: now }),
  entry({ id: 'second' }),
  entry({ id: 'elsewhere', conversation_id: 'd' }),
]
test.each<[string, Partial<Circumstances>, string | undefined]>([
  ['the first that nobody edits', {}, 'second'],
  ['only in a conversation that is free', { busy: new Set(['c']) }, 'elsewhere'],
  ['nothing after a stop', { held: new Set(['c', 'd']) }, undefined],
  ['nothing beside another turn, one after the other', { busy: new Set(['x']), isSequential: true }, undefined],
  ['the first, one after the other, when nothing runs', { isSequential: true }, 'second'],
])('what starts next: %s', (_name, facts, id) => {
  const circumstances = { now, isSequential: false, busy: new Set<string>(), held: new Set<string>(), ...facts }
  expect(nextToStart(waiting, circumstances)?.id).toBe(id)
})
