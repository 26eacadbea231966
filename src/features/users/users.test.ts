// @vitest-environment happy-dom
import { beforeEach, describe, expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

describe('the app lock', () => {
  it.each([
    ['nothing was chosen', {}, '', false],
    ['it was switched off', { tovin_app_lock_required: '0' }, '', false],
    ['it was switched on', { tovin_app_lock_required: '1', tovin_user_auth_token: 't' }, '', true],
    ['this tab was unlocked', { tovin_app_lock_required: '1', tovin_user_auth_token: 't' }, '1', false],
    ['it was unlocked, but nobody is signed in', { tovin_app_lock_required: '1' }, '1', true],
  ])('%s', (_, stored, unlocked, isLocked) => {
    Object.entries(stored).forEach(([key, value]) => localStorage.setItem(key, value))
    sessionStorage.setItem('tovin_session_unlocked', unlocked)
    expect(createWorkspace(fakeNetwork().network).users.isAppSessionLocked.value).toBe(isLocked)
  })
})

it('shows what anyone may see where the accounts are refused, and keeps the list on a failure', async () => {
  const { network, routes, sent } = fakeNetwork({
    'GET /api/auth/users': { status: 403 },
    'GET /api/auth/public-profiles': { profiles: [{ id: 'u1', username: 'ayse' }] },
  })
  const { users } = createWorkspace(network)
  await users.fetchUsersList()
  delete routes['GET /api/auth/users']
  await users.fetchUsersList()
  expect(users.usersList.value).toEqual([{ id: 'u1', username: 'ayse' }])
  expect(sent('GET /api/auth/public-profiles')).toHaveLength(1)
})

it('counts the devices that wait, once this one has been let in', async () => {
  const devices = [
    { id: 'a', status: 'pending' },
    { id: 'b', status: 'approved' },
  ]
  const { network, routes } = fakeNetwork({ 'GET /api/devices': { devices } })
  const { access, users } = createWorkspace(network)
  await users.fetchDevices()
  expect(users.pendingCount.value).toBe(0)
  access.deviceStatus.value = 'approved'
  await users.fetchDevices()
  routes['GET /api/devices'] = { status: 503 }
  await users.fetchDevices()
  expect(users.pendingCount.value).toBe(1)
})
