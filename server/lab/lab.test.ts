import sharp from 'sharp'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { DuviVozItem } from '../../src/wire/lab.ts'
import { createDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'

let server: TestServer
let phone: ReturnType<typeof createDevice>

beforeEach(async () => {
  server = await startServer()
  phone = createDevice(server)
  await phone.register()
})
afterEach(() => server.close())

const catalog = async () => (await phone.ask('GET', '/api/repo-lab')).body
const ingest = (more: object) =>
  phone.ask('POST', '/api/repo-lab/ingest', {
    url: '',
    raw_text: '',
    user_guidance: '',
    target_group_id: 'auto',
    target_project: 'auto',
    target_phase: 'Faz 2',
    workflow_mode: 'hybrid',
    image_base64: null,
    image_filename: '',
    ...more,
  })

test('makes a find of each link, from the link itself, and lists it before the rest', async () => {
  const before = (await catalog()).repos
  const url = 'https://github.com/orsa/video-kesici.git, javascript:alert(1) orsa/backtest-motoru'
  const { repos } = (await ingest({ url, user_guidance: 'Pendro için' })).body
  expect(repos).toMatchObject([
    { name: 'orsa/video-kesici', group_id: 'video_voice_youtube', status: 'inbox', target_projects: ['Pendro'] },
    { name: 'orsa/backtest-motoru', group_id: 'crypto_quant', department_code: 'TIRUN_QUANT', phase: 'Faz 2' },
  ])
  expect((await catalog()).repos).toEqual([...repos, ...before])
  expect(await ingest({ url: 'https://yok.invalid/x' })).toMatchObject({
    status: 422,
    body: { detail: /yok\.invalid/ },
  })
  expect((await phone.ask('DELETE', `/api/repo-lab/${repos[0].id}`)).status).toBe(200)
  expect((await phone.ask('DELETE', `/api/repo-lab/${before[0].id}`)).status).toBe(403)
  expect((await catalog()).repos).toHaveLength(before.length + 1)
})

test('takes a phone’s photo, which it shows later, and no file that only calls itself a picture', async () => {
  const noise = {
    width: 1600,
    height: 1200,
    channels: 3 as const,
    noise: { type: 'gaussian' as const, mean: 128, sigma: 60 },
  }
  const photo = await sharp({ create: { ...noise, background: 'white' } })
    .png()
    .toBuffer()
  expect(photo.length).toBeGreaterThan(4 * 1024 * 1024)
  const address = (bytes: Buffer) => `data:image/png;base64,${bytes.toString('base64')}`
  const { body } = await ingest({ image_base64: address(photo), image_filename: 'IMG_1.png' })
  const picture = await phone.ask('GET', body.repos[0].media_preview_url)
  expect(picture.headers.get('content-type')).toBe('image/png')
  const fake = await ingest({ image_base64: address(Buffer.from('<script>')), image_filename: 'x.png' })
  expect([fake.status, (await catalog()).repos[0].id]).toEqual([422, body.repos[0].id])
})

test('applies what is approved at a station, and keeps every decision', async () => {
  const of = (items: DuviVozItem[], code: string) => items.filter((item) => item.department_code === code)
  const before = of((await catalog()).repos, 'DEV')
  const order = { scope_type: 'department', scope_value: 'DEV', only_approved: true, applied: true }
  const { updated_ids } = (await phone.ask('POST', '/api/repo-lab/batch-apply', order)).body
  const waiting = before.filter(({ applied, status }) => !applied && status === 'approved')
  expect([updated_ids.length > 0, updated_ids]).toEqual([true, waiting.map(({ id }) => id)])
  await phone.ask('POST', '/api/repo-lab/update', { repo_id: before[0]!.id, user_note: 'Yeni not' })

  const decision = { handoff_id: 'devir-gelistirme-test', decision: 'returned_to_dev', user_note: '' }
  await phone.ask('POST', '/api/repo-lab/handoffs/decision', decision)
  await server.restart()
  const after = await catalog()
  expect(of(after.repos, 'DEV').find(({ id }) => id === before[0]!.id)).toMatchObject({ user_note: 'Yeni not' })
  expect(after.handoffs.find(({ id }: { id: string }) => id === decision.handoff_id).status).toBe('returned_to_dev')
})
