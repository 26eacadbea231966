import fastify, { type FastifyInstance } from 'fastify'
import { Readable } from 'node:stream'
import { setTimeout } from 'node:timers/promises'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { compressTexts } from './compression.ts'

const text = 'bir metin '.repeat(500)
let app: FastifyInstance
beforeEach(() => {
  app = fastify({ forceCloseConnections: true })
  compressTexts(app)
})
afterEach(() => app.close())

test('of many texts that are asked for at once, some come as they are', async () => {
  app.get('/', (_request, reply) => reply.type('text/plain').send(text))
  const ask = () => app.inject({ url: '/', headers: { 'accept-encoding': 'br' } })
  const answers = await Promise.all(Array.from({ length: 100 }, ask))
  const plain = answers.filter(({ headers }) => !headers['content-encoding'])
  expect(plain.length).toBeGreaterThan(0)
  expect(plain.length).toBeLessThan(100)
  expect(plain.every(({ body }) => body === text)).toBe(true)
  expect((await ask()).headers['content-encoding']).toBe('br')
})

test('whoever goes away before the end leaves nothing open', async () => {
  const endless = new Readable({ read: () => {} })
  endless.push(text)
  app.get('/', (_request, reply) => reply.type('text/plain').send(endless))
  const stop = new AbortController()
  const answer = fetch(await app.listen({ host: '127.0.0.1', port: 0 }), { signal: stop.signal }).catch(() => {})
  while (!endless.readableFlowing) await setTimeout(5)
  stop.abort()
  await answer
  await vi.waitFor(() => expect(endless.destroyed).toBe(true))
})
