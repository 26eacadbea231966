import { afterEach, beforeEach, expect, test } from 'vitest'
import { wordsOf } from './envelope.ts'
import { createDevice, type TestDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'

let server: TestServer
let phone: TestDevice

const payload = (words: object = {}) => ({
  action: 'send',
  item_id: 'user_1',
  prompt: 'Rotayı kısalt',
  attachments: [],
  reply_to: null,
  conversation_id: 'c1',
  project_id: 'pendro',
  subproject_id: null,
  title: null,
  effort: 'auto',
  model: 'auto',
  ...words,
})
const promptsOf = async (id: string): Promise<string[]> => {
  const { body } = await phone.ask('GET', `/api/conversations/${id}`)
  return body.messages
    .filter((message: { sender: string }) => message.sender === 'user')
    .map(({ text }: { text: string }) => wordsOf(text))
}
const pace = (speed: number) => phone.ask('POST', '/api/control/agent', { speed })

beforeEach(async () => {
  server = await startServer()
  phone = createDevice(server)
  await phone.register()
  await phone.open()
})
afterEach(() => server.close())

test('one prompt runs once, however often and by whatever road it comes', async () => {
  await pace(0)
  phone.say(payload())
  const first = await phone.hear('ack')
  phone.say(payload())
  expect(await phone.hear('ack')).toEqual(first)

  const replies = [
    await phone.ask('POST', '/api/chat/send', payload()),
    await phone.ask('POST', '/api/chat/send', payload()),
  ]
  await pace(1000)
  await phone.hear('done')
  phone.say(payload())
  expect(await phone.hear('already_completed')).toMatchObject({ conversation_id: 'c1' })

  await server.restart()
  replies.push(await phone.ask('POST', '/api/chat/send', payload()))
  for (const { status, body } of replies) {
    expect(status).toBe(200)
    expect(body).toEqual(replies[0]!.body)
  }
  expect(replies[0]!.body).toMatchObject({ conversation_id: 'c1', item_id: 'user_1' })
  expect(await promptsOf('c1')).toEqual(['Rotayı kısalt'])
})

test('two devices that give the same id have two prompts', async () => {
  const desk = createDevice(server, 'dev_desk')
  await desk.register()
  await phone.ask('POST', '/api/control/device', { device_id: 'dev_desk', status: 'approved' })
  await phone.ask('POST', '/api/chat/send', payload())
  const other = payload({ prompt: 'Fatura kes', conversation_id: 'c2' })
  expect((await desk.ask('POST', '/api/chat/send', other)).body.conversation_id).toBe('c2')
  expect(await promptsOf('c2')).toEqual(['Fatura kes'])
})

test('a prompt whose answer was lost on the way is not run again', async () => {
  await phone.ask('POST', '/api/control/disturb', { path: '/api/chat/send', lose: 'reply', times: 1 })
  await expect(phone.ask('POST', '/api/chat/send', payload())).rejects.toThrow()
  await phone.hear('done')
  expect((await phone.ask('POST', '/api/chat/send', payload())).status).toBe(200)
  expect(await promptsOf('c1')).toHaveLength(1)
})

test('a turn tells its story in order, and is stored with the ids that were promised', async () => {
  phone.say(payload())
  expect(await phone.hear('ack')).toMatchObject({ queue_item_id: 'user_1' })
  const story = ['chat_task_started', 'init', 'step_update', 'title_updated', 'done'] as const
  for (const type of story) expect(await phone.hear(type)).toMatchObject({ conversation_id: 'c1' })
  const { body } = await phone.ask('GET', '/api/conversations/c1')
  expect(body.messages.map((message: { id: string }) => message.id)).toEqual([
    expect.not.stringMatching(/^user_/),
    expect.stringMatching(/^step_\d+$/),
  ])
  expect(body.messages[0].text).toMatch(/^<!-- TOVIN_[^]*-->\n\nRotayı kısalt$/)
  expect(body).toMatchObject({ title: 'Rotayı kısalt', project_id: 'pendro', is_running: false, unread_count: 1 })
})

test('an addition joins the running turn once, also when its copy comes after the end', async () => {
  await pace(0)
  phone.say(payload())
  await phone.hear('init')
  const { item_id: _id, title: _title, ...addition } = payload({ action: 'append', prompt: 'Limanı da ekle' })
  phone.say(addition)
  const { added_prompt, prompt } = await phone.hear('appending_prompt')
  expect([added_prompt, prompt].map(wordsOf)).toEqual(['Limanı da ekle', 'Rotayı kısalt'])
  await phone.ask('POST', '/api/chat/send', addition)
  await pace(1000)
  await phone.hear('done')
  await phone.ask('POST', '/api/chat/send', addition)
  expect(await promptsOf('c1')).toEqual(['Rotayı kısalt\n\n[Eklenen İstem]: Limanı da ekle'])
})

test('an addition with an id is taken once, also when its copy comes in a later turn', async () => {
  const addition = payload({ action: 'append', item_id: 'append_1', prompt: 'Limanı da ekle' })
  const send = async (parcel: object) => (await phone.ask('POST', '/api/chat/send', parcel)).body
  const expected: string[] = []
  for (const [item_id, prompt] of Object.entries({ user_1: 'Rotayı kısalt', user_2: 'Rotayı uzat' })) {
    await pace(0)
    await send(payload({ item_id, prompt }))
    expect(await send(addition)).toMatchObject({ status: 'appended', item_id: 'append_1' })
    phone.say(addition)
    expect(await phone.hear('ack')).toMatchObject({ status: 'running', item_id })
    await pace(1000)
    await phone.hear('done')
    expected.push(expected.length ? prompt : `${prompt}\n\n[Eklenen İstem]: Limanı da ekle`)
  }
  await server.restart()
  await send(addition)
  expect(await promptsOf('c1')).toEqual(expected)

  // The same words are another addition when the id is another.
  await send({ ...addition, item_id: 'append_2' })
  expect(await promptsOf('c1')).toEqual([...expected, 'Limanı da ekle'])
})

test('a closed conversation hands its prompts on, and the device hears of it before the reply', async () => {
  await phone.ask('POST', '/api/chat/send', payload())
  await phone.hear('done')
  await phone.ask('PATCH', '/api/conversations/c1', { is_closed: true })
  const { body } = await phone.ask('POST', '/api/chat/send', payload({ item_id: 'user_2' }))
  expect(body).toMatchObject({ redirected_from_closed: true, target_title: 'Rotayı kısalt' })
  const redirection = { from_conversation_id: 'c1', to_conversation_id: body.conversation_id }
  expect(phone.events[0]).toMatchObject({ type: 'conversation_redirected_from_closed', ...redirection })
  expect(await promptsOf(body.conversation_id)).toHaveLength(1)
})

test('a stop ends the turn, and its second copy finds nothing to stop', async () => {
  await pace(0)
  phone.say(payload())
  await phone.hear('init')
  phone.say({ action: 'cancel', conversation_id: 'c1' })
  await phone.ask('POST', '/api/chat/cancel?conversation_id=c1')
  await phone.hear('cancelled')
  const { body } = await phone.ask('GET', '/api/chat/status?conversation_id=c1')
  expect(body).toMatchObject({
    is_running: false,
    tasks: {},
    last_finished: { status: 'cancelled', item_id: 'user_1' },
  })
})

test('what breaks off goes on where it stopped, in the same answer', async () => {
  phone.say(payload({ prompt: 'kesinti' }))
  expect(await phone.hear('done')).toMatchObject({ status: 'interrupted', can_resume: true })
  phone.say({ action: 'resume', conversation_id: 'c1', prompt: 'Devam et' })
  expect(await phone.hear('done')).toMatchObject({ status: 'done', response: expect.stringMatching(/^- Tablolar/) })
  const { body } = await phone.ask('GET', '/api/conversations/c1')
  expect(body.messages).toHaveLength(2)
  expect(body.messages[1].text).toMatch(/^İşe başladım[^]*Yedek alındı[^]*Tablolar taşındı/)
  expect((await phone.ask('POST', '/api/chat/resume', { conversation_id: 'c1', prompt: 'Devam' })).status).toBe(409)
})

test('an edit reaches the running turn and the other devices', async () => {
  const desk = createDevice(server, 'dev_desk')
  await desk.register()
  await desk.ask('POST', '/api/control/device', { device_id: 'dev_desk', status: 'approved' })
  await desk.open()
  await pace(0)
  phone.say(payload())
  await phone.hear('init')
  const edit = { conversation_id: 'c1', message_id: 'user_1', prev_text: 'Rotayı kısalt', text: 'Rotayı uzat' }
  const { body } = await phone.ask('PATCH', '/api/chat/prompt/edit', { ...edit, attachments: [], reply_to: null })
  expect(body).toMatchObject({ active_turn_updated: true, db_task_id: expect.any(String) })
  const { added_prompt, is_edit } = await phone.hear('appending_prompt')
  expect([is_edit, wordsOf(added_prompt!)]).toEqual([true, 'Rotayı uzat'])
  expect(wordsOf((await desk.hear('prompt_edited')).text)).toBe('Rotayı uzat')
  expect(await promptsOf('c1')).toEqual(['Rotayı uzat'])
  // The answer may have been lost, and the page asks again: the agent does not hear the same words twice.
  const again = await phone.ask('PATCH', '/api/chat/prompt/edit', { ...edit, attachments: [], reply_to: null })
  expect(again.body).toMatchObject({ active_turn_updated: false })
})

test.each([
  ['that was opened before gives it words', '', 'Fişi işle', 'Fişi işle\n\n[Eklenen İstem]: Tarihi yaz'],
  ['that was opened before gives it none', '', '', '[Eklenen İstem]: Tarihi yaz'],
  ['changes the added words', 'Tarihi yaz', 'Fişi işle', 'Fişi işle'],
  ['comes again that took all words out', 'Eski söz', '', '[Eklenen İstem]: Tarihi yaz'],
])('what joins a photo without words is kept when an edit %s', async (_, prev_text, text, expected) => {
  await pace(0)
  const photo = { attachments: [{ url: '/api/uploads/fis.png', name: 'fis.png' }], reply_to: null }
  await phone.ask('POST', '/api/chat/send', payload({ prompt: '', ...photo }))
  const { task_db_id: db_task_id } = await phone.hear('init')
  await phone.ask('POST', '/api/chat/send', payload({ action: 'append', item_id: 'a1', prompt: 'Tarihi yaz' }))
  expect(await promptsOf('c1')).toEqual(['[Eklenen İstem]: Tarihi yaz'])
  const attachments = [...photo.attachments, { url: '/api/uploads/ek.png', name: 'ek.png' }]
  const edit = { conversation_id: 'c1', message_id: 'user_1', db_task_id, prev_text, text, ...photo, attachments }
  for (const isNews of [true, false])
    expect((await phone.ask('PATCH', '/api/chat/prompt/edit', edit)).body.active_turn_updated).toBe(isNews)
  expect(await promptsOf('c1')).toEqual([expected])
})
