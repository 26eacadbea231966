import { computed, ref } from 'vue'
import { ownerAccount } from '@/config/owner'
import { userHeaders } from '@/platform/server'
import { localStore, tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Device, Skill, UserAccount, Users, UsersTab } from './contract'

interface Neighbours extends Pick<Workspace, 'access' | 'server'> {
  menus: Pick<Workspace['menus'], 'openSettingsModalFromMenu'>
}

export function createTovinUserRbacModule(workspace: Neighbours): Users {
  // Nobody can sign in yet, so a lock must have been asked for: without that, it would shut the owner out.
  const appLockRequired = ref(localStore.read('tovin_app_lock_required') === '1')
  const isAppSessionLocked = ref(appLockRequired.value && !wasUnlocked())
  const currentUserAccount = ref(rememberedAccount() ?? ownerAccount)
  const isBiometricAuthenticating = ref(false)
  const usersList = ref<UserAccount[]>([])
  const devicesList = ref<Device[]>([])
  const pendingCount = computed(() => devicesList.value.filter(({ status }) => status === 'pending').length)
  const skillsList = ref<Skill[]>([])
  const showUsersModal = ref(false)
  const showDevicesModal = ref(false)
  const showSkillsModal = ref(false)

  const cancelBiometricAuth = () => void (isBiometricAuthenticating.value = false)

  async function fetchUsersList() {
    const { server } = workspace
    const reply = await server.get<{ users?: UserAccount[] }>('/api/auth/users', { headers: userHeaders() })
    if (reply.ok) return void (usersList.value = reply.body?.users ?? usersList.value)
    if (reply.status === 0) return console.warn('Kullanıcı listesi alınamadı:', 'yanıt gelmedi')
    const { ok, body } = await server.get<{ profiles?: UserAccount[] }>('/api/auth/public-profiles', {
      anonymous: true,
    })
    if (ok) usersList.value = body?.profiles ?? usersList.value
  }

  async function fetchDevices() {
    if (workspace.access.deviceStatus.value !== 'approved') return
    const { ok, body } = await workspace.server.get<{ devices?: Device[] }>('/api/devices')
    if (ok) devicesList.value = body?.devices ?? []
  }

  async function fetchSkills() {
    const { ok, status, body } = await workspace.server.get<{ skills?: Skill[] }>('/api/skills')
    if (ok) skillsList.value = body?.skills ?? []
    else if (status === 0) console.warn('Skills fetch failed:', 'yanıt gelmedi')
  }

  function openUsersModalFromMenu(tab: UsersTab = 'users') {
    showDevicesModal.value = false
    workspace.menus.openSettingsModalFromMenu(tab === 'security' ? 'general' : tab)
  }

  return {
    appLockRequired,
    isAppSessionLocked,
    currentUserAccount,
    isDeviceBiometricSupported: ref(false),
    detectDeviceBiometricSupport: async () => {},
    userLoginUsername: ref(currentUserAccount.value.username),
    isUserBiometricEnrolled: () => false,
    loginWithBiometric: async () => {},
    isBiometricAuthenticating,
    cancelBiometricAuth,
    usersList,
    fetchUsersList,
    devicesList,
    pendingCount,
    fetchDevices,
    skillsList,
    fetchSkills,
    showUsersModal,
    showDevicesModal,
    showSkillsModal,
    openUsersModalFromMenu,
  }
}

const wasUnlocked = () =>
  tabStore.read('tovin_session_unlocked') === '1' && Boolean(localStore.read('tovin_user_auth_token'))

function rememberedAccount(): UserAccount | null {
  const account = localStore.readJson<Partial<UserAccount>>('tovin_current_user_account')
  return account?.id && account.username ? (account as UserAccount) : null
}
