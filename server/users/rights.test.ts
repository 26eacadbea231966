import { afterAll, beforeAll, expect, test } from 'vitest'
import type { ServerTask } from '../../src/wire/tasks.ts'
import { createDevice, type TestDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'
import { wordsOf } from '../chat/envelope.ts'

let server: TestServer
let owner: TestDevice
let tablet: TestDevice
let spec: string

const signIn = (device: TestDevice, username: string, pin: string, project_id = 'tovin') =>
  device.ask('POST', '/api/auth/user-login', { username, pin, project_id })

/** The tablet is Talvia's: her rights name the projects "tovin" and "yorun", the chat and the lab. */
beforeAll(async () => {
  server = await startServer({ seed: true, pins: { orvel: '1234', talvia: '5678', lomi: '4321' } })
  owner = createDevice(server, 'dev_owner')
  tablet = createDevice(server, 'dev_tablet')
  await owner.register()
  await tablet.register()
  await owner.ask('POST', '/api/devices/dev_tablet/approve')
  for (const project_id of ['tovin', 'pendro'])
    await owner.ask('POST', '/api/conversations', { conversation_id: `in_${project_id}`, project_id })
  await owner.ask('POST', '/api/conversations', { conversation_id: 'was_in_pendro', project_id: 'pendro' })
  await owner.ask('POST', '/api/conversations/merge', { conversation_ids: ['in_pendro', 'was_in_pendro'] })
  const waiting = { id: 'waits_in_pendro', text: 'sonra', is_editing: true }
  await owner.ask('POST', '/api/chat/queue/enqueue', { ...waiting, conversation_id: 'in_pendro' })
  const { user_token } = (await signIn(owner, 'orvel', '1234')).body
  const deniz = { username: 'deniz', pin: '8765', role: 'user', allowed_projects: ['tovin', 'holvet'] }
  const account = { ...deniz, yorun_permissions: { tovin_modules: [] } }
  await owner.ask('POST', '/api/auth/users/save', account, { 'x-user-token': user_token })
  const feature = { project_id: 'pendro', title: 'Filo', description: '' }
  spec = `${(await owner.ask('POST', '/api/factory/feature-create', feature)).body.feature.code}/SPEC.md`
  await tablet.open()
})
afterAll(() => server.close())

const prompt = { prompt: 'merhaba' }
const requests: [string, string, unknown, number][] = [
  ['GET', '/api/projects', undefined, 200],
  ['GET', '/api/conversations?project_id=tovin', undefined, 200],
  ['GET', '/api/conversations?project_id=pendro', undefined, 403],
  ['GET', '/api/conversations/in_pendro', undefined, 403],
  ['GET', '/api/conversations/was_in_pendro', undefined, 403],
  ['POST', '/api/conversations', { project_id: 'pendro' }, 403],
  ['POST', '/api/chat/send', { ...prompt, conversation_id: 'in_tovin', project_id: 'tovin' }, 200],
  ['POST', '/api/chat/send', { ...prompt, conversation_id: 'in_pendro', project_id: 'tovin' }, 403],
  ['POST', '/api/chat/send', { ...prompt, conversation_id: 'was_in_pendro', project_id: 'tovin' }, 403],
  ['DELETE', '/api/chat/queue/item/waits_in_pendro', undefined, 403],
  ['POST', '/api/chat/queue/enqueue', { id: 'waits_in_pendro', text: 'başka', conversation_id: 'in_tovin' }, 403],
  ['POST', '/api/conversations/merge', { conversation_ids: ['in_tovin', 'in_pendro'] }, 403],
  ['POST', '/api/projects', { name: 'Yeni' }, 403],
  ['POST', '/api/projects/pendro/subprojects', { name: 'Yeni' }, 403],
  ['GET', '/api/file-view?path=/root/projects/pendro/akis-notlari.md', undefined, 403],
  ['GET', '/api/file-download?path=file:///root/projects/pendro/rapor.pdf', undefined, 403],
  ['GET', '/api/factory/features?project_id=pendro', undefined, 403],
  ['GET', '/api/crm/contacts?project_id=all', undefined, 200],
  ['PATCH', '/api/crm/contacts/c-eleni', { crm_conversation_id: 'in_tovin' }, 403],
  ['GET', '/api/connections/github/status', undefined, 200],
  ['POST', '/api/domains/dnhost/disconnect', undefined, 403],
]

test('a device at which nobody has signed in may do all, and so may one with the learning app’s user', async () => {
  expect((await signIn(tablet, 'lomi', '4321', 'yorun')).status).toBe(200)
  expect((await tablet.ask('GET', '/api/conversations?project_id=pendro')).status).toBe(200)
})

test.each(requests)('%s %s %o is answered as the rights of whoever has signed in say: %i', async (...request) => {
  await signIn(tablet, 'talvia', '5678')
  const [method, path, body, status] = request
  const reply = await tablet.ask(method, path, body)
  expect(reply.status).toBe(status)
  if (status === 403) expect(reply.body.detail).toMatch(/yetki/)
})

test('a feature’s specification is read by whoever may open its project', async () => {
  const read = async (device: TestDevice) => (await device.ask('GET', `/api/file-view?path=${spec}`)).status
  await signIn(tablet, 'talvia', '5678')
  expect([await read(tablet), await read(owner)]).toEqual([403, 200])
})

test('whoever sees some projects orders those, and all others keep their places', async () => {
  await signIn(tablet, 'deniz', '8765')
  const list = async (device: TestDevice) =>
    (await device.ask('GET', '/api/projects')).body.projects.map(({ id }: { id: string }) => id)
  expect(await list(tablet)).toEqual(['tovin', 'holvet'])
  await tablet.ask('POST', '/api/projects/reorder', { project_ids: ['holvet', 'pendro', 'tovin'] })
  expect(await list(tablet)).toEqual(['holvet', 'tovin'])
  expect(await list(owner)).toEqual(['holvet', 'pendro', 'drevmark', 'tovin', 'tirun', 'kuloterin'])
})

test('without the right to chat, one reads what others write', async () => {
  await signIn(tablet, 'deniz', '8765')
  await tablet.open()
  const noChat = expect.stringContaining('Sohbet & İstem Gönderme')
  const place = { conversation_id: 'in_tovin', project_id: 'tovin' }
  const orders: [string, string, unknown][] = [
    ['POST', '/api/chat/send', { ...prompt, ...place }],
    ['POST', '/api/chat/cancel?conversation_id=in_tovin', undefined],
    ['POST', '/api/chat/resume', { ...prompt, ...place }],
    ['POST', '/api/chat/queue/enqueue', { id: 'user_2', text: 'merhaba', ...place }],
    ['POST', '/api/chat/queue/run-next', place],
    ['DELETE', '/api/chat/queue?conversation_id=in_tovin', undefined],
    ['POST', '/api/voice/transcribe', undefined],
  ]
  for (const order of orders)
    expect(await tablet.ask(...order)).toMatchObject({ status: 403, body: { detail: noChat } })
  tablet.say({ action: 'send', item_id: 'user_3', ...prompt, ...place })
  expect(await tablet.hear('error')).toMatchObject({ item_id: 'user_3', message: noChat })
  expect((await tablet.ask('GET', '/api/conversations/in_tovin')).status).toBe(200)
})

test('tells a device nothing of projects that its user may not open, and whoever may know all that runs', async () => {
  await signIn(tablet, 'talvia', '5678')
  await tablet.open()
  await owner.open()
  const place = { conversation_id: 'in_pendro', project_id: 'pendro' }
  await owner.ask('POST', '/api/control/agent', { speed: 0 })
  await owner.ask('POST', '/api/chat/send', { ...prompt, ...place })
  await owner.ask('POST', '/api/chat/send', { ...prompt, conversation_id: 'in_tovin', project_id: 'tovin' })
  await tablet.hear('ack', 'in_tovin')
  const tasksFor = async (device: TestDevice) => Object.keys((await device.ask('GET', '/api/chat/status')).body.tasks)
  expect([await tasksFor(tablet), await tasksFor(owner)]).toEqual([['in_tovin'], ['in_pendro', 'in_tovin']])
  await owner.ask('POST', '/api/control/agent', { speed: 1000 })
  await owner.hear('done', 'in_pendro')
  await tablet.hear('done', 'in_tovin')
  // There is no conversation yet where the first prompt of a new chat waits.
  const first = { id: 'first', text: 'sonra', is_editing: true, conversation_id: 'new_in_pendro', project_id: 'pendro' }
  await owner.ask('POST', '/api/chat/queue/enqueue', first)
  expect((await tablet.ask('DELETE', '/api/chat/queue?conversation_id=new_in_pendro')).status).toBe(403)
  await owner.ask('PATCH', '/api/conversations/in_tovin', { title: 'Son' })
  await expect.poll(() => tablet.events.at(-1)?.type).toBe('title_updated')
  expect(JSON.stringify(tablet.events)).not.toContain('pendro')
})

test('an answer rings at the devices of whoever has asked, also for a prompt that has waited', async () => {
  await signIn(owner, 'orvel', '1234')
  await signIn(tablet, 'talvia', '5678')
  for (const device of [owner, tablet]) await device.open()
  const place = { conversation_id: 'of_both', project_id: 'tovin' }
  await owner.ask('POST', '/api/control/agent', { speed: 0 })
  await owner.ask('POST', '/api/chat/send', { ...prompt, ...place })
  await tablet.ask('POST', '/api/chat/queue/enqueue', { id: 'waits', text: 'sonra', ...place })
  await owner.ask('POST', '/api/control/agent', { speed: 1000 })
  for (const [asker, other] of [
    [owner, tablet],
    [tablet, owner],
  ] as const) {
    expect((await asker.hear('done', 'of_both')).suppress_tovin_notification).toBeNull()
    expect((await other.hear('done', 'of_both')).suppress_tovin_notification).toBe(true)
  }
  const recent = async (device: TestDevice) => {
    const { recent_finished } = (await device.ask('GET', '/api/chat/status')).body
    return recent_finished.slice(0, 2).map((one: ServerTask) => [wordsOf(one.prompt), one.suppress_tovin_notification])
  }
  expect(await recent(owner)).toEqual([
    ['sonra', true],
    ['merhaba', null],
  ])
  expect(await recent(tablet)).toEqual([
    ['sonra', null],
    ['merhaba', true],
  ])
})

test('the socket asks for the same rights, and the owner gets his own back with his sign-in', async () => {
  tablet.say({ action: 'send', item_id: 'user_1', ...prompt, conversation_id: 'in_pendro' })
  const refusal = { item_id: 'user_1', message: 'Bu projeye erişim yetkiniz yok.' }
  expect(await tablet.hear('error')).toMatchObject(refusal)

  const { user_token } = (await signIn(owner, 'orvel', '1234')).body
  const isOpen = async () => (await tablet.ask('GET', '/api/conversations/in_pendro')).status === 200
  expect(await isOpen()).toBe(false)
  await tablet.ask('GET', '/api/auth/user-session?project_id=tovin', undefined, { 'x-user-token': user_token })
  expect(await isOpen()).toBe(true)

  await signIn(tablet, 'talvia', '5678')
  const asOwner = { 'x-user-token': user_token }
  await owner.ask('POST', '/api/auth/users/usr_talvia/delete', undefined, asOwner)
  expect(await isOpen()).toBe(false)
  // Whoever gets her name is somebody else.
  for (const pin of ['1357', '2468']) {
    const form = { username: 'talvia', pin, role: 'master' }
    const { user } = (await owner.ask('POST', '/api/auth/users/save', form, asOwner)).body
    expect([user.id, await isOpen()]).toEqual(['usr_talvia_2', false])
  }
})

test('answers whoever asks, also when somebody else has signed in at the device since', async () => {
  const { user_token } = (await signIn(owner, 'orvel', '1234')).body
  await signIn(owner, 'deniz', '8765')
  const asOwner = { 'x-user-token': user_token }
  const place = { conversation_id: 'in_pendro', project_id: 'pendro' }
  const read = async (headers?: Record<string, string>) =>
    (await owner.ask('GET', '/api/conversations/in_pendro', undefined, headers)).status
  expect([await read(), await read(asOwner)]).toEqual([403, 200])

  await owner.ask('POST', '/api/chat/send', { ...prompt, ...place }, asOwner)
  const last = async () => (await owner.ask('GET', '/api/chat/status', undefined, asOwner)).body.last_finished
  await expect.poll(last).toMatchObject({ conversation_id: 'in_pendro' })
  expect((await last()).suppress_tovin_notification).toBeNull()

  // A closed account opens nothing, not even at the company's first device, nor with a sign-in from before.
  const listed = async (headers?: Record<string, string>) =>
    (await owner.ask('GET', '/api/projects', undefined, headers)).body.projects
  const { user_token: hers } = (await signIn(owner, 'deniz', '8765')).body
  await owner.ask('POST', '/api/auth/users/save', { username: 'deniz', role: 'user', status: 'closed' }, asOwner)
  expect(await listed()).toEqual([])
  await signIn(owner, 'orvel', '1234')
  expect(await listed({ 'x-user-token': hers })).toEqual([])
  expect(await listed()).not.toEqual([])
})

test('whoever has left, and a device without the workspace, learn nothing but the lessons', async () => {
  const asOwner = { 'x-user-token': (await signIn(owner, 'orvel', '1234')).body.user_token }
  const ece = { username: 'ece', role: 'parent', allowed_projects: ['tovin', 'yorun'] }
  const account = { ...ece, yorun_permissions: { tovin_modules: ['chat', 'admin_panel'] } }
  const save = (news: object) => owner.ask('POST', '/api/auth/users/save', { ...account, ...news }, asOwner)
  const allow = (allowed_projects: string[]) =>
    owner.ask('POST', '/api/devices/dev_tablet/permissions', { allowed_projects, yorun_role: 'student' }, asOwner)
  const form = new FormData()
  form.append('file', new Blob(['maaşlar']), 'maas.txt')
  const headers = { 'x-device-id': owner.id, 'x-device-token': owner.token, ...asOwner }
  const upload = async (path: string) =>
    (await fetch(server.url + path, { method: 'POST', body: form, headers })).json() as Promise<any>
  const { file } = await upload('/api/chat/upload')
  const paper = (await upload('/api/yorun/upload-resource')).resources.at(-1)
  const reads = [
    file.url,
    '/api/conversations?project_id=tovin',
    '/api/pendro/reconciliations',
    '/api/telemetry/efficiency',
    '/api/settings/address-book',
    '/api/email/zoho/status',
    '/api/auth/users',
    '/api/yorun/curriculum',
    paper.url,
  ]
  const rings = { type: 'reduz_incoming_call', call_id: '1' }
  await save({ pin: '1357' })
  const asEce = { 'x-user-token': (await signIn(tablet, 'ece', '1357')).body.user_token }
  const learnt = async () => {
    tablet.close()
    tablet.events = []
    await tablet.open()
    await tablet.hear('sync_state')
    for (const event of [rings, { type: 'sync_state', tasks: {} }])
      await owner.ask('POST', '/api/control/event', { event })
    await expect.poll(() => tablet.events.at(-1)?.type).toBe('sync_state')
    const answers = await Promise.all(reads.map((path) => tablet.ask('GET', path, undefined, asEce)))
    return [...answers.map(({ status }) => status), tablet.events[0]!.type]
  }
  const all = [200, 200, 200, 200, 200, 200, 200, 200, 200, rings.type]
  const lessons = [404, 403, 403, 403, 403, 403, 403, 200, 200, 'sync_state']
  expect(await learnt()).toEqual(all)
  await allow(['yorun'])
  expect(await learnt()).toEqual(lessons)
  expect((await tablet.ask('GET', '/api/projects', undefined, asEce)).body).toEqual({ projects: [] })
  await allow(['tovin', 'yorun'])
  expect(await learnt()).toEqual(all)
  for (const news of [{ status: 'closed' }, { status: 'active', allowed_projects: ['yorun'] }]) {
    await save(news)
    expect(await learnt()).toEqual(lessons)
  }
})

test('a role that opens other projects calls back the pages of those who hold it', async () => {
  const asOwner = { 'x-user-token': (await signIn(owner, 'orvel', '1234')).body.user_token }
  await signIn(tablet, 'talvia', '5678')
  await tablet.open()
  const event = { type: 'sync_state', tasks: {} }
  const listeners = async () => (await owner.ask('POST', '/api/control/event', { event })).body.heard
  const { roles } = (await owner.ask('GET', '/api/auth/users', undefined, asOwner)).body
  const { is_system: _system, ...role } = roles.find(({ id }: { id: string }) => id === 'parent')
  for (const [news, count] of [
    [{ tovin_modules: ['chat'] }, 1],
    [{ allowed_projects: ['yorun'] }, 0],
  ] as const) {
    await owner.ask('POST', '/api/auth/roles/save', { ...role, ...news, scope: 'system' }, asOwner)
    await expect.poll(listeners).toBe(count)
  }
})
