import { randomBase36 } from '@/platform/ids'
import { kindsOf } from '@/text/fileKinds'
import type { Attachment } from '@/wire/attachments'
import type { AttachedFile } from './contract'

const isLocal = (address: string) => address.startsWith('blob:')

export const newAttachmentId = (prefix = 'att_') => `${prefix}${Date.now()}_${randomBase36(5)}`

export function cleanAttachmentItem(attachment: Partial<AttachedFile>): Attachment {
  const { name = '', type = '', url = '', previewUrl = '' } = attachment
  const kinds = kindsOf(type, name)
  return {
    id: attachment.id || newAttachmentId(),
    name: name || 'dosya',
    filename: attachment.filename || name || 'dosya',
    path: attachment.path || '',
    url: url || previewUrl || '',
    thumb_url: attachment.thumb_url || null,
    previewUrl: (url && !isLocal(url) ? url : previewUrl || url) || '',
    size: attachment.size || 0,
    type: type || (attachment.is_image ? 'image/jpeg' : 'application/octet-stream'),
    // Only whoever took the file in has looked at it: a name does not make it a picture.
    is_image: Boolean(attachment.is_image),
    is_video: Boolean(attachment.is_video) || kinds.is_video,
    is_audio: Boolean(attachment.is_audio) || kinds.is_audio,
    is_zip: Boolean(attachment.is_zip) || kinds.is_zip,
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
