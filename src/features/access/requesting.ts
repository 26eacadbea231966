import type { Reply } from '@/platform/server'
import { isVerdict } from '@/platform/devicePair'
import { randomBase36 } from '@/platform/ids'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { DeviceAccessReply } from './access'

/** What the door does with the server's word about this device. */
interface Door {
  checkAccess(): Promise<Reply<DeviceAccessReply>>
  showIdentity(verdict: DeviceAccessReply, otherwise: string): void
  admit(verdict: DeviceAccessReply): void
}

/** Asks for access in the name of a device that nobody has admitted yet. */
export function createRequesting(
  { access, server }: Pick<Workspace, 'access' | 'server'>,
  { checkAccess, showIdentity, admit }: Door,
) {
  const { clientDetectedInfo, deviceId, deviceStatus, deviceToken, isDeviceExpired } = access
  const { isRegistrationValid, isSubmittingRegistration, registrationForm, requestFailure } = access

  async function submitAccessRequest() {
    if (!isRegistrationValid.value || isSubmittingRegistration.value) return
    isSubmittingRegistration.value = true
    requestFailure.value = ''
    if (deviceId.value && deviceToken.value && (await isSettledByPair()))
      return void (isSubmittingRegistration.value = false)
    const name = registrationForm.name.trim()
    const reply = await server.post<DeviceAccessReply>(
      '/api/auth/register',
      {
        device_id: ownDeviceId(),
        name,
        description: registrationForm.description.trim(),
        ...clientDetectedInfo.value,
      },
      { anonymous: true },
    )
    isSubmittingRegistration.value = false
    if (!isDecision(reply)) return tellFailure(reply.detail)
    storeCredentials(reply.body.token, name)
    showIdentity(reply.body, name)
    isDeviceExpired.value = reply.body.is_expired === true
    if (reply.body.status === 'approved') return admit(reply.body)
    deviceStatus.value = reply.body.status
    if (reply.body.status === 'pending') access.pollStatus()
  }

  const tellFailure = (why = '') => void (requestFailure.value = `Yetki talebi hatası: ${why || 'Talep iletilemedi.'}`)

  /**
   * A new request would replace the pair, and may stay without an answer where this is the only device that could let it
   * in. So the pair is tried once more, and kept as long as nobody has judged it.
   */
  async function isSettledByPair(): Promise<boolean> {
    const reply = await checkAccess()
    if (!isVerdict(reply)) tellFailure()
    else if (reply.body?.status !== 'approved') return false
    else {
      showIdentity(reply.body, 'Cihazım')
      admit(reply.body)
    }
    return true
  }

  /** The id stays the same over failed and repeated requests: it is stored before the first one leaves. */
  function ownDeviceId(): string {
    if (!deviceId.value) {
      deviceId.value = `dev_${randomBase36(8)}${Date.now().toString(36)}`
      localStore.write('tovin_device_id', deviceId.value)
    }
    return deviceId.value
  }

  function storeCredentials(token: string, name: string) {
    deviceToken.value = token
    localStore.write('tovin_device_id', deviceId.value)
    localStore.write('tovin_device_token', token)
    localStore.write('tovin_device_name', name)
  }

  return { submitAccessRequest }
}

type Decision = DeviceAccessReply & { status: 'pending' | 'approved' | 'rejected'; token: string }

/** Only an answer that names a status and carries the token counts: anything else would store an unusable pair. */
function isDecision(reply: Reply<DeviceAccessReply>): reply is Reply<DeviceAccessReply> & { body: Decision } {
  const { status, token } = reply.body ?? {}
  return reply.ok && ['pending', 'approved', 'rejected'].includes(status ?? '') && typeof token === 'string'
}
