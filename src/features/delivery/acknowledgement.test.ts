import { describe, expect, it } from 'vitest'
import type { ChatEvent } from '@/wire/events'
import { acknowledgedBy } from './acknowledgement'
import type { Parcel } from './outbox'

const parcel = (id: string, lane: string, prompt: string, more: Partial<Parcel> = {}) =>
  ({ id, lane, wasSent: true, payload: { action: 'send', prompt, conversation_id: lane }, ...more }) as Parcel

const outbox = [
  parcel('user_1', 'open', 'devam'),
  parcel('user_2', 'open', 'sonra', { wasSent: false }),
  parcel('user_3', 'other', 'devam'),
  parcel('add_1', 'busy', 'ekle', { payload: { action: 'append', prompt: 'ekle', conversation_id: 'busy' } as never }),
]

type Named = { type: ChatEvent['type'] } & Record<string, unknown>

describe('an event shows which prompts have arrived', () => {
  it.each<[string, Named, string[]]>([
    ['the one whose item it names', { type: 'ack', conversation_id: 'open', item_id: 'user_2' }, ['user_2']],
    ['none, when the item is another prompt', { type: 'step_update', conversation_id: 'open', item_id: 'x' }, []],
    ['what was sent to its conversation, when it names no item', { type: 'init', conversation_id: 'open' }, ['user_1']],
    [
      'also under the id that the server replaced',
      { type: 'init', conversation_id: 'new', old_conversation_id: 'other' },
      ['user_3'],
    ],
    ['not what another device has asked there', { type: 'ack', conversation_id: 'open', prompt: 'başka' }, []],
    ['the open conversation, when it names none', { type: 'ack' }, ['user_1']],
    ['not the open one, when it names another', { type: 'done', conversation_id: 'other' }, ['user_3']],
    ['not an addition, while the turn merely goes on', { type: 'step_update', conversation_id: 'busy' }, []],
    ['nor when its turn has the same words', { type: 'ack', conversation_id: 'busy', prompt: 'ekle' }, []],
    [
      'a snapshot speaks of the turns that it lists',
      { type: 'sync_state', tasks: { other: { item_id: 'user_3' } } },
      ['user_3'],
    ],
    ['and of no others', { type: 'sync_state', tasks: {} }, []],
    ['a heartbeat shows nothing', { type: 'heartbeat', conversation_id: 'open' }, []],
  ])('%s', (_, event, expected) => {
    const arrived = acknowledgedBy(event as ChatEvent, outbox, 'open', () => event.conversation_id === 'open')
    expect(arrived.map(({ id }) => id)).toEqual(expected)
  })
})
