import type { UploadedFile } from '../../src/wire/attachments.ts'
import { mimeTypeOf } from './kinds.ts'
import { read } from './reading.ts'
import type { Files, StoredFile } from './store.ts'

const shownEntries = 200

/** What the page is told of a file that it has sent. */
export async function recordOf(file: StoredFile, files: Files): Promise<UploadedFile> {
  const mime_type = mimeTypeOf(file.filename).split(';')[0] ?? ''
  const url = `/api/uploads/${file.filename}`
  const is_image = mime_type.startsWith('image/')
  const hasThumb = is_image && mime_type !== 'image/svg+xml'
  const isArchive = mime_type === 'application/zip'
  const entries = isArchive && (await read('archive', files.placeOf(file)).catch(() => null))
  return {
    url,
    thumb_url: hasThumb ? `/api/uploads/thumb_240_${file.filename}.webp?thumb=1` : null,
    path: file.path,
    filename: file.filename,
    name: file.name,
    size: file.size,
    mime_type,
    is_image,
    is_video: mime_type.startsWith('video/'),
    is_audio: mime_type.startsWith('audio/'),
    is_zip: isArchive,
    ...(entries && {
      extracted_dir: file.path.replace(/\.zip$/i, ''),
      extracted_files: entries.slice(0, shownEntries),
      extracted_count: entries.length,
    }),
  }
}
