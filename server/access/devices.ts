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
const hashOf = (token: string) => createHash('sha256').update(token).digest('hex')
const now = () => Date.now() / 1000

export function hasExpired(request: AccessRequest, at: number): boolean {
  return request.status === 'pending' && at - request.requested_at > dayInSeconds
}

export function createDevices(company: Pick<Company, 'settings' | 'records' | 'sockets'>) {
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

  /** Nobody proves anything here: a known device keeps its old token until the owner approves the new request. */
  function register(description: DeviceDescription, ip: string): string {
    const token = randomBytes(32).toString('base64url')
    const isFirst = company.settings.admitFirst && devices.list().length === 0
    requests.put(description.device_id, {
      ...description,
      token_hash: hashOf(token),
      status: 'pending',
      requested_at: now(),
      ip,
    })
    if (isFirst) approve(description.device_id)
    return token
  }

  function approve(id: string): boolean {
    const request = requests.get(id)
    if (!request) return false
    const { status: _status, requested_at: _time, ...description } = request
    const isMaster = devices.get(id)?.is_master ?? devices.list().length === 0
    company.records.together(() => {
      devices.put(id, { ...description, is_master: isMaster, approved_at: now() })
      requests.remove(id)
    })
    company.sockets.disconnect(id)
    return true
  }

  /** Refuses a waiting request; where none waits, shuts out the device. */
  function reject(id: string): boolean {
    const request = requests.get(id)
    const device = devices.get(id)
    if (request?.status === 'pending') requests.put(id, { ...request, status: 'rejected' })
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

  return { identify, requestOf, register, approve, reject, expire }
}

export type Devices = ReturnType<typeof createDevices>
