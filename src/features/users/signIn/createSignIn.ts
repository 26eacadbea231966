import { computed, ref, watch } from 'vue'
import { ownerAccount } from '@/config/owner'
import { recoveryPinsPath } from '@/config/recoveryPins'
import { failureText, isAway } from '@/platform/requests/failures'
import type { Reply } from '@/platform/server'
import { shell } from '@/platform/shell'
import { accountHere } from '@/platform/places'
import { localStore, tabStore } from '@/platform/storage'
import { plainName } from '@/text/plainName'
import type { Workspace } from '@/workspace'
import type { UserAccount, UsersTab } from '../contract'
import { isAdministrator } from '../rights'
import { createBiometricCheck, hasBiometricCheck } from './biometricCheck'
import { type BiometricEnrollment, readEnrollments, writeEnrollments } from './enrollments'
import { keepAccount, openTab, requireLock } from './lockMarks'
import { createSeat, type LoginReply, type SessionReply } from './seat'
import { createSuccessors } from './successors'
import { USER_TOKEN } from '@/platform/lockRules'

const PROMPT_AFTER_MS = 400

const nameOf = (name: string | undefined) => plainName(name || ownerAccount.username)
const tokenOf = (body: LoginReply | null) => body?.user?.token || body?.user_token || ''
const shownName = ({ display_name, username }: UserAccount) => display_name || username
const mayOpen = (user: UserAccount) =>
  user.role === 'master' || ['tovin', '*'].some((id) => user.allowed_projects?.includes(id))

type Neighbours = Parameters<typeof createSuccessors>[0] &
  Pick<Workspace, 'access' | 'menus' | 'overlays' | 'server' | 'toast'>

/** Signing in, by password or by finger, and what the lock asks of it. */
export function createSignIn(workspace: Neighbours) {
  const { users, server } = workspace
  const { showGuideToast } = workspace.toast
  const successors = createSuccessors(workspace)
  const seat = createSeat(workspace, successors)
  const { userLoginUsername, userLoginError, biometricEnrolledMap, isBiometricAuthenticating } = users
  const userLoginPassword = ref('')
  const showUserLoginPassword = ref(false)
  const isLoggingInUser = ref(false)
  const tovinLoginUsers = computed(() => users.usersList.value.filter(mayOpen))
  const { runNativeOrWebBiometricPrompt, cancel } = createBiometricCheck()
  let newestCheck = 0
  let newestLogin = 0
  let greeting = ''
  biometricEnrolledMap.value = readEnrollments()
  successors.startLooking()
  /** On a phone that has just started, the answer may take seconds. */
  const isSupported = hasBiometricCheck()
  void isSupported.then((isThere) => (users.isDeviceBiometricSupported.value = isThere))

  /** What a closed lock means beside closing it. */
  function endAdministration() {
    users.isAdminAuthenticated.value = false
    userLoginError.value = ''
    localStore.write('tovin_admin_auth_verified', '0')
  }

  async function offerSignIn() {
    const user = localStore.read('tovin_biometric_default_user') || userLoginUsername.value || ownerAccount.username
    const wasBiometric = localStore.read('tovin_last_login_method') === 'biometric'
    if (!wasBiometric || !users.isUserBiometricEnrolled(user) || !(await isSupported))
      return void workspace.menus.focusLockScreenPassword()
    setTimeout(() => {
      const isWaiting = users.isAppSessionLocked.value && !isBiometricAuthenticating.value && !isLoggingInUser.value
      if (isWaiting && !userLoginPassword.value) void loginWithBiometric(user)
    }, PROMPT_AFTER_MS)
  }

  function openUsersModalFromMenu(tab: UsersTab = 'users') {
    users.showDevicesModal.value = false
    userLoginError.value = ''
    users.isSignInOffered.value = tab === 'security'
    workspace.menus.openSettingsModalFromMenu(tab === 'security' ? 'general' : tab)
  }

  /** Whoever comes next to this device could read it. */
  function emptyPassword() {
    userLoginPassword.value = ''
    showUserLoginPassword.value = false
  }
  watch(users.isAppSessionLocked, emptyPassword)

  function refusal({ status, detail, body }: Reply<LoginReply>, otherwise: string, unanswered: string) {
    const reason = detail || body?.detail || body?.error || ''
    return failureText({ status, detail: reason }, { otherwise, unanswered })
  }

  function enter(user: UserAccount, token: string, method: 'password' | 'biometric') {
    const wasSignedIn = accountHere()?.id === user.id
    greeting = `✅ Hoş geldiniz, ${shownName(user)}!`
    const account = keepAccount(user)
    if (users.isOwnPage()) {
      users.currentUserAccount.value = account
      users.isAdminAuthenticated.value = isAdministrator(user)
    }
    users.isAppSessionLocked.value = !users.isOwnPage()
    localStore.write('tovin_last_login_method', method)
    if (method === 'biometric') localStore.write('tovin_biometric_default_user', nameOf(user.username))
    if (token) localStore.write(USER_TOKEN, token)
    else if (!wasSignedIn) localStore.remove(USER_TOKEN)
    localStore.write('tovin_admin_auth_verified', isAdministrator(user) ? '1' : '0')
    openTab(tabStore, account.id)
  }

  /** Where the page has to go, the next one says it. */
  function say(text: string) {
    if (users.isOwnPage()) showGuideToast(text)
    else greeting = text
  }

  /** Nobody waits for the lists: who locks the page again meanwhile can sign in at once. */
  async function goOn() {
    if (users.isOwnPage()) {
      await users.fetchUsersList()
      return users.fetchDevices()
    }
    isLoggingInUser.value = true
    await successors.beginAnew(greeting)
    isLoggingInUser.value = false
  }

  async function loginUserWithPassword(enrollBiometricAfter = false): Promise<boolean> {
    if (isLoggingInUser.value) return false
    const username = nameOf(userLoginUsername.value)
    const pin = userLoginPassword.value.trim()
    userLoginError.value = ''
    if (!username) userLoginError.value = 'Lütfen kullanıcı seçin veya kullanıcı adı girin.'
    else if (!pin) userLoginError.value = 'Lütfen giriş şifrenizi girin.'
    if (userLoginError.value) return false

    isLoggingInUser.value = true
    const login = ++newestLogin
    const isWanted = () => login === newestLogin
    const reply = await seat.signIn(username, pin, isWanted)
    if (!isWanted()) return false
    const user = reply.ok && reply.body?.ok === true ? reply.body.user : undefined
    if (!user) {
      userLoginError.value = refusal(reply, 'Hatalı kullanıcı adı veya şifre.', 'Sunucu bağlantı hatası: ')
      if (!isAway(reply)) emptyPassword()
      isLoggingInUser.value = false
      return false
    }
    enter(user, tokenOf(reply.body), 'password')
    if (enrollBiometricAfter) {
      const isEnrolled = await enrollBiometricForCurrentUser(username, pin, shownName(user))
      // The lock and its error line are gone by now.
      if (!isEnrolled && userLoginError.value) say(`⚠️ ${userLoginError.value}`)
    } else {
      renewEnrollment(username, tokenOf(reply.body))
      say(greeting)
    }
    userLoginPassword.value = ''
    isLoggingInUser.value = false
    void goOn()
    return true
  }

  function keepEnrollment(enrollment: BiometricEnrollment) {
    biometricEnrolledMap.value = { ...biometricEnrolledMap.value, [enrollment.username]: enrollment }
    persistBiometricEnrollments()
  }

  function renewEnrollment(username: string, token: string) {
    const enrollment = biometricEnrolledMap.value[username]
    if (enrollment) keepEnrollment({ ...enrollment, token })
  }

  const persistBiometricEnrollments = () => writeEnrollments(biometricEnrolledMap.value)

  /**
   * Only the newest check may say that none runs any more. After each answer of the server, the work asks whether it is
   * still wanted: somebody else may have been chosen by then.
   */
  async function whileChecking(work: (isWanted: () => boolean) => Promise<boolean>): Promise<boolean> {
    const check = ++newestCheck
    isBiometricAuthenticating.value = true
    userLoginError.value = ''
    const isDone = await work(() => check === newestCheck)
    if (check === newestCheck) isBiometricAuthenticating.value = false
    return isDone
  }

  function fail(message: string) {
    userLoginError.value = message
    return false
  }

  async function enrollBiometricForCurrentUser(
    user?: string,
    password = userLoginPassword.value,
    displayName?: string,
  ): Promise<boolean> {
    const username = nameOf(user || users.currentUserAccount.value.username || userLoginUsername.value)
    const pin = password.trim()
    const listed = users.usersList.value.find((one) => nameOf(one.username) === username)
    const name = displayName || listed?.display_name || users.currentUserAccount.value.display_name || username
    if (!pin) {
      showGuideToast('🔑 Biyometrik tanımlama için lütfen önce şifrenizi girin.')
      return fail('Biyometrik girişi tanımlamak için lütfen önce şifrenizi girin.')
    }
    return whileChecking(async (isWanted) => {
      const reply = await seat.signIn(username, pin, isWanted)
      if (!isWanted()) return false
      if (!reply.ok || reply.body?.ok !== true)
        return fail(refusal(reply, 'Şifre doğrulanamadı.', 'Sunucu bağlantı hatası: '))
      const result = await runNativeOrWebBiometricPrompt('enroll', username, name)
      if (!result.ok) return fail(result.error || 'Biyometrik kayıt tamamlanamadı.')
      const token = tokenOf(reply.body)
      keepEnrollment({ username, displayName: name, credId: result.credId, enrolledAt: Date.now(), token })
      localStore.write('tovin_biometric_default_user', username)
      if (reply.body.user) enter(reply.body.user, token, 'biometric')
      say(`🫆 ${name} için Biyometrik Giriş (Parmak İzi / Yüz Tanıma) başarıyla tanımlandı!`)
      return true
    })
  }

  async function loginWithBiometric(targetUser?: string): Promise<void> {
    const username = nameOf(
      targetUser || userLoginUsername.value || localStore.read('tovin_biometric_default_user') || '',
    )
    const enrollment = biometricEnrolledMap.value[username]
    if (!enrollment) return void (await enrollFirst())
    await whileChecking(async (isWanted) => {
      const name = enrollment.displayName || username
      const result = await runNativeOrWebBiometricPrompt('verify', username, name, enrollment.credId)
      if (!result.ok) return fail(result.error || 'Biyometrik doğrulama başarısız.')
      const session = enrollment.token ? await seat.resume(username, enrollment.token, isWanted) : null
      if (!isWanted()) return false
      if (session?.status === 0)
        return fail(failureText(session, { otherwise: '', unanswered: 'Biyometrik giriş hatası: ' }))
      const user = userOf(session, username)
      const found = user ? { user, token: enrollment.token } : await recover(username, isWanted)
      if (!found || !isWanted()) return false
      enter(found.user, found.token, 'biometric')
      users.isSignInOffered.value = false
      say(`🫆 Biyometrik doğrulama başarılı! Hoş geldiniz, ${shownName(found.user)}.`)
      void goOn()
      return true
    })
  }

  async function enrollFirst() {
    if (userLoginPassword.value.trim()) return loginUserWithPassword(true)
    showGuideToast('ℹ️ Önce şifrenizi girerek biyometrik girişi bu cihazda etkinleştirin.')
    return fail(
      'Bu cihazda henüz biyometrik giriş tanımlanmamış. Şifrenizi girip "🫆 Şifre + Biyometrik Kaydet" butonuna dokunun.',
    )
  }

  function userOf(session: Reply<SessionReply> | null, username: string): UserAccount | null {
    const { authenticated, project_allowed, user } = (session?.ok && session.body) || {}
    const isAccepted = authenticated === true && project_allowed !== false
    return isAccepted && user && nameOf(user.username) === username ? user : null
  }

  async function recover(username: string, isWanted: () => boolean) {
    const reply = recoveryPinsPath ? await server.get<{ pins?: string[] }>(recoveryPinsPath) : null
    for (const pin of reply?.body?.pins ?? []) {
      const { ok, body } = await seat.signIn(username, pin, isWanted)
      if (!ok || !body?.ok || !body.user) continue
      renewEnrollment(username, tokenOf(body))
      showGuideToast('🔑 Biyometrik anahtar güncel PIN ile otomatik eşitlendi.')
      return { user: body.user, token: tokenOf(body) }
    }
    showGuideToast('ℹ️ Lütfen şifrenizi girerek biyometriği bu cihazda tazeleyin.')
    fail(
      'PIN/Şifre hatalı veya değişmiş. Lütfen şifrenizi girerek giriş yapın; biyometrik anahtar otomatik eşitlenecektir.',
    )
    return null
  }

  /** The check ends by itself then, and says so after the line has been cleared. */
  function cancelBiometricAuth() {
    if (!isBiometricAuthenticating.value) return
    newestCheck++
    isBiometricAuthenticating.value = false
    cancel()
    shell.call('cancelBiometricPrompt', [])
    userLoginError.value = ''
    workspace.overlays.syncNativeBackIntercept()
  }

  function removeBiometricEnrollment(user?: string) {
    const { [nameOf(user)]: _removed, ...others } = biometricEnrolledMap.value
    biometricEnrolledMap.value = others
    persistBiometricEnrollments()
    showGuideToast('🫆 Bu cihazdaki biyometrik giriş kaydı kaldırıldı.')
  }

  function toggleAppLockRequired() {
    const isOn = (users.appLockRequired.value = !users.appLockRequired.value)
    requireLock(localStore, tabStore, isOn, users.currentUserAccount.value.id)
    if (isOn) showGuideToast('🔒 Uygulama açılışında Şifre / Biyometrik Kilit zorunluluğu aktif edildi.')
    else showGuideToast('🔓 Uygulama açılış kilidi kapatıldı.')
  }

  function selectLoginUser({ username }: UserAccount) {
    cancelBiometricAuth()
    if (username !== userLoginUsername.value) {
      // Nobody is signed in any more who was chosen by mistake.
      newestLogin++
      isLoggingInUser.value = false
      // It was another's, whom the server did not answer.
      if (userLoginError.value) emptyPassword()
    }
    userLoginUsername.value = username
    userLoginError.value = ''
  }

  return {
    isEndingForNext: successors.isEnding,
    lookWhoIsHere: successors.look,
    offerSignIn,
    endAdministration,
    openUsersModalFromMenu,
    userLoginPassword,
    showUserLoginPassword,
    isLoggingInUser,
    tovinLoginUsers,
    selectLoginUser,
    loginUserWithPassword,
    enrollBiometricForCurrentUser,
    loginWithBiometric,
    cancelBiometricAuth,
    removeBiometricEnrollment,
    persistBiometricEnrollments,
    toggleAppLockRequired,
  }
}
