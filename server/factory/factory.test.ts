import { afterEach, beforeEach, expect, test } from 'vitest'
import { createDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'

let server: TestServer
let phone: ReturnType<typeof createDevice>

beforeEach(async () => {
  server = await startServer({ seed: true })
  phone = createDevice(server)
  await phone.register()
})
afterEach(() => server.close())

const files = async (project: string) =>
  (await phone.ask('GET', `/api/factory/project-dms?project_id=${project}`)).body.files.map(
    (file: { name: string }) => file.name,
  )
const run = (feature_id: string, step_code: string) =>
  phone.ask('POST', '/api/factory/feature-run-step', { feature_id, step_code })

test('takes a feature step by step to staging, then live, and keeps what it produces', async () => {
  const intake = { project_id: 'Holvet', title: 'Çok Dilli Asistan', description: 'Üç dilde yanıt' }
  const { feature } = (await phone.ask('POST', '/api/factory/feature-create', intake)).body
  expect(feature).toMatchObject({ project_id: 'holvet', progress: 0, branch: 'feature/cok-dilli-asistan' })
  expect(await files('holvet')).toEqual([`${feature.code}/SPEC.md`])
  const goLive = () => phone.ask('POST', '/api/factory/feature-go-live', { feature_id: feature.id })
  expect((await goLive()).status).toBe(409)
  const steps = feature.steps as { code: string }[]
  for (const { code } of steps) await run(feature.id, code)
  const again = (await run(feature.id, 'S1')).body.feature
  expect(again).toMatchObject({ status: 'staging_ready', progress: 100 })
  expect(await files('holvet')).toHaveLength(7)
  const path = encodeURIComponent(again.steps[0].expectedFile)
  expect((await phone.ask('GET', `/api/file-view?path=${path}`)).body.content).toContain('Kabul ölçütleri')
  expect((await goLive()).body.feature.status).toBe('live')
})

test('refuses a step whose tests fail, and leaves the feature where it was', async () => {
  const { features } = (await phone.ask('GET', '/api/factory/features?project_id=tovin')).body
  const faulty = features.find(({ description }: { description: string }) => description.includes('hata'))
  expect(await run(faulty.id, 'S3')).toMatchObject({
    status: 409,
    body: { detail: expect.stringContaining('kırmızı') },
  })
  const after = (await phone.ask('GET', '/api/factory/features?project_id=tovin')).body.features
  expect(after).toEqual(features)
})

test('sends pages that agents made as strangers, and only those of the project', async () => {
  const page = await phone.ask('GET', '/api/projects/tovin/preview/docs/FLOORPLAN.html')
  expect(page.headers.get('content-security-policy')).toMatch(/^sandbox allow-scripts(?!.*same-origin)/)
  const app = { 'user-agent': 'Mozilla/5.0 (Linux; android 14;wv)' }
  const inApp = await phone.ask('GET', '/api/projects/tovin/preview/docs/FLOORPLAN.html', undefined, app)
  expect(inApp.headers.get('content-security-policy')).toMatch(/^sandbox(?!.*scripts)/)
  expect(page.body).toContain('Kat Planı')
  expect((await phone.ask('GET', '/api/projects/pendro/preview/docs/FLOORPLAN.html')).status).toBe(404)
  expect((await createDevice(server, 'dev_x').ask('GET', '/api/projects/tovin/preview/SCHEMA.sql')).status).toBe(401)
})

test('finds documents by what is in them and by whose they are', async () => {
  const file = { docId: 'x', deptId: 'hukuk', format: 'MD', summary: '', title: 'Sözleşme' }
  const sent = [
    { ...file, id: 'a', agentName: 'Tuğrul', content: 'Gizlilik ve iade' },
    { ...file, id: 'b', agentName: 'Oğuz', content: 'Bütçe' },
  ]
  const search = async (query: string) =>
    (await phone.ask('POST', '/api/factory/dms-search', { query, files: sent })).body
  expect(await search('İADE tuğrul')).toMatchObject({ ok: true, matched_ids: ['a'] })
  expect((await search('sözleşme')).matched_ids).toEqual(['a', 'b'])
})
