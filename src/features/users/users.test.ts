// @vitest-environment happy-dom
import { beforeEach, describe, expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { localStore, tabStore } from '@/platform/storage'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { createLists } from './createLists'
import { isLockRequired, opensLocked } from '@/platform/lockRules'

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})

describe('the app lock', () => {
  const seen = { tovin_app_lock_enforced_v2: '1' }
  it.each<[string, Record<string, string>, string, { isOn: boolean; isLocked: boolean }]>([
    ['a new device', {}, '', { isOn: true, isLocked: true }],
    ['switched off before every device had it', { tovin_app_lock_required: '0' }, '', { isOn: true, isLocked: true }],
    ['switched off since', { ...seen, tovin_app_lock_required: '0' }, '', { isOn: false, isLocked: false }],
    ['a choice that was lost', seen, '', { isOn: true, isLocked: true }],
    ['a reload after a sign-in', { ...seen, tovin_user_auth_token: 't' }, '1', { isOn: true, isLocked: false }],
    ['a new tab after a sign-in', { ...seen, tovin_user_auth_token: 't' }, '', { isOn: true, isLocked: true }],
    ['a reload without a sign-in', seen, '1', { isOn: true, isLocked: true }],
  ])('%s', (_, stored, unlocked, expected) => {
    Object.entries(stored).forEach(([key, value]) => localStorage.setItem(key, value))
    sessionStorage.setItem('tovin_session_unlocked', unlocked)
    const isOn = isLockRequired(localStore)
    expect({ isOn, isLocked: opensLocked(localStore, tabStore) }).toEqual(expected)
  })

  it('is on where nothing can be stored', () => {
    const broken = { ...localStore, read: () => null, write: () => {} }
    expect([isLockRequired(broken), opensLocked(broken, broken)]).toEqual([true, true])
  })
})

it('shows what anyone may see where the accounts are refused, and keeps them on a failure', async () => {
  const LIST = 'GET /api/auth/users'
  const { network, routes } = fakeNetwork({ 'GET /api/auth/public-profiles': { profiles: [{ id: 'bare' }] } })
  const { insideOf, users } = createWorkspace(network)
  const { areRightsKnown } = insideOf(createLists)
  const seen: string[] = []
  for (const answer of [{ status: 500 }, undefined, { users: [{ id: 'full' }] }, { status: 500 }, { status: 403 }]) {
    if (answer) routes[LIST] = answer
    else delete routes[LIST]
    await users.fetchUsersList()
    seen.push(`${users.usersList.value[0]?.id} ${areRightsKnown.value}`)
  }
  expect(seen).toEqual(['bare false', 'bare false', 'full true', 'full true', 'bare false'])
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

  const nextStart = createWorkspace(network)
  nextStart.access.deviceStatus.value = 'approved'
  expect(nextStart.users.pendingCount.value).toBe(1)
  routes['GET /api/devices'] = { devices: [] }
  await nextStart.users.fetchDevices()
  expect(nextStart.users.pendingCount.value).toBe(0)
})
