import { afterAll, beforeAll, expect, it } from 'vitest'
import { createDevice, type TestDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'

let server: TestServer
let device: TestDevice
beforeAll(async () => {
  server = await startServer()
  device = createDevice(server)
  await device.register()
})
afterAll(() => server.close())

const status = async () => (await device.ask('GET', '/api/connections/supabase/status')).body
const post = (order: string, body?: object) => device.ask('POST', `/api/connections/supabase/${order}`, body)

it('links the database account, keeps what is done there over a restart, and never gives the token back', async () => {
  expect((await post('keepalive')).status).toBe(409)
  expect(await post('connect', { token: 'sbp_hatali' })).toMatchObject({
    status: 401,
    body: { detail: expect.stringContaining('token') },
  })
  await post('connect', { token: 'sbp_gizli0123456789' })
  const asleep = (await status()).projects.find((one: { status: string }) => one.status !== 'ACTIVE_HEALTHY')
  await post('restore', { project_id: asleep.id })
  await post('keepalive')
  await server.restart()
  const now = await status()
  expect(now.keepalive.last_log).toContain('2/2 proje')
  expect(JSON.stringify(now)).not.toContain('gizli')
  await post('disconnect')
  expect(await status()).toEqual({ account: { connected: false } })
})
