import { afterAll, beforeAll, expect, test } from 'vitest'
import { createDevice, type TestDevice } from '../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../tests/support/startServer.ts'
import { diskFull, explainFailure } from './failures.ts'

let server: TestServer
let phone: TestDevice
beforeAll(async () => {
  server = await startServer()
  phone = createDevice(server)
  await phone.register()
  await phone.open()
})
afterAll(() => server.close())

const send = '/api/chat/send'
const huge = JSON.stringify({ prompt: 'x'.repeat(5_000_000) })

test.each<[string, number, string, string, unknown]>([
  ['malformed JSON', 400, 'POST', send, '{"prompt": "a"'],
  ['a wrong type', 400, 'POST', send, { prompt: 5 }],
  ['a number where a list belongs', 400, 'POST', '/api/chat/queue/sync', { conversation_id: 'c', queue: 3 }],
  ['a missing field', 400, 'POST', '/api/projects', { code: 'X' }],
  ['an empty prompt', 400, 'POST', send, { prompt: '  ' }],
  ['an oversized body', 413, 'POST', send, huge],
  ['an unknown mode', 400, 'POST', '/api/settings/queue-mode', { key: 'queue_execution_mode', value: 'x' }],
  ['no known change', 400, 'PATCH', '/api/conversations/c', {}],
  ['an unknown address', 404, 'GET', '/api/nothing', undefined],
  ['an unknown conversation', 404, 'GET', '/api/conversations/nothing', undefined],
  ['a way out of the pages', 404, 'GET', '/..%2fpackage.json', undefined],
])('%s gets a clear answer and changes nothing', async (_name, status, method, path, body) => {
  const before = (await phone.ask('GET', '/api/projects')).body
  const answer = await phone.ask(method, path, body)
  expect(answer.status).toBe(status)
  expect(answer.body).toEqual({ detail: expect.stringMatching(/.{8}/) })
  expect((await phone.ask('GET', '/api/projects')).body).toEqual(before)
  expect((await phone.ask('GET', '/api/conversations?project_id=tovin')).body.conversations).toEqual([])
})

test('only an approved device may send much at once', async () => {
  const body = { name: 'x'.repeat(100_000) }
  const stranger = (path: string) =>
    fetch(server.url + path, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
    })
  expect((await stranger('/api/auth/register')).status).toBe(413)
  expect((await stranger('/api/nothing')).status).toBe(413)
  expect((await phone.ask('POST', '/api/projects', body)).status).toBe(400)
})

test.each(['ENOSPC', 'SQLITE_FULL'])('a full disk (%s) is named', (code) => {
  expect(explainFailure(Object.assign(new Error('no space'), { code }))).toEqual({ status: 507, detail: diskFull })
})

test.each([
  ['not JSON', '{"action"'],
  ['not an object', '7'],
  ['a wrong type', { action: 'send', prompt: [] }],
  ['unknown', { action: 'fly' }],
])('a broken frame (%s) is answered, and the socket goes on', async (_name, frame) => {
  phone.say(frame)
  const { message, conversation_id } = await phone.hear('error')
  expect(message).toMatch(/.{8}/)
  expect(conversation_id).toBeUndefined()
})
