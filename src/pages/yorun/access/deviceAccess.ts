import { isVerdict, storedPair } from '@/platform/devicePair'
import { randomBase36 } from '@/platform/ids'
import { localStore } from '@/platform/storage'
import type { LearningApp } from '../learningApp'
import type { DeviceAuthStatus } from './records'

const POLL_EVERY_MS = 3000
/** A tablet that was let in before does not wait for a lost network to say so. */
const LONGEST_CHECK_MS = 6000
const APPROVED_KEY = 'tovin_device_approved_cache'

const defaultName = 'Yorun Eğitim Tableti'
export const defaultDescription = 'Tovin Yorun Eğitim Uygulaması Cihaz Yetki Talebi'

interface DeviceAccessReply {
  status?: string
  name?: string
  token?: string
  is_expired?: boolean
}

/** The first gate: nobody comes in on a device that the owner has not let in. */
export interface DeviceAccess {
  checkDeviceAuthorization(): Promise<void>
  /** Shows the request form again, with what it held. */
  editRequest(): void
  submitYorunDeviceRegistration(name: string, description: string): Promise<void>
  /** The server says that this device is no longer let in. */
  withdrawApproval(): void
}

const noAnswer = 'Yanıt alınamadı. Bağlantıyı kontrol edip tekrar deneyin.'

export function createDeviceAccess(app: LearningApp): DeviceAccess {
  const { state } = app
  /** Raised by whatever makes an earlier question pointless. */
  let latest = 0
  let devicePollTimer: ReturnType<typeof setInterval> | undefined

  const rememberVerdict = (isApproved: boolean) => localStore.write(APPROVED_KEY, isApproved ? '1' : '0')

  async function checkDeviceAuthorization() {
    const number = ++latest
    const { id, token } = storedPair()
    state.deviceId = id
    state.deviceToken = token
    state.deviceName = localStore.read('tovin_device_name') || defaultName
    state.deviceDesc ||= defaultDescription
    if (!state.deviceId || !state.deviceToken) return become('register')

    const signal = AbortSignal.timeout(LONGEST_CHECK_MS)
    const reply = await app.server.get<DeviceAccessReply>('/api/auth/check', { signal })
    if (number !== latest) return
    if (isVerdict(reply)) return reply.ok ? heedCheck(reply.body!) : become('register')
    // No answer is no verdict: who was let in stays in, and who waits goes on waiting.
    if (localStore.read(APPROVED_KEY) === '1') letIn()
    else if (state.deviceAuthStatus === 'pending') pollYorunDeviceApproval()
    else become('register')
  }

  function heedCheck(verdict: DeviceAccessReply) {
    const { status, name } = verdict
    if (status === 'approved' && name) localStore.write('tovin_device_name', name)
    heed(verdict)
  }

  function heed({ status, name, is_expired }: DeviceAccessReply) {
    if (name) state.deviceName = name
    if (status === 'approved') {
      rememberVerdict(true)
      return letIn()
    }
    if (status === 'pending' || status === 'rejected') rememberVerdict(false)
    state.deviceExpired = status === 'pending' && is_expired === true
    become(status === 'pending' || status === 'rejected' ? status : 'register')
    if (status === 'pending') pollYorunDeviceApproval()
  }

  function become(status: DeviceAuthStatus) {
    state.deviceAuthStatus = status
    state.authModalOpen = true
  }

  function letIn() {
    state.deviceAuthStatus = 'approved'
    state.deviceExpired = false
    if (!state.currentUser) app.signIn.askWhoIsThere()
    app.settle()
    void app.store.syncAtLeastOnce()
  }

  function pollYorunDeviceApproval() {
    clearInterval(devicePollTimer)
    const number = latest
    const isWaiting = () => number === latest && state.deviceAuthStatus === 'pending'
    devicePollTimer = setInterval(async () => {
      if (!isWaiting()) return clearInterval(devicePollTimer)
      const { ok, body } = await app.server.get<DeviceAccessReply>('/api/auth/check')
      if (!ok || !body || !isWaiting()) return
      state.deviceExpired = body.is_expired === true
      if (body.status !== 'approved' && body.status !== 'rejected') return
      clearInterval(devicePollTimer)
      heed(body)
    }, POLL_EVERY_MS)
  }

  async function submitYorunDeviceRegistration(name: string, description: string) {
    if (state.deviceSubmitting) return
    state.deviceName = name.trim()
    state.deviceDesc = description.trim() || defaultDescription
    if (!state.deviceName) {
      state.deviceErrorMsg = 'Lütfen cihaz adını girin (Örn: Lomi Tablet, Orvel Telefon).'
      return
    }
    latest++
    state.deviceSubmitting = true
    state.deviceErrorMsg = ''
    if (state.deviceId && state.deviceToken && (await isSettledByPair())) return void (state.deviceSubmitting = false)
    if (!state.deviceId) {
      state.deviceId = `dev_${randomBase36(8)}${Date.now().toString(36)}`
      localStore.write('tovin_device_id', state.deviceId)
    }
    const request = { device_id: state.deviceId, name: state.deviceName, description: state.deviceDesc, ...ownFacts() }
    const reply = await app.server.post<DeviceAccessReply>('/api/auth/register', request, { anonymous: true })
    state.deviceSubmitting = false
    if (reply.ok && reply.body) accept(reply.body)
    else if (isVerdict(reply)) state.deviceErrorMsg = reply.detail || 'Cihaz kayıt talebi gönderilemedi.'
    else state.deviceErrorMsg = `Sunucu bağlantı hatası: ${reply.detail || noAnswer}`
  }

  /** A new request replaces the pair, the workspace's too. So it is kept as long as nobody has judged it. */
  async function isSettledByPair(): Promise<boolean> {
    const reply = await app.server.get<DeviceAccessReply>('/api/auth/check')
    const isApproved = reply.ok && reply.body?.status === 'approved'
    if (!isVerdict(reply)) state.deviceErrorMsg = `Sunucu bağlantı hatası: ${noAnswer}`
    else if (isApproved) heedCheck(reply.body!)
    return isApproved || !isVerdict(reply)
  }

  function accept({ token, status = 'pending', is_expired }: DeviceAccessReply) {
    if (token) {
      state.deviceToken = token
      localStore.write('tovin_device_token', token)
    }
    localStore.write('tovin_device_id', state.deviceId)
    localStore.write('tovin_device_name', state.deviceName)
    heed({ status, is_expired })
  }

  function editRequest() {
    latest++
    become('register')
  }

  function withdrawApproval() {
    rememberVerdict(false)
    become('pending')
    void checkDeviceAuthorization()
  }

  return { checkDeviceAuthorization, editRequest, submitYorunDeviceRegistration, withdrawApproval }
}

/** How the tablet describes itself to whoever decides. */
function ownFacts() {
  const agent = navigator.userAgent || ''
  return {
    platform: navigator.platform || 'Tablet/Web',
    browser: 'TovinYorun',
    os: /android/i.test(agent) ? 'Android' : 'Web',
    screen: globalThis.screen ? `${screen.width}x${screen.height}` : '',
    language: navigator.language || 'tr-TR',
    timezone: Intl.DateTimeFormat().resolvedOptions().timeZone || '',
    user_agent: agent,
  }
}
