import { safeHref } from '@/platform/addresses'
import type { Attachment } from '@/wire/attachments'

const uploads = '/api/uploads/'

/** Attachments come from stored texts and from other devices, too: an address that is unsafe to open counts as none. */
export function getAttachmentFullUrl({ url = '', previewUrl = '' }: Partial<Attachment>): string {
  const address = url && !url.startsWith('blob:') ? url : previewUrl || url
  return safeHref(address) ?? ''
}

export function getAttachmentThumbUrl({ thumb_url, url = '', previewUrl = '' }: Partial<Attachment>): string {
  return safeHref(thumb_url || (url?.startsWith(uploads) ? thumbOf(url) : previewUrl || url)) ?? ''
}

/** The server draws small pictures of what was uploaded, except of drawings, which are small already. */
function thumbOf(url: string): string {
  const [name] = url.slice(uploads.length).split('?') as [string]
  const isDrawn = name && !name.startsWith('thumb_') && !/\.svg(?:\?|$)/i.test(url)
  return isDrawn ? `${uploads}thumb_240_${name}.webp?thumb=1` : `${url}${url.includes('?') ? '&' : '?'}thumb=1`
}
