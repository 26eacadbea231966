// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'

function page() {
  localStorage.clear()
  const net = fakeNetwork({ 'GET /api/*': {}, 'GET /api/connections/github/status': { connected: true } })
  return { ...net, ...createWorkspace(net.network) }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  delete window.TovinUpdater
})

it('opens the settings on a tab, and lets only theirs read the connections', () => {
  const { connections, menus, screens } = page()
  screens.showProfileMenu.value = true
  menus.deviceModalTab.value = 'all'
  menus.openDevicesModalFromMenu()
  expect([menus.settingsActiveTab.value, menus.deviceModalTab.value]).toEqual(['devices', 'pending'])
  expect([screens.activeMainScreen.value, screens.showProfileMenu.value]).toEqual(['settings', false])
  menus.openSettingsModalFromMenu('')
  expect(menus.settingsActiveTab.value).toBe('general')
  expect(connections.connectionsTabOpenings.value).toBe(0)
  menus.openConnectionsModalFromMenu()
  expect([menus.settingsActiveTab.value, connections.connectionsTabOpenings.value]).toEqual(['connections', 1])
})

it('keeps one menu open at a time', () => {
  const { menus, screens, projects, conversations, connections } = page()
  menus.startMenus()
  screens.showProfileMenu.value = connections.showAccountQuickSwitch.value = true
  projects.showProjectDropdown.value = true
  expect([screens.showProfileMenu.value, connections.showAccountQuickSwitch.value]).toEqual([false, false])
  conversations.isMobileSidebarOpen.value = true
  expect(projects.showProjectDropdown.value).toBe(false)
})

it('brings the keyboard to a closed lock, but not over a biometric prompt', async () => {
  const { menus, users, access } = page()
  const field = Object.assign(document.createElement('input'), { focus: vi.fn() })
  const showSoftKeyboard = vi.fn()
  window.TovinUpdater = { showSoftKeyboard }
  menus.lockScreenPasswordInput.value = field
  users.isBiometricAuthenticating.value = true
  users.isAppSessionLocked.value = true
  access.isAppReady.value = true
  access.deviceStatus.value = 'approved'
  menus.startMenus()
  await vi.advanceTimersByTimeAsync(500)
  expect(field.focus).not.toHaveBeenCalled()
  users.isBiometricAuthenticating.value = false
  await nextTick()
  await vi.advanceTimersByTimeAsync(500)
  expect(field.focus).toHaveBeenCalledTimes(4)
  expect(showSoftKeyboard).toHaveBeenCalledTimes(4)

  const late = Object.assign(document.createElement('input'), { focus: vi.fn() })
  menus.lockScreenPasswordInput.value = late
  await vi.advanceTimersByTimeAsync(500)
  expect(late.focus).toHaveBeenCalled()
})
