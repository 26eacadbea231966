import type { Device, DeviceLocation } from '../../src/features/users/contract.ts'
import type { Company } from '../company.ts'

type Binding = Pick<Device, 'user_id' | 'user_username' | 'allowed_projects' | 'yorun_role'>
type Place = Pick<Device, 'latitude' | 'longitude' | 'location' | 'city' | 'country' | 'isp' | 'last_ip' | 'last_seen'>

export interface DeviceFacts extends Binding, Place {
  /** Who has signed in to the workspace last. The learning app on the same device has users of its own. */
  workspace_user?: string
}

const noteEverySeconds = 60
const now = () => Date.now() / 1000

export const isNear = (ip: string) => /^(::ffff:)?(127|10|192\.168)\.|^::1$/.test(ip)

/** What is known of a device beside how it describes itself: whose it is, what it may open, where it was. */
export function createDeviceFacts(company: Pick<Company, 'devices' | 'records'>) {
  const { records } = company
  const facts = records.shelf<DeviceFacts>('device_facts')
  const trails = records.shelf<DeviceLocation & { id: string }>('device_trails')

  const get = (deviceId: string): DeviceFacts => facts.get(deviceId) ?? {}
  const change = (deviceId: string, news: DeviceFacts) => facts.put(deviceId, { ...get(deviceId), ...news })

  /** The owner's own device works for everything, any other for these two until he decides. */
  const mayOpen = (deviceId: string, project: string) =>
    company.devices.isMaster(deviceId) || (get(deviceId).allowed_projects ?? ['tovin', 'yorun']).includes(project)

  function addPoint(device_id: string, point: Omit<DeviceLocation, 'id' | 'device_id'>) {
    const id = `${device_id}/${trails.list(device_id).length + 1}`
    trails.put(id, { id, device_id, ...point }, device_id)
  }

  /** This server does not know where an address lies: a new one gives a point without a place. */
  function contacted(deviceId: string, ip: string) {
    const { last_seen = 0, last_ip } = get(deviceId)
    if (last_ip === ip && now() - last_seen < noteEverySeconds) return
    const city = isNear(ip) ? 'Yerel ağ' : undefined
    records.ifPossible(() => {
      change(deviceId, { last_seen: now(), last_ip: ip })
      if (last_ip !== ip) addPoint(deviceId, { ip, city, source: 'ip_network', created_at: now() })
    })
  }

  function forget(deviceId: string) {
    facts.remove(deviceId)
    for (const { id } of trails.list(deviceId)) trails.remove(id)
  }

  /** Whoever gets the name of one who has left does not get his devices. */
  function forgetUser(userId: string) {
    for (const { device_id } of company.devices.list()) {
      if (get(device_id).user_id === userId) change(device_id, { user_id: undefined, user_username: undefined })
    }
  }

  const trail = (deviceId: string) => trails.list(deviceId).toReversed()

  return { get, change, mayOpen, addPoint, contacted, forget, forgetUser, trail }
}

export type DeviceFactsDesk = ReturnType<typeof createDeviceFacts>
