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

/** The devices that have a place. */
export const placed = (devices: Device[]) =>
  devices.flatMap((device) => {
    const place = ['approved', 'pending'].includes(device.status ?? '') ? devicePlace(device) : null
    return place ? { device, place } : []
  })

/** What stands above a device's place on the map: its name and its dot, in pixels. */
export const badge = { width: 120, height: 42 }

/** How far a badge stands beside and above its place, in badges. */
export interface Step {
  aside: number
  up: number
}

const ROWS = 3
const besides = [0, 1, -1].flatMap((aside) => Array.from({ length: ROWS }, (_, up) => ({ aside, up })))

/** For each point on the screen, where its badge has to stand so that it covers none before it. */
export function stack(points: { x: number; y: number }[]): Step[] {
  const taken: { x: number; y: number }[] = []
  return points.map((point) => {
    const at = ({ aside, up }: Step) => ({ x: point.x + aside * badge.width, y: point.y - up * badge.height })
    const isFree = (step: Step) => {
      const { x, y } = at(step)
      return taken.every((one) => Math.abs(one.x - x) >= badge.width || Math.abs(one.y - y) >= badge.height)
    }
    let step = besides.find(isFree)
    for (let up = ROWS; !step; up++) if (isFree({ aside: 0, up })) step = { aside: 0, up }
    taken.push(at(step))
    return step
  })
}
