/*
 * Checks what a server keeps when it is stopped in the middle of work, or when its records refuse
 * a write. Each test gets its own server and a phone that is registered and then opened. The
 * control route sets the agent's pace: 0 freezes a turn so that it is surely unfinished at the
 * restart, 1000 lets it run through quickly. After a restart, plain requests work at once, but the
 * phone opens again before it listens for events.
 */
import Database from 'libsql'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { wordsOf } from './chat/envelope.ts'
import { createDevice, type TestDevice } from '../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../tests/support/startServer.ts'

let server: TestServer
let phone: TestDevice
beforeEach(async () => {
  server = await startServer({ agentSpeed: 20 })
  phone = createDevice(server)
  await phone.register()
  await phone.open()
})
afterEach(() => server.close())

const conversation = async (id: string) => (await phone.ask('GET', `/api/conversations/${id}`)).body

test('everything outlives a restart, and a turn that ran is ended honestly', async () => {
  await phone.ask('POST', '/api/projects', { name: 'Yeni İş' })
  await phone.ask('POST', '/api/projects/reorder', { project_ids: ['yeni-is', 'tovin'] })
  await phone.ask('POST', '/api/settings/sidebar-state', { crm_accordion_open: true })
  await phone.ask('POST', '/api/conversations/c/scroll', {})
  phone.say({ action: 'send', item_id: 'user_1', prompt: 'uzun', conversation_id: 'c', project_id: 'yeni-is' })
  // Skips updates without text until the answer has begun. With an empty text the startsWith check
  // further down would hold for any answer.
  while (!(await phone.hear('step_update')).text_delta);
  // The agent is held before the text is read, so the copy in messages is the text that the
  // restart cuts off.
  await phone.ask('POST', '/api/control/agent', { speed: 0 })
  const { messages } = await conversation('c')
  await server.restart()

  const { projects } = (await phone.ask('GET', '/api/projects')).body
  expect([projects.at(0).id, projects.at(-1).id]).toEqual(['yeni-is', 'tovin'])
  expect((await phone.ask('GET', '/api/settings/sidebar-state')).body).toEqual({ crm_accordion_open: true })
  const after = await conversation('c')
  expect(after).toMatchObject({ is_running: false, active_task: null, title: 'Uzun' })
  expect(after.messages[1]).toMatchObject({ isStreaming: false, can_resume: true, text: messages[1].text })

  await phone.open()
  const finished = { conversation_id: 'c', status: 'interrupted', item_id: 'user_1' }
  expect(await phone.hear('sync_state')).toMatchObject({ tasks: {}, last_finished: finished })
  await phone.ask('POST', '/api/control/agent', { speed: 1000 })
  await phone.ask('POST', '/api/chat/resume', { conversation_id: 'c', prompt: 'Devam et' })
  expect(await phone.hear('done')).toMatchObject({ status: 'done' })
  const whole = (await conversation('c')).messages[1].text
  // Resuming has to continue the message at index 1, not replace it or begin another.
  expect(whole.startsWith(messages[1].text)).toBe(true)
  expect(whole).toMatch(/## Özet/)
})

test('a prompt that waited when the server stopped runs afterwards', async () => {
  // The held agent never finishes the first prompt, so the second one is still in the queue at the
  // restart.
  await phone.ask('POST', '/api/control/agent', { speed: 0 })
  const place = { conversation_id: 'c', project_id: 'tovin' }
  await phone.ask('POST', '/api/chat/send', { ...place, item_id: 'user_1', prompt: 'merhaba' })
  await phone.ask('POST', '/api/chat/queue/enqueue', { ...place, id: 'a', text: 'selam' })
  await server.restart()
  await phone.open()
  for (let running = true; running;) running = (await conversation('c')).is_running
  const { messages, queue } = await conversation('c')
  expect(queue).toEqual([])
  expect([messages.at(-2).id, wordsOf(messages.at(-2).text)]).toEqual(['a', 'selam'])
  expect(messages.at(-1)).toMatchObject({ sender: 'tovin', can_resume: false })
})

test('an answer whose end cannot be written down goes on running, and ends when it can', async () => {
  const disk = new Database(join(server.data, 'tovin.db'))
  // Only inserts into finished_turns fail; the rest of the database stays writable.
  disk.exec(`CREATE TRIGGER full BEFORE INSERT ON finished_turns BEGIN SELECT RAISE(ABORT, 'the disk is full'); END`)
  const place = { conversation_id: 'c', project_id: 'tovin' }
  await phone.ask('POST', '/api/control/agent', { speed: 1000 })
  await phone.ask('POST', '/api/chat/send', { ...place, item_id: 'user_1', prompt: 'hata' })
  const stop = () => phone.ask('POST', '/api/chat/cancel?conversation_id=c')
  // Cancels again and again until the server reports 507, insufficient storage.
  while ((await stop()).status !== 507);
  expect((await conversation('c')).is_running).toBe(true)

  disk.exec('DROP TRIGGER full')
  disk.close()
  // No further cancel is sent: the turn has to end by itself once the insert succeeds.
  while ((await conversation('c')).is_running);
  // The global match counts every closing note, so repeated cancels may leave only one.
  expect((await conversation('c')).messages[1].text.match(/durduruldu|Hata:/g)).toHaveLength(1)
})
