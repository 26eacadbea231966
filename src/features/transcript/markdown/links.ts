import { knownBareHosts } from '@/config/chatLinks'
import { publicOrigin } from '@/config/publicOrigin'
import { decodedPath, ownOrigin, parseAddress } from '@/platform/addresses'

/** What a link in a rendered text leads to. Its element carries this, so that a tap on it need not guess again. */
export interface ChatLinkMeta {
  href: string
  /** The address as it was written. */
  rawHref: string
  linkType: 'url' | 'file' | 'apk' | 'action'
}

const isAction = /^(?:(?:action|project):\/\/|#(?:transfer-to-tovin|tovin-transfer))/i
const isFile = /^file:\/\//i
const learningApp = '/tovin-yorun/web/index.html'
const servedFolder = /\/gateway\/static\/+([^?#]+)(.*)$/
const isRead = /\.(?:pptx?|md|markdown|txt)$/i

const serverOrigin = () => publicOrigin || ownOrigin()

/** The address as everybody reaches it, when it was written by somebody on the server itself; else null. */
function publicForm(address: string): string | null {
  const url = /^https?:\/\//i.test(address) ? parseAddress(address) : null
  if (!url || !['127.0.0.1', 'localhost'].includes(url.hostname)) return null
  return url.pathname + url.search + url.hash
}

const withoutQuery = (address: string) => address.split('?')[0]!.split('#')[0]!

export function normalizeChatLinkMeta(written: string): ChatLinkMeta {
  const address = written.trim()
  if (isAction.test(address)) return { href: address, rawHref: address, linkType: 'action' }
  const local = publicForm(address)
  const rawHref = local === null ? address : serverOrigin() + local
  const meta = isFile.test(rawHref) ? servedFile(rawHref) : { href: rawHref, rawHref, linkType: 'url' as const }
  return /\.apk$/i.test(withoutQuery(meta.href)) ? { ...meta, linkType: 'apk' } : meta
}

/** Some files of the server's are pages that it also serves. */
function servedFile(rawHref: string): ChatLinkMeta {
  if (rawHref.includes(learningApp)) return { href: '/yorun', rawHref, linkType: 'url' }
  const [, path, rest = ''] = servedFolder.exec(rawHref) ?? []
  if (!path || isRead.test(path)) return { href: rawHref, rawHref, linkType: 'file' }
  return { href: `/${path}${rest}`, rawHref, linkType: 'url' }
}

/** The name under which a package is saved. */
export const packageName = ({ href }: ChatLinkMeta) => withoutQuery(href).split('/').pop() || 'uygulama.apk'

const character = '[^\\s<>"\'`]'
const packageFile = /^(?:yorun|tovin-yorun|tovin\.yorun|tovin|tovin\.ssh)\.apk$/i
const ownPage = new RegExp(
  `^/(?:yorun|ssh|duvivoz|recovery|(?:tovin|yorun|tovin-yorun|tovin\\.yorun|tovin\\.ssh)\\.apk|(?:api|designs)/${character}+)(?:[/?]${character}*)?$`,
)
const fullAddress = new RegExp(`^(?:https?://|file:///)${character}+$`)
const bareAddress = new RegExp(
  `^(?:${knownBareHosts.map((host) => host.replaceAll('.', '\\.')).join('|')})(?:/${character}*)?$`,
  'i',
)

/** The address that an inline code span names, if it names one and nothing else. */
export function resolveClickableUrlFromInlineText(content: string): string | null {
  const text = content.trim()
  if (fullAddress.test(text)) {
    const local = publicForm(text)
    return local === null ? text : serverOrigin() + local
  }
  if (bareAddress.test(text)) return `https://${text}`
  if (packageFile.test(text)) return `/${text.toLowerCase()}`
  return ownPage.test(text) ? text : null
}

/** From where a picture is fetched: files of the server's come through its download address. */
export function imageSource(written: string): string {
  const address = publicForm(written.trim()) ?? written.trim()
  if (!/^(?:file:\/\/)?\/root\//i.test(address)) return address
  const path = decodedPath(address)
  return path.includes('/root/tovin/data/uploads/')
    ? `/api/uploads/${encodeURIComponent(path.split('/').pop()!)}`
    : `/api/file-download?path=${encodeURIComponent(path)}&inline=true`
}
