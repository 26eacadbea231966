import { dropQueryKey, restoreQueryKey } from '@/platform/addresses'
import { fetchPicture, readAsDataUrl } from '@/platform/bytes'
import { shell } from '@/platform/shell'
import { isArchiveName } from '@/text/fileKinds'
import type { UploadedFile } from '@/wire/attachments'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '../attachments/contract'
import { batchedItem, type NativeShareEvent, sharedItem } from './sharedFiles'

type Room = Pick<Workspace, 'access' | 'attachments' | 'lab' | 'server' | 'shares' | 'toast'>

/** What the browser's share menu has left on the server. */
interface SharedBatch {
  shared_text?: string
  files?: Partial<UploadedFile>[]
}

const batchKey = 'shared_batch'
const ready = 'Paylaşım Hazır'
const ASK_AGAIN_MS = 5000

/** Puts shared files and texts into the composer. Sending them is the owner's. */
export function createIntake(workspace: Room) {
  let isProcessingShareEvents = false

  const attached = () => workspace.attachments.attachedFiles.value
  const focusField = () =>
    workspace.shares.focusChatInputWithCaretAtEnd({ preserveCaretIfFocused: true, retryForNative: true })

  // From the Android shell, which uploads by itself and tells of each step.

  async function processIncomingShareEvents() {
    workspace.shares.cleanWhatsAppBoilerplateFromDraftIfPresent()
    if (isProcessingShareEvents) return
    isProcessingShareEvents = true
    let events = popEvents()
    if (events.length) await openConversation(events.map(hintOf).find(Boolean))
    let isFocusWanted = false
    for (; events.length; events = popEvents())
      for (const event of events) isFocusWanted = takeSafely(event) || isFocusWanted
    isProcessingShareEvents = false
    if (isFocusWanted) focusField()
  }

  /** The shell has forgotten what it handed over: whatever fails here, the rest is taken. */
  async function openConversation(hint?: string) {
    try {
      await workspace.shares.ensureMostRecentOpenConversationForShare(hint)
    } catch (error) {
      console.warn('[Share]', error)
    }
  }

  function takeSafely(event: NativeShareEvent | null): boolean {
    try {
      return event !== null && takeEvent(event)
    } catch (error) {
      console.warn('[Share]', error)
      return false
    }
  }

  /** Answers whether the owner will want to write now. */
  function takeEvent(event: NativeShareEvent): boolean {
    const status = event.status || event.event || ''
    const item = sharedItem(event)
    const hasText = Boolean(event.shared_text) && !item.is_zip
    if (hasText) workspace.shares.appendSharedTextToDraft(event.shared_text!, status !== 'text_only')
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

  const tellOfArrival = ({ name }: AttachedFile) =>
    workspace.toast.showGuideToast(`⏳ "${name}" son açık sohbete aktarılıyor...`, 'Dosya Paylaşımı')

  function complete(item: AttachedFile, file: Partial<UploadedFile>) {
    const present = known(item)
    if (present) Object.assign(present, item, saidBefore(present, file))
    else attached().push(item)
    const attachment = present ?? item
    if (attachment.is_image && attachment.url && workspace.lab.showDuviVozModal.value) void handToLab(attachment)
    workspace.toast.showGuideToast(`📎 "${attachment.name}" son açık sohbete eklendi.`, ready)
  }

  function tellFailure({ error, message }: NativeShareEvent, item: AttachedFile) {
    const failure = error || message || 'Paylaşım yüklenemedi'
    const present = known(item)
    if (present) Object.assign(present, { isUploading: false, uploadError: failure })
    workspace.toast.showGuideToast(`❌ "${item.name}" yüklenemedi: ${failure}`, 'Paylaşım Hatası')
  }

  async function handToLab({ name, url }: AttachedFile) {
    const { duviVozIngestForm, showDuviVozIngestDrawer } = workspace.lab
    Object.assign(duviVozIngestForm, { imageFilename: name, imagePreview: url })
    showDuviVozIngestDrawer.value = true
    const picture = await fetchPicture(url).catch(() => null)
    const address = picture && (await readAsDataUrl(picture).catch(() => null))
    if (address) Object.assign(duviVozIngestForm, { imageBase64: address, imagePreview: address })
  }

  function holdsPromptBack(): boolean {
    const arriving = attached().find(({ file, isUploading }) => isUploading && !file)
    if (arriving) tellOfArrival(arriving)
    return arriving !== undefined
  }

  // From the browser, through the server.

  async function consumeWebShareBatchIfPresent() {
    const id = new URL(location.href).searchParams.get(batchKey)
    if (!id || workspace.access.deviceStatus.value !== 'approved') return
    // Before anything is waited for: no batch is taken twice.
    dropQueryKey(batchKey)
    const { ok, status, body } = await workspace.server.get<SharedBatch>(
      `/api/chat/shared-batch/${encodeURIComponent(id)}`,
    )
    if (status === 0) return keepForLater(id)
    if (!ok || !body) return
    try {
      await takeBatch(body)
    } catch (error) {
      console.warn('Web share batch okunamadı:', error)
    }
  }

  /** The network was away. Should the page be left before the next try, its address still names the batch. */
  function keepForLater(id: string) {
    console.warn('Web share batch okunamadı:', id)
    restoreQueryKey(batchKey, id)
    setTimeout(() => void consumeWebShareBatchIfPresent(), ASK_AGAIN_MS)
  }

  async function takeBatch({ shared_text = '', files = [] }: SharedBatch) {
    await openConversation(shared_text)
    const hasArchive = files.some((file) => file.is_zip || isArchiveName(file.name || file.filename || ''))
    const hasText = Boolean(shared_text) && !hasArchive
    if (hasText) workspace.shares.appendSharedTextToDraft(shared_text, files.length > 0)
    attached().push(...files.map(batchedItem))
    if (files.length)
      workspace.toast.showGuideToast(`📎 Paylaşılan ${files.length} dosya son açık sohbete eklendi.`, ready)
    if (files.length || hasText) focusField()
  }

  function startShares() {
    window.onNativeShareEventsAvailable = () => void processIncomingShareEvents()
  }

  return { processIncomingShareEvents, consumeWebShareBatchIfPresent, holdsPromptBack, startShares }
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
