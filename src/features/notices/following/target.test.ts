import { expect, it } from 'vitest'
import { encodeNotificationPayload } from './encodeTarget'
import { decodeNotificationPayload, type NotificationPayload } from './target'

const encode = (value: unknown) => {
  const bytes = new TextEncoder().encode(JSON.stringify(value))
  return `TOVIN_NOTIF::${btoa(String.fromCharCode(...bytes))}`
}
const uuid = '0B9C1D2E-0000-4000-8000-123456789abc'

it.each<[string, unknown, object | null]>([
  ['nothing', '', null],
  [
    'an encoded record',
    encode({ conversationId: 'c1', promptPrefix: ' Şunu çöz ' }),
    { conversationId: 'c1', promptPrefix: 'Şunu çöz' },
  ],
  ['one without its padding', encode({ conversationId: 'c12' }).replace(/=+$/, ''), { conversationId: 'c12' }],
  ['parts', 'pendro::::::c1:::m1', { projectId: 'pendro', subprojectId: null, conversationId: 'c1', messageId: 'm1' }],
  ['JSON of the server', '{"project_id":"p","conv_id":"c1"}', { projectId: 'p', conversationId: 'c1' }],
  ['a record', { target_conv_id: 'c1', message_id: 7 }, { conversationId: 'c1', messageId: '7' }],
  ['a new conversation', uuid, { conversationId: uuid, messageId: null }],
  ['a part of a topic', 'odeme-part-2', { conversationId: 'odeme-part-2' }],
  ['a listed conversation', 'eski', { conversationId: 'eski' }],
  ['a message', 'step_12', { conversationId: null, messageId: 'step_12' }],
  ['something broken', 'TOVIN_NOTIF::%%', { conversationId: null, messageId: 'TOVIN_NOTIF::%%' }],
])('reads %s', (_, raw, expected) => {
  const payload = decodeNotificationPayload(raw, (id) => id === 'eski')
  if (expected) expect(payload).toMatchObject(expected)
  else expect(payload).toBeNull()
})

const place: NotificationPayload = {
  projectId: 'tovin',
  subprojectId: null,
  conversationId: 'conv_1',
  messageId: null,
  promptPrefix: 'Şunu çöz 👨‍💻',
}

it('writes what it reads', () => {
  const written = encodeNotificationPayload(place)
  expect(written).toMatch(/^TOVIN_NOTIF::[A-Za-z\d+/]+=*$/)
  expect(decodeNotificationPayload(written)).toEqual(place)
})

it('writes the places alone where the prompt was cut within an emoji', () => {
  const written = encodeNotificationPayload({ ...place, promptPrefix: '👨'.slice(0, 1) })
  expect(written).toBe('tovin::::::conv_1:::')
  expect(decodeNotificationPayload(written)).toEqual({ ...place, promptPrefix: '' })
})
