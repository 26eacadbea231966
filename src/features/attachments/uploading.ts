import { type Ref, ref } from 'vue'
import { isArchiveName, kindsOf } from '@/text/fileKinds'
import { isAway, isRefusal } from '@/platform/requests/failures'
import { inTimeFor } from '@/platform/requests/patience'
import type { Reply } from '@/platform/server'
import type { UploadedFile } from '@/wire/attachments'
import type { Workspace } from '@/workspace'
import type { AttachedFile, AttachedFiles } from './contract'
import { newAttachmentId } from './wireForm'

/** A browser has six lines to a server at most, and the rest of the page needs some, too. */
const AT_ONCE = 3
const ATTEMPTS = 4
const TRY_AGAIN_MS = 2500

/** The files in the composer, and their way to the server. */
export function createAttachedFiles(workspace: Pick<Workspace, 'composer' | 'server'>): AttachedFiles {
  const attachedFiles: Ref<AttachedFile[]> = ref([])
  /** With those that wait for their turn. */
  let underWay = 0
  const waiting: (() => void)[] = []
  const uploads = new WeakMap<AttachedFile, AbortController>()

  function attachTo(
    list: AttachedFile[],
    idPrefix: string,
    file: File,
    givenName = '',
    givenType = '',
    isImage?: boolean,
  ): AttachedFile {
    const name = givenName || file.name || 'dosya'
    const type = givenType || file.type || (isArchiveName(name) ? 'application/zip' : 'application/octet-stream')
    const kinds = kindsOf(type, name)
    const is_image = isImage ?? kinds.is_image
    const preview = is_image ? addressOf(file) : ''
    list.push({
      id: newAttachmentId(idPrefix),
      file,
      name,
      filename: name,
      size: file.size || 0,
      type,
      ...kinds,
      is_image,
      extracted_dir: null,
      extracted_files: [],
      extracted_count: 0,
      previewUrl: preview,
      url: preview,
      path: '',
      isUploading: true,
      uploadError: null,
      uploadPromise: null,
    })
    // As the list holds it: what becomes of the upload is then seen.
    const attachment = list.at(-1)!
    attachment.uploadPromise = upload(attachment, file)
    return attachment
  }

  function detachFrom(list: AttachedFile[], index: number) {
    const [removed] = list.splice(index, 1)
    if (removed?.previewUrl?.startsWith('blob:')) URL.revokeObjectURL(removed.previewUrl)
  }

  function uploadAttachmentFile(attachment: AttachedFile): Promise<AttachedFile> {
    if (!attachment?.file) return Promise.resolve(attachment)
    if (attachment.path && attachment.url.startsWith('/api/uploads/')) {
      attachment.isUploading = false
      return Promise.resolve(attachment)
    }
    attachment.uploadPromise ??= upload(attachment, attachment.file)
    return attachment.uploadPromise
  }

  async function upload(attachment: AttachedFile, file: File): Promise<AttachedFile> {
    Object.assign(attachment, { isUploading: true, uploadError: null })
    const form = new FormData()
    form.append('file', file, attachment.name || 'dosya')
    const end = new AbortController()
    uploads.set(attachment, end)
    const reply = await inTurn(() => post(form, file, end))
    const { ok, status, body, detail } = reply
    attachment.isUploading = false
    if (ok && body?.file?.url) {
      Object.assign(attachment, storedAs(body.file))
    } else {
      const isAnswered = status > 0 && !ok
      if (isAnswered) attachment.failures = (attachment.failures ?? 0) + 1
      attachment.uploadError =
        detail || (isAnswered ? `Dosya sunucuya yüklenemedi: ${attachment.name}` : 'Yükleme hatası')
      // The next press tries again, unless the server will never take it.
      if (!isRefusal(reply)) attachment.uploadPromise = null
      console.warn('Background upload warning for attachment:', attachment.name, attachment.uploadError)
    }
    return attachment
  }

  /** Its time begins with its turn: on a slow line, many photos would use up each other's. */
  async function inTurn<Answer>(send: () => Promise<Answer>): Promise<Answer> {
    if (underWay++ >= AT_ONCE) await new Promise<void>((resolve) => waiting.push(resolve))
    return send().finally(() => {
      underWay--
      waiting.shift()?.()
    })
  }

  /**
   * A server that is restarting, or a line that has broken, costs no file: it goes again a little later. All attempts
   * have one time together, because its prompt waits for it: enough for a slow line, of which others take their share.
   */
  async function post(form: FormData, file: File, end: AbortController): Promise<Reply<{ file?: UploadedFile }>> {
    const { signal } = inTimeFor({ size: AT_ONCE * file.size })
    signal.addEventListener('abort', () => end.abort())
    const options = { form, signal: end.signal }
    for (let attempt = 1; ; attempt++) {
      const reply = await workspace.server.request<{ file?: UploadedFile }>('POST', '/api/chat/upload', options)
      if (!isAway(reply) || attempt === ATTEMPTS || options.signal.aborted) return reply
      await new Promise((resolve) => setTimeout(resolve, attempt * TRY_AGAIN_MS))
    }
  }

  function endUpload(attachment: AttachedFile) {
    delete attachment.file
    uploads.get(attachment)?.abort()
  }

  function removeAttachment(index: number) {
    const attachment = attachedFiles.value[index]
    // What is being saved waits for it: taken out now, it still arrives.
    if (attachment && !workspace.composer.isSavingEdit.value) endUpload(attachment)
    detachFrom(attachedFiles.value, index)
  }

  return {
    attachedFiles,
    addAttachedFile: (...file) => attachTo(attachedFiles.value, 'att_', ...file),
    removeAttachment,
    attachTo,
    detachFrom,
    isUploading: () => underWay > 0,
    uploadAttachmentFile,
    endUpload,
  }
}

function addressOf(file: File): string {
  try {
    return URL.createObjectURL(file)
  } catch {
    return ''
  }
}

const told = [
  'url',
  'path',
  'filename',
  'name',
  'size',
  'is_image',
  'is_video',
  'is_audio',
  'is_zip',
  'extracted_dir',
  'extracted_files',
  'extracted_count',
] as const

/** What the server says of the file. What it leaves open stays as this device has it. */
function storedAs(record: UploadedFile): Partial<AttachedFile> {
  const said = told.filter((field) => record[field] !== undefined && record[field] !== null && record[field] !== '')
  return {
    ...Object.fromEntries(said.map((field) => [field, record[field]])),
    ...(record.mime_type && { type: record.mime_type }),
    thumb_url: record.thumb_url || null,
  }
}
