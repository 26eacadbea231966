import { expect, it } from 'vitest'
import type { Attachment } from '@/wire/attachments'
import type { ChatMessage } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import { releaseStarted, showQueue } from './queuedCards'

const now = Date.parse('2026-01-01T12:00:00Z')
const secondsAgo = (seconds: number) => new Date(now - seconds * 1000).toISOString()

const prompt = (id: string, text: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  sender: 'user',
  text,
  isQueued: false,
  created_at: secondsAgo(60),
  ...more,
})
const waiting = (id: string, text: string, more: Partial<ChatMessage> = {}) =>
  prompt(id, text, { isQueued: true, queueId: id, ...more })
const item = (id: string, text: string, more: Partial<QueueItem> = {}): QueueItem => ({ id, text, ...more })

const shown = (cards: readonly ChatMessage[]) =>
  cards.map(({ id, text, isQueued }) => `${isQueued ? '…' : ''}${id}:${text}`)

it.each<[string, ChatMessage[], QueueItem[], string[]]>([
  ['an entry without a card gets one', [prompt('1', 'a')], [item('q1', 'b')], ['1:a', '…q1:b']],
  [
    'equal words with ids of their own keep their cards',
    [waiting('q1', 'devam'), waiting('q2', 'devam')],
    [item('q1', 'devam'), item('q2', 'devam')],
    ['…q1:devam', '…q2:devam'],
  ],
  [
    'a second card of the same words without an entry goes',
    [waiting('q1', 'devam'), waiting('x', 'Devam ')],
    [item('q1', 'devam')],
    ['…q1:devam'],
  ],
  [
    'the cards stand as they will run',
    [waiting('q2', 'b'), prompt('1', 'a'), waiting('q1', 'c')],
    [item('q1', 'c'), item('q2', 'b')],
    ['…q1:c', '1:a', '…q2:b'],
  ],
  ['a card without an entry becomes the one of its words', [waiting('x', 'b')], [item('q1', 'B')], ['…q1:B']],
  [
    'words that were edited here are edited anew on another device',
    [waiting('q1', 'eski', { _isEdited: true })],
    [item('q1', 'yeni', { is_edited: true })],
    ['…q1:yeni'],
  ],
])('the queue on screen: %s', (_, cards, queue, expected) =>
  expect(shown(showQueue(cards, queue, (attachment) => attachment))).toEqual(expected),
)

it('shows the files of another device’s prompt as the server has them, and its own while they are on their way', () => {
  const file = (url: string) => ({ id: url, url }) as Attachment
  const [own, arrived] = [file('blob:1'), file('/api/uploads/1')]
  for (const [onCard, listed, expected] of [
    [own, [arrived], [arrived]],
    [own, [], []],
    [own, [file('blob:2')], [own]],
    [arrived, [], []],
  ] as const) {
    const cards = [waiting('q1', 'a', { attachments: [onCard] })]
    const queue = [item('q1', 'a', { attachments: [...listed] })]
    expect(showQueue(cards, queue, (attachment) => attachment)[0]!.attachments).toEqual(expected)
  }
})

it.each<[string, ChatMessage[], string, string[]]>([
  ['what is listed waits on, though the same words run', [prompt('1', 'a'), waiting('q1', 'a')], 'a', ['1:a', '…q1:a']],
  ['the running prompt is an ordinary one', [waiting('x', 'a', { created_at: secondsAgo(1) })], 'A', ['x:a']],
  ['unless it has its card already', [prompt('1', 'a'), waiting('x', 'a')], 'a', ['1:a']],
  ['the server may not have stored it yet', [waiting('x', 'b', { created_at: secondsAgo(44) })], '', ['…x:b']],
  ['it should have by now', [waiting('x', 'b', { created_at: secondsAgo(46) })], '', ['x:b']],
  ['a card without a time is old', [waiting('x', 'b', { created_at: undefined })], '', ['x:b']],
  ['of two such cards one stays', [waiting('x', 'b'), waiting('y', 'b')], '', ['x:b']],
])('cards without an entry: %s', (_, cards, runningPrompt, expected) => {
  const isQueued = (card: ChatMessage) => Boolean(card.isQueued)
  expect(shown(releaseStarted(cards, { queue: [item('q1', 'a')], runningPrompt, isQueued, now }))).toEqual(expected)
})
