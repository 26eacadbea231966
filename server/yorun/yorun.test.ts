import { afterEach, beforeEach, expect, test } from 'vitest'
import { createDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'

let server: TestServer
let tablet: ReturnType<typeof createDevice>

beforeEach(async () => {
  server = await startServer({ pins: { lomi: '1234', talvia: '5678' } })
  tablet = createDevice(server)
  await tablet.register()
})
afterEach(() => server.close())

async function signIn(username: string, pin: string) {
  const { status, body } = await tablet.ask('POST', '/api/auth/user-login', { username, pin, project_id: 'yorun' })
  return { status, headers: { 'x-user-token': String(body.user_token ?? '') }, body }
}
const play = (updatedAt: number, more = {}) => ({ badges: [], last_location: { updatedAt }, ...more })
const answer = (is_correct: boolean, gamification: object) =>
  tablet.ask('POST', '/api/yorun/answer', { question_id: 'q-ch1-01', is_correct, selected_option: 'a', gamification })
const progress = async () => (await tablet.ask('GET', '/api/yorun/curriculum')).body.progress

test('counts answers by the tablet’s rules and clock, each once, and keeps what was earned anywhere', async () => {
  await answer(true, play(100, { badges: ['first_step'], combo: 1 }))
  await answer(true, play(101, { combo: 2 }))
  await answer(true, play(101, { combo: 2 }))
  await answer(true, play(90, { badges: ['combo_5'], combo: 9 }))
  const { questions, gamification } = await progress()
  expect(questions['q-ch1-01']).toMatchObject({ bilingual_streak: 3, total_correct: 3, last_answered_at: 101 })
  expect(gamification).toMatchObject({ combo: 2, badges: ['combo_5', 'first_step'] })
})

test('lets only a parent add questions and papers, and begin anew', async () => {
  const words = { correct_tr: 'Evet', correct_gr: 'Ναι', wrong1_tr: 'Hayır', wrong1_gr: 'Όχι' }
  const question = { subject_id: 'history', chapter_id: 'hist-ch1', q_tr: 'Soru?', q_gr: 'Ερώτηση;', ...words }
  const writes: [string, object][] = [
    ['/api/yorun/add-question', question],
    ['/api/yorun/reset-progress', { reset_all: true }],
  ]
  const child = await signIn('lomi', '1234')
  for (const [path, body] of writes) {
    expect((await tablet.ask('POST', path, body)).status).toBe(403)
    expect((await tablet.ask('POST', path, body, child.headers)).status).toBe(403)
  }
  await answer(true, play(1))
  const parent = await signIn('talvia', '5678')
  const before = (await tablet.ask('GET', '/api/yorun/version')).body.data_hash
  for (const [path, body] of writes) expect((await tablet.ask('POST', path, body, parent.headers)).status).toBe(200)
  const { questions, progress: now } = (await tablet.ask('GET', '/api/yorun/curriculum')).body
  expect([questions.at(-1), now.questions]).toMatchObject([{ q_tr: 'Soru?', correct: 'a' }, {}])
  expect((await tablet.ask('GET', '/api/yorun/version')).body.data_hash).not.toBe(before)

  const form = new FormData()
  form.append('file', new Blob(['<script>alert(1)</script>']), 'sayfa.html')
  form.append('subject_id', 'math')
  form.append('title_tr', 'Sayfa')
  const headers = { 'x-device-id': tablet.id, 'x-device-token': tablet.token, ...parent.headers }
  const reply = await fetch(`${server.url}/api/yorun/upload-resource`, { method: 'POST', body: form, headers })
  const paper = ((await reply.json()) as { resources: { url: string; subject_id: string }[] }).resources.at(-1)!
  expect(paper).toMatchObject({ title_tr: 'Sayfa', subject_id: 'math' })
  expect(paper.url).toMatch(/^\/api\/uploads\/\d+_[0-9a-f]{8}_sayfa\.html$/)
  const file = await tablet.ask('GET', `/api/yorun/uploads/${paper.url.split('/').at(-1)}`)
  expect(file.headers.get('content-disposition')).toMatch(/^attachment/)
})

test('knows who is signed in, and refuses wrong PINs and strange devices', async () => {
  expect((await signIn('lomi', '9999')).status).toBe(401)
  expect((await signIn('orvel', '')).status).toBe(401)
  const chat = { username: 'lomi', pin: '1234', project_id: 'tovin' }
  expect((await tablet.ask('POST', '/api/auth/user-login', chat)).status).toBe(403)
  const { headers } = await signIn('talvia', '5678')
  const session = (head = {}) => tablet.ask('GET', '/api/auth/user-session?project_id=yorun', undefined, head)
  expect((await session(headers)).body).toMatchObject({ authenticated: true, user: { username: 'talvia' } })
  expect((await session()).body).toMatchObject({ authenticated: false, device_approved: true })
  const stranger = createDevice(server, 'dev_other')
  const login = { username: 'lomi', pin: '1234', project_id: 'yorun' }
  expect((await stranger.ask('POST', '/api/auth/user-login', login)).status).toBe(403)
})

test('answers a page from a disk for this app’s own paths only, refusals too', async () => {
  const ask = (path: string, method = 'GET') => fetch(server.url + path, { method, headers: { origin: 'null' } })
  const allowed = async (...question: Parameters<typeof ask>) =>
    (await ask(...question)).headers.get('access-control-allow-origin')
  expect((await ask('/api/auth/check')).headers.get('access-control-expose-headers')).toBe('date')
  expect(await allowed('/api/yorun/curriculum')).toBe('null')
  expect(await allowed('/api/auth/check')).toBe('null')
  expect(await allowed('/api/yorun/answer', 'OPTIONS')).toBe('null')
  expect(await allowed('/api/projects')).toBeNull()
  expect(await allowed('/api/auth/users')).toBeNull()
})

test('speaks under addresses that stay good', async () => {
  const { body } = await tablet.ask('POST', '/api/yorun/tts', { text: 'Καλημέρα', lang: 'el' })
  await server.restart()
  const sound = await fetch(server.url + body.audio_url)
  expect([sound.status, sound.headers.get('content-type')]).toEqual([200, 'audio/wav'])
})
