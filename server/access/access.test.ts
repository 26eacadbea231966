import { once } from 'node:events'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { WebSocket } from 'ws'
import { createDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'

let server: TestServer
beforeEach(async () => void (server = await startServer()))
afterEach(() => server.close())

const decide = (id: string, status: string) =>
  createDevice(server).ask('POST', '/api/control/device', { device_id: id, status })

test('the first device becomes the master, the next one waits for approval', async () => {
  const master = createDevice(server, 'dev_1')
  const guest = createDevice(server, 'dev_2')
  expect(await master.register()).toMatchObject({ status: 'approved', is_master: true })
  expect(await guest.register()).toMatchObject({ status: 'pending', is_master: false })
  expect((await guest.ask('GET', '/api/projects')).status).toBe(403)
  await expect(guest.open()).rejects.toThrow('403')

  await decide('dev_2', 'expired')
  expect((await guest.ask('GET', '/api/auth/check')).body).toMatchObject({ status: 'pending', is_expired: true })
  await decide('dev_2', 'approved')
  expect((await guest.ask('GET', '/api/auth/check')).body).toMatchObject({ status: 'approved', is_master: false })
  await guest.open()
  await decide('dev_2', 'rejected')
  expect((await guest.ask('GET', '/api/auth/check')).body.status).toBe('rejected')
  expect((await guest.ask('GET', '/api/projects')).status).toBe(403)
})

test.each(['/', '/api/version', '/api/nothing'])(
  'no line is opened at %s, where nobody asks who comes',
  async (path) => {
    const line = new WebSocket(server.url.replace('http', 'ws') + path)
    const [error] = await once(line, 'error')
    expect(error.message).toContain('404')
  },
)

test('whoever names a known device gets nothing, and takes nothing from it, until the owner approves', async () => {
  const owner = createDevice(server, 'dev_1')
  await owner.register()
  // Until it comes in with it, the answer may not have reached the first device: nobody else could let it in.
  expect(await owner.register()).toMatchObject({ status: 'approved', is_master: true })
  expect((await owner.ask('GET', '/api/projects')).status).toBe(200)
  const other = createDevice(server, 'dev_1')
  expect(await other.register()).toMatchObject({ status: 'pending' })
  expect((await other.ask('GET', '/api/projects')).status).toBe(403)
  expect((await owner.ask('GET', '/api/projects')).status).toBe(200)

  await decide('dev_1', 'rejected')
  expect((await other.ask('GET', '/api/auth/check')).body.status).toBe('rejected')
  expect((await owner.ask('GET', '/api/projects')).status).toBe(200)

  await other.register()
  await decide('dev_1', 'approved')
  expect((await other.ask('GET', '/api/auth/check')).body).toMatchObject({ status: 'approved', is_master: true })
  expect((await owner.ask('GET', '/api/projects')).status).toBe(401)
})

test('images and links bring a cookie or a link token, which only ever read', async () => {
  const owner = createDevice(server, 'dev_1')
  await owner.register()
  const { headers } = await owner.ask('GET', '/api/auth/check')
  const cookie = headers.get('set-cookie') ?? ''
  expect(cookie).toMatch(/HttpOnly; SameSite=Lax/)

  const stranger = createDevice(server, 'nobody')
  const withCookie = { cookie: cookie.split(';')[0]! }
  const link = `token=${encodeURIComponent(`dev_1:${owner.token}`)}`
  expect((await stranger.ask('GET', '/api/projects')).status).toBe(401)
  expect((await stranger.ask('GET', '/api/projects', undefined, withCookie)).status).toBe(200)
  expect((await stranger.ask('GET', `/api/projects?${link}`)).status).toBe(200)
  const order = { project_ids: ['tovin'] }
  expect((await stranger.ask('POST', '/api/projects/reorder', order, withCookie)).status).toBe(401)
  expect((await stranger.ask('POST', `/api/projects/reorder?${link}`, order)).status).toBe(401)
  expect((await stranger.ask('GET', '/%61pi/projects')).status).toBe(401)
})

test('a session without an approved device is a normal answer that says no', async () => {
  const stranger = createDevice(server, 'nobody')
  const { status, body } = await stranger.ask('GET', '/api/auth/user-session?project_id=tovin')
  expect({ status, body }).toEqual({
    status: 200,
    body: { authenticated: false, project_allowed: false, device_approved: false, user: null },
  })
})
