import { ref, shallowRef } from 'vue'
import { userHeaders } from '@/platform/server'
import type { Workspace } from '@/workspace'
import type { Device, DeviceLocation } from '../contract'

const SCROLL_AFTER_MS = 300

/** Marks the place of the trail's map in the settings. */
export const trailMapId = 'device-trail-map'

/** Where one device has been. The maps draw what stands here. */
export function createTrail({ server, users }: Workspace) {
  const selectedDeviceForMap = shallowRef<Device | null>(null)
  /** The latest first. */
  const activeDeviceLocations = shallowRef<DeviceLocation[]>([])
  const isLoadingDeviceLocations = ref(false)
  let newest = 0

  async function viewDeviceOnMap(device: Device) {
    const question = ++newest
    selectedDeviceForMap.value = device
    activeDeviceLocations.value = []
    isLoadingDeviceLocations.value = true
    const path = `/api/devices/${encodeURIComponent(device.id)}/locations?limit=100`
    const { ok, status, body } = await server.get<{ locations?: DeviceLocation[] }>(path, { headers: userHeaders() })
    if (question !== newest) return
    if (!ok) console.warn('Konum geçmişi alınamadı:', status || 'yanıt gelmedi')
    const known = ok && Array.isArray(body?.locations) ? body.locations : []
    activeDeviceLocations.value = known.length ? known : lastPlaceOf(device)
    isLoadingDeviceLocations.value = false
  }

  function closeDeviceMap() {
    newest++
    selectedDeviceForMap.value = null
    activeDeviceLocations.value = []
    isLoadingDeviceLocations.value = false
  }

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
  }
}

/** Without a trail, the device itself says where it was last. */
function lastPlaceOf(device: Device): DeviceLocation[] {
  const { id, latitude, longitude, ip, last_ip, city, country, isp, last_seen } = device
  if (!latitude || !longitude) return []
  const created_at = last_seen || Math.floor(Date.now() / 1000)
  const facts = { latitude, longitude, city, country, isp, created_at }
  return [{ ...facts, id, device_id: id, ip: ip || last_ip, accuracy: 25, source: 'ip_network' }]
}
