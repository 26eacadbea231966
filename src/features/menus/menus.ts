import { nextTick, ref, type Ref, shallowRef, watch } from 'vue'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import type { DevicesTab, Menus, SettingsTab } from './contract'

const FOCUS_AGAIN_AFTER_MS = [90, 280]

type Neighbours = Pick<
  Workspace,
  'access' | 'connections' | 'conversations' | 'factory' | 'overlays' | 'projects' | 'radar' | 'screens' | 'users'
>

export function createTovinMenusModule(workspace: Neighbours): Menus {
  const settingsActiveTab = ref<SettingsTab>('permissions')
  const deviceModalTab = ref<DevicesTab>('pending')
  const lockScreenPasswordInput = shallowRef<HTMLInputElement | null>(null)

  function openSettingsModalFromMenu(tab: SettingsTab | '' = 'general') {
    const { screens } = workspace
    screens.showProfileMenu.value = false
    screens.switchMainScreen('settings')
    selectSettingsTab(tab || 'general')
  }

  function selectSettingsTab(tab: SettingsTab) {
    settingsActiveTab.value = tab
    if (tab === 'connections') workspace.connections.connectionsTabOpenings.value++
    if (tab !== 'devices') return
    deviceModalTab.value = 'pending'
    // Somebody may have asked for access since the settings were opened.
    void workspace.users.fetchDevices()
  }

  function openRadarModal() {
    const { connections, factory, overlays, projects, radar, screens } = workspace
    screens.showProfileMenu.value = false
    projects.showProjectDropdown.value = false
    connections.showAccountQuickSwitch.value = false
    factory.showFactoryModal.value = false
    radar.showRadarModal.value = true
    overlays.syncNativeBackIntercept()
  }

  const awaitsPassword = () =>
    workspace.users.isAppSessionLocked.value && !workspace.users.isBiometricAuthenticating.value

  /** Tried again and again: the field may still be on its way in, or the biometric prompt on its way out. */
  async function focusLockScreenPassword() {
    await nextTick()
    tryPasswordFocus()
    requestAnimationFrame(tryPasswordFocus)
    for (const wait of FOCUS_AGAIN_AFTER_MS) setTimeout(tryPasswordFocus, wait)
  }

  function tryPasswordFocus() {
    const field = lockScreenPasswordInput.value
    if (!field || !awaitsPassword()) return
    field.focus({ preventScroll: true })
    shell.call('showSoftKeyboard', [])
  }

  function startMenus() {
    keepMenusApart()
    watchLockScreen()
  }

  function keepMenusApart() {
    const { connections, conversations, projects, screens } = workspace
    const sidebar = conversations.isMobileSidebarOpen
    const projectList = projects.showProjectDropdown
    const others = [screens.showProfileMenu, connections.showAccountQuickSwitch]
    const closeWhenOpen = (opened: Ref<boolean>, rest: Ref<boolean>[]) =>
      watch(opened, (isOpen) => isOpen && rest.forEach((menu) => (menu.value = false)), { flush: 'sync' })
    closeWhenOpen(projectList, [sidebar, ...others])
    closeWhenOpen(sidebar, [projectList, ...others])
  }

  function watchLockScreen() {
    const { access, users } = workspace
    const isWaiting = () => access.isAppReady.value && access.deviceStatus.value !== 'loading' && awaitsPassword()
    const { isAppSessionLocked, isBiometricAuthenticating } = users
    const cells = [isAppSessionLocked, access.isAppReady, access.deviceStatus, isBiometricAuthenticating]
    // On a slow line the field comes long after the page was locked.
    watch([...cells, lockScreenPasswordInput], () => isWaiting() && void focusLockScreenPassword(), { immediate: true })
  }

  return {
    settingsActiveTab,
    deviceModalTab,
    selectSettingsTab,
    openSettingsModalFromMenu,
    openConnectionsModalFromMenu: () => openSettingsModalFromMenu('connections'),
    openDevicesModalFromMenu: () => openSettingsModalFromMenu('devices'),
    openModularDevicesModal: () => void (workspace.users.showDevicesModal.value = true),
    openRadarModal,
    lockScreenPasswordInput,
    focusLockScreenPassword,
    startMenus,
  }
}
