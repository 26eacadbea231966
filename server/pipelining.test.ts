import { once } from 'node:events'
import fastify from 'fastify'
import { connect } from 'node:net'
import { Readable } from 'node:stream'
import { expect, test, vi } from 'vitest'
import { startServer } from '../tests/support/startServer.ts'
import { endWithLines } from './pipelining.ts'

const request = 'GET /api/version HTTP/1.1\r\nHost: localhost\r\n\r\n'

test('a line is cut on which one request is written after the other, and none that waits for its answers', async () => {
  const server = await startServer()
  const ask = async (...packets: string[]) => {
    const line = connect(Number(new URL(server.url).port), '127.0.0.1')
    let answers = ''
    line.on('data', (data) => (answers += String(data)))
    const end = once(line, 'close')
    for (const packet of packets) {
      const sofar = answers.length
      line.write(packet)
      await Promise.race([end, vi.waitFor(() => expect(answers.length).toBeGreaterThan(sofar))])
    }
    line.end()
    await end
    return answers.match(/HTTP\/1.1 \d+/g)?.length ?? 0
  }
  expect(await ask(request.repeat(50))).toBe(0)
  expect(await ask(...Array.from({ length: 10 }, () => request))).toBe(10)
  await server.close()
})

test('an answer behind another one ends with its line as well', async () => {
  const app = fastify()
  endWithLines(app)
  const answers: Readable[] = []
  app.get('/api/version', () => {
    const answer = new Readable({ read: () => {} })
    answers.push(answer)
    return answer
  })
  const line = connect(Number(new URL(await app.listen({ host: '127.0.0.1', port: 0 })).port), '127.0.0.1')
  line.write(request.repeat(2))
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  line.destroy()
  await vi.waitFor(() => expect(answers.map(({ destroyed }) => destroyed)).toEqual([true, true]))
  await app.close()
})
