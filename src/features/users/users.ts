import { computed, ref, shallowRef } from 'vue'
import { ownerAccount } from '@/config/owner'
import { later, offer } from '@/platform/later'
import { userHeaders } from '@/platform/server'
import { shell } from '@/platform/shell'
import { localStore, tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Device, Skill, UserAccount, Users, UsersTab } from './contract'
import { readEnrollments } from './signIn/enrollments'
import { isLockRequired, opensLocked, UNLOCKED } from './signIn/lockRules'
import { createUserLists } from './userLists'

export function createTovinUserRbacModule(workspace: Omit<Workspace, 'start'>): Users {
  const lists = createUserLists(workspace)
  const signIn = later(async () => workspace.insideOf((await import('./signIn/createSignIn')).createSignIn))
  const deviceMap = later(async () => workspace.insideOf((await import('./map/createTrail')).createTrail))

  const appLockRequired = ref(isLockRequired(localStore))
  const isAppSessionLocked = ref(opensLocked(localStore, tabStore))
  const isAdminAuthenticated = ref(localStore.read('tovin_admin_auth_verified') === '1')
  const lockNotice = ref('')
  const currentUserAccount = ref(rememberedAccount() ?? ownerAccount)
  const isDeviceBiometricSupported = ref(false)
  const userLoginUsername = ref(
    localStore.read('tovin_biometric_default_user') || currentUserAccount.value.username || ownerAccount.username,
  )
  const userLoginError = ref('')
  const isSignInOffered = ref(false)
  const biometricEnrolledMap = ref(readEnrollments())

  const devicesList = ref<Device[]>([])
  const devicesAskedAt = ref(0)
  const pendingCount = computed(() => devicesList.value.filter(({ status }) => status === 'pending').length)
  const skillsList = ref<Skill[]>([])
  const skillsLoading = ref(false)
  const showDevicesModal = ref(false)

  function tell(message: string) {
    lockNotice.value = message
    workspace.toast.showGuideToast(message)
  }

  function lockAdminSession() {
    isAdminAuthenticated.value = false
    userLoginError.value = ''
    localStore.write('tovin_admin_auth_verified', '0')
    tabStore.remove(UNLOCKED)
    isAppSessionLocked.value = true
    tell('🔒 Oturum kilitlendi. Şifre ile tekrar giriş yapabilirsiniz.')
  }

  async function detectDeviceBiometricSupport() {
    isDeviceBiometricSupported.value = shell.offers('authenticateBiometric') || (await hasPlatformAuthenticator())
  }

  function isUserBiometricEnrolled(username?: string) {
    const name = (username || userLoginUsername.value || ownerAccount.username).trim().toLowerCase()
    return Boolean(biometricEnrolledMap.value[name])
  }

  async function fetchDevices() {
    if (workspace.access.deviceStatus.value !== 'approved') return
    const askedAt = lists.moment()
    // Another device than the owner's own is answered when an administrator is signed in.
    const { status, body } = await workspace.server.get<{ devices?: Device[] }>('/api/devices', {
      headers: userHeaders(),
    })
    if (!body || status >= 500 || askedAt < devicesAskedAt.value) return
    devicesAskedAt.value = askedAt
    devicesList.value = body.devices ?? []
  }

  async function fetchSkills() {
    skillsLoading.value = true
    const { ok, status, body } = await workspace.server.get<{ skills?: Skill[] }>('/api/skills')
    skillsLoading.value = false
    if (ok) skillsList.value = body?.skills ?? []
    else if (status === 0) console.warn('Skills fetch failed:', 'yanıt gelmedi')
  }

  function openUsersModalFromMenu(tab: UsersTab = 'users') {
    showDevicesModal.value = false
    userLoginError.value = ''
    isSignInOffered.value = tab === 'security'
    workspace.menus.openSettingsModalFromMenu(tab === 'security' ? 'general' : tab)
  }

  return {
    ...lists,
    appLockRequired,
    isAppSessionLocked,
    isAdminAuthenticated,
    lockAdminSession,
    lockNotice,
    tell,
    currentUserAccount,
    isDeviceBiometricSupported,
    detectDeviceBiometricSupport,
    userLoginUsername,
    userLoginError,
    isSignInOffered,
    biometricEnrolledMap,
    isUserBiometricEnrolled,
    isBiometricAuthenticating: ref(false),
    ...offer(signIn, 'loginWithBiometric', 'cancelBiometricAuth'),
    devicesList,
    devicesAskedAt,
    pendingCount,
    fetchDevices,
    ...offer(deviceMap, 'selectDeviceForMapById'),
    skillsList,
    skillsLoading,
    fetchSkills,
    showUsersModal: ref(false),
    showDevicesModal,
    showSkillsModal: ref(false),
    userDevicesModalTarget: shallowRef(null),
    openUsersModalFromMenu,
  }
}

/** Its keys belong to a name, never to an address of numbers. Some browsers take their time, and the start waits. */
async function hasPlatformAuthenticator(): Promise<boolean> {
  const ask = globalThis.PublicKeyCredential?.isUserVerifyingPlatformAuthenticatorAvailable
  if (!ask || /^[\d.]+$|:/.test(location.hostname)) return false
  const tooLong = new Promise<boolean>((resolve) => setTimeout(resolve, 500, false))
  return Promise.race([ask.call(PublicKeyCredential).catch(() => false), tooLong])
}

function rememberedAccount(): UserAccount | null {
  const account = localStore.readJson<Partial<UserAccount>>('tovin_current_user_account')
  return account?.id && account.username ? (account as UserAccount) : null
}
