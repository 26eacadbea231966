import { randomBase36 } from '@/platform/ids'
import type { Attachment } from '@/wire/attachments'
import type { AttachedFile } from './contract'

const video = /\.(?:mp4|mov|webm|mkv|avi|m4v|3gp)$/i
const audio = /\.(?:mp3|wav|ogg|m4a|flac|aac)$/i
const archive = /\.zip$/i

const isLocal = (address: string) => address.startsWith('blob:')

export function cleanAttachmentItem(attachment: Partial<AttachedFile>): Attachment {
  const { name = '', type = '', url = '', previewUrl = '' } = attachment
  return {
    id: attachment.id || `att_${Date.now()}_${randomBase36(5)}`,
    name: name || 'dosya',
    filename: attachment.filename || name || 'dosya',
    path: attachment.path || '',
    url: url || previewUrl || '',
    thumb_url: attachment.thumb_url || null,
    previewUrl: (url && !isLocal(url) ? url : previewUrl || url) || '',
    size: attachment.size || 0,
    type: type || (attachment.is_image ? 'image/jpeg' : 'application/octet-stream'),
    is_image: Boolean(attachment.is_image),
    is_video: Boolean(attachment.is_video) || type.startsWith('video/') || video.test(name),
    is_audio: Boolean(attachment.is_audio) || type.startsWith('audio/') || audio.test(name),
    is_zip: Boolean(attachment.is_zip) || type.includes('zip') || archive.test(name),
    extracted_dir: attachment.extracted_dir || null,
    extracted_files: Array.isArray(attachment.extracted_files) ? attachment.extracted_files : [],
    extracted_count: Number(attachment.extracted_count) || 0,
  }
}

/** A record that shares one of these with an earlier one means the same file. Ids made on a device identify none. */
function identities({ id, url, path, filename, name, size }: Attachment): string[] {
  const fileName = (filename || name || '').trim()
  return [
    url && `url ${url.split('?')[0]!.trim()}`,
    path && `path ${path.trim()}`,
    fileName && (size ? `sized ${size} ${fileName}` : `named ${fileName}`),
    id && !id.startsWith('att_') && `id ${id}`,
  ].filter((identity) => typeof identity === 'string' && identity !== '') as string[]
}

export function deduplicateAttachments(list: Attachment[]): Attachment[] {
  if (!Array.isArray(list)) return []
  if (list.length < 2) return list
  const seen = new Set<string>()
  return list.filter((attachment) => {
    if (!attachment) return false
    const own = identities(attachment)
    if (own.some((identity) => seen.has(identity))) return false
    own.forEach((identity) => seen.add(identity))
    return true
  })
}

export const mergeAttachments = (
  existing: Partial<AttachedFile>[] | null,
  incoming: Partial<AttachedFile>[] | null,
): Attachment[] => deduplicateAttachments([...(existing ?? []), ...(incoming ?? [])].map(cleanAttachmentItem))
