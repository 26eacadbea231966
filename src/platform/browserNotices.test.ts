import { afterEach, expect, it, vi } from 'vitest'
import { showBrowserNotice } from './browserNotices'

afterEach(() => vi.unstubAllGlobals())

const target = { data: { targetPayload: 'tovin::::::c1' } }

it.each([
  ['a call on a computer', {}, { isPhone: false, hasWorker: true }, ['page']],
  ['a call on a phone', {}, { isPhone: true, hasWorker: true }, ['worker']],
  ['an answer, to which a click leads back', target, { isPhone: false, hasWorker: true }, ['worker']],
  ['an answer without a worker', target, { isPhone: false, hasWorker: false }, ['page']],
  ['what nothing can show', {}, { isPhone: true, hasWorker: false }, []],
])('shows %s once, by the way that works there', async (_, options, { isPhone, hasWorker }, expected) => {
  const shown: string[] = []
  class FakeNotification {
    static permission = 'granted'
    constructor() {
      if (isPhone) throw new TypeError('Illegal constructor')
      shown.push('page')
    }
  }
  const worker = { active: {}, showNotification: async () => void shown.push('worker') }
  vi.stubGlobal('Notification', FakeNotification)
  vi.stubGlobal('navigator', { serviceWorker: { getRegistration: async () => (hasWorker ? worker : undefined) } })
  await showBrowserNotice('Gelen Çağrı', options)
  expect(shown).toEqual(expected)
})
