import { isRefusal } from './requests/failures'
import type { DeviceCredentials, Reply } from './server'
import { localStore } from './storage'

/** A damaged id would be refused for ever, and a damaged token cannot even be sent: they count as absent. */
const stored = (key: string, form: RegExp) => form.exec(localStore.read(key) ?? '')?.[0] ?? ''

/** What the server knows this device by, as far as it is stored here. All pages of this origin share it. */
export const storedPair = (): DeviceCredentials => ({
  id: stored('tovin_device_id', /^[\w.-]{1,100}$/),
  token: stored('tovin_device_token', /^[!-~]+$/),
})

/**
 * The answer about this device comes from who decides about it. A hotel's network sends its own page with status 200,
 * a gateway that has lost the server or has too much to do speaks for itself.
 */
export function isVerdict(reply: Reply): boolean {
  const { status, body } = reply
  if (typeof body !== 'object' || body === null) return false
  return status < 400 ? typeof (body as { status?: unknown }).status === 'string' : isRefusal(reply)
}
