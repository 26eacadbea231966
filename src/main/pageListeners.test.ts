// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { allCode } from '../../tests/support/allCode'
import { fakeNetwork } from '../../tests/support/fakeNetwork'
import { createWorkspace } from './createWorkspace'
import { backSteps } from './goingBack'
import { listenToPage } from './pageListeners'

async function page() {
  const net = fakeNetwork({ 'GET /api/conversations': { conversations: [] } })
  const workspace = createWorkspace(net.network)
  workspace.users.isAppSessionLocked.value = false
  listenToPage(workspace)
  await allCode()
  return { ...net, ...workspace }
}

beforeEach(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}))
afterEach(() => void vi.restoreAllMocks())

describe('Escape', () => {
  const press = () => window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))

  it('closes what lies on top and leaves the rest, a running recording too', async () => {
    const { overlays, users, radar, voice } = await page()
    const cancel = vi.spyOn(voice, 'cancelVoiceRecording')
    for (const cell of [radar.showRadarModal, users.showSkillsModal])
      overlays.addLayer({ isOpen: () => cell.value, close: () => (cell.value = false), level: 400 })
    for (const cell of [voice.isVoiceRecording, radar.showRadarModal, users.showSkillsModal]) cell.value = true
    press()
    expect([users.showSkillsModal.value, radar.showRadarModal.value]).toEqual([false, true])
    press()
    expect(radar.showRadarModal.value).toBe(false)
    expect(cancel).not.toHaveBeenCalled()
    press()
    expect(cancel).toHaveBeenCalledOnce()
  })

  it('closes nothing behind the lock', async () => {
    const workspace = await page()
    const { overlays, radar, screens, users } = workspace
    overlays.startBackNavigation(backSteps(workspace))
    overlays.addLayer({ isOpen: () => radar.showRadarModal.value, close: () => {}, level: 400 })
    radar.showRadarModal.value = screens.showProfileMenu.value = users.isAppSessionLocked.value = true
    press()
    expect(overlays.handleBackNavigation()).toBe(true)
    expect([radar.showRadarModal.value, screens.showProfileMenu.value]).toEqual([true, true])
  })
})

it('the page asks for the news when it is looked at again, but opens nothing while a notice does', async () => {
  const { notices, sent } = await page()
  const lists = () => sent('GET /api/conversations').length
  notices.isFocusingNotificationTarget.value = true
  document.dispatchEvent(new Event('visibilitychange'))
  expect(lists()).toBe(0)
  notices.isFocusingNotificationTarget.value = false
  document.dispatchEvent(new Event('visibilitychange'))
  expect(lists()).toBe(1)
  await vi.waitFor(() => expect(sent('GET /api/version')).toHaveLength(2))
})
