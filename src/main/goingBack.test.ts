// @vitest-environment happy-dom
import { expect, it } from 'vitest'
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
