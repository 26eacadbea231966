import { afterEach, beforeEach, expect, it } from 'vitest'
import { createDevice, type TestDevice } from '../../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../../tests/support/startServer.ts'

let server: TestServer
let device: TestDevice
beforeEach(async () => {
  server = await startServer()
  device = createDevice(server)
  await device.register()
  await device.open()
})
afterEach(async () => {
  device.close()
  await server.close()
})

const active = async () => (await device.ask('GET', '/api/accounts/google')).body.active_account
const send = (prompt: string) => device.ask('POST', '/api/chat/send', { conversation_id: 'c1', prompt })
const post = (order: string, body: object) => device.ask('POST', `/api/accounts/google/${order}`, body)

it('goes on under another account with a task that has used up the quota, in the same answer', async () => {
  await send('Kota bitene kadar raporu hazırla')
  expect(await device.hear('done')).toMatchObject({ status: 'interrupted', can_resume: true })
  const asked = await device.hear('quota_switch_required')
  expect(asked).toMatchObject({ conversation_id: 'c1', target_account: { id: 'google_2' } })
  expect(await active()).toMatchObject({ id: 'google_1', is_cooling: true, quota: { available_capacity_percent: 0 } })

  // Under the same account it gets no further.
  await device.ask('POST', '/api/chat/resume', { conversation_id: 'c1', prompt: 'Devam et' })
  await device.hear('quota_switch_required')

  const { account_id, ...task } = { account_id: 'google_2', conversation_id: 'c1', task_db_id: asked.task_db_id }
  expect(await post('confirm-quota-switch', { account_id: 'google_3', ...task })).toMatchObject({ status: 409 })
  expect(await post('confirm-quota-switch', { account_id, ...task })).toMatchObject({ status: 200 })
  expect(await device.hear('done')).toMatchObject({ status: 'done' })
  expect(await active()).toMatchObject({ id: 'google_2' })
  const { messages } = (await device.ask('GET', '/api/conversations/c1')).body
  expect(messages).toHaveLength(2)
  expect(messages[1].text).toMatch(/İlk iki bölüm[^]*rapor hazır/)
})

it('changes the account after the running answer, or at once when that is stopped', async () => {
  await device.ask('POST', '/api/control/agent', { speed: 0 })
  await send('Uzun bir yazı')
  expect((await device.ask('GET', '/api/accounts/active-task')).body).toEqual({ has_active_task: true })
  await post('switch', { account_id: 'google_2', directive: 'graceful' })
  expect(await active()).toMatchObject({ id: 'google_1' })
  await device.ask('POST', '/api/control/agent', { speed: 1000 })
  await device.hear('account_switched')
  expect(await active()).toMatchObject({ id: 'google_2' })

  await device.ask('POST', '/api/control/agent', { speed: 0 })
  await send('Uzun bir yazı')
  await post('switch', { account_id: 'google_1', directive: 'stop' })
  await device.hear('cancelled')
  expect(await active()).toMatchObject({ id: 'google_1' })
})
