import { randomBase36 } from '@/platform/ids'
import { kindsOf } from '@/text/fileKinds'
import type { UploadedFile } from '@/wire/attachments'
import type { AttachedFile } from '../attachments/contract'

/** What the Android shell tells of a shared item: once for each step that it takes. */
export interface NativeShareEvent {
  share_id?: string | number
  status?: string
  /** Older shells say the status here. */
  event?: string
  /** Only says which conversation is meant. */
  text?: string
  shared_text?: string
  name?: string
  mime_type?: string
  size?: number
  is_image?: boolean
  is_video?: boolean
  is_audio?: boolean
  is_zip?: boolean
  error?: string
  message?: string
  /** The shell has uploaded the item by itself. */
  file?: Partial<UploadedFile>
}

const flags = ['is_image', 'is_video', 'is_audio', 'is_zip'] as const

/** The attachment that an event describes, as far as it goes. */
export function sharedItem({ share_id, file, ...event }: NativeShareEvent): AttachedFile {
  const name = file?.name || event.name || 'paylasilan_dosya'
  const type = file?.mime_type || event.mime_type || 'application/octet-stream'
  const guessed = kindsOf(type, name)
  const kinds = flags.map((flag) => [flag, Boolean(file?.[flag] ?? event[flag] ?? guessed[flag])])
  return {
    id: `share_${share_id ?? Date.now()}`,
    ...stored({ ...file, name, filename: file?.filename || name, mime_type: type, size: file?.size || event.size }),
    ...Object.fromEntries(kinds),
  }
}

/** A file that the browser's share menu has brought to the server. */
export const batchedItem = (file: Partial<UploadedFile>): AttachedFile => ({
  id: `webshare_${Date.now()}_${randomBase36(4)}`,
  ...stored(file),
})

function stored(file: Partial<UploadedFile>): Omit<AttachedFile, 'id'> {
  const name = file.name || 'dosya'
  return {
    name,
    filename: file.filename || name,
    size: Number(file.size) || 0,
    type: file.mime_type || 'application/octet-stream',
    is_image: Boolean(file.is_image),
    is_video: Boolean(file.is_video),
    is_audio: Boolean(file.is_audio),
    is_zip: Boolean(file.is_zip),
    extracted_dir: file.extracted_dir || null,
    extracted_files: Array.isArray(file.extracted_files) ? file.extracted_files : [],
    extracted_count: Number(file.extracted_count) || 0,
    previewUrl: file.url || '',
    url: file.url || '',
    path: file.path || '',
    isUploading: false,
    uploadError: null,
  }
}
