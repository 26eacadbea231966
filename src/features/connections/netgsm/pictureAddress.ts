import { safeImage } from '@/platform/addresses'

const latest = '/uploads/browser_pilot/latest_pilot_view.png'

/** The picture keeps its address while it changes: the version makes the browser fetch it anew. */
export function pictureAddress(named: string | undefined, version: number): string | undefined {
  const address = safeImage((named || latest).replace(/^\/static\//, '/'))
  return address && `${address}${address.includes('?') ? '&' : '?'}v=${version}`
}
