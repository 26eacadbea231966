import { bodyOf, carriesFiles } from '@/platform/clipboard'
import { later, offer } from '@/platform/later'
import { isWriting, typeAtCaret } from '@/platform/typing'
import { kindsOf } from '@/text/fileKinds'
import type { Workspace } from '@/workspace'
import type { Attachments } from '../contract'

type Neighbours = Pick<Workspace, 'attachments' | 'composer' | 'lab' | 'shares' | 'toast' | 'voice'>
type Pasting = Omit<Pick<Attachments, PastingName>, 'pasteFromClipboardToChat'>
type PastingName =
  | 'handlePaste'
  | 'attachFileToChatAndDuviVoz'
  | 'dataUrlOrBlobUrlToFile'
  | 'extractEmbeddedImagesFromChatInput'
  | 'insertPlainTextIntoChatInput'
  | 'startPasting'

/** A keyboard or the browser puts its pictures into the field by itself, a moment after the paste. */
const PICTURES_ARRIVE_AFTER_MS = 40

export const isPictureText = (text: string) => /^data:image\/[a-z\d.+-]+;base64,/i.test(text.trim())

/** The addresses of the pictures in a piece of HTML. */
export const pictureAddressesIn = (html: string) =>
  [...bodyOf(html).querySelectorAll('img[src]')].map((picture) => picture.getAttribute('src')!)

export function pictureName(prefix: string, type: string): string {
  const [, ending = 'png'] = /\/([^+;]+)/.exec(type) ?? []
  return `${prefix}_${Date.now()}.${ending === 'jpeg' ? 'jpg' : ending}`
}

/** Turns what is pasted or dropped into attachments and plain text. */
export function createPasting(workspace: Neighbours): Pasting {
  const fetching = later(async () => (await import('./pictures')).createPictures(workspace))
  const { dataUrlOrBlobUrlToFile, handToLab, refuseFolder } = offer(
    fetching,
    'dataUrlOrBlobUrlToFile',
    'handToLab',
    'refuseFolder',
  )

  function attachFileToChatAndDuviVoz(bytes: Blob, givenName = '', givenType = 'image/png', isImage = true) {
    const { attachments, lab, toast } = workspace
    const type = givenType || bytes.type || 'image/png'
    const name = givenName || (bytes instanceof File && bytes.name) || pictureName('pano_gorsel', type)
    const file = bytes instanceof File ? bytes : new File([bytes], name, { type })
    if (lab.showDuviVozModal.value) void handToLab(file, name, isImage)
    const attachment = attachments.addAttachedFile(file, name, type, isImage)
    toast.showGuideToast(`📋 "${name}" panodan eklendi.`, 'Pano Yapıştırma')
    return attachment
  }

  function extractEmbeddedImagesFromChatInput(field = workspace.composer.chatTextarea.value) {
    const pictures = [...(field?.querySelectorAll?.('img') ?? [])]
    const addresses = pictures.map((picture) => picture.getAttribute('src')).filter(Boolean)
    for (const address of addresses) void dataUrlOrBlobUrlToFile(address, 'klavye_pano')
    pictures.forEach((picture) => picture.remove())
    return addresses.length > 0
  }

  function handlePaste(event: ClipboardEvent | DragEvent) {
    const data = 'clipboardData' in event ? event.clipboardData : event.dataTransfer
    const text = data?.getData('text/plain') ?? ''
    const hasFiles = carriesFiles(data)
    if (hasFiles) attachFiles(data!)
    const hasPictures = data !== null && !hasFiles && attachPictures(data)
    if (hasFiles || hasPictures) event.preventDefault()
    if (text && !hasFiles && !isPictureText(text) && isInField(event.target)) {
      event.preventDefault()
      return insertPlainTextIntoChatInput(text)
    }
    setTimeout(() => {
      extractEmbeddedImagesFromChatInput()
      workspace.composer.onInputPromptChange()
    }, PICTURES_ARRIVE_AFTER_MS)
  }

  function attachFiles({ items }: DataTransfer) {
    let hasFolder = false
    for (const item of items) {
      const file = item.getAsFile()
      const isFolder = item.webkitGetAsEntry?.()?.isDirectory ?? false
      hasFolder ||= isFolder
      if (!file || isFolder) continue
      const { is_image } = kindsOf(file.type, file.name)
      const type = file.type || (is_image ? 'image/png' : 'application/octet-stream')
      attachFileToChatAndDuviVoz(file, file.name || pictureName('pano_gorsel', type), type, is_image)
    }
    // Last, because each file is told, too.
    if (hasFolder) void refuseFolder()
  }

  function attachPictures(data: DataTransfer): boolean {
    const addresses = pictureAddressesIn(data.getData('text/html'))
    for (const address of addresses) void dataUrlOrBlobUrlToFile(address, 'pano_html_gorsel')
    // A word processor names pictures on its own disk: they are seen in the one that lies beside its words.
    if (addresses.some((address) => address.startsWith('file:'))) attachFiles(data)
    if (addresses.length) return true
    const text = data.getData('text/plain').trim()
    if (!isPictureText(text)) return false
    void dataUrlOrBlobUrlToFile(text, 'pano_base64_gorsel')
    return true
  }

  const isInField = (target: EventTarget | null) =>
    target instanceof Node && Boolean(workspace.composer.chatTextarea.value?.contains(target))

  function insertPlainTextIntoChatInput(text: string) {
    if (!text) return
    const { composer, shares } = workspace
    shares.followMediaLink(text)
    const hasFocus = composer.chatTextarea.value !== null && composer.chatTextarea.value === document.activeElement
    if (hasFocus && typeAtCaret(text)) composer.onInputPromptChange()
    else shares.appendSharedTextToDraft(text)
  }

  function startPasting() {
    window.addEventListener('paste', (event) => {
      const focused = document.activeElement
      const { voiceDraftTextarea } = workspace.voice
      if (isInField(focused) || (focused && focused === voiceDraftTextarea.value)) return
      if (!isWriting() || carriesFiles(event.clipboardData)) handlePaste(event)
    })
    // A file that misses its place would replace the whole page.
    window.addEventListener('dragover', (event) => {
      if (event.defaultPrevented || !carriesFiles(event.dataTransfer)) return
      if (event.target instanceof Element && event.target.closest('input[type="file"]')) return
      event.preventDefault()
      event.dataTransfer!.dropEffect = 'none'
    })
  }

  return {
    handlePaste,
    attachFileToChatAndDuviVoz,
    dataUrlOrBlobUrlToFile,
    extractEmbeddedImagesFromChatInput,
    insertPlainTextIntoChatInput,
    startPasting,
  }
}
