import { afterEach, beforeEach, expect, test } from 'vitest'
import { createDevice, type TestDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'

let server: TestServer
let owner: TestDevice
let guest: TestDevice

beforeEach(async () => {
  server = await startServer({ pins: { orvel: '1234', talvia: '5678' } })
  owner = createDevice(server, 'dev_owner')
  guest = createDevice(server, 'dev_guest')
  await owner.register()
  await guest.register()
})
afterEach(() => server.close())

const list = async () =>
  (await owner.ask('GET', '/api/devices')).body.devices.map(({ id, status }: Record<string, string>) => [id, status])
const decide = async (device: TestDevice, id: string, what: string) =>
  (await device.ask('POST', `/api/devices/${id}/${what}`)).status

test('lists, admits, shuts out and deletes devices, but never the owner’s own', async () => {
  expect(await list()).toEqual([
    ['dev_guest', 'pending'],
    ['dev_owner', 'approved'],
  ])
  expect(await decide(owner, 'dev_guest', 'approve')).toBe(200)
  expect((await guest.ask('GET', '/api/devices')).status).toBe(403)
  expect(await decide(guest, 'dev_owner', 'reject')).toBe(403)
  for (const what of ['reject', 'delete']) expect(await decide(owner, 'dev_owner', what)).toBe(409)
  expect(await decide(owner, 'dev_guest', 'reject')).toBe(200)
  expect((await guest.ask('GET', '/api/projects')).status).toBe(403)
  expect(await decide(owner, 'dev_guest', 'delete')).toBe(200)
  expect(await list()).toEqual([['dev_owner', 'approved']])
})

test('lets nobody decide at the owner’s device who may not administer', async () => {
  const asTold = async (username: string, pin: string) => {
    const { body } = await owner.ask('POST', '/api/auth/user-login', { username, pin, project_id: 'tovin' })
    const headers = { 'x-user-token': body.user.token }
    return (await owner.ask('POST', '/api/devices/dev_guest/approve', undefined, headers)).status
  }
  expect([await asTold('talvia', '5678'), await asTold('orvel', '1234')]).toEqual([403, 200])
})

test('lets nobody in under the id of the owner’s device but the owner himself, and from another device', async () => {
  await list()
  const thief = createDevice(server, 'dev_owner')
  await thief.register()
  expect(await decide(owner, 'dev_owner', 'approve')).toBe(409)
  expect((await thief.ask('GET', '/api/projects')).status).toBe(403)

  await decide(owner, 'dev_guest', 'approve')
  const approveAs = async (username: string, pin: string) => {
    const { body } = await guest.ask('POST', '/api/auth/user-login', { username, pin, project_id: 'tovin' })
    const headers = { 'x-user-token': body.user.token }
    return (await guest.ask('POST', '/api/devices/dev_owner/approve', undefined, headers)).status
  }
  expect([await approveAs('talvia', '5678'), await approveAs('orvel', '1234')]).toEqual([403, 200])
})

test('keeps only the newest requests of one address', async () => {
  for (let number = 0; number < 30; number++) await createDevice(server, `dev_${number}`).register()
  const waiting = (await list()).filter(([, status]: string[]) => status === 'pending')
  expect([waiting.length, waiting.at(-1)[0]]).toEqual([20, 'dev_29'])
})

test('deletes a stranger’s request in the owner’s name without touching the owner’s device', async () => {
  expect(await list()).toContainEqual(['dev_owner', 'approved'])
  await createDevice(server, 'dev_owner').register()
  const { devices } = (await owner.ask('GET', '/api/devices')).body
  // Approved, it would take the place of the owner's device.
  expect(devices).toContainEqual(expect.objectContaining({ id: 'dev_owner', status: 'pending', role: 'master' }))
  expect(await decide(owner, 'dev_owner', 'delete')).toBe(200)
  expect(await list()).toContainEqual(['dev_owner', 'approved'])
})

test('a device’s rights decide what can be opened on it, and one that was entered waits', async () => {
  const login = { username: 'orvel', pin: '1234', project_id: 'tovin' }
  const { body } = await owner.ask('POST', '/api/auth/user-login', login)
  const headers = { 'x-user-token': body.user.token }
  await decide(owner, 'dev_guest', 'approve')
  const rights = { allowed_projects: ['yorun'], yorun_role: 'student' }
  expect((await owner.ask('POST', '/api/devices/dev_guest/permissions', rights)).status).toBe(403)
  expect((await owner.ask('POST', '/api/devices/dev_guest/permissions', rights, headers)).status).toBe(200)
  expect((await guest.ask('POST', '/api/auth/user-login', login)).status).toBe(403)

  const words = { device_name: 'Tablet', platform: 'Android', description: '' }
  const entry = { user_id: 'usr_lomi', device_id: 'dev_new', ...words }
  const enter = () => owner.ask('POST', '/api/auth/user-request-device', entry, headers)
  expect([(await enter()).status, (await enter()).status]).toEqual([200, 409])
  expect(await list()).toContainEqual(['dev_new', 'pending'])
  const { locations } = (await owner.ask('GET', '/api/devices/dev_owner/locations?limit=100')).body
  expect(locations).toMatchObject([{ device_id: 'dev_owner', city: 'Yerel ağ' }])
})
