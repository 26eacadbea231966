import { once } from 'node:events'
import { connect } from 'node:net'
import { expect, test, vi } from 'vitest'
import { startServer } from '../tests/support/startServer.ts'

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
  const request = 'GET /api/version HTTP/1.1\r\nHost: localhost\r\n\r\n'
  expect(await ask(request.repeat(50))).toBe(0)
  expect(await ask(...Array.from({ length: 10 }, () => request))).toBe(10)
  await server.close()
})
