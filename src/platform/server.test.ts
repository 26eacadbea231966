import { expect, it } from 'vitest'
import { createServer, type Method } from './server'

const upstream = 'no healthy upstream'

it.each<[string, Method, number, string | null, object]>([
  ['a proxy’s word for a good answer', 'GET', 200, upstream, { ok: false, status: 0 }],
  ['or for a change that was made', 'POST', 200, upstream, { ok: false, status: 0 }],
  ['silence for the answer to a question', 'GET', 200, '', { ok: false, status: 0 }],
  ['a refusal in words of its own for none', 'POST', 503, upstream, { ok: false, status: 503, body: null }],
])('never takes %s', async (_, method, status, text, reply) => {
  expect(await asked(method, status, text)).toMatchObject(reply)
})

it('takes silence for a yes to a change, and a file as it is', async () => {
  expect(await asked('DELETE', 204, null)).toMatchObject({ ok: true, status: 204, body: null })
  expect(await (await serverThatSays(200, upstream).getFile('/a')).body?.text()).toBe(upstream)
})

it('leaves out what the server has nothing to say about, and keeps each null that says something', async () => {
  const text = '{"files":null,"queue":[{"id":"a","attachments":null,"reply_to":null},null],"subproject_id":null}'
  const { body } = await asked('GET', 200, text)
  expect(body).toStrictEqual({ queue: [{ id: 'a', reply_to: null }, null], subproject_id: null })
})

const asked = (method: Method, status: number, text: string | null) =>
  serverThatSays(status, text).request(method, '/a')

const serverThatSays = (status: number, text: string | null) =>
  createServer({ fetch: async () => new Response(text, { status }), openSocket: () => null! }, () => ({
    id: '',
    token: '',
  }))
