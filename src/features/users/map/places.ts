import type { Device } from '../contract'

export type Place = [latitude: number, longitude: number]

const ONLINE_SECONDS = 300

const cities: [string, Place][] = [
  ['thessaloniki', [40.6401, 22.9444]],
  ['athens', [37.9838, 23.7275]],
]
const greece: Place = [38.2, 23.7]

/** A place of 0 or none is unknown. */
export const placeOf = ({ latitude, longitude }: Pick<Device, 'latitude' | 'longitude'>): Place | null =>
  latitude && longitude ? [latitude, longitude] : null

/** Where a device was last; roughly, if only its city or country is known. */
export function devicePlace(device: Device): Place | null {
  const city = (device.city ?? '').toLowerCase()
  const known = cities.find(([name]) => city.includes(name))?.[1]
  const country = (device.country ?? '').toLowerCase().includes('greece') ? greece : null
  return placeOf(device) ?? known ?? country
}

export const isOnline = ({ last_seen }: Device, nowInSeconds: number) =>
  Boolean(last_seen) && nowInSeconds - last_seen! < ONLINE_SECONDS

/** The devices that have a place, each with how many before it stand on the very same point. */
export function spread(devices: Device[]): { device: Device; place: Place; step: number }[] {
  const taken = new Map<string, number>()
  return devices.flatMap((device) => {
    const place = ['approved', 'pending'].includes(device.status ?? '') ? devicePlace(device) : null
    if (!place) return []
    const point = place.map((degrees) => degrees.toFixed(4)).join()
    const step = taken.get(point) ?? 0
    taken.set(point, step + 1)
    return { device, place, step }
  })
}
