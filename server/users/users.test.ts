import { afterEach, beforeEach, expect, test } from 'vitest'
import { createDevice, type TestDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'
import { createTries } from './tries.ts'

let server: TestServer
let phone: TestDevice

beforeEach(async () => {
  server = await startServer({ pins: { orvel: '1234', talvia: '5678', lomi: '4321' } })
  phone = createDevice(server, 'dev_phone')
  await phone.register()
})
afterEach(() => server.close())

async function signIn(username: string, pin: string, project_id = 'tovin', device = phone) {
  const { status, body } = await device.ask('POST', '/api/auth/user-login', { username, pin, project_id })
  return { status, detail: body.detail, headers: { 'x-user-token': String(body.user?.token ?? '') } }
}
const session = async (headers: object, project = 'tovin') =>
  (await phone.ask('GET', `/api/auth/user-session?project_id=${project}`, undefined, { ...headers })).body
const account = { username: 'deniz', display_name: 'Deniz', role: 'user', allowed_projects: ['tovin'] }
const save = (form: object, headers = {}) => phone.ask('POST', '/api/auth/users/save', form, headers)

test('signs in who knows the PIN and may use the project, and binds the device to them', async () => {
  expect((await signIn('orvel', '9999')).status).toBe(401)
  expect((await signIn('nobody', '1234')).status).toBe(401)
  expect((await signIn('lomi', '4321')).status).toBe(403)
  expect((await signIn('lomi', '4321', 'yorun')).status).toBe(200)
  expect((await signIn('orvel', '1234', 'tovin', createDevice(server, 'dev_other'))).status).toBe(403)
  const { headers } = await signIn(' Orvel ', '1234')
  expect(await session(headers)).toMatchObject({ authenticated: true, project_allowed: true })
  expect(await session({})).toMatchObject({ authenticated: false, device_approved: true })
  const { devices } = (await phone.ask('GET', '/api/devices')).body
  expect(devices).toMatchObject([{ id: 'dev_phone', role: 'master', user_username: 'orvel' }])
})

test('leaves the device to whoever works there when somebody signs in for an order alone', async () => {
  await signIn('orvel', '1234')
  const order = { username: 'talvia', pin: '5678', project_id: 'tovin', is_for_order: true }
  const { user_token } = (await phone.ask('POST', '/api/auth/user-login', order)).body
  expect(await session({ 'x-user-token': user_token })).toMatchObject({ user: { username: 'talvia' } })
  expect((await phone.ask('GET', '/api/devices')).body.devices).toMatchObject([{ user_username: 'orvel' }])
})

test('keeps PINs to itself, and ends other sign-ins with a new one', async () => {
  const owner = await signIn('orvel', '1234')
  const elsewhere = await signIn('orvel', '1234')
  const reply = await save({ ...account, id: 'usr_orvel', username: 'x', role: 'user', pin: 'yeni-pin' }, owner.headers)
  expect(reply.body.user).toMatchObject({ username: 'orvel', role: 'master' })
  expect(JSON.stringify(reply.body)).not.toMatch(/yeni-pin|pin_hash/)
  expect((await session(elsewhere.headers)).authenticated).toBe(false)
  expect((await session(owner.headers)).authenticated).toBe(true)
  expect((await phone.ask('GET', '/api/auth/public-profiles')).body.profiles[0]).not.toHaveProperty('pin')
  await server.restart()
  expect([(await signIn('orvel', '1234')).status, (await signIn('orvel', 'yeni-pin')).status]).toEqual([401, 200])
})

test('lets only administrators change accounts, and only a master make masters', async () => {
  const owner = await signIn('orvel', '1234')
  const rights = { tovin_modules: ['chat', 'admin_panel'] }
  const deputy = { ...account, id: 'usr_deniz', pin: '2468', yorun_permissions: rights }
  for (const headers of [{}, (await signIn('talvia', '5678')).headers])
    expect((await save(deputy, headers)).status).toBe(403)
  expect((await save(deputy, owner.headers)).status).toBe(200)
  const second = await signIn('deniz', '2468')
  expect((await save({ ...account, username: 'ada' }, second.headers)).status).toBe(200)
  expect((await save({ ...deputy, role: 'master' }, second.headers)).status).toBe(403)
  for (const id of ['usr_orvel', undefined])
    expect((await save({ id, username: ' Orvel', role: 'user', pin: '1' }, second.headers)).status).toBe(403)
  expect((await save({ ...account, id: 'usr_x' }, owner.headers)).status).toBe(409)
  expect((await save({ ...account, username: ' ' }, owner.headers)).status).toBe(400)
  expect((await save({ ...account, role: 'king' }, owner.headers)).status).toBe(400)

  expect((await phone.ask('POST', '/api/auth/users/usr_orvel/delete', undefined, owner.headers)).status).toBe(403)
  expect((await phone.ask('POST', '/api/auth/users/usr_deniz/delete', undefined, owner.headers)).status).toBe(200)
  expect((await session(second.headers)).authenticated).toBe(false)
})

test('gives a changed role to those who hold it, and lets the learning app’s word follow a new one', async () => {
  const { headers } = await signIn('orvel', '1234')
  const { roles } = (await phone.ask('GET', '/api/auth/users', undefined, headers)).body
  const { is_system: _system, ...student } = roles.find(({ id }: { id: string }) => id === 'student')
  const saveRole = (role: object) => phone.ask('POST', '/api/auth/roles/save', { ...role, scope: 'system' }, headers)
  await save({ id: 'usr_lomi', username: 'lomi', role: 'student', allowed_projects: ['yorun', 'ssh'] }, headers)
  const yorun_permissions = { ...student.yorun_permissions, allowed_subjects: ['math'] }
  const { body } = await saveRole({ ...student, allowed_projects: ['yorun', 'tovin'], yorun_permissions })
  // What she alone was given stays.
  expect(body.users.at(-1)).toMatchObject({
    username: 'lomi',
    allowed_projects: ['yorun', 'ssh', 'tovin'],
    yorun_permissions: { student_panel: true, allowed_subjects: ['math'], tovin_modules: ['chat'] },
  })
  expect((await signIn('lomi', '4321')).status).toBe(200)
  expect((await saveRole({ ...student, id: 'admin_master' })).status).toBe(403)
  expect((await saveRole({ ...student, id: 'unknown' })).status).toBe(404)

  const { user } = (await save({ id: 'usr_talvia', username: 'talvia', role: 'student' }, headers)).body
  expect(user).toMatchObject({ project_roles: { yorun: 'öğrenci' }, allowed_projects: ['tovin', 'yorun'] })
})

test('makes whoever tries many PINs wait, each time longer', () => {
  let now = 0
  const tries = createTries(() => now)
  const waits = Array.from({ length: 5 }, () => tries.begin('a'))
  expect([waits, tries.begin('b')]).toEqual([[0, 0, 0, 0, 1], 0])
  now += 1
  expect([tries.begin('a'), tries.begin('a')]).toEqual([0, 2])
  tries.succeeded('a')
  expect(tries.begin('a')).toBe(0)
})
