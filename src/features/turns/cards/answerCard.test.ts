import { describe, expect, it } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEvent } from '@/wire/events'
import { answerCardOf } from './answerCard'

const prompt = (id: string, text: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  sender: 'user',
  text,
  ...more,
})
const finished = (id: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  sender: 'tovin',
  text: 'Tamam.',
  ...more,
})
const streaming = (id: string, more: Partial<ChatMessage> = {}) =>
  finished(id, { text: '', isStreaming: true, ...more })

/** The same words three times: answered, being answered, and waiting. */
const repeated = [
  prompt('user_1', 'devam'),
  finished('first'),
  prompt('user_2', 'devam'),
  streaming('second'),
  prompt('msg_queue_3', 'devam', { isQueued: true, queueId: 'msg_queue_3' }),
]
/** A prompt is being answered, and a sub-task of it writes beside it. */
const parallel = [
  prompt('user_1', 'raporu yaz'),
  streaming('own', { dbTaskId: '7' }),
  prompt('user_2', 'yan görev'),
  streaming('beside', { parallelConvId: 'side', dbTaskId: '8' }),
]
const answered = [prompt('user_1', 'devam'), finished('first')]
/** An answer that broke off was taken up again. */
const resumed = [prompt('user_1', 'devam'), finished('first', { dbTaskId: '7' }), streaming('second')]

type Named = Partial<ChatEvent>
const step = { type: 'step_update', conversation_id: 'open' } as const

describe('the answer card of an event', () => {
  it.each<[string, ChatMessage[], Named, string | undefined]>([
    [
      'the prompt by its id, though newer cards hold the same words',
      repeated,
      { item_id: 'user_2', prompt: 'devam' },
      'second',
    ],
    ['an old prompt by its id', repeated, { type: 'done', item_id: 'user_1', prompt: 'devam' }, 'first'],
    ['the newest prompt by its text: it waits, so the one that streams', repeated, { prompt: 'Devam ' }, 'second'],
    [
      'a waiting prompt whose turn has begun unheard: none that stands before it',
      repeated,
      { item_id: 'msg_queue_3' },
      undefined,
    ],
    ['an id without a card: the text decides', answered, { type: 'done', item_id: 'user_9', prompt: 'devam' }, 'first'],
    ['a live step never reopens a finished answer', answered, { item_id: 'user_1', prompt: 'devam' }, undefined],
    ['a step of an appended prompt does', answered, { item_id: 'user_1', is_append: true }, 'first'],
    ['an acknowledgement does', answered, { type: 'ack', prompt: 'devam' }, 'first'],
    ['the task before the prompt', parallel, { task_db_id: '8', item_id: 'user_1' }, 'beside'],
    [
      'the task that a loaded transcript names, before an older prompt of the same words',
      [...answered, prompt('9', 'devam\n\n[Eklenen İstem]: hızlı'), streaming('step_3', { db_task_id: '9' })],
      { type: 'cancelled', task_db_id: '9', prompt: 'devam' },
      'step_3',
    ],
    ['an answer that was taken up again as the same task: its new part', resumed, { task_db_id: '7' }, 'second'],
    ['or for the same prompt', resumed, { type: 'done', item_id: 'user_1' }, 'second'],
    ['the sub-conversation', parallel, { conversation_id: 'side', prompt: 'raporu yaz' }, 'beside'],
    ['nothing named: the own answer, not the newer one of the sub-task', parallel, {}, 'own'],
    ['an unnamed event of another conversation', parallel, { conversation_id: 'else' }, undefined],
  ])('%s', (_, messages, event, expected) => {
    const view = { activeConversationId: 'open', messages, runningConversations: {} }
    expect(answerCardOf({ ...step, ...event } as ChatEvent, view)?.id).toBe(expected)
  })
})
