import { publicOrigin } from '@/config/publicOrigin'

/** A page that was opened from a disk did not come from a server: its own is the one in the settings. */
export const isFromDisk = () => typeof location !== 'undefined' && location.protocol === 'file:'

/** The origin of this page's server, or a stand-in where there is no page. */
export function ownOrigin(): string {
  if (typeof location === 'undefined') return 'http://localhost'
  return isFromDisk() ? publicOrigin : location.origin
}

/** What a path on this page's server begins with: nothing where the server sent the page. */
export const pathPrefix = () => (isFromDisk() ? publicOrigin : '')

/** The parsed address, or null when it is none. Relative addresses belong to this page's origin. */
export function parseAddress(address: unknown): URL | null {
  if (typeof address !== 'string' || !address.trim()) return null
  try {
    return new URL(address.trim(), `${ownOrigin()}/`)
  } catch {
    return null
  }
}

export const isOwnAddress = (url: URL) => url.origin === ownOrigin()

/**
 * The path as the server's disk knows it: a link has its blanks and letters encoded. Nobody encodes plain letters and
 * digits: signs that would stand for one belong to the name, as in "%50 indirim".
 */
export const decodedPath = (address: string) =>
  address.replace(/^file:\/\//i, '').replace(/%[0-7][\da-f]|(?:%[89a-f][\da-f])+/gi, (signs) => {
    try {
      const letters = decodeURIComponent(signs)
      return letters < ' ' || /[a-z\d]/i.test(letters) ? signs : letters
    } catch {
      return signs
    }
  })

/**
 * The one check that every address from outside passes before it is bound or opened. Web addresses, paths on this
 * origin and local previews come back as they are; `javascript:`, `data:`, `file:` and the like give undefined, which
 * leaves the attribute away.
 */
export function safeHref(address: unknown): string | undefined {
  const url = parseAddress(address)
  const isSafe = url && ['http:', 'https:', 'blob:'].includes(url.protocol)
  return isSafe ? String(address).trim() : undefined
}

/** Like {@link safeHref}, but only what leads to the web: for links that leave the app. */
export function safeWebHref(address: unknown): string | undefined {
  const url = parseAddress(address)
  return url && ['http:', 'https:'].includes(url.protocol) ? url.href : undefined
}

/** The same check for pictures, which may also carry their bytes in the address. */
export const safeImage = (address: unknown) =>
  typeof address === 'string' && /^data:image\//i.test(address) ? address : safeHref(address)

/** Takes a key out of the page's address once it has been heeded. The page's place in the history stays as it is. */
export function dropQueryKey(key: string) {
  const url = new URL(location.href)
  if (!url.searchParams.has(key)) return
  url.searchParams.delete(key)
  history.replaceState(history.state, '', url)
}
