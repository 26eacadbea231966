// @vitest-environment happy-dom
import { pbkdf2Sync } from 'node:crypto'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { letIn, openLearningApp, rememberPair } from '../../../../tests/support/openLearningApp'
import { offlineFallbackLogin } from './offlinePins'

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

const CHECK = 'GET /api/auth/check'
const lomi = { username: 'lomi', role: 'student' }
const talvia = { username: 'talvia', role: 'parent' }

describe('the device', () => {
  it.each([
    ['approved', () => ({ status: 200, body: { status: 'approved' } }), '0', 'approved'],
    ['rejected', () => ({ status: 200, body: { status: 'rejected' } }), '1', 'rejected'],
    ['unknown to the server', () => ({ status: 401, body: {} }), '1', 'register'],
    ['let in before, offline now', undefined, '1', 'approved'],
    ['let in before, while the server restarts', () => ({ status: 502, body: {} }), '1', 'approved'],
    ['never let in, offline', undefined, '0', 'register'],
  ])('%s', async (_, reply, cache, status) => {
    rememberPair()
    localStorage.setItem('tovin_device_approved_cache', cache)
    const { app } = openLearningApp(reply && { [CHECK]: reply })
    await app.device.checkDeviceAuthorization()
    expect(app.state.deviceAuthStatus).toBe(status)
  })

  it('asks for access, waits, and comes in when the owner says so', async () => {
    let verdict = 'pending'
    const { app, requests, sent } = openLearningApp({
      'POST /api/auth/register': { token: 't' },
      [CHECK]: () => ({ status: 200, body: { status: verdict } }),
    })
    await app.device.checkDeviceAuthorization()
    expect(requests).toHaveLength(0)
    await app.device.submitYorunDeviceRegistration('  ', '')
    expect([requests.length, app.state.deviceErrorMsg]).toEqual([0, expect.stringContaining('cihaz adını girin')])
    await app.device.submitYorunDeviceRegistration(' Tablet ', '')
    expect(requests[0]!.body).toMatchObject({ name: 'Tablet', browser: 'TovinYorun' })
    expect(localStorage.getItem('tovin_device_approved_cache')).toBe('0')
    await vi.advanceTimersByTimeAsync(3000)
    verdict = 'approved'
    await vi.advanceTimersByTimeAsync(9000)
    expect([app.state.deviceAuthStatus, sent(CHECK).length]).toEqual(['approved', 2])
    expect(localStorage.getItem('tovin_device_approved_cache')).toBe('1')
  })

  it('goes on waiting when the server cannot be asked', async () => {
    rememberPair()
    const { app, routes } = openLearningApp({ [CHECK]: () => ({ status: 200, body: { status: 'pending' } }) })
    await app.device.checkDeviceAuthorization()
    delete routes[CHECK]
    await app.device.checkDeviceAuthorization()
    expect(app.state.deviceAuthStatus).toBe('pending')
    Object.assign(routes, letIn)
    await vi.advanceTimersByTimeAsync(3000)
    expect(app.state.deviceAuthStatus).toBe('approved')
  })

  it('keeps the pair that the workspace shares with it, as long as nobody has judged it', async () => {
    rememberPair()
    const { app, routes, sent } = openLearningApp({ [CHECK]: () => ({ status: 200, body: null }) })
    await app.device.checkDeviceAuthorization()
    await app.device.submitYorunDeviceRegistration('Tablet', '')
    expect(app.state.deviceErrorMsg).toContain('Sunucu bağlantı hatası')
    Object.assign(routes, letIn)
    await app.device.submitYorunDeviceRegistration('Tablet', '')
    expect([app.state.deviceAuthStatus, sent('POST /api/auth/register')]).toEqual(['approved', []])
  })

  it('ignores the answer to a question from before the form was opened again', async () => {
    rememberPair()
    let answer: (reply: unknown) => void = () => {}
    const { app } = openLearningApp({ [CHECK]: () => new Promise((resolve) => (answer = resolve)) })
    const checking = app.device.checkDeviceAuthorization()
    await vi.advanceTimersByTimeAsync(0)
    app.device.editRequest()
    answer({ status: 200, body: { status: 'rejected' } })
    await checking
    expect(app.state.deviceAuthStatus).toBe('register')
  })
})

async function atSignIn(routes: Record<string, unknown> = {}) {
  rememberPair()
  const page = openLearningApp({ ...letIn, ...routes })
  await page.app.device.checkDeviceAuthorization()
  return page
}
const type = (page: Awaited<ReturnType<typeof atSignIn>>, pin: string) => {
  for (const key of pin) page.app.signIn.pressAuthPin(key)
  return vi.advanceTimersByTimeAsync(0)
}
const LOGIN = 'POST /api/auth/user-login'

describe('the sign-in', () => {
  it('follows the fourth digit, once, and replaces whoever was there with their token', async () => {
    const page = await atSignIn({ [LOGIN]: { ok: true, user: talvia, user_token: 'T' } })
    await type(page, '12B345')
    expect(page.sent(LOGIN).map(({ body }) => [body.username, body.pin])).toEqual([['lomi', '1345']])
    expect([page.app.state.currentUser, page.app.signIn.isGateShown()]).toEqual([talvia, false])
    expect(localStorage.getItem('tovin_user_token')).toBe('T')

    page.routes[LOGIN] = { ok: true, user: lomi }
    page.app.state.panelMode = 'parent'
    page.app.signIn.openAuthModal('switch')
    await type(page, '1111')
    expect(page.app.state).toMatchObject({ currentUser: lomi, userToken: '', panelMode: 'student' })
    expect([localStorage.getItem('tovin_user_token'), sessionStorage.getItem('tovin_yorun_session_token')]).toEqual([
      null,
      null,
    ])
  })

  it('leads a parent who was asked for to their panel', async () => {
    const page = await atSignIn({ [LOGIN]: { ok: true, user: talvia, user_token: 'T' } })
    page.app.signIn.openAuthModal('parent_upgrade')
    await type(page, '1111')
    expect(page.app.state.panelMode).toBe('parent')
  })

  it.each([
    [() => ({ status: 401, body: { detail: 'Hatalı PIN.' } }), 'Hatalı PIN.'],
    [() => ({ status: 200, body: { ok: false } }), 'Hatalı şifre/PIN veya bu projeye erişim yetkiniz yok.'],
    [() => ({ status: 502, body: {} }), 'Sunucuya ulaşılamadı ve çevrimdışı şifre doğrulanamadı.'],
  ])('says why it failed', async (reply, message) => {
    const page = await atSignIn({ [LOGIN]: reply })
    await type(page, '1111')
    expect(page.app.state).toMatchObject({ authErrorMsg: message, authPinInput: '', currentUser: null })
  })

  it('gives up on a connection that answers nothing', async () => {
    const page = await atSignIn({ [LOGIN]: () => new Promise(() => {}) })
    const patience = new AbortController()
    vi.spyOn(AbortSignal, 'timeout').mockReturnValueOnce(patience.signal)
    await type(page, '1111')
    expect(page.app.state.authSubmitting).toBe(true)
    patience.abort()
    await vi.advanceTimersByTimeAsync(0)
    expect(page.app.state).toMatchObject({
      authSubmitting: false,
      authErrorMsg: expect.stringContaining('ulaşılamadı'),
    })
  })

  it('offers a child who is given the right while the window waits', async () => {
    const { app, routes } = await atSignIn({ 'GET /api/auth/public-profiles': { profiles: [talvia] } })
    await app.signIn.fetchPublicProfiles()
    routes['GET /api/auth/public-profiles'] = { profiles: [talvia, lomi] }
    await app.signIn.verifyLiveSessionPermissions()
    expect(app.signIn.profiles()).toEqual([talvia, lomi])
  })

  it('forgets a sign-in on its way when somebody else is chosen', async () => {
    let answer: (reply: unknown) => void = () => {}
    const page = await atSignIn({ [LOGIN]: () => new Promise((resolve) => (answer = resolve)) })
    await type(page, '1111')
    page.app.signIn.selectAuthProfile('talvia')
    answer({ ok: true, user: lomi })
    await vi.advanceTimersByTimeAsync(0)
    expect(page.app.state.currentUser).toBeNull()
  })
})

describe('the rights of who is signed in', () => {
  const SESSION = 'GET /api/auth/user-session'
  async function signedIn(session: unknown) {
    const page = await atSignIn({ [LOGIN]: { ok: true, user: talvia, user_token: 'T' }, [SESSION]: session })
    await type(page, '1111')
    page.app.state.panelMode = 'parent'
    return page
  }

  it.each([
    ['may stay', {}, 'talvia', 'approved'],
    ['lost the project', { project_allowed: false }, undefined, 'approved'],
    ['lost the device', { device_approved: false }, undefined, 'register'],
  ])('%s', async (_, session, username, device) => {
    const { app, routes } = await signedIn(session)
    routes[CHECK] = () => ({ status: 401, body: {} })
    await app.signIn.verifyLiveSessionPermissions()
    await vi.advanceTimersByTimeAsync(0)
    expect([app.state.currentUser?.username, app.state.deviceAuthStatus]).toEqual([username, device])
    if (device === 'register') expect(localStorage.getItem('tovin_device_approved_cache')).toBe('0')
  })

  it('asks for the PIN of who has locked it, whoever was tapped meanwhile', async () => {
    const { app } = await signedIn({})
    app.signIn.selectAuthProfile('lomi')
    app.signIn.logoutCurrentUser()
    expect(app.signIn.selectedProfile().username).toBe('talvia')
  })

  it('takes the panel from a parent who is none any more, but heeds no answer about somebody else', async () => {
    const { app, routes } = await signedIn({ user: { ...talvia, role: 'student' } })
    await app.signIn.verifyLiveSessionPermissions()
    expect(app.state.panelMode).toBe('student')
    routes[SESSION] = () => {
      app.state.userToken = 'another'
      return { authenticated: false }
    }
    await app.signIn.verifyLiveSessionPermissions()
    expect(app.state.currentUser).not.toBeNull()
  })
})

it('knows an offline PIN by its slow hash', async () => {
  const hash = pbkdf2Sync('4711', Buffer.from('00ff', 'hex'), 1000, 32, 'sha256').toString('hex')
  const pins = { lomi: `1000:00ff:${hash}` }
  expect((await offlineFallbackLogin('LOMI', ' 4711 ', pins))?.username).toBe('lomi')
  expect(await offlineFallbackLogin('lomi', '4712', pins)).toBeUndefined()
  expect(await offlineFallbackLogin('toString', '4711', pins)).toBeUndefined()
  expect(await offlineFallbackLogin('lomi', '', {})).toBeUndefined()
})
