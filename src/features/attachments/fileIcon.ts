import { isArchiveName } from '@/text/fileKinds'
import type { Attachment } from '@/wire/attachments'

export const isArchive = ({ is_zip, name, filename }: Attachment) =>
  Boolean(is_zip) || isArchiveName(name || filename || '')

/** What stands for a file that is no picture. */
export function fileIcon(file: Attachment): string {
  if (isArchive(file)) return '📦'
  if (file.is_video || file.type?.startsWith('video/')) return '🎬'
  return file.is_audio || file.type?.startsWith('audio/') ? '🎵' : '📄'
}
