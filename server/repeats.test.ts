import { connect } from 'node:net'
import { expect, it } from 'vitest'
import { createDevice } from '../tests/support/serverDevice.ts'
import { startServer } from '../tests/support/startServer.ts'

it('does what one press asks for once, however often it comes, and tells the same each time', async () => {
  const server = await startServer()
  const device = createDevice(server)
  await device.register()
  await device.ask('POST', '/api/domains/dnhost/quick-connect')
  const buy = async (press: string, user = 'orvel') => {
    const wish = { domain: 'yeni.gr', project_id: 'dulmo', period_years: 2, auto_delegate_cloudflare: false }
    const { status, body } = await device.ask('POST', '/api/domains/dnhost/register', wish, {
      'idempotency-key': press,
      'x-user-token': user,
    })
    return [status, body.ok]
  }
  expect(await Promise.all([buy('a'), buy('a')])).toEqual([
    [200, true],
    [200, true],
  ])
  expect(await buy('b')).toEqual([409, undefined])
  expect(await buy('a')).toEqual([200, true])
  // What somebody else was told is not for him.
  expect(await buy('a', 'ada')).toEqual([409, undefined])
  await server.close()
})

it('takes a file that comes again because its first way broke, and no second copy of one that has arrived', async () => {
  const server = await startServer()
  const device = createDevice(server)
  await device.register()
  const form = [
    '--x',
    'content-disposition: form-data; name="file"; filename="not.txt"',
    '',
    'Uzun bir not',
    '--x--',
    '',
  ].join('\r\n')
  const upload = (body: string) =>
    device.ask('POST', '/api/chat/upload', body, {
      'content-type': 'multipart/form-data; boundary=x',
      'idempotency-key': 'a',
    })

  const { port } = new URL(server.url)
  const line = connect(Number(port), '127.0.0.1')
  const head = [
    'POST /api/chat/upload HTTP/1.1',
    'host: x',
    `x-device-id: ${device.id}`,
    `x-device-token: ${device.token}`,
    'idempotency-key: a',
    'content-type: multipart/form-data; boundary=x',
    `content-length: ${form.length}`,
    '',
    form.slice(0, 80),
  ]
  line.write(head.join('\r\n'))
  const uploads = async () => (await device.ask('GET', '/api/control/requests?path=/api/chat/upload')).body.requests
  await expect.poll(uploads).toHaveLength(1)
  line.destroy()

  const first = await upload(form)
  expect(first).toMatchObject({ status: 200, body: { file: { name: 'not.txt', size: 12 } } })
  expect((await upload(form)).body).toEqual(first.body)
  await server.close()
})
