// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import type { Workspace } from '@/workspace'
import { createPoll } from './poll'

it('asks for each thing at its own pace, and not while nobody looks', () => {
  const asked: string[] = []
  const ask = (name: string) => () => void asked.push(name)
  const deviceStatus = { value: 'approved' }
  const isAppSessionLocked = { value: false }
  const poll = createPoll({
    access: { deviceStatus },
    catchingUp: { checkActiveChatStatus: ask('status') },
    connections: { fetchGoogleAccounts: ask('accounts') },
    users: { fetchDevices: ask('devices'), fetchUsersList: ask('names'), isAppSessionLocked },
    queue: { resendUnconfirmed: ask('queue') },
    updates: { checkForUpdates: ask('update') },
  } as unknown as Workspace)
  const looks = (count: number) => {
    asked.length = 0
    for (let look = 0; look < count; look++) poll()
    return asked.join(' ')
  }

  expect(looks(3)).toBe('status status accounts queue status')
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  expect(looks(5)).toBe('')
  hidden.mockReturnValue(false)
  expect(looks(1)).toBe('status accounts queue devices update')
  deviceStatus.value = 'pending'
  isAppSessionLocked.value = true
  expect(looks(4)).toBe('status status accounts queue status status accounts queue names update')
})
