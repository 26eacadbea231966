import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { wordsOf } from '../chat/envelope.ts'
import { createDevice, type TestDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'

let server: TestServer
let phone: TestDevice
let desk: TestDevice

const talk = async (conversation_id: string, prompt: string) => {
  await phone.ask('POST', '/api/chat/send', { prompt, conversation_id, project_id: 'tovin' })
  await phone.hear('done', conversation_id)
}
const open = async (id: string) => (await phone.ask('GET', `/api/conversations/${id}`)).body
const carryOn = async (id: string) => (await phone.ask('POST', `/api/conversations/${id}/continue-topic`)).body
const change = async (id: string, body: object) => (await phone.ask('PATCH', `/api/conversations/${id}`, body)).body

beforeEach(async () => {
  server = await startServer()
  phone = createDevice(server, 'dev_phone')
  desk = createDevice(server, 'dev_desk')
  for (const device of [phone, desk]) await device.register()
  await phone.ask('POST', '/api/control/device', { device_id: 'dev_desk', status: 'approved' })
  for (const device of [phone, desk]) await device.open()
  await talk('c', 'Taşıma planı')
})
afterEach(() => server.close())

test('reading is told to the other devices, and opening alone reads nothing', async () => {
  expect(await open('c')).toMatchObject({ had_unread_before_open: true })
  expect(await open('c')).toMatchObject({ had_unread_before_open: true })
  await phone.ask('POST', '/api/conversations/c/read')
  expect(await desk.hear('conv_read')).toMatchObject({ conversation_id: 'c' })
  const place = { conv_id: 'c', scroll_top: 12, has_unseen_responses: false }
  const scroll_state = { ...place, device_id: phone.id }
  await phone.ask('POST', '/api/conversations/c/scroll', { scroll_state, device_id: phone.id, clear_unseen: false })
  // Under its id, somebody could ask for access in its place.
  expect((await desk.hear('scroll_sync')).scroll_state).toEqual({ ...place, device_id: null })
  expect((await desk.ask('GET', '/api/conversations/c')).body.scroll_state).toEqual({ ...place, device_id: null })
  expect(await open('c')).toMatchObject({ had_unread_before_open: false, unread_count: 0, scroll_state })
  expect(phone.events).toEqual([])
})

test('a conversation that is busy closes when its work is done', async () => {
  await phone.ask('POST', '/api/control/agent', { speed: 0 })
  await phone.ask('POST', '/api/chat/send', { prompt: 'Sürüyor', conversation_id: 'c' })
  expect(await change('c', { is_closed: true })).toMatchObject({ status: 'pending_close' })
  expect(await desk.hear('conversation_pending_close')).toMatchObject({ conversation: { pending_close: true } })
  await phone.ask('POST', '/api/control/agent', { speed: 1000 })
  expect(await phone.hear('conversation_closed')).toMatchObject({ conversation: { is_closed: true, is_vaulted: true } })
  expect(await change('c', { is_closed: false })).toMatchObject({ conversation: { is_closed: false, closed_at: null } })
  expect(await desk.hear('conversation_updated')).toMatchObject({ conversation: { is_closed: false } })
})

test('a topic goes on in a numbered series and uses an empty conversation again', async () => {
  const first = await carryOn('c')
  expect(first).toMatchObject({ base_title: 'Taşıma planı', part_number: 1, reused_existing: false })
  expect(await open('c')).toMatchObject({ title: 'Taşıma planı #1', is_closed: true })
  const { id } = first.new_conversation
  expect(await carryOn('c')).toMatchObject({ new_conversation: { id }, part_number: 1, reused_existing: true })
  await talk(id, 'Devam')
  expect(await open(id)).toMatchObject({ title: 'Taşıma planı', next_part_number: 2 })
  expect(await carryOn(id)).toMatchObject({ part_number: 2, base_title: 'Taşıma planı' })
})

test('the next part of a customer’s conversation is about the same one, also where it was begun before', async () => {
  const marks = { is_crm_contact_chat: true, crm_contact_id: 'c-ali', no_context: true }
  await phone.ask('POST', '/api/conversations', { conversation_id: 'ali', project_id: 'tovin', title: 'Ali', ...marks })
  for (const reused_existing of [false, true])
    expect(await carryOn('ali')).toMatchObject({ reused_existing, new_conversation: { title: 'Ali', ...marks } })
})

test('merged conversations keep every word in its order and every waiting prompt', async () => {
  await talk('d', 'İkinci')
  await talk('c', 'Üçüncü')
  const ids = { conversation_ids: ['d', 'c'], target_conversation_id: 'c', new_title: null, delete_sources: true }
  const { body } = await phone.ask('POST', '/api/conversations/merge', ids)
  expect(body).toMatchObject({
    target_conversation_id: 'c',
    total_turns: 3,
    conversation: { title: 'İkinci ve Taşıma planı' },
  })
  const { messages } = await open('c')
  expect(messages.map(({ text }: { text: string }) => wordsOf(text))).toMatchObject({
    0: 'Taşıma planı',
    2: 'İkinci',
    4: 'Üçüncü',
  })
  expect(new Set(messages.map((message: { id: string }) => message.id)).size).toBe(6)
  await talk('c', 'Dördüncü')
  expect((await open('c')).messages).toHaveLength(8)
})

test('who still stands in a merged conversation is led to where it went, and so are his words', async () => {
  await talk('d', 'İkinci')
  const ids = { conversation_ids: ['d', 'c'], target_conversation_id: 'c', delete_sources: true }
  await desk.ask('POST', '/api/conversations/merge', ids)
  expect(await phone.hear('conversation_closed')).toMatchObject({ conversation_id: 'd' })
  expect(await open('d')).toMatchObject({ id: 'c', turn_count: 2 })
  const { body } = await phone.ask('POST', '/api/chat/send', { prompt: 'Üçüncü', conversation_id: 'd' })
  expect(body).toMatchObject({
    conversation_id: 'c',
    redirected_from_closed: true,
    target_title: 'İkinci ve Taşıma planı',
  })
  expect(await phone.hear('conversation_redirected_from_closed')).toMatchObject({ to_conversation_id: 'c' })
  await phone.hear('done', 'c')
  expect(await open('c')).toMatchObject({ turn_count: 3 })

  expect((await desk.ask('DELETE', '/api/conversations/c')).status).toBe(200)
  expect(await phone.hear('conversation_closed')).toMatchObject({ conversation_id: 'c' })
  for (const id of ['c', 'd']) {
    const late = { prompt: 'Geç kaldı', conversation_id: id }
    expect((await phone.ask('POST', '/api/chat/send', late)).status).toBe(404)
    const waiting = { id: `late_${id}`, text: 'Geç kaldı', conversation_id: id }
    expect((await phone.ask('POST', '/api/chat/queue/enqueue', waiting)).status).toBe(404)
  }
  expect((await phone.ask('GET', '/api/conversations')).body.conversations).toEqual([])
  // Those with an id of their own may begin again.
  await phone.ask('POST', '/api/conversations', { conversation_id: 'c', project_id: 'tovin' })
  await talk('c', 'Yeniden')
})

test('what one tab changes is told to the others of its device, and not to itself', async () => {
  const address = `${server.url.replace('http', 'ws')}/ws/chat?device_id=dev_phone&token=${phone.token}`
  const heard: Record<string, string[]> = { one: [], two: [] }
  for (const [tab, types] of Object.entries(heard)) {
    const socket = new WebSocket(`${address}&tab=${tab}`)
    socket.on('message', (frame) => types.push(JSON.parse(String(frame)).type))
    await new Promise((resolve) => socket.once('open', resolve))
  }
  await phone.ask('PATCH', '/api/conversations/c', { title: 'Rota' }, { 'x-tab-id': 'one' })
  await desk.hear('title_updated')
  await phone.ask('PATCH', '/api/conversations/c', { title: 'Yol' }, { 'x-tab-id': 'two' })
  await vi.waitFor(() => expect(heard.one).toContain('title_updated'))
  const count = (types: string[]) => types.filter((type) => type === 'title_updated').length
  expect([count(heard.one!), count(heard.two!)]).toEqual([1, 1])
})

test('merging loses no message where two conversations gave theirs the same id', async () => {
  await server.close()
  server = await startServer({ seed: true })
  const visitor = createDevice(server, 'dev_visitor')
  await visitor.register()
  const { body } = await visitor.ask('GET', '/api/conversations?project_id=tovin')
  const ids = body.conversations.slice(0, 2).map(({ id }: { id: string }) => id)
  const read = async (id: string) => (await visitor.ask('GET', `/api/conversations/${id}`)).body.messages.length
  const count = (await read(ids[0])) + (await read(ids[1]))
  await visitor.ask('POST', '/api/conversations/merge', {
    conversation_ids: ids,
    target_conversation_id: ids[0],
    new_title: null,
    delete_sources: true,
  })
  expect(await read(ids[0])).toBe(count)
})
