import { makerWebDomain } from '@/config/chatLinks'
import { publicOrigin } from '@/config/publicOrigin'
import { decodedPath, isOwnAddress, parseAddress } from '@/platform/addresses'
import { normalizeChatLinkMeta } from '../markdown/links'

/** Where a tap on a link of an answer leads. */
export type Destination =
  /** The root project's composer, with a prompt if the link brings one. */
  | { to: 'composer'; prompt?: string }
  | { to: 'lightbox'; address: string }
  /** An Android package of our own. */
  | { to: 'installer'; address: string; name: string }
  | { to: 'download'; address: string; path: string; name: string }
  | { to: 'viewer'; target: string }
  /** Another page of this server. */
  | { to: 'page'; address: string }
  | { to: 'outside'; address: string }
  /** A heading of the same answer. */
  | { to: 'heading'; name: string }
  /** What the platform does with a link of its own accord, as with a mail address. */
  | { to: 'platform' }

const picture = /\.(?:svg|png|jpe?g|webp|gif)(?:#.*)?$/i
const document =
  /\.(?:md|markdown|txt|py|json|ts|js|html|css|sh|ya?ml|pptx?|docx|xlsx|xls|xlsm|xltx|csv|tsv|pdf|mp4|mov|webm|mkv|avi|m4v|3gp)(?:#.*)?$/i
const screenView = /zevadev-view|novnc/i
const serverPath = /^(?:file:\/\/|\/root\/)/i
const preview = /^\/api\/projects\/[^/]+\/preview\/|^\/designs\/[^/]+\.html$/
const learningApp = '/tovin-yorun/web/index.html'
const nuSol = /\/nu-sol(?:\/|$)/i

const lastOf = (path: string) => path.split('/').pop()!
const isOurs = (url: URL) => isOwnAddress(url) || url.origin === publicOrigin
const isMakers = ({ hostname }: URL) => hostname === makerWebDomain || hostname.endsWith(`.${makerWebDomain}`)

/** Judges the address as it was written. The order matters: the first case that fits decides. */
export function destinationOf(written: string): Destination {
  const { href, rawHref, linkType } = normalizeChatLinkMeta(written)
  if (linkType === 'action') return { to: 'composer', prompt: promptIn(href) }
  if (rawHref.startsWith('#')) return { to: 'heading', name: decodedPath(rawHref.slice(1)) }

  const url = parseAddress(href)
  const path = url?.pathname ?? href
  if (picture.test(path) || picture.test(rawHref)) return { to: 'lightbox', address: rawHref }
  if (linkType === 'apk' && url && isOurs(url))
    return { to: 'installer', address: url.href, name: lastOf(path).toLowerCase() }
  if (url && isOurs(url) && path.toLowerCase() === '/api/file-download') return downloadOf(url)

  if (serverPath.test(rawHref))
    return rawHref.includes(learningApp)
      ? { to: 'page', address: '/yorun' }
      : { to: 'viewer', target: decodedPath(rawHref) }
  const isDocument = document.test(path) || document.test(rawHref)
  if (isDocument && !screenView.test(rawHref)) return { to: 'viewer', target: rawHref }

  if (!url || !/^https?:$/.test(url.protocol)) return { to: 'platform' }
  if (isOurs(url) && preview.test(path)) return { to: 'viewer', target: rawHref }
  const isPageOfApp = isOurs(url) && !isMakers(url) && !nuSol.test(path)
  return { to: isPageOfApp ? 'page' : 'outside', address: url.href }
}

function promptIn(href: string): string | undefined {
  const query = new URLSearchParams(/\?([^#]*)/.exec(href)?.[1])
  try {
    return decodeURIComponent(query.get('prompt') ?? '') || undefined
  } catch {
    return undefined
  }
}

function downloadOf(url: URL): Destination {
  const path = url.searchParams.get('path') ?? ''
  return { to: 'download', address: url.href, path, name: lastOf(path) || 'dosya' }
}
