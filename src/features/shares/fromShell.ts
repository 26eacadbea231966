import { fetchPicture, readAsDataUrl } from '@/platform/files/bytes'
import { shell } from '@/platform/shell'
import type { UploadedFile } from '@/wire/attachments'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '../attachments/contract'
import type { Arrivals } from './arrivals'
import { type DraftText, gently } from './draftText'
import { type NativeShareEvent, sharedItem } from './sharedFiles'

type Neighbours = Pick<Workspace, 'attachments' | 'lab' | 'shares' | 'toast'>

/** Takes what other apps have given to the Android shell, which uploads it by itself and tells of each step. */
export function createShellShares(workspace: Neighbours, { tellOfArrival }: Arrivals, draftText: DraftText) {
  const attached = () => workspace.attachments.attachedFiles.value

  /** In the composer it is safe, whatever becomes of the page; the conversation for it may take its time. */
  async function processIncomingShareEvents() {
    draftText.cleanWhatsAppBoilerplateFromDraftIfPresent()
    const hints: (string | undefined)[] = []
    let isFocusWanted = false
    for (let events = popEvents(); events.length; events = popEvents())
      for (const event of events) {
        hints.push(hintOf(event))
        isFocusWanted = applySafely(event) || isFocusWanted
      }
    if (isFocusWanted) draftText.focusChatInputWithCaretAtEnd(gently)
    if (hints.length) await workspace.shares.ensureMostRecentOpenConversationForShare(hints.find(Boolean))
  }

  /** The shell has forgotten what it handed over: whatever fails here, the rest is taken. */
  function applySafely(event: NativeShareEvent | null): boolean {
    try {
      return event !== null && applyEvent(event)
    } catch (error) {
      console.warn('[Share]', error)
      return false
    }
  }

  /** Answers whether the owner will want to write now. */
  function applyEvent(event: NativeShareEvent): boolean {
    const status = event.status || event.event || ''
    const item = sharedItem(event)
    const hasText = Boolean(event.shared_text) && !item.is_zip
    if (hasText) draftText.appendSharedTextToDraft(event.shared_text!, status !== 'text_only')
    if (status === 'error') tellFailure(event, item)
    if (status === 'uploading') announce(item)
    if (status === 'completed' && event.file) complete(item, event.file)
    return (
      hasText || status === 'text_only' || status === 'uploading' || (status === 'completed' && Boolean(event.file))
    )
  }

  const known = ({ id }: AttachedFile) => attached().find((attachment) => attachment.id === id)

  function announce(item: AttachedFile) {
    if (known(item)) return
    attached().push({ ...item, isUploading: true })
    tellOfArrival(item)
  }

  function complete(item: AttachedFile, file: Partial<UploadedFile>) {
    const present = known(item)
    if (present) Object.assign(present, item, saidBefore(present, file))
    else attached().push(item)
    const attachment = present ?? item
    if (attachment.is_image && attachment.url && workspace.lab.showDuviVozModal.value) void handToLab(attachment)
    workspace.toast.showGuideToast(`📎 "${attachment.name}" son açık sohbete eklendi.`, 'Paylaşım Hazır')
  }

  function tellFailure({ error, message }: NativeShareEvent, item: AttachedFile) {
    const failure = error || message || 'Paylaşım yüklenemedi'
    const present = known(item)
    if (present) Object.assign(present, { isUploading: false, uploadError: failure })
    workspace.toast.showGuideToast(`❌ "${item.name}" yüklenemedi: ${failure}`, 'Paylaşım Hatası', '⚠️')
  }

  async function handToLab({ name, url }: AttachedFile) {
    const { duviVozIngestForm, showDuviVozIngestDrawer } = workspace.lab
    Object.assign(duviVozIngestForm, { imageFilename: name, imagePreview: url })
    showDuviVozIngestDrawer.value = true
    const picture = await fetchPicture(url).catch(() => null)
    const address = picture && (await readAsDataUrl(picture).catch(() => null))
    if (address) Object.assign(duviVozIngestForm, { imageBase64: address, imagePreview: address })
  }

  return processIncomingShareEvents
}

const hintOf = (event: NativeShareEvent | null) => event?.text || event?.shared_text

function popEvents(): (NativeShareEvent | null)[] {
  try {
    const events = JSON.parse(shell.call('popPendingShareEventsJson', []) || '[]')
    return Array.isArray(events) ? events : []
  } catch {
    return []
  }
}

/** An item keeps what an earlier event told of it and the file's record leaves out. */
function saidBefore(present: AttachedFile, file: Partial<UploadedFile>): Partial<AttachedFile> {
  return {
    name: file.name || present.name,
    filename: file.filename || present.filename,
    size: file.size || present.size,
    type: file.mime_type || present.type,
    url: file.url || present.url,
    previewUrl: file.url || present.previewUrl,
    path: file.path || present.path,
  }
}
