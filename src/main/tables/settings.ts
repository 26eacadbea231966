import { Settings, ShieldCheck } from '@lucide/vue'
import type { Component } from 'vue'
import { ownerAccount } from '@/config/owner'
import type { SettingsTab } from '@/features/menus/contract'
import type { Load } from '@/ui/onDemand'
import type { WorkspaceView } from '@/workspace'

interface SettingsTabContent {
  label: string
  icon?: Component
  /** Stands beside the label. */
  chip?: string
  /** None while the list is not known: it holds at least whoever looks at it. */
  count?(workspace: WorkspaceView): number | undefined
  /** So many things wait there for the owner. */
  waiting?(workspace: WorkspaceView): number
  /** A green dot says that what it sets up is in use. */
  isLit?(workspace: WorkspaceView): boolean
  /** Reads again what its cards show. */
  read?(workspace: WorkspaceView): void
  /** From top to bottom. */
  cards: Load[]
}

/**
 * The tabs of the settings screen, in their order. A tab's cards are built anew each time it is shown: what must outlive
 * it is kept by its feature.
 */
export const settingsTabs: Record<SettingsTab, SettingsTabContent> = {
  general: {
    label: 'Ayarlar ve Güvenlik',
    icon: Settings,
    isLit: ({ users }) => users.isUserBiometricEnrolled(ownerAccount.username),
    cards: [
      () => import('@/features/users/signIn/AccountCard.vue'),
      () => import('@/features/users/signIn/LockCard.vue'),
      () => import('@/features/users/signIn/BiometricCard.vue'),
      () => import('@/features/fileBridge/FileBridgeCard.vue'),
    ],
  },

  connections: {
    label: '🔗 Bağlantılar',
    isLit: ({ connections }) => connections.githubConnected,
    read: ({ connections }) => {
      void connections.fetchGithubStatus()
      void connections.fetchAbacusStatus()
      void connections.fetchGoogleAccounts()
    },
    cards: [() => import('@/features/connections/sections/ConnectionsTab.vue')],
  },

  permissions: {
    label: 'Yetkilendirme',
    icon: ShieldCheck,
    chip: 'Ağaç',
    cards: [() => import('@/features/users/roles/PermissionsTab.vue')],
  },

  users: {
    label: '👥 Kullanıcılar',
    count: ({ users }) => users.usersList.length || undefined,
    read: ({ users }) => void users.fetchUsersList(),
    cards: [() => import('@/features/users/accounts/UsersTab.vue')],
  },

  devices: {
    label: '📱 Cihazlar',
    count: ({ users }) => users.devicesList.length || undefined,
    waiting: ({ users }) => users.pendingCount,
    read: ({ users }) => void users.fetchDevices(),
    cards: [
      () => import('@/features/users/map/FleetMapCard.vue'),
      () => import('@/features/users/devices/DevicesCard.vue'),
      () => import('@/features/users/map/TrailCard.vue'),
      () => import('@/features/users/devices/DeviceRightsCard.vue'),
    ],
  },

  vibe: {
    label: '🪄 Dize Rareva',
    chip: 'MCP',
    cards: [
      () => import('../settings/vibe/VibeBanner.vue'),
      () => import('../settings/vibe/VibeCards.vue'),
      () => import('../settings/vibe/VibeBlocks.vue'),
    ],
  },
}
