import type { Ref } from 'vue'

export type SettingsTab = 'general' | 'connections' | 'permissions' | 'users' | 'devices' | 'vibe'
export type DevicesTab = 'pending' | 'approved' | 'rejected' | 'all'

/** Opens the panels that the menus name, and the places that wait behind them. */
export interface Menus {
  settingsActiveTab: Ref<SettingsTab>
  /** Which devices the settings' devices tab lists. */
  deviceModalTab: Ref<DevicesTab>
  /** Shows a tab of the settings screen and reads what only that tab shows. */
  selectSettingsTab(tab: SettingsTab): void
  /** Goes to the settings screen, on a tab. */
  openSettingsModalFromMenu(tab?: SettingsTab | ''): void
  openConnectionsModalFromMenu(): void
  openDevicesModalFromMenu(): void
  openModularDevicesModal(): void
  openRadarModal(): void

  /** The lock screen's password field, while there is one. */
  lockScreenPasswordInput: Ref<HTMLInputElement | null>
  /** Brings the keyboard to the lock screen's password field. */
  focusLockScreenPassword(): Promise<void>
  /** Keeps one menu open at a time, and the lock screen ready to type in. Runs as long as the page. */
  startMenus(): void
}
