import type { Attachment } from '@/wire/attachments'

/** Pictures in full size. */
export interface Lightbox {
  /** Opens a picture; with the list in which it stands, at which place, one can turn to the other pictures. */
  openLightbox(url: string, name?: string, list?: Attachment[], index?: number): void
}
