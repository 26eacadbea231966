import type { SettingsTab } from '@/features/menus/contract'
import type { Load } from '@/ui/onDemand'

/**
 * What stands on the tabs of the settings screen, from top to bottom. A tab is built anew each time it is shown: what
 * must outlive it is kept by its feature.
 */
export const settingsCards: Record<SettingsTab, Load[]> = {
  general: [
    () => import('@/features/users/signIn/AccountCard.vue'),
    () => import('@/features/users/signIn/LockCard.vue'),
    () => import('@/features/users/signIn/BiometricCard.vue'),
    () => import('@/features/fileBridge/FileBridgeCard.vue'),
  ],

  connections: [() => import('@/features/connections/sections/ConnectionsTab.vue')],

  permissions: [() => import('@/features/users/roles/PermissionsTab.vue')],

  users: [() => import('@/features/users/accounts/UsersTab.vue')],

  devices: [
    () => import('@/features/users/map/FleetMapCard.vue'),
    () => import('@/features/users/devices/DevicesCard.vue'),
    () => import('@/features/users/map/TrailCard.vue'),
    () => import('@/features/users/devices/DeviceRightsCard.vue'),
  ],

  vibe: [
    () => import('../settings/vibe/VibeBanner.vue'),
    () => import('../settings/vibe/VibeCards.vue'),
    () => import('../settings/vibe/VibeBlocks.vue'),
  ],
}
