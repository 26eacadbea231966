// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { fakeNetwork } from '../../tests/support/fakeNetwork'
import { createWorkspace } from './createWorkspace'
import { backSteps } from './goingBack'

it('closes nothing behind the lock, and leaves the phone its back key there', () => {
  const workspace = createWorkspace(fakeNetwork().network)
  const { overlays, radar, users } = workspace
  const claimed: boolean[] = []
  window.TovinUpdater = { setBackIntercept: (isClaimed) => void claimed.push(isClaimed) }
  overlays.startBackNavigation(backSteps(workspace))
  overlays.addLayer({
    isOpen: () => radar.showRadarModal.value,
    close: () => (radar.showRadarModal.value = false),
    level: 1,
  })
  radar.showRadarModal.value = users.isAppSessionLocked.value = true
  const goBack = () => {
    overlays.syncNativeBackIntercept()
    return [overlays.handleBackNavigation(), radar.showRadarModal.value, claimed.at(-1)]
  }
  expect(goBack()).toEqual([true, true, false])
  users.isAppSessionLocked.value = false
  expect(goBack()).toEqual([true, false, true])
})

it('leads from another screen back to a recording, and ends it there, wherever the caret stands', () => {
  const workspace = createWorkspace(fakeNetwork().network)
  const { composer, overlays, screens, users, voice } = workspace
  const cancel = vi.spyOn(voice, 'cancelVoiceRecording')
  users.isAppSessionLocked.value = false
  overlays.startBackNavigation(backSteps(workspace))
  screens.switchMainScreen('cockpit')
  voice.isVoiceRecording.value = composer.isChatInputFocused.value = true
  overlays.handleBackNavigation()
  expect([screens.activeMainScreen.value, cancel.mock.calls.length]).toEqual(['chat', 0])
  overlays.handleBackNavigation()
  expect(cancel).toHaveBeenCalledOnce()
})
