import { describe, expect, it } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import { answerCardOf } from './answerCard'

const answer = (id: string, more: Partial<ChatMessage> = {}): ChatMessage => ({
  id,
  sender: 'tovin',
  text: '',
  ...more,
})
const transcript = [
  answer('step_1'),
  answer('tovin_1', { queueId: 'user_1', isStreaming: true }),
  answer('tovin_2', { queueId: 'user_2', isStreaming: true }),
]

describe('the answer card of a turn', () => {
  it.each([
    ['named by its prompt', { item_id: 'user_1' }, 'tovin_1'],
    ['named by its queue entry', { queue_item_id: 'user_1', item_id: 'x' }, 'tovin_1'],
    ['not named', {}, 'tovin_2'],
    ['named by a prompt without a card', { item_id: 'user_9' }, 'tovin_2'],
  ])('%s', (_, turn, expected) => expect(answerCardOf(transcript, turn)?.id).toBe(expected))

  it('is none when nothing streams', () => expect(answerCardOf([answer('step_1')], {})).toBeUndefined())
})
