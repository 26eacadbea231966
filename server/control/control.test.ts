import { expect, test } from 'vitest'
import { createDevice } from '../../tests/support/serverDevice.ts'
import { startServer } from '../../tests/support/startServer.ts'

test('disturbs an address as often as it was told, and lists what was asked', async () => {
  const server = await startServer()
  const phone = createDevice(server)
  await phone.register()
  await phone.open()
  const disturb = (how: object) => phone.ask('POST', '/api/control/disturb', { path: '/api/projects', ...how })
  const ask = () =>
    phone.ask('GET', '/api/projects').then(
      ({ status }) => status,
      () => 'lost',
    )

  await disturb({ status: 503, times: 2 })
  expect([await ask(), await ask(), await ask()]).toEqual([503, 503, 200])
  await disturb({ lose: 'request', times: 1 })
  expect([await ask(), await ask()]).toEqual(['lost', 200])
  const { requests } = (await phone.ask('GET', '/api/control/requests?path=/api/projects')).body
  expect(requests).toHaveLength(5)

  await phone.ask('POST', '/api/control/line', { isDeaf: true })
  phone.say({ action: 'send', prompt: 'Duyan var mı?', conversation_id: 'c' })
  await phone.ask('POST', '/api/control/event', { event: { type: 'code_tunnel_idle' } })
  await phone.hear('code_tunnel_idle')
  const said = async () => (await phone.ask('GET', '/api/control/requests?path=/ws/chat')).body.requests
  await expect.poll(said).toMatchObject([{ method: 'SOCKET', body: { prompt: 'Duyan var mı?' } }])
  expect((await phone.ask('GET', '/api/conversations/c')).status).toBe(404)

  await phone.ask('POST', '/api/control/reset', { records: true })
  expect((await phone.ask('GET', '/api/projects')).status).toBe(401)
  expect((await phone.register()).is_master).toBe(true)
  await server.close()
})

test('is not there unless a setting says so', async () => {
  const server = await startServer({ control: false })
  expect((await createDevice(server).ask('GET', '/api/control/requests')).status).toBe(404)
  await server.close()
})
