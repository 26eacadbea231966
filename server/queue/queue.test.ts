import { afterEach, beforeEach, expect, test } from 'vitest'
import { wordsOf } from '../chat/envelope.ts'
import { createDevice, type TestDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'

let server: TestServer
let phone: TestDevice
let desk: TestDevice

const pace = (speed: number) => phone.ask('POST', '/api/control/agent', { speed })
const item = (id: string, facts: object = {}) => ({
  id,
  text: `İstem ${id}`,
  attachments: [],
  reply_to: null,
  ...facts,
})
const place = { conversation_id: 'c', project_id: 'tovin' }
const enqueue = (id: string, facts = {}) =>
  phone.ask('POST', '/api/chat/queue/enqueue', { ...item(id, facts), ...place })
const sync = (...queue: object[]) => phone.ask('POST', '/api/chat/queue/sync', { conversation_id: 'c', queue })
const waiting = async () => {
  const { body } = await phone.ask('GET', '/api/conversations/c')
  return body.queue.map(({ id }: { id: string }) => id)
}

/** A conversation whose answer stands still until the pace changes. */
beforeEach(async () => {
  server = await startServer()
  phone = createDevice(server, 'dev_phone')
  desk = createDevice(server, 'dev_desk')
  for (const device of [phone, desk]) await device.register()
  await phone.ask('POST', '/api/control/device', { device_id: 'dev_desk', status: 'approved' })
  for (const device of [phone, desk]) await device.open()
  await pace(0)
  await phone.ask('POST', '/api/chat/send', { ...place, item_id: 'user_1', prompt: 'İlk' })
  await phone.hear('init')
})
afterEach(() => server.close())

test('waiting prompts run one after the other and keep their ids', async () => {
  await sync(item('a'), item('b'))
  await enqueue('b')
  expect(await waiting()).toEqual(['a', 'b'])
  await pace(1000)
  for (const id of ['a', 'b']) {
    const popped = await phone.hear('queue_popped')
    expect([popped.item_id, wordsOf(popped.item!.text)]).toEqual([id, `İstem ${id}`])
    expect(await phone.hear('ack')).toMatchObject({ status: 'running', item_id: id, queue_item_id: id })
  }
  await phone.hear('done')
  const { body } = await phone.ask('GET', '/api/conversations/c')
  expect(body.messages.map(({ id }: { id: string }) => id)).toEqual([
    expect.any(String),
    expect.stringMatching(/^step_/),
    'a',
    expect.stringMatching(/^step_/),
    'b',
    expect.stringMatching(/^step_/),
  ])
  expect(new Set(body.messages.map(({ id }: { id: string }) => id)).size).toBe(6)
})

test('a list adds and changes but never removes, and brings nothing back', async () => {
  await sync(item('a'), item('b'), item('c'))
  await sync(item('b', { text: 'Yeni', updated_at: new Date().toISOString() }))
  await phone.ask('DELETE', '/api/chat/queue/item/a')
  await sync(item('a'), item('user_1'))
  expect(await waiting()).toEqual(['b', 'c'])
  await phone.ask('DELETE', '/api/chat/queue?conversation_id=c')
  await sync(item('b'), item('c'))
  expect(await waiting()).toEqual([])
})

test('the other devices see the whole queue; a list that brings nothing new is not told', async () => {
  await sync(item('a'))
  expect(await desk.hear('queue_sync')).toMatchObject({ conversation_id: 'c', queue: [{ id: 'a', status: 'queued' }] })
  await desk.ask('POST', '/api/chat/queue/sync', { conversation_id: 'c', queue: [item('a')] })
  await desk.ask('POST', '/api/chat/queue/sync', { conversation_id: 'c', queue: [item('a'), item('b')] })
  expect((await phone.hear('queue_sync')).queue).toHaveLength(2)
  const told = [...phone.events, ...desk.events].map(({ type }) => type)
  expect(told).not.toContain('queue_sync')
  expect(told).not.toContain('queue_updated')
})

test('after a stop the queue waits until it is asked, and an open edit is passed over', async () => {
  await sync(item('a'), item('b'))
  await phone.ask('PATCH', '/api/chat/queue/item/a', { is_editing: true })
  await phone.ask('POST', '/api/chat/cancel?conversation_id=c')
  await phone.hear('cancelled')
  expect(await waiting()).toEqual(['a', 'b'])
  const next = () => phone.ask('POST', '/api/chat/queue/run-next', { conversation_id: 'c', item: item('a') })
  await next()
  expect(await phone.hear('queue_popped')).toMatchObject({ item_id: 'b' })
  await phone.ask('PATCH', '/api/chat/queue/item/a', { is_editing: false, text: 'Düzeltildi' })
  await next()
  expect(await waiting()).toEqual(['a'])
  await pace(1000)
  const popped = await phone.hear('queue_popped')
  expect(popped).toMatchObject({ item_id: 'a', item: { is_edited: true } })
  expect(wordsOf(popped.item!.text)).toBe('Düzeltildi')
})

test('a prompt sent into a busy conversation waits, and says so', async () => {
  const send = { action: 'send', ...place, item_id: 'user_2', prompt: 'Sonra' }
  phone.say(send)
  expect(await phone.hear('ack')).toMatchObject({ status: 'queued', item_id: 'user_2' })
  expect(await phone.hear('queue_sync')).toMatchObject({ queue: [{ id: 'user_2' }] })
  expect((await phone.ask('POST', '/api/chat/send', send)).body).toMatchObject({ status: 'queued' })
  expect(await waiting()).toEqual(['user_2'])
  expect(desk.events.filter(({ type }) => type === 'ack')).toHaveLength(1)
})

test('one after the other means across all conversations', async () => {
  await phone.ask('POST', '/api/settings/queue-mode', { key: 'queue_execution_mode', value: 'sequential' })
  const other = { ...item('x'), conversation_id: 'other', project_id: 'pendro' }
  await phone.ask('POST', '/api/chat/queue/sync', { conversation_id: 'other', queue: [item('x')] })
  await phone.ask('POST', '/api/chat/queue/enqueue', other)
  expect((await phone.ask('GET', '/api/chat/status')).body.tasks).toHaveProperty('c')
  expect(phone.events.some(({ type }) => type === 'queue_popped')).toBe(false)
  await pace(1000)
  expect(await phone.hear('queue_popped')).toMatchObject({ conversation_id: 'other', item_id: 'x' })
  await phone.hear('done', 'other')
  expect((await phone.ask('GET', '/api/conversations/other')).body.project_id).toBe('pendro')
})

test('a side task does not wait: it runs beside the answer and stands in both conversations', async () => {
  await enqueue('a', { text: 'Yan görev: bağlantıları denetle' })
  const { parallel_conversation_id: id, ...started } = await phone.hear('parallel_task_started')
  expect(started).toMatchObject({ parent_conversation_id: 'c', item_id: 'a' })
  expect(await phone.hear('init')).toMatchObject({
    conversation_id: id,
    parent_conversation_id: 'c',
    is_parallel: true,
  })
  await pace(1000)
  await phone.hear('done', id)
  for (const home of ['c', id]) {
    const { body } = await phone.ask('GET', `/api/conversations/${home}`)
    const prompt = body.messages.findIndex((message: { id: string }) => message.id === 'a')
    expect(body.messages[prompt + 1].text).toMatch(/^Yan görev tamam/)
  }
})
