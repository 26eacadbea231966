import type { Reply } from '@/platform/server'
import { localStore, tabStore } from '@/platform/storage'
import type { LearningApp } from '../learningApp'
import { offlineFallbackLogin } from './offlinePins'
import {
  DEFAULT_PUBLIC_PROFILES,
  mayEnterParentPanel,
  offlineToken,
  userHeaders,
  type AuthModalReason,
  type UserAccount,
} from './records'

const TAB_KEYS = ['tovin_yorun_session_unlocked', 'tovin_yorun_session_user', 'tovin_yorun_session_token']
const PIN_LENGTH = 4
/** After that the offline PINs have their turn. */
const LONGEST_SIGN_IN_MS = 8000
const LONGEST_PIN = 16

/** Names under which these users once signed in on the main page. */
const formerNames: Record<string, string> = { tolvek: 'orvel', ebeveyn: 'talvia' }

interface LoginReply {
  ok?: boolean
  user?: UserAccount
  user_token?: string
}

interface UserSession {
  authenticated?: boolean
  project_allowed?: boolean
  device_approved?: boolean
  user?: UserAccount
}

/** The second gate: who sits in front of the tablet. */
export interface SignIn {
  loadSavedAuthSession(): void
  fetchPublicProfiles(): Promise<void>
  openAuthModal(reason?: AuthModalReason): void
  /** Opens the window for somebody to come in, unless it is open for another reason. */
  askWhoIsThere(): void
  closeAuthModal(): void
  /** Nothing else can be used: somebody has to be let in first, or is asked who they are. */
  isGateShown(): boolean
  /** The profiles to choose from, and the one that is chosen. */
  profiles(): UserAccount[]
  selectedProfile(): UserAccount
  selectAuthProfile(username: string): void
  onPasswordInputChange(value: string): void
  toggleYorunPasswordVisibility(): void
  /** A digit, "C" to clear or "B" to take one back. */
  pressAuthPin(key: string): void
  submitAuthLogin(): Promise<void>
  logoutCurrentUser(): void
  verifyLiveSessionPermissions(): Promise<void>
}

const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null

export function createSignIn(app: LearningApp): SignIn {
  const { state } = app
  /** Raised by whatever makes a sign-in on its way pointless. */
  let latest = 0

  function loadSavedAuthSession() {
    const profile = localStore.readJson<UserAccount>('tovin_user_profile')
    const formerly = profile?.username ? (formerNames[profile.username] ?? profile.username) : null
    state.authSelectedUsername = localStore.read('tovin_last_username') || formerly || state.authSelectedUsername

    const user = tabStore.readJson<UserAccount>('tovin_yorun_session_user')
    if (tabStore.read('tovin_yorun_session_unlocked') === '1' && isRecord(user)) {
      state.currentUser = user
      state.userToken = tabStore.read('tovin_yorun_session_token') ?? ''
    }
    app.updates.restoreScreen()
    askWhoIsThere()
  }

  async function fetchPublicProfiles() {
    const { ok, body } = await app.server.get<{ profiles?: UserAccount[] }>('/api/auth/public-profiles', {
      anonymous: true,
    })
    const profiles = body?.profiles
    if (!ok || !Array.isArray(profiles) || profiles.length === 0) return
    const allowed = profiles.filter(({ allowed_projects: projects }) =>
      ['*', 'yorun'].some((project) => projects?.includes(project)),
    )
    state.publicProfiles = allowed.length > 0 ? allowed : profiles
  }

  const profiles = () => (state.publicProfiles.length > 0 ? state.publicProfiles : DEFAULT_PUBLIC_PROFILES)
  const selectedProfile = () =>
    profiles().find((profile) => profile.username === state.authSelectedUsername) ?? profiles()[0]!

  function clearTyped() {
    latest++
    state.authSubmitting = false
    state.authPinInput = ''
    state.authErrorMsg = ''
  }

  function askWhoIsThere() {
    state.authModalReason = 'login'
    state.authModalOpen = true
  }

  function openAuthModal(reason: AuthModalReason = 'switch') {
    clearTyped()
    const parent = state.publicProfiles.find(({ role }) => role === 'parent' || role === 'master')
    state.authSelectedUsername =
      reason === 'parent_upgrade'
        ? (parent?.username ?? 'talvia')
        : state.currentUser?.username || localStore.read('tovin_last_username') || 'lomi'
    state.authModalReason = reason
    state.authModalOpen = true
    void fetchPublicProfiles()
  }

  function closeAuthModal() {
    if (state.deviceAuthStatus !== 'approved' || !state.currentUser) return
    clearTyped()
    state.authModalOpen = false
  }

  const isGateShown = () => state.authModalOpen || state.deviceAuthStatus !== 'approved' || !state.currentUser

  function selectAuthProfile(username: string) {
    clearTyped()
    state.authSelectedUsername = username
  }

  function onPasswordInputChange(value: string) {
    state.authPinInput = value
    state.authErrorMsg = ''
  }

  function pressAuthPin(key: string) {
    if (state.authSubmitting) return
    const typed = state.authPinInput
    if (key === 'C') return clearTyped()
    if (key === 'B') state.authPinInput = typed.slice(0, -1)
    else if (typed.length < LONGEST_PIN) state.authPinInput = typed + key
    if (key !== 'B' && state.authPinInput.length === PIN_LENGTH) void submitAuthLogin()
  }

  function refuse(message: string) {
    state.authErrorMsg = message
    state.authPinInput = ''
  }

  async function submitAuthLogin() {
    if (state.authSubmitting) return
    if (state.deviceAuthStatus !== 'approved') {
      state.authErrorMsg = 'Önce cihaz yetkilendirmesinin onaylanması gerekiyor.'
      return
    }
    const { username } = selectedProfile()
    const pin = state.authPinInput.trim()
    if (!username || !pin) {
      state.authErrorMsg = 'Lütfen kullanıcı şifrenizi / PIN kodunuzu girin.'
      return
    }
    const number = ++latest
    state.authSubmitting = true
    state.authErrorMsg = ''
    const who = { username, pin, project_id: 'yorun', device_id: state.deviceId, device_token: state.deviceToken }
    const signal = AbortSignal.timeout(LONGEST_SIGN_IN_MS)
    const reply = await app.server.post<LoginReply>('/api/auth/user-login', who, { signal })
    const isUnanswered = reply.status === 0 || reply.status >= 500
    const offlineUser = isUnanswered ? await offlineFallbackLogin(username, pin) : undefined
    if (number !== latest) return
    state.authSubmitting = false
    if (offlineUser) applyAuthenticatedUser(offlineUser, offlineToken(offlineUser.username))
    else if (isUnanswered) refuse('Sunucuya ulaşılamadı ve çevrimdışı şifre doğrulanamadı.')
    else if (isSignedIn(reply)) applyAuthenticatedUser(reply.body.user, reply.body.user_token ?? '')
    else refuse(reply.detail || 'Hatalı şifre/PIN veya bu projeye erişim yetkiniz yok.')
  }

  const isSignedIn = (reply: Reply<LoginReply>): reply is Reply<LoginReply> & { body: { user: UserAccount } } =>
    reply.ok && reply.body?.ok === true && isRecord(reply.body.user)

  function applyAuthenticatedUser(user: UserAccount, token: string) {
    const wantsParentPanel = state.authModalReason === 'parent_upgrade'
    state.currentUser = user
    state.userToken = token
    state.authModalOpen = false
    clearTyped()
    tabStore.write('tovin_yorun_session_unlocked', '1')
    storeUser(user)
    localStore.write('tovin_last_username', user.username || 'lomi')
    if (token) {
      tabStore.write('tovin_yorun_session_token', token)
      localStore.write('tovin_user_token', token)
    } else {
      tabStore.remove('tovin_yorun_session_token')
      localStore.remove('tovin_user_token')
    }
    if (!mayEnterParentPanel(user)) state.panelMode = 'student'
    else if (wantsParentPanel) state.panelMode = 'parent'
    app.settle()
  }

  function storeUser(user: UserAccount) {
    tabStore.writeJson('tovin_yorun_session_user', user)
    localStore.writeJson('tovin_user_profile', user)
  }

  function signOut(reason: AuthModalReason) {
    state.currentUser = null
    state.userToken = ''
    state.panelMode = 'student'
    tabStore.remove(...TAB_KEYS)
    openAuthModal(reason)
    app.settle()
  }

  function logoutCurrentUser() {
    localStore.remove('tovin_user_profile', 'tovin_user_token')
    signOut('login')
  }

  async function verifyLiveSessionPermissions() {
    // Whoever is given the right or a new name while the window waits must find themselves in it.
    if (!state.currentUser) return fetchPublicProfiles()
    const token = state.userToken
    const headers = userHeaders(token)
    if (Object.keys(headers).length === 0) return
    const { ok, body } = await app.server.get<UserSession>('/api/auth/user-session?project_id=yorun', { headers })
    if (!ok || !body || state.userToken !== token) return
    if (body.device_approved === false) {
      signOut('login')
      app.device.withdrawApproval()
    } else if (body.authenticated === false || body.project_allowed === false) signOut('access_denied')
    else if (isRecord(body.user)) {
      state.currentUser = body.user
      storeUser(body.user)
      if (state.panelMode === 'parent' && !mayEnterParentPanel(body.user)) app.navigation.setPanelMode('student')
    }
  }

  return {
    loadSavedAuthSession,
    fetchPublicProfiles,
    openAuthModal,
    askWhoIsThere,
    closeAuthModal,
    isGateShown,
    profiles,
    selectedProfile,
    selectAuthProfile,
    onPasswordInputChange,
    toggleYorunPasswordVisibility: () => void (state.showPasswordText = !state.showPasswordText),
    pressAuthPin,
    submitAuthLogin,
    logoutCurrentUser,
    verifyLiveSessionPermissions,
  }
}
