import { computed, reactive, ref } from 'vue'
import { detectDevice, runsInShell } from '@/platform/device'
import { isVerdict, storedPair } from '@/platform/devicePair'
import { later, offer } from '@/platform/later'
import type { Reply } from '@/platform/server'
import { shell } from '@/platform/shell'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Access, DeviceStatus } from './contract'

const POLL_EVERY_MS = 3000
const ASK_AGAIN_AFTER_MS = 5000
/** The browser has few connections: questions that hang must not take them all. */
const ANSWER_WITHIN_MS = 15_000

export interface DeviceAccessReply {
  status?: string
  token?: string
  is_master?: boolean
  is_expired?: boolean
  name?: string
  description?: string
  location?: string
}

export function createTovinAccessModule(workspace: Pick<Workspace, 'access' | 'server' | 'start'>): Access {
  const deviceStatus = ref<DeviceStatus>('loading')
  const isAppReady = ref(false)
  const pair = storedPair()
  const deviceId = ref(pair.id)
  const deviceToken = ref(pair.token)
  const deviceName = ref(localStore.read('tovin_device_name') ?? '')
  const customDeviceName = ref(deviceName.value)
  const isMaster = ref(false)
  const isDeviceExpired = ref(false)
  const deviceLocationInfo = ref('')
  const registrationForm = reactive({ name: deviceName.value, description: '' })
  const isServerSilent = ref(false)
  const isSubmittingRegistration = ref(false)
  const requestFailure = ref('')
  const isRegistrationValid = computed(
    () => registrationForm.name.trim() !== '' && registrationForm.description.trim() !== '',
  )
  const isNativeApp = computed(runsInShell)
  const clientDetectedInfo = computed(detectDevice)

  /** Another tab has asked for access: the device has one pair, and a request with another would replace it. */
  function readPairOfOtherTab({ key }: StorageEvent) {
    if (key !== 'tovin_device_token' || isApproved()) return
    const { id, token } = storedPair()
    deviceId.value = id
    deviceToken.value = token
  }

  async function initAuth() {
    window.addEventListener('storage', readPairOfOtherTab)
    if (!deviceId.value || !deviceToken.value) return askForAccess()
    const reply = await firstAnswer()
    const { body } = reply
    if (!body) console.warn('Auth check hatası:', 'yanıt okunamadı')
    if (body?.status === 'approved') {
      showIdentity(body, 'Cihazım')
      askForNotificationPermission()
      admit(body)
    } else if (body?.status === 'pending') {
      showIdentity(body, 'Cihazım')
      registrationForm.description = body.description || registrationForm.description
      isDeviceExpired.value = body.is_expired === true
      deviceStatus.value = 'pending'
      pollStatus()
    } else if (body?.status === 'rejected') {
      deviceStatus.value = 'rejected'
    } else {
      askForAccess()
      if (!isVerdict(reply)) comeInLater()
    }
  }

  /** On a bad network one question may hang for minutes while the next gets through. */
  function firstAnswer() {
    return new Promise<Reply<DeviceAccessReply>>((resolve) => {
      const ask = () => void checkAccess().then(resolve)
      const timer = setInterval(
        () => (deviceStatus.value === 'loading' ? ask() : clearInterval(timer)),
        ASK_AGAIN_AFTER_MS,
      )
      ask()
    })
  }

  /** A known device that could not ask is no stranger: it comes in as soon as the server answers. */
  function comeInLater() {
    isServerSilent.value = true
    const isWaiting = () => deviceStatus.value === 'register' && deviceToken.value !== '' && isServerSilent.value
    const timer = setInterval(async () => {
      if (!isWaiting()) return clearInterval(timer)
      const reply = await checkAccess()
      const { body } = reply
      if (!isVerdict(reply) || !isWaiting() || isSubmittingRegistration.value) return
      isServerSilent.value = false
      if (body?.status === 'approved') comeIn(body)
    }, POLL_EVERY_MS)
  }

  function askForAccess() {
    deviceStatus.value = 'register'
    if (!registrationForm.name) registrationForm.name = `${clientDetectedInfo.value.os} Cihazı`
  }

  function comeIn(verdict: DeviceAccessReply) {
    showIdentity(verdict, 'Cihazım')
    admit(verdict)
  }

  function showIdentity(verdict: DeviceAccessReply, otherwise: string) {
    deviceName.value = verdict.name || otherwise
    customDeviceName.value = deviceName.value
    deviceLocationInfo.value = verdict.location || deviceLocationInfo.value
  }

  function pollStatus() {
    const timer = setInterval(async () => {
      if (deviceStatus.value !== 'pending') return clearInterval(timer)
      const { body } = await checkAccess()
      if (!body) return
      isDeviceExpired.value = body.is_expired === true
      if (body.status === 'approved') admit(body)
      else if (body.status === 'rejected' && !isApproved()) deviceStatus.value = 'rejected'
    }, POLL_EVERY_MS)
  }

  /**
   * Opens the workspace on the change to "approved" only: an older poll may still run and answer late, and a second
   * start would bind a second set of listeners.
   */
  function admit(verdict: DeviceAccessReply) {
    isMaster.value = verdict.is_master === true
    isDeviceExpired.value = false
    if (isApproved()) return
    deviceStatus.value = 'approved'
    void workspace.start()
  }

  const isApproved = () => deviceStatus.value === 'approved'

  /** The page begins anew: it shows how this device stands, and keeps nothing of what was read here. */
  async function leaveIfShutOut() {
    const reply = await checkAccess()
    if (isApproved() && isVerdict(reply) && reply.body?.status !== 'approved') location.reload()
  }

  const checkAccess = () =>
    workspace.server.get<DeviceAccessReply>('/api/auth/check', { signal: AbortSignal.timeout(ANSWER_WITHIN_MS) })

  function askForNotificationPermission() {
    if (shell.call('hasNotificationPermission', []) === false) shell.call('requestNotificationPermission', [])
  }

  const requesting = later(async () => {
    const { createRequesting } = await import('./requesting')
    return createRequesting(workspace, { checkAccess, showIdentity, admit })
  })

  const editAccessRequest = () => void (deviceStatus.value = 'register')

  function resetDeviceId() {
    localStore.remove('tovin_device_id', 'tovin_device_token')
    deviceId.value = ''
    deviceToken.value = ''
    deviceStatus.value = 'register'
  }

  return {
    deviceStatus,
    isAppReady,
    deviceId,
    deviceToken,
    deviceName,
    customDeviceName,
    isMaster,
    isDeviceExpired,
    isServerSilent,
    deviceLocationInfo,
    registrationForm,
    isSubmittingRegistration,
    requestFailure,
    isRegistrationValid,
    isNativeApp,
    clientDetectedInfo,
    initAuth,
    ...offer(requesting, 'submitAccessRequest'),
    pollStatus,
    leaveIfShutOut,
    editAccessRequest,
    resetDeviceId,
  }
}
