// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createServer } from '@/platform/server'
import type { Workspace } from '@/workspace'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { createTovinAccessModule } from './access'

function door(routes: Record<string, unknown>) {
  const net = fakeNetwork(routes)
  const start = vi.fn(async () => {})
  const workspace = { start } as unknown as Workspace
  workspace.server = createServer(net.network, () => ({
    id: workspace.access.deviceId.value,
    token: workspace.access.deviceToken.value,
  }))
  workspace.access = createTovinAccessModule(workspace)
  return { ...net, start, access: workspace.access }
}

const rememberPair = () => {
  localStorage.setItem('tovin_device_id', 'dev_a')
  localStorage.setItem('tovin_device_token', 'secret')
}

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

describe('the first screen', () => {
  it.each([
    ['approved', { status: 'approved' }, 'approved', 1],
    ['pending', { status: 'pending' }, 'pending', 0],
    ['rejected, whatever the status code', { status: 403, body: { status: 'rejected' } }, 'rejected', 0],
    ['unknown', { status: 200, body: { status: 'maybe' } }, 'register', 0],
    ['unreachable', undefined, 'register', 0],
  ])('%s', async (_, answer, status, starts) => {
    rememberPair()
    const { access, start } = door({ 'GET /api/auth/check': answer && (() => answer) })
    await access.initAuth()
    expect(access.deviceStatus.value).toBe(status)
    expect(start).toHaveBeenCalledTimes(starts)
    expect(localStorage.getItem('tovin_device_token')).toBe('secret')
  })
})

it.each([
  ['no JSON', 200, null],
  ['a login page for programs', 200, { result: 'login required' }],
  ['a busy gateway', 429, { detail: 'Too many requests' }],
])('keeps a pair that nobody has judged, and comes in with it: %s', async (_, status, body) => {
  rememberPair()
  const check = 'GET /api/auth/check'
  const { access, routes, sent } = door({ [check]: () => ({ status, body }), 'POST /api/auth/register': {} })
  await access.initAuth()
  expect(access.isServerSilent.value).toBe(true)
  access.registrationForm.description = 'Deneme'
  await access.submitAccessRequest()
  expect(access.requestFailure.value).toBe('Yetki talebi hatası: Talep iletilemedi.')
  routes[check] = { status: 200, body: { status: 'approved' } }
  await access.submitAccessRequest()
  expect([access.deviceStatus.value, access.deviceToken.value]).toEqual(['approved', 'secret'])
  expect(sent('POST /api/auth/register')).toEqual([])
})

it.each([
  ['id', 'dev a\u0000"', 'secret'],
  ['token', 'dev_a', 'gız\nli'],
])('takes a damaged %s for none', async (_, id, token) => {
  localStorage.setItem('tovin_device_id', id)
  localStorage.setItem('tovin_device_token', token)
  const { access, sent } = door({ 'POST /api/auth/register': { status: 'pending', token: 'yeni' } })
  await access.initAuth()
  access.registrationForm.description = 'Deneme'
  await access.submitAccessRequest()
  expect(sent('POST /api/auth/register')[0]!.body.device_id).toMatch(/^dev_[0-9a-z]+$/)
})

it('takes over what another tab has got, and does not ask anew where the device has been let in', async () => {
  const { access, sent } = door({ 'GET /api/auth/check': { status: 'approved' }, 'POST /api/auth/register': {} })
  await access.initAuth()
  rememberPair()
  window.dispatchEvent(new StorageEvent('storage', { key: 'tovin_device_token' }))
  access.registrationForm.description = 'Deneme'
  await access.submitAccessRequest()
  expect([access.deviceStatus.value, sent('POST /api/auth/register')]).toEqual(['approved', []])
})

it('asks again when the first question gets lost', async () => {
  rememberPair()
  const { access, routes, requests } = door({ 'GET /api/auth/check': () => new Promise(() => {}) })
  void access.initAuth()
  await vi.advanceTimersByTimeAsync(4000)
  routes['GET /api/auth/check'] = () => ({ status: 200, body: { status: 'approved' } })
  await vi.advanceTimersByTimeAsync(20_000)
  expect([access.deviceStatus.value, requests.length]).toEqual(['approved', 2])
})

it('lets an approved device in that could not ask at first', async () => {
  rememberPair()
  const { access, routes, start } = door({})
  await access.initAuth()
  expect([access.deviceStatus.value, access.isServerSilent.value]).toEqual(['register', true])
  routes['GET /api/auth/check'] = { status: 502, body: {} }
  await vi.advanceTimersByTimeAsync(3000)
  expect(access.deviceStatus.value).toBe('register')
  routes['GET /api/auth/check'] = () => ({ status: 200, body: { status: 'approved' } })
  await vi.advanceTimersByTimeAsync(9000)
  expect(access.deviceStatus.value).toBe('approved')
  expect(start).toHaveBeenCalledTimes(1)
})

it.each([
  ['is still admitted', { status: 'approved' }, 0],
  ['cannot ask', undefined, 0],
  ['was rejected', { status: 'rejected' }, 1],
  ['was removed', { status: 401, body: { detail: 'Bu cihaz tanınmıyor.' } }, 1],
])('a device whose line is refused begins anew only when it is shut out: it %s', async (_, answer, reloads) => {
  rememberPair()
  const { access, routes } = door({ 'GET /api/auth/check': () => ({ status: 200, body: { status: 'approved' } }) })
  await access.initAuth()
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  routes['GET /api/auth/check'] = answer && (() => answer)
  await access.leaveIfShutOut()
  expect(reload).toHaveBeenCalledTimes(reloads)
  reload.mockRestore()
})

describe('asking for access', () => {
  it('keeps its id when the request fails and stores the pair when it succeeds', async () => {
    const { access, routes, requests, start } = door({
      'POST /api/auth/register': () => ({ status: 503, body: { detail: 'Sunucu meşgul' } }),
    })
    await access.initAuth()
    access.registrationForm.description = '  deneme '
    await access.submitAccessRequest()
    expect(access.requestFailure.value).toBe('Yetki talebi hatası: Sunucu meşgul')
    expect(access.deviceStatus.value).toBe('register')

    routes['POST /api/auth/register'] = () => ({
      status: 200,
      body: { status: 'approved', token: 't1', is_master: true },
    })
    await access.submitAccessRequest()
    const [first, second] = requests
    expect(second!.body.device_id).toBe(first!.body.device_id)
    expect(first!.body.device_id).toMatch(/^dev_[0-9a-z]{9,}$/)
    expect(first!.body.description).toBe('deneme')
    expect(first!.headers).not.toHaveProperty('x-device-id')
    expect(localStorage.getItem('tovin_device_token')).toBe('t1')
    expect([access.deviceStatus.value, access.isMaster.value]).toEqual(['approved', true])
    expect(start).toHaveBeenCalledTimes(1)
  })
})

describe('waiting for the owner', () => {
  it('opens the workspace once, however many polls run and answer late', async () => {
    rememberPair()
    let verdict: object = { status: 'pending', is_expired: true }
    const { access, start } = door({ 'GET /api/auth/check': () => ({ status: 200, body: verdict }) })
    await access.initAuth()
    expect(access.isDeviceExpired.value).toBe(true)
    access.pollStatus()
    await vi.advanceTimersByTimeAsync(3000)
    verdict = { status: 'approved' }
    await vi.advanceTimersByTimeAsync(9000)
    expect(access.deviceStatus.value).toBe('approved')
    expect(start).toHaveBeenCalledTimes(1)
  })

  it('goes on asking through a lost network', async () => {
    rememberPair()
    const { access, routes } = door({ 'GET /api/auth/check': () => ({ status: 200, body: { status: 'pending' } }) })
    await access.initAuth()
    delete routes['GET /api/auth/check']
    await vi.advanceTimersByTimeAsync(6000)
    expect(access.deviceStatus.value).toBe('pending')
    routes['GET /api/auth/check'] = () => ({ status: 200, body: { status: 'rejected' } })
    await vi.advanceTimersByTimeAsync(3000)
    expect(access.deviceStatus.value).toBe('rejected')
  })
})
