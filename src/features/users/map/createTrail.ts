import { computed, shallowRef } from 'vue'
import { inTime } from '@/platform/requests/patience'
import { createReading } from '@/platform/requests/reading'
import type { Workspace } from '@/workspace'
import type { Device, DeviceLocation } from '../contract'
import { isOnline } from './places'

const SCROLL_AFTER_MS = 300

/** Marks the place of the trail's map in the settings. */
export const trailMapId = 'device-trail-map'

/** Where one device has been. The maps draw what stands here. */
export function createTrail({ server, users }: Pick<Workspace, 'server' | 'users'>) {
  const nowInSeconds = () => Math.floor(server.now() / 1000)
  const selectedDeviceForMap = shallowRef<Device | null>(null)
  const trail = createReading(({ id }: Device) =>
    server.get<{ locations?: DeviceLocation[] }>(
      `/api/devices/${encodeURIComponent(id)}/locations?limit=100`,
      inTime(),
    ),
  )
  const isLoadingDeviceLocations = computed(() => selectedDeviceForMap.value !== null && trail.isReading.value)
  /** The latest first. */
  const activeDeviceLocations = computed((): DeviceLocation[] => {
    const device = selectedDeviceForMap.value
    if (!device || trail.isReading.value) return []
    const known = trail.hasFailed.value ? [] : trail.answer.value?.locations
    return Array.isArray(known) && known.length ? known : lastPlaceOf(device, nowInSeconds())
  })

  async function viewDeviceOnMap(device: Device) {
    selectedDeviceForMap.value = device
    const reply = await trail.read(device)
    if (reply && !reply.ok) console.warn('Konum geçmişi alınamadı:', reply.status || 'yanıt gelmedi')
  }

  const closeDeviceMap = () => void (selectedDeviceForMap.value = null)

  function selectDeviceForMapById(id: string) {
    const device = id && users.devicesList.value.find((one) => String(one.id) === String(id))
    if (!device) return
    void viewDeviceOnMap(device)
    const show = () => document.getElementById(trailMapId)?.scrollIntoView({ behavior: 'smooth', block: 'center' })
    setTimeout(show, SCROLL_AFTER_MS)
  }

  return {
    selectedDeviceForMap,
    activeDeviceLocations,
    isLoadingDeviceLocations,
    viewDeviceOnMap,
    closeDeviceMap,
    selectDeviceForMapById,
    isDeviceOnline: (device: Device) => isOnline(device, nowInSeconds()),
  }
}

/** Without a trail, the device itself says where it was last. */
function lastPlaceOf(device: Device, now: number): DeviceLocation[] {
  const { id, latitude, longitude, ip, last_ip, city, country, isp, last_seen } = device
  if (!latitude || !longitude) return []
  const created_at = last_seen || now
  const facts = { latitude, longitude, city, country, isp, created_at }
  return [{ ...facts, id, device_id: id, ip: ip || last_ip, accuracy: 25, source: 'ip_network' }]
}
