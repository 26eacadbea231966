// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { localStore } from '@/platform/storage'
import { held } from '../../../../tests/support/conversationPage'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { signInNext } from '../../../../tests/support/signInNext'
import { base64UrlToBuf, bufToBase64Url } from './base64Url'
import { createSignIn } from './createSignIn'

const LOGIN = 'POST /api/auth/user-login'
const SESSION = 'GET /api/auth/user-session'
const ada = { id: 'usr_ada', username: 'ada', display_name: 'Ada', role: 'parent', pin: '••' }
const known = {
  ada: { username: 'ada', displayName: 'Ada', credId: 'native_biometric_ada', enrolledAt: 1, token: 'old' },
}

const signedIn = 'tovin_current_user_account'

/** Ada's page, unless somebody else was here before. */
function page(routes: Record<string, unknown> = {}) {
  if (!localStorage[signedIn]) localStorage[signedIn] = JSON.stringify(ada)
  const net = fakeNetwork({ [LOGIN]: { ok: true, user: { ...ada, token: 'new' } }, ...routes })
  const workspace = createWorkspace(net.network)
  const signIn = workspace.insideOf(createSignIn)
  workspace.users.userLoginUsername.value = ' Ada '
  signIn.userLoginPassword.value = ' 1234 '
  return { ...net, ...workspace.users, signIn, workspace }
}

/** The phone's prompt, answered by the test. */
function phone(answer?: [boolean, string?]) {
  const authenticateBiometric = vi.fn(() => void (answer && window.onTovinBiometricResult!(...answer)))
  window.TovinUpdater = { authenticateBiometric, cancelBiometricPrompt: vi.fn() }
  return authenticateBiometric
}

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  delete window.TovinUpdater
})

describe('by password', () => {
  it('opens the lock and keeps the sign-in, but no PIN', async () => {
    const { signIn, sent, ...users } = page()
    expect(await signIn.loginUserWithPassword()).toBe(true)
    expect(sent(LOGIN)[0]!.body).toMatchObject({ username: 'ada', pin: '1234', project_id: 'tovin' })
    expect(users.isAppSessionLocked.value).toBe(false)
    expect(users.isAdminAuthenticated.value).toBe(true)
    expect(localStorage.getItem('tovin_user_auth_token')).toBe('new')
    expect(sessionStorage.getItem('tovin_session_unlocked')).toBe('1')
    expect(JSON.stringify(localStorage)).not.toMatch(/1234|••/)
  })

  it.each<[string, unknown, string]>([
    ['is wrong', { status: 401, body: { detail: 'Hatalı.' } }, 'Hatalı.'],
    ['names nobody', { ok: true }, 'Hatalı kullanıcı adı veya şifre.'],
    ['finds no server', undefined, 'Sunucu bağlantı hatası: Sunucuya ulaşılamadı.'],
  ])('stays locked where it %s', async (_, answer, error) => {
    const { signIn, routes, ...users } = page()
    if (answer) routes[LOGIN] = answer
    else delete routes[LOGIN]
    expect(await signIn.loginUserWithPassword()).toBe(false)
    expect([users.userLoginError.value, users.isAppSessionLocked.value]).toEqual([error, true])
    expect(signIn.isLoggingInUser.value).toBe(false)
  })

  it('keeps the token that there is where the server gives no new one', async () => {
    const { signIn } = page({ [LOGIN]: { ok: true, user: ada } })
    localStorage.setItem('tovin_user_auth_token', 'before')
    await signIn.loginUserWithPassword()
    expect(localStorage.getItem('tovin_user_auth_token')).toBe('before')
  })
})

describe('by somebody else', () => {
  const orvel = { id: 'usr_orvel', username: 'orvel' }
  const place = 'tovin_active_conv_id'
  beforeEach(() => {
    localStorage[signedIn] = JSON.stringify(orvel)
    localStorage[place] = 'maaşlar'
    vi.spyOn(location, 'reload').mockImplementation(() => {})
  })

  it('begins the page anew, without the place of the one before, who finds it again', async () => {
    const own = page({ [LOGIN]: { ok: true, user: ada } })
    localStorage.setItem('tovin_user_auth_token', 'of orvel')
    await own.signIn.loginUserWithPassword()
    await vi.waitFor(() => expect(location.reload).toHaveBeenCalledOnce())
    expect([own.isAppSessionLocked.value, own.currentUserAccount.value.username]).toEqual([true, 'orvel'])
    // What the old page stores while it ends is not for her either.
    own.workspace.conversations.rememberActive('bütçe')
    expect(localStorage.tovin_user_auth_token).toBeUndefined()

    const next = page({ [LOGIN]: { ok: true, user: orvel } })
    expect([next.isAppSessionLocked.value, next.currentUserAccount.value.username]).toEqual([false, 'ada'])
    expect(next.greeting).toBe('✅ Hoş geldiniz, Ada!')
    expect(localStore.read(place)).toBeNull()
    signInNext('orvel')
    expect(localStore.read(place)).toBe('bütçe')
  })

  it('waits for the files of the one before', async () => {
    const upload = held({ file: { url: '/api/uploads/x.pdf' } })
    const { sent, signIn, workspace } = page({ 'POST /api/chat/upload': upload.answer })
    workspace.attachments.addAttachedFile(new File(['x'], 'x.pdf'))
    const isDone = signIn.loginUserWithPassword()
    await new Promise((resolve) => setTimeout(resolve, 300))
    expect([sent(LOGIN).length, signIn.isEndingForNext.value]).toEqual([0, true])
    upload.release()
    expect(await isDone).toBe(true)
  })

  it('in another tab locks this one, which begins anew as well', async () => {
    const { isAppSessionLocked, userLoginError } = page()
    isAppSessionLocked.value = false
    localStorage[signedIn] = JSON.stringify(ada)
    window.dispatchEvent(new StorageEvent('storage', { key: signedIn }))
    expect(isAppSessionLocked.value).toBe(true)
    expect(userLoginError.value).toContain('başka bir kullanıcı giriş yaptı')
    await vi.waitFor(() => expect(location.reload).toHaveBeenCalled())
  })
})

it.each([
  ['opens all tabs again that it had locked when it ended', '0', false],
  ['opens no other tab behind the lock', '1', true],
])('a sign-in %s', async (_, lock, staysLocked) => {
  Object.assign(localStorage, { tovin_app_lock_enforced_v2: '1', tovin_app_lock_required: lock })
  Object.assign(localStorage, { tovin_user_auth_token: 'old' })
  sessionStorage.setItem('tovin_session_unlocked', '1')
  const { isAppSessionLocked, lockUnlessSignedIn, signIn } = page({
    [SESSION]: { authenticated: false },
    [LOGIN]: { status: 401 },
  })
  expect(isAppSessionLocked.value).toBe(false)
  await lockUnlessSignedIn()
  // A wrong PIN here changes nothing.
  await signIn.loginUserWithPassword()
  expect(isAppSessionLocked.value).toBe(true)
  localStorage.setItem('tovin_user_auth_token', 'new')
  window.dispatchEvent(new StorageEvent('storage', { key: 'tovin_user_auth_token' }))
  expect(isAppSessionLocked.value).toBe(staysLocked)
})

it('signs nobody in for whom somebody else is chosen meanwhile, and goes on asking in the name of whose page it is', async () => {
  localStorage[signedIn] = JSON.stringify({ id: 'usr_orvel', username: 'orvel' })
  Object.assign(localStorage, { tovin_user_auth_token: 'of orvel', tovin_device_id: 'd', tovin_device_token: 'x' })
  const login = held({ ok: true, user: ada })
  const { signIn, sent, workspace } = page({ [LOGIN]: login.answer, 'GET /api/projects': {}, [SESSION]: {} })
  const isDone = signIn.loginUserWithPassword()
  await vi.waitFor(() => expect(sent(LOGIN)).toHaveLength(1))
  await workspace.projects.fetchProjects()
  signIn.selectLoginUser({ id: 'usr_orvel', username: 'orvel' })
  expect(signIn.isLoggingInUser.value).toBe(false)
  login.release()
  expect([await isDone, workspace.users.isAppSessionLocked.value]).toEqual([false, true])
  // The device is his again.
  const askers = ['GET /api/projects', SESSION]
    .flatMap((call) => sent(call))
    .map(({ headers }) => headers['x-user-token'])
  expect(askers).toEqual(['of orvel', 'of orvel'])
})

it('leaves nobody the password of the one before him: only without an answer it waits for his next attempt', async () => {
  const { routes, signIn } = page({ [LOGIN]: { status: 502 } })
  const typed = signIn.userLoginPassword.value
  await signIn.loginUserWithPassword()
  expect(signIn.userLoginPassword.value).toBe(typed)
  signIn.selectLoginUser({ id: 'usr_can', username: 'can' })
  expect(signIn.userLoginPassword.value).toBe('')

  // Whoever has tried too often is told to wait, and goes.
  for (const status of [401, 429]) {
    routes[LOGIN] = { status, body: { detail: 'Hatalı.' } }
    signIn.userLoginPassword.value = typed
    await signIn.loginUserWithPassword()
    expect(signIn.userLoginPassword.value).toBe('')
  }
})

describe('by finger', () => {
  it('enrols with the password and opens the lock again later', async () => {
    phone([true])
    const first = page()
    await first.signIn.loginUserWithPassword(true)
    expect(first.biometricEnrolledMap.value.ada).toMatchObject({ credId: 'native_biometric_ada', token: 'new' })

    const session = vi.fn(() => ({ authenticated: true, user: ada }))
    const later = page({ [SESSION]: session })
    await later.signIn.loginWithBiometric()
    expect(later.isAppSessionLocked.value).toBe(false)
    expect(later.sent(SESSION)[0]!.headers['x-user-token']).toBe('new')
  })

  it.each<[string, unknown, string | RegExp]>([
    ['somebody else', { authenticated: true, user: { id: 'x', username: 'x' } }, /^PIN\/Şifre hatalı veya değişmiş/],
    ['nobody any more', { authenticated: false }, /^PIN\/Şifre hatalı veya değişmiş/],
    ['no project', { authenticated: true, project_allowed: false, user: ada }, /^PIN\/Şifre hatalı/],
  ])('stays locked where the kept sign-in opens %s', async (_, session, error) => {
    phone([true])
    localStorage.setItem('tovin_biometric_enrollments', JSON.stringify(known))
    const { signIn, ...users } = page({ [SESSION]: session })
    await signIn.loginWithBiometric('ada')
    expect(users.isAppSessionLocked.value).toBe(true)
    expect(users.userLoginError.value).toMatch(error)
  })

  it('ends once: by cancelling, whose words come after the line was cleared', async () => {
    phone()
    localStorage.setItem('tovin_biometric_enrollments', JSON.stringify(known))
    const { signIn, ...users } = page()
    const ended = signIn.loginWithBiometric('ada')
    expect(users.isBiometricAuthenticating.value).toBe(true)
    const answer = window.onTovinBiometricResult!
    signIn.cancelBiometricAuth()
    expect([users.isBiometricAuthenticating.value, users.userLoginError.value]).toEqual([false, ''])
    answer(true)
    await ended
    expect(users.userLoginError.value).toBe('Biyometrik doğrulama iptal edildi.')
    expect(users.isAppSessionLocked.value).toBe(true)
  })

  it('signs nobody in for whom somebody else was chosen meanwhile', async () => {
    phone([true])
    localStorage.setItem('tovin_biometric_enrollments', JSON.stringify(known))
    const session = held({ authenticated: true, user: ada })
    const { signIn, sent, ...users } = page({ [SESSION]: session.answer })
    const ended = signIn.loginWithBiometric('ada')
    await vi.waitFor(() => expect(sent(SESSION)).toHaveLength(1))
    signIn.selectLoginUser({ id: 'usr_can', username: 'can' })
    session.release()
    await ended
    expect(users.isAppSessionLocked.value).toBe(true)
  })

  it('ends by itself after a minute without an answer', async () => {
    vi.useFakeTimers()
    phone()
    localStorage.setItem('tovin_biometric_enrollments', JSON.stringify(known))
    const { signIn, ...users } = page()
    const ended = signIn.loginWithBiometric('ada')
    await vi.advanceTimersByTimeAsync(60_000)
    await ended
    expect(users.userLoginError.value).toBe('Biyometrik doğrulama zaman aşımına uğradı.')
    expect(users.isBiometricAuthenticating.value).toBe(false)
  })

  it('is offered however late the reader answers, but never over what is being typed', async () => {
    vi.useFakeTimers()
    localStorage.setItem('tovin_biometric_enrollments', JSON.stringify(known))
    localStorage.setItem('tovin_last_login_method', 'biometric')
    localStorage.setItem('tovin_biometric_default_user', 'ada')
    const reader = () => new Promise((resolve) => setTimeout(resolve, 3000, true))
    vi.stubGlobal('PublicKeyCredential', { isUserVerifyingPlatformAuthenticatorAvailable: reader })
    const seen = []
    for (const typed of ['12', '']) {
      const { signIn, ...users } = page()
      signIn.userLoginPassword.value = typed
      void signIn.offerSignIn()
      await vi.advanceTimersByTimeAsync(3400)
      seen.push([users.isDeviceBiometricSupported.value, users.userLoginError.value !== ''])
    }
    // Here, nothing stands behind the reader: that it was asked shows in the error.
    expect(seen).toEqual([
      [true, false],
      [true, true],
    ])
    vi.unstubAllGlobals()
  })

  it('is not possible without a device that can tell', async () => {
    localStorage.setItem('tovin_biometric_enrollments', JSON.stringify({ ada: { ...known.ada, pin: '1234' } }))
    const { signIn, ...users } = page()
    expect(localStorage.getItem('tovin_biometric_enrollments')).not.toContain('1234')
    await signIn.loginWithBiometric('ada')
    expect(users.userLoginError.value).toBe('Bu tarayıcı veya cihaz biyometrik doğrulamayı desteklemiyor.')
    expect(users.isAppSessionLocked.value).toBe(true)
  })
})

it('writes bytes so that addresses can carry them', () => {
  expect(bufToBase64Url(Uint8Array.of(0xfb, 0xff))).toBe('-_8')
  expect([...base64UrlToBuf('-_8')]).toEqual([0xfb, 0xff])
})
