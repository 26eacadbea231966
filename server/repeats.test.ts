import { expect, it } from 'vitest'
import { createDevice } from '../tests/support/serverDevice.ts'
import { startServer } from '../tests/support/startServer.ts'

it('does what one press asks for once, however often it comes, and tells the same each time', async () => {
  const server = await startServer()
  const device = createDevice(server)
  await device.register()
  await device.ask('POST', '/api/domains/dnhost/quick-connect')
  const buy = async (press: string) => {
    const wish = { domain: 'yeni.gr', project_id: 'dulmo', period_years: 2, auto_delegate_cloudflare: false }
    const { status, body } = await device.ask('POST', '/api/domains/dnhost/register', wish, {
      'idempotency-key': press,
    })
    return [status, body.ok]
  }
  expect(await Promise.all([buy('a'), buy('a')])).toEqual([
    [200, true],
    [200, true],
  ])
  expect(await buy('b')).toEqual([409, undefined])
  expect(await buy('a')).toEqual([200, true])
  await server.close()
})
