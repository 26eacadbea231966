import { decodedPath } from '@/platform/addresses'
import type { Attachment } from '@/wire/attachments'
import type { LightboxGalleryItem } from './contract'

const servedHere = /^\/(?:api|static|designs|data)\//

/** The agents name files by their path on the server: those come through its download. */
export function normalizeLightboxUrl(address: string | null | undefined): string {
  const url = String(address ?? '').trim()
  const isLocal = /^(?:file:\/\/|\/root\/|\/home\/)/.test(url) || (url.startsWith('/') && !servedHere.test(url))
  return isLocal ? `/api/file-download?path=${encodeURIComponent(decodedPath(url))}&inline=1` : url
}

interface Opened {
  gallery: LightboxGalleryItem[]
  index: number
  /** The picture on show. */
  image: { url: string; name: string }
}

/** The pictures of a list, beginning with the one that was chosen; without a list, that one alone. */
export function openGallery(
  address: string,
  name: string,
  list: Attachment[] | null | undefined,
  position: number,
  fullUrlOf: (attachment: Attachment) => string,
): Opened {
  const url = normalizeLightboxUrl(address)
  const gallery = (list ?? [])
    .filter((entry) => entry?.is_image && fullUrlOf(entry))
    .map((ref) => ({ url: normalizeLightboxUrl(fullUrlOf(ref)), name: ref.name || 'Görsel', ref }))
  if (!gallery.length) return { gallery: [{ url, name: name || 'Görsel' }], index: 0, image: { url, name } }
  const chosen = list?.[position]
  const found = gallery.findIndex((item) => item.ref === chosen || item.url === url || item.url === address)
  const index = Math.max(0, found)
  return { gallery, index, image: { url: gallery[index]!.url, name: gallery[index]!.name } }
}
