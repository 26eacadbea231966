import type { Device, UserAccount } from '../contract'
import type { ProjectCatalogEntry } from '../roles/records'

export const isMasterDevice = ({ role }: Device) => role === 'master'

/** Where the device itself is silent, its metadata may tell. */
const said = <Field extends keyof NonNullable<Device['metadata']>>(device: Device, field: Field) =>
  device[field] ?? device.metadata?.[field]

export const yorunRoleOf = (device: Device) => said(device, 'yorun_role') || 'student'

/** The applications that can be opened on a device. */
export function getDeviceAllowedProjects(device: Device, projects: ProjectCatalogEntry[]): string[] {
  if (isMasterDevice(device)) return projects.map(({ id }) => id)
  const lists = [device.allowed_projects, device.metadata?.allowed_projects]
  return lists.find((list) => Array.isArray(list)) ?? ['tovin', 'yorun']
}

export function getUserDevices(user: Pick<UserAccount, 'id' | 'username'> | null, devices: Device[]): Device[] {
  const id = String(user?.id ?? '').trim()
  const name = String(user?.username ?? '')
    .trim()
    .toLowerCase()
  return devices.filter((device) => {
    const ownerId = String(said(device, 'user_id') ?? '').trim()
    const ownerName = String(said(device, 'user_username') ?? '')
      .trim()
      .toLowerCase()
    return (id !== '' && ownerId === id) || (name !== '' && ownerName === name)
  })
}

export function platformIcon({ platform = '' }: Device): string {
  const name = platform.toLowerCase()
  if (name.includes('android')) return '🤖'
  if (name.includes('ios') || name.includes('iphone')) return '🍎'
  return name.includes('linux') ? '🐧' : '💻'
}

export function placeOf({ location, city, country }: Device): string {
  return location || (city ? [city, country].filter(Boolean).join(', ') : 'Tespit Edilemedi')
}

/** "5 dk önce" for a time in epoch seconds; nothing for none. */
export function timeAgo(time: number | undefined, now: number): string {
  if (!time) return ''
  const minutes = Math.floor((now - time) / 60)
  if (minutes < 1) return 'Az önce'
  if (minutes < 60) return `${minutes} dk önce`
  const hours = Math.floor(minutes / 60)
  return hours < 24 ? `${hours} sa önce` : `${Math.floor(hours / 24)} gün önce`
}
