import type { DevicesTab } from '@/features/menus/contract'
import type { Device } from '../contract'

export interface Category {
  id: DevicesTab
  label: string
  /** Said where there is none of them. */
  empty: string
}

/** What the devices are sorted into, wherever they are listed. */
export const categories: Category[] = [
  { id: 'pending', label: '⏳ Onay Bekleyenler', empty: 'Onay bekleyen yeni cihaz bulunmuyor' },
  { id: 'approved', label: '✅ Onaylı Cihazlar', empty: 'Kayıtlı onaylı cihaz bulunmuyor' },
  { id: 'rejected', label: '🚫 Reddedilenler', empty: 'Reddedilen veya engellenen cihaz bulunmuyor' },
  { id: 'all', label: '📱 Tümü', empty: 'Sistemde henüz kayıtlı cihaz bulunmuyor' },
]

const cameAt = ({ requested_at, created_at }: Device) => requested_at || created_at || 0

/** The newest request first: it is the one that somebody waits beside. */
export const devicesIn = (category: DevicesTab, devices: Device[]) =>
  devices
    .filter(({ status }) => category === 'all' || status === category)
    .toSorted((one, other) => cameAt(other) - cameAt(one))
