import { safeHref } from '@/platform/addresses'
import type { DmsDocument } from '@/wire/factory'

const floorplan = 'docs/FLOORPLAN.html'

/** A document that is looked at as a page. */
export const isPage = ({ isHtml, name }: DmsDocument) => Boolean(isHtml) || /floorplan/i.test(name)

/**
 * Where the server shows a document as a page. It carries no device pair: agents make these pages, and their scripts can
 * read their own address.
 */
export function getDocPreviewUrl(document: DmsDocument, projectId: string): string | undefined {
  if (document.previewUrl) return safeHref(document.previewUrl)
  const segments = (document.name || floorplan).split('/').filter((one) => !['', '.', '..'].includes(one))
  return `/api/projects/${encodeURIComponent(projectId)}/preview/${segments.map(encodeURIComponent).join('/')}`
}
