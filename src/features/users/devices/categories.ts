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

export const devicesIn = (category: DevicesTab, devices: Device[]) =>
  category === 'all' ? devices : devices.filter(({ status }) => status === category)
