import { computed, ref, shallowRef, watch } from 'vue'
import { ownerAccount } from '@/config/owner'
import { later, offer } from '@/platform/later'
import { accountHere, personHere, personOf } from '@/platform/places'
import { localStore, tabStore } from '@/platform/storage'
import { plainName } from '@/text/plainName'
import type { Workspace } from '@/workspace'
import type { Device, Users } from './contract'
import { lockUnlessSignedIn } from './signIn/lockUnlessSignedIn'
import { closeTab, GREETING, isLockRequired, opensLocked, USER_TOKEN } from '@/platform/lockRules'

const PENDING_COUNT = 'tovin_pending_count'

export function createTovinUsersModule(workspace: Pick<Workspace, 'insideOf' | 'server' | 'users'>): Users {
  const lists = later(async () => workspace.insideOf((await import('./createLists')).createLists))
  const signIn = later(async () => workspace.insideOf((await import('./signIn/createSignIn')).createSignIn))
  const skills = later(async () => workspace.insideOf((await import('./skills/createSkills')).createSkills))
  const deviceMap = later(async () => workspace.insideOf((await import('./map/createTrail')).createTrail))

  const { endAdministration, ...signingIn } = offer(
    signIn,
    'cancelBiometricAuth',
    'endAdministration',
    'loginWithBiometric',
    'lookWhoIsHere',
    'offerSignIn',
    'openUsersModalFromMenu',
  )

  const appLockRequired = ref(isLockRequired(localStore))
  const greeting = tabStore.read(GREETING)
  tabStore.remove(GREETING)
  const isAppSessionLocked = ref(opensLocked(localStore, tabStore, greeting))
  const isAdminAuthenticated = ref(localStore.read('tovin_admin_auth_verified') === '1')
  const pageOwner = accountHere() ?? ownerAccount
  const currentUserAccount = ref(pageOwner)
  const isOwnPage = () => personHere() === personOf(pageOwner)

  let token = ''
  function userToken() {
    // He may have signed in again in another tab. Where nothing new can be stored, what lies there may be another one's.
    const isHis = currentUserAccount.value.id === pageOwner.id
    if (isOwnPage()) token = (isHis && localStore.read(USER_TOKEN)) || ''
    return token
  }

  const userLoginUsername = ref(
    localStore.read('tovin_biometric_default_user') || currentUserAccount.value.username || ownerAccount.username,
  )
  const biometricEnrolledMap: Users['biometricEnrolledMap'] = ref({})

  const devicesList = ref<Device[]>([])
  const devicesAskedAt = ref(0)
  let moments = 0
  /** Until the list has been read, as many as waited last time: their banner is there from the start and moves nothing. */
  const pendingLastTime = Number(localStore.read(PENDING_COUNT)) || 0
  const pendingCount = computed(() =>
    devicesAskedAt.value ? devicesList.value.filter(({ status }) => status === 'pending').length : pendingLastTime,
  )
  watch(pendingCount, (count) => localStore.write(PENDING_COUNT, String(count)))

  /** At once, also while the code for the rest is still on its way. */
  function lockAdminSession() {
    closeTab(tabStore)
    isAppSessionLocked.value = true
    void endAdministration()
  }

  function isUserBiometricEnrolled(username?: string) {
    const name = plainName(username || userLoginUsername.value || ownerAccount.username)
    return Boolean(biometricEnrolledMap.value[name])
  }

  return {
    appLockRequired,
    isAppSessionLocked,
    pageOwner,
    isOwnPage,
    userToken,
    greeting,
    isAdminAuthenticated,
    lockAdminSession,
    lockUnlessSignedIn: () => lockUnlessSignedIn(workspace),
    currentUserAccount,
    isDeviceBiometricSupported: ref(false),
    userLoginUsername,
    userLoginError: ref(''),
    isSignInOffered: ref(false),
    biometricEnrolledMap,
    isUserBiometricEnrolled,
    isBiometricAuthenticating: ref(false),
    ...signingIn,
    usersList: ref([]),
    isLoadingUsers: ref(true),
    serverRoles: shallowRef(null),
    serverProjects: shallowRef([]),
    devicesList,
    devicesAskedAt,
    pendingCount,
    moment: () => ++moments,
    ...offer(lists, 'fetchUsersList', 'applyUserLists', 'fetchDevices'),
    ...offer(deviceMap, 'selectDeviceForMapById'),
    skillsList: ref([]),
    skillsLoading: ref(false),
    ...offer(skills, 'fetchSkills'),
    showDevicesModal: ref(false),
    showSkillsModal: ref(false),
    userDevicesModalTarget: shallowRef(null),
  }
}
