import { expect, it } from 'vitest'
import type { Attachment } from '@/wire/attachments'
import type { ChatMessage } from '@/wire/conversations'
import { askedSince, collapseTranscript, keepMarks } from './collapseTranscript'

const asked = (text: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id: `u${text}`,
  sender: 'user',
  text,
  ...more,
})
const answered = (text: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id: `t${text}`,
  sender: 'tovin',
  text,
  ...more,
})
const task = '[Görev 2.1: Ödeme ekranı]\n📌 BAŞLANGIÇ ADIMI: Oku'

it.each<[string, ChatMessage[], Partial<ChatMessage>[]]>([
  ['a prompt stored twice stands once', [asked('a'), asked('a '), asked('b')], [{ text: 'a' }, { text: 'b' }]],
  ['but not where an answer lies between', [asked('a'), answered('x'), asked('a')], [{}, {}, { text: 'a' }]],
  [
    'the longer text of an answer in two pieces stays',
    [answered('uzun'), answered('kısa metin')],
    [{ text: 'kısa metin' }],
  ],
  [
    'a tool status is no answer',
    [answered('⚡ 3 araç çalıştırıldı', { thought: 'Hm' })],
    [{ text: '', thought: 'Hm' }],
  ],
  [
    'tools of both pieces stand once each',
    [
      answered('a', { toolCalls: [{ name: 'grep', args: 'x' }] }),
      answered('', { toolCalls: [{ name: 'grep', args: 'x' }, { name: 'ls' }] }),
    ],
    [{ toolCalls: [{ name: 'grep', args: 'x' }, { name: 'ls' }] }],
  ],
  [
    'a piece that still streams makes the answer stream',
    [answered('a', { duration: 9 }), answered('', { isStreaming: true, model: 'm2' })],
    [{ isStreaming: true, model: 'm2' }],
  ],
  [
    'only the last piece tells whether the turn can go on',
    [answered('a', { can_resume: true }), answered('ab')],
    [{ canResume: false }],
  ],
  [
    'answers of the same id stand apart',
    [answered('a', { id: 'step_1' }), asked('b'), answered('c', { id: 'step_1' })],
    [{ id: 'step_1' }, { text: 'b' }, { id: 'step_1_2' }],
  ],
  [
    'a prompt that only quotes a task is none',
    [asked(`<!-- TOVIN_REPLY_CONTEXT_START -->${task}<!-- TOVIN_REPLY_CONTEXT_END -->Güzel`)],
    [{ isDualLayerTaskCard: false }],
  ],
  [
    'a task prompt becomes a task card, and a placeholder gives way to the real title',
    [asked(task, { taskCardMeta: { taskTitle: 'Yapılandırılmış Görev', agentName: 'Can' } })],
    [
      {
        isDualLayerTaskCard: true,
        taskCardMeta: expect.objectContaining({ taskTitle: 'Ödeme ekranı', agentName: 'Can' }),
      },
    ],
  ],
])('%s', (_, stored, cards) => {
  const collapsed = collapseTranscript(stored)
  expect(collapsed).toHaveLength(cards.length)
  expect(collapsed).toMatchObject(cards)
})

it('leaves the marks of a prompt that was spoken or changed here when its transcript comes anew', () => {
  const withFilesOnly = (url: string, more?: Partial<ChatMessage>) =>
    asked('', { attachments: [{ url } as Attachment], ...more })
  const stored = [...['Planla', 'Bitir', 'Gönder'].map((text) => asked(text)), withFilesOnly('a'), withFilesOnly('b')]
  const changed = [asked('Bitir', { _isEdited: true }), withFilesOnly('a', { _isEdited: true })]
  keepMarks([asked('Planla', { _isVoicePrompt: true }), ...changed], stored)
  expect(stored.map(({ _isVoicePrompt, _isEdited }) => [_isVoicePrompt, _isEdited])).toEqual([
    [true, undefined],
    [undefined, true],
    [undefined, undefined],
    [undefined, true],
    [undefined, undefined],
  ])
})

const [before, then, after] = [1000, 2000, 3000].map((time) => new Date(time).toISOString())
const side = answered('yan', { isStreaming: true })

it.each<[string, ChatMessage[], string[]]>([
  ['is missing in an older transcript', [asked('b'), answered('x')], ['u1', 't1']],
  ['is no earlier one of the same words', [asked('a'), answered('x', { finished_at_iso: before })], ['u1', 't1']],
  ['stands above a sub-task that began later', [asked('a'), answered('', { isStreaming: true }), asked('b'), side], []],
  ['was answered meanwhile', [asked('a'), answered('x', { finished_at_iso: after }), asked('b'), side], []],
  ['has other words there', [asked('a ve b'), answered('x', { db_task_id: '7' }), asked('b'), side], []],
])('a prompt that began while the transcript was on its way %s', (_, stored, missing) => {
  const card = { id: 'u1', created_at: then }
  const shown = [asked('0'), answered('0'), asked('a', card), answered('x', { id: 't1', dbTaskId: '7' })]
  expect(askedSince(1500, shown, stored, (time) => Date.parse(time ?? '')).map(({ id }) => id)).toEqual(missing)
})
