import { ref } from 'vue'
import { typeAtCaret } from '@/platform/typing'
import type { UploadedFile } from '@/wire/attachments'
import type { Workspace } from '@/workspace'
import type { AttachedFile, Attachments } from './contract'
import { cleanAttachmentItem, deduplicateAttachments, mergeAttachments } from './wireForm'

export function createTovinAttachmentsModule(workspace: Pick<Workspace, 'server'>): Attachments {
  const uploads = new Map<string, Promise<AttachedFile>>()

  function uploadAttachmentFile(attachment: AttachedFile): Promise<AttachedFile> {
    if (!attachment.file || attachment.path) return Promise.resolve(attachment)
    const upload = uploads.get(attachment.id) ?? send(attachment, attachment.file)
    uploads.set(attachment.id, upload)
    return upload
  }

  async function send(attachment: AttachedFile, file: File): Promise<AttachedFile> {
    attachment.isUploading = true
    const form = new FormData()
    form.append('file', file, attachment.name)
    const path = '/api/chat/upload'
    const { ok, status, body, detail } = await workspace.server.request<{ file?: UploadedFile }>('POST', path, { form })
    attachment.isUploading = false
    if (ok && body?.file) {
      const { mime_type, ...stored } = body.file
      Object.assign(attachment, stored, { type: mime_type || attachment.type, uploadError: null })
    } else {
      attachment.uploadError = detail || (status ? `Dosya sunucuya yüklenemedi: ${attachment.name}` : 'Yükleme hatası')
    }
    return attachment
  }

  /** Files are not taken from here yet, only words. */
  function handlePaste(event: ClipboardEvent | DragEvent) {
    const data = 'clipboardData' in event ? event.clipboardData : event.dataTransfer
    event.preventDefault()
    const text = data?.getData('text/plain')
    if (text) typeAtCaret(text)
  }

  return {
    attachedFiles: ref<AttachedFile[]>([]),
    uploadAttachmentFile,
    cleanAttachmentItem,
    deduplicateAttachments,
    mergeAttachments,
    extractEmbeddedImagesFromChatInput: () => false,
    handlePaste,
  }
}
