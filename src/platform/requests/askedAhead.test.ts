// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

const pair = { 'x-device-id': 'dev', 'x-device-token': 'gizli' }
const answered = (body: unknown) => Promise.resolve(Response.json(body))

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

async function startPage(answer: Promise<Response | null>) {
  vi.resetModules()
  window.__TOVIN_ASKED__ = [{ path: '/api/projects', headers: pair, askedAt: Date.now(), answer }]
  const { browserNetwork, createServer } = await import('../server')
  const asked = vi.fn(() => answered({ from: 'page' }))
  const server = createServer({ ...browserNetwork(), fetch: asked }, () => ({ id: 'dev', token: 'gizli' }))
  return async (path = '/api/projects', headers = {}) =>
    (await server.get<{ from: string }>(path, { headers })).body?.from
}

it('takes the answer to what left before the scripts came, once', async () => {
  const ask = await startPage(answered({ from: 'before' }))
  expect(await ask('/api/skills')).toBe('page')
  expect(await ask()).toBe('before')
  expect(await ask()).toBe('page')
})

it('asks by itself where no answer came, or a while has passed', async () => {
  const ask = await startPage(Promise.resolve(null))
  expect(await ask()).toBe('page')
  const askLate = await startPage(answered({ from: 'before' }))
  vi.advanceTimersByTime(16_000)
  expect(await askLate()).toBe('page')
})

it.each([
  ['for another person', '/api/projects', { 'x-user-token': 'somebody' }],
  ['in other words', '/api/projects?all=1', {}],
])('keeps no answer for later when the page asks %s', async (_, path, headers) => {
  const ask = await startPage(answered({ from: 'before' }))
  expect(await ask(path, headers)).toBe('page')
  expect(await ask()).toBe('page')
})
