// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { ref } from 'vue'
import type { Locks } from '@/platform/locks'
import { createDrafts } from './drafts'

it('is found again by the page that has only just let go of it', async () => {
  const taken = new Set<string>()
  const request: Locks['request'] = async (name, { ifAvailable }, act) => {
    if (ifAvailable && taken.has(name)) return act(null)
    taken.add(name)
    await act({})
    // A busy machine gives it back later.
    await new Promise((resolve) => setTimeout(resolve, 20))
    taken.delete(name)
  }
  Object.defineProperty(navigator, 'locks', { value: { request }, configurable: true })
  const drafts = createDrafts({ users: { currentUserAccount: ref({ id: 'usr_talvia' }) } } as never)
  const { id } = drafts.save({ ...drafts.begin(), text: 'Maaşları hazırla' })
  await new Promise((resolve) => setTimeout(resolve))
  void drafts.leave(id)
  expect(await drafts.claim(id)).toBe(true)
})

it('stays forgotten when another tab, which wrote at the same moment, still knows it', async () => {
  const drafts = createDrafts({ users: { currentUserAccount: ref({ id: 'usr_talvia' }) } } as never)
  drafts.whenWritten(() => {})
  const { id } = drafts.save({ ...drafts.begin(), text: 'Maaşları hazırla' })
  const newValue = localStorage.getItem('tovin_drafts')!
  drafts.forget(id)
  localStorage.setItem('tovin_drafts', newValue)
  dispatchEvent(new StorageEvent('storage', { key: 'tovin_drafts', newValue }))
  await expect.poll(() => drafts.find(id)).toBeNull()
})
