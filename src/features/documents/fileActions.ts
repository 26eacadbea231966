import { ref } from 'vue'
import { decodedPath, parseAddress } from '@/platform/addresses'
import { isAndroidWebView } from '@/platform/device'
import { saveFile } from '@/platform/files/saving'
import { openNewWindow, openNewWindowOrLeave } from '@/platform/newWindow'
import { withLinkToken } from '@/platform/server'
import { shell } from '@/platform/shell'
import type { ViewerWorkspace } from './contract'
import { downloadAddress, type FileTarget, inlineAddress, isForeign, nameIn, rawAddressOf } from './viewedFile'

type Neighbours = Pick<ViewerWorkspace, 'access' | 'documents' | 'server' | 'toast' | 'transcript'>

const presentation = 'application/vnd.openxmlformats-officedocument.presentationml.presentation'

function typeOf(name: string): string {
  if (/\.pdf$/i.test(name)) return 'application/pdf'
  return /\.pptx?$/i.test(name) ? presentation : 'application/octet-stream'
}

const nameOf = (file: FileTarget, otherwise: string) => file.filename || nameIn(rawAddressOf(file)) || otherwise

/** The ways on which a document leaves the viewer. */
export function createFileActions(workspace: Neighbours) {
  const isDownloadingFile = ref(false)
  const shown = (): FileTarget => workspace.documents.mdViewerFile.value
  const say = (message: string, title: string) => workspace.toast.showGuideToast(message, title)

  function openInNewTab(target: FileTarget = shown()) {
    const name = nameOf(target, 'dosya')
    const isPrinted = target.isPdf || target.isPresentation || /\.(?:pdf|pptx?)$/i.test(name)
    if (isPrinted && !isForeign(target)) return printViewerDocument(target)
    const { deviceId, deviceToken } = workspace.access
    const credentials = { id: deviceId.value, token: deviceToken.value }
    const address = pageAddress(target, name)
    // Only another browser needs the pair. In this one the document's own scripts could read it off their address.
    if (!shell.run('openExternalUrl', [withLinkToken(address, credentials)])) openNewWindowOrLeave(address)
  }

  function printViewerDocument(target: FileTarget = shown()) {
    const name = nameOf(target, 'Doküman')
    if (openOnPhone(downloadAddress(target), name)) return
    if (isAndroidWebView()) {
      workspace.documents.pdfViewMode.value = 'render'
      return say(`👁️ ${name} görsel önizlemede gösteriliyor.`, 'Görsel Önizleme')
    }
    say(`↗️ ${name} yeni sekmede açılıyor...`, 'Doküman')
    openNewWindowOrLeave(inlineAddress(target))
  }

  /** Older shells know fewer ways. */
  function openOnPhone(address: string, name: string): boolean {
    const opening = `↗️ ${name} açılıyor...`
    const type = typeOf(name)
    const ways = [
      { method: 'openDocument', words: opening, go: () => shell.run('openDocument', [address, name, type]) },
      { method: 'openExternalUrl', words: opening, go: () => shell.run('openExternalUrl', [address]) },
      {
        method: 'downloadFile',
        words: `📥 ${name} indiriliyor ve açılıyor...`,
        go: () => shell.run('downloadFile', [address, name, type]),
      },
    ] as const
    return ways.some(({ method, words, go }) => {
      if (!shell.offers(method)) return false
      say(words, 'Doküman Açılıyor')
      return go()
    })
  }

  async function downloadViewerFile(target: FileTarget = shown()) {
    if (isDownloadingFile.value) return
    isDownloadingFile.value = true
    try {
      await download(downloadAddress(target), nameOf(target, 'dosya.pdf'))
    } finally {
      isDownloadingFile.value = false
    }
  }

  async function download(address: string, name: string) {
    say(`📥 ${name} indiriliyor...`, 'Dosya İndirme')
    const tag = 'TovinUpdater.downloadFile error, falling back to web download'
    if (shell.run('downloadFile', [address, name, typeOf(name)], tag)) return
    if (isAndroidWebView()) {
      if (await share(address, name)) return
      return say(
        '📲 Doğrudan cihaz indirmesi için lütfen Tovin v1.2.28 güncellemesini onaylayın.',
        'Güncelleme Gerekli',
      )
    }
    const { ok, body, status } = await workspace.server.getFile(address)
    if (ok && body) return saveFile(body, name)
    console.warn('[Blob download fallback]', `Sunucudan dosya alınamadı (${status})`)
    openNewWindow(address, name)
  }

  /** Hands the file to another app, which may keep it. */
  async function share(address: string, name: string): Promise<boolean> {
    if (!navigator.share) return false
    try {
      const { ok, body } = await workspace.server.getFile(address)
      if (!ok || !body) return false
      const files = [new File([body], name, { type: typeOf(name) })]
      if (navigator.canShare && !navigator.canShare({ files })) return false
      await navigator.share({ files, title: name })
      return true
    } catch (error) {
      console.warn('[Web Share fallback skipped]', error)
      return false
    }
  }

  function handleModalBodyClick(event: MouseEvent) {
    const clicked = event.target instanceof Element ? event.target : null
    const link = clicked?.closest<HTMLAnchorElement>('a[href]')
    const raw = (link?.dataset.rawHref || link?.getAttribute('href') || '').trim()
    // Pictures, the buttons of code blocks, and links to headings do here what they do in an answer.
    const isPicture = !link && clicked?.matches('img')
    if (isPicture || raw.startsWith('#') || clicked?.closest('[data-pre-action]'))
      return workspace.transcript.handleProseClick(event)
    if (!link) return
    if ([raw, link.href].some((target) => /\/api\/file-download/i.test(target))) {
      swallow(event)
      const path = parseAddress(link.href)?.searchParams.get('path') || parseAddress(raw)?.searchParams.get('path')
      void downloadViewerFile(path ? { path, filename: nameIn(path) || 'dosya' } : undefined)
    } else if (/^(?:file:\/\/|\/root\/)/i.test(raw)) {
      swallow(event)
      void workspace.documents.openMdViewerModal(decodedPath(raw))
    }
  }

  return { isDownloadingFile, openInNewTab, printViewerDocument, downloadViewerFile, handleModalBodyClick }
}

function swallow(event: Event) {
  event.preventDefault()
  event.stopPropagation()
}

/** Where a document can be opened as a page. The website of one venture, and its designs, stand at fixed places. */
function pageAddress(target: FileTarget, name: string): string {
  const raw = rawAddressOf(target)
  const page = target.staticUrl ?? ''
  const isWebsite = /\/nu-sol\/preview\/website|^\/nu-sol\/website/.test(page)
  if (raw.includes('/nu-sol/designs/website') || isWebsite) return '/nu-sol/website/'
  const isDesign = page.includes('/nu-sol/preview/index.html') || page === '/nu-sol/'
  if (raw.includes('/nu-sol/designs') || isDesign) return '/nu-sol/'
  if ((target.isHtml || /\.html?$/i.test(name)) && page.startsWith('/')) return page
  return /^https?:\/\//i.test(raw) ? raw : inlineAddress(target)
}
