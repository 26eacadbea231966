import { createHash, randomBytes } from 'node:crypto'
import type { Company } from '../company.ts'

/** How a device describes itself when it asks for access. */
export interface DeviceDescription {
  device_id: string
  name: string
  description: string
  platform: string
  browser: string
  os: string
  screen: string
  language: string
  timezone: string
  user_agent: string
}

export interface Credentials {
  id: string
  token: string
}

/** A device that was let in. */
export interface Device extends DeviceDescription {
  token_hash: string
  is_master: boolean
  approved_at: number
  ip: string
}

/** A request that waits for the owner or was refused. It has a token of its own, so it never touches the device's. */
export interface AccessRequest extends DeviceDescription {
  token_hash: string
  status: 'pending' | 'rejected'
  requested_at: number
  ip: string
}

const dayInSeconds = 86400
const waitingFromOneAddress = 20
const hashOf = (token: string) => createHash('sha256').update(token).digest('hex')
const now = () => Date.now() / 1000

export function hasExpired(request: AccessRequest, at: number): boolean {
  return request.status === 'pending' && at - request.requested_at > dayInSeconds
}

export function createDevices(company: Pick<Company, 'deviceFacts' | 'settings' | 'records' | 'sockets'>) {
  const devices = company.records.shelf<Device>('devices')
  const requests = company.records.shelf<AccessRequest>('access_requests')

  /** The approved device that these credentials belong to. */
  function identify(credentials: Credentials | null): Device | null {
    const device = credentials && devices.get(credentials.id)
    return device && device.token_hash === hashOf(credentials.token) ? device : null
  }

  function requestOf(credentials: Credentials | null): AccessRequest | null {
    const request = credentials && requests.get(credentials.id)
    return request && request.token_hash === hashOf(credentials.token) ? request : null
  }

  /** A device that was only entered in the list has no token and has never been here. */
  const nobodyIsIn = () => devices.list().every(({ token_hash }) => !token_hash)

  /** The answer to the first request may get lost: its sender asks again, and there is nobody else to let him in. */
  const isOnlyOneAndNeverCame = (id: string) =>
    devices.list().every(({ device_id, token_hash }) => !token_hash || device_id === id) &&
    company.deviceFacts.get(id).last_seen === undefined

  /** Nobody proves anything here: a known device keeps its old token until the owner approves the new request. */
  function register(description: DeviceDescription, ip: string): string {
    const token = randomBytes(32).toString('base64url')
    const isFirst = company.settings.admitFirst && isOnlyOneAndNeverCame(description.device_id)
    requests.put(description.device_id, {
      ...description,
      token_hash: hashOf(token),
      status: 'pending',
      requested_at: now(),
      ip,
    })
    if (isFirst) approve(description.device_id)
    else forgetOldestFrom(ip)
    return token
  }

  /** Anybody may ask, and as often as he likes: that fills neither the disk nor the owner's list. */
  function forgetOldestFrom(address: string) {
    const waiting = requests.list().filter(({ ip, status }) => ip === address && status === 'pending')
    const oldestFirst = waiting.toSorted((one, other) => one.requested_at - other.requested_at)
    for (const { device_id } of oldestFirst.slice(0, -waitingFromOneAddress)) requests.remove(device_id)
  }

  function approve(id: string): boolean {
    const request = requests.get(id)
    if (!request) return false
    const { status: _status, requested_at: _time, ...description } = request
    const isMaster = devices.get(id)?.is_master ?? (Boolean(request.token_hash) && nobodyIsIn())
    company.records.together(() => {
      devices.put(id, { ...description, is_master: isMaster, approved_at: now() })
      requests.remove(id)
    })
    company.sockets.disconnect(id)
    return true
  }

  /** Refuses a waiting request; where none waits, shuts out the device. The owner's own stays. */
  function reject(id: string): boolean {
    const request = requests.get(id)
    const device = devices.get(id)
    if (request?.status === 'pending') requests.put(id, { ...request, status: 'rejected' })
    else if (device?.is_master) return false
    else if (device) shutOut(device)
    return Boolean(request ?? device)
  }

  function shutOut({ is_master: _master, approved_at, ...device }: Device) {
    company.records.together(() => {
      requests.put(device.device_id, { ...device, status: 'rejected', requested_at: approved_at })
      devices.remove(device.device_id)
    })
    company.sockets.disconnect(device.device_id)
  }

  /** Lets a waiting request grow too old. */
  function expire(id: string): boolean {
    const request = requests.get(id)
    if (request) requests.put(id, { ...request, requested_at: now() - dayInSeconds - 1 })
    return Boolean(request)
  }

  /** Each once: a request stands in place of the device that it would replace. */
  function list(): (Device | AccessRequest)[] {
    const waiting = requests.list().filter(({ device_id, status }) => status === 'pending' || !devices.get(device_id))
    const ids = new Set(waiting.map(({ device_id }) => device_id))
    return [...waiting, ...devices.list().filter(({ device_id }) => !ids.has(device_id))]
  }

  /** Enters a device that has not asked for access itself. It waits for approval like any other. */
  function enter(request: AccessRequest): boolean {
    const isKnown = Boolean(devices.get(request.device_id) ?? requests.get(request.device_id))
    if (!isKnown) requests.put(request.device_id, request)
    return !isKnown
  }

  function rename(id: string, name: string): boolean {
    const [device, request] = [devices.get(id), requests.get(id)]
    if (device) devices.put(id, { ...device, name })
    if (request) requests.put(id, { ...request, name })
    return Boolean(device ?? request)
  }

  /** Deletes the request, else the device. The owner's own stays. */
  function remove(id: string): boolean {
    const device = devices.get(id)
    if (requests.get(id)) requests.remove(id)
    else if (!device || device.is_master) return false
    else {
      devices.remove(id)
      company.sockets.disconnect(id)
    }
    if (!device?.is_master) company.deviceFacts.forget(id)
    return true
  }

  const isMaster = (id: string) => devices.get(id)?.is_master ?? false

  return { identify, requestOf, register, approve, reject, expire, list, enter, rename, remove, isMaster }
}

export type Devices = ReturnType<typeof createDevices>
