import { afterEach, expect, it, vi } from 'vitest'
import { fakeNetwork } from '../../tests/support/fakeNetwork'
import { ownOrigin, parseAddress } from './addresses'
import { createServer, withLinkToken } from './server'

vi.mock('@/config/publicOrigin', () => ({ publicOrigin: 'https://tovin.example' }))
afterEach(() => vi.unstubAllGlobals())

const pair = { id: 'dev_a', token: 'secret' }

it('takes the server of the settings for its own where the page comes from a disk', async () => {
  vi.stubGlobal('location', { protocol: 'file:', origin: 'file://' })
  const { network } = fakeNetwork({ 'GET /api/projects': {} })
  const asked = vi.spyOn(network, 'fetch')
  await createServer(network, () => pair).get('/api/projects')
  expect(asked.mock.calls[0]![0]).toBe('https://tovin.example/api/projects')
  expect([ownOrigin(), parseAddress('/a')?.href]).toEqual(['https://tovin.example', 'https://tovin.example/a'])
  expect(withLinkToken('https://tovin.example/api/a', pair)).toMatch(/\?token=dev_a%3Asecret$/)
  expect(withLinkToken('https://elsewhere.example/api/a', pair)).toBe('https://elsewhere.example/api/a')
})

it('asks by path where a server sent the page', async () => {
  vi.stubGlobal('location', { protocol: 'https:', origin: 'https://other.example' })
  const { network } = fakeNetwork({ 'GET /api/projects': {} })
  const asked = vi.spyOn(network, 'fetch')
  await createServer(network, () => pair).get('/api/projects')
  expect([asked.mock.calls[0]![0], ownOrigin()]).toEqual(['/api/projects', 'https://other.example'])
})
