import { bringsWords, wordsOf } from '@/platform/clipboard'
import { shell } from '@/platform/shell'
import type { Workspace } from '@/workspace'
import { isPictureText, pictureAddressesIn, pictureName } from './pasting'

type Neighbours = Pick<Workspace, 'attachments' | 'composer' | 'shares' | 'toast' | 'updates'>

/** What the Android shell finds on the clipboard. */
interface NativeClipboardResult {
  status?: string
  message?: string
  html?: string
  text?: string
}

const title = 'Pano Yapıştırma'
/** A paste that we cause arrives as an event of its own. */
const SHELL_PASTES_MS = 180
const PAGE_PASTES_MS = 120

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** Reads the clipboard when the owner asks for it: each device allows another way, and the first that works ends it. */
export function createClipboardReading(workspace: Neighbours) {
  const say = (message: string, heading = title) => workspace.toast.showGuideToast(message, heading)
  const count = () => workspace.attachments.attachedFiles.value.length

  async function pasteFromClipboardToChat() {
    const before = count()
    const ways = [
      readShellClipboard,
      () => pasteThroughShell(before),
      () => pasteThroughPage(before),
      readPictures,
      readText,
      updateOldShell,
    ]
    for (const way of ways) if (await way()) return
    workspace.composer.chatTextarea.value?.focus()
    workspace.toast.showGuideToast(
      'Panoda görsel bulunamadı veya tarayıcı pano izni istedi. Klavyeden veya basılı tutarak "Yapıştır" diyebilirsin.',
      title,
      '⚠️',
    )
  }

  async function readShellClipboard(): Promise<boolean> {
    const { status, message, html = '', text = '' } = askShell()
    if (status === 'media') {
      say('📋 Panodaki görsel sohbete aktarılıyor...')
      void workspace.shares.processIncomingShareEvents()
      return true
    }
    if (status === 'permission_requested') {
      say(message || 'Pano görseli için medya izni istendi — onayladığınızda otomatik eklenecek.', 'Pano İzni')
      return true
    }
    if (status !== 'text') return false
    return (await attachFirstPicture(html)) || (await attachPictureText(text)) || appendText(text)
  }

  function askShell(): NativeClipboardResult {
    const tag = 'Native pano okuma uyarısı:'
    try {
      return JSON.parse(shell.call('pasteFromNativeClipboard', [], tag) || '{}') ?? {}
    } catch (error) {
      console.warn(tag, error)
      return {}
    }
  }

  async function pasteThroughShell(before: number): Promise<boolean> {
    if (!shell.offers('triggerNativeWebViewPaste')) return false
    workspace.composer.chatTextarea.value?.focus()
    shell.run('triggerNativeWebViewPaste', [])
    await wait(SHELL_PASTES_MS)
    return count() > before
  }

  async function pasteThroughPage(before: number): Promise<boolean> {
    const field = workspace.composer.chatTextarea.value
    field?.focus()
    if (!field || !mayPaste()) return false
    await wait(PAGE_PASTES_MS)
    return count() > before
  }

  async function readPictures(): Promise<boolean> {
    const items = (await navigator.clipboard?.read?.().catch(() => null)) ?? []
    let hasAny = false
    for (const item of items) if (await attachPicture(item).catch(() => false)) hasAny = true
    return hasAny
  }

  async function attachPicture(item: ClipboardItem): Promise<boolean> {
    const html = await wordsOf(item, 'text/html')
    const hasWords = bringsWords(await wordsOf(item, 'text/plain'), html)
    // Of cells there is only a picture of their words.
    if (hasWords && !pictureAddressesIn(html).length) return false
    const type = item.types.find((one) => one.startsWith('image/'))
    const picture = type && (await item.getType(type))
    if (!picture || !picture.size) return (await attachFirstPicture(html)) && !hasWords
    workspace.attachments.attachFileToChatAndDuviVoz(picture, pictureName('pano_gorsel', type), type, true)
    return !hasWords
  }

  async function readText(): Promise<boolean> {
    const text = (await navigator.clipboard?.readText?.().catch(() => '')) ?? ''
    if (!isPictureText(text)) return appendText(text)
    await attachPictureText(text)
    return true
  }

  /** Its keyboard and its clipboard give pictures to newer versions only. */
  function updateOldShell(): boolean {
    if (!shell.isPresent() || shell.offers('pasteFromNativeClipboard')) return false
    say(
      '📲 Klavye ve sistem panosundan doğrudan görsel yapıştırma izni için Tovin Android güncellemesi başlatılıyor...',
      'Uygulama Güncellemesi',
    )
    workspace.updates.triggerAppUpdate()
    return true
  }

  const attachFirstPicture = async (html: string) =>
    workspace.attachments.dataUrlOrBlobUrlToFile(pictureAddressesIn(html)[0])

  const attachPictureText = async (text: string) =>
    isPictureText(text) && workspace.attachments.dataUrlOrBlobUrlToFile(text.trim())

  async function appendText(text: string): Promise<boolean> {
    if (!text.trim()) return false
    await workspace.shares.appendSharedTextToDraft(text)
    say('📋 Panodaki metin istem alanına yapıştırıldı.')
    return true
  }

  return pasteFromClipboardToChat
}

/** Browsers allow this to few pages, and say so in different ways. */
function mayPaste(): boolean {
  try {
    return document.execCommand('paste')
  } catch {
    return false
  }
}
