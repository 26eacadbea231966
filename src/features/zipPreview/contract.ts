import type { Attachment } from '@/wire/attachments'

/** Shows what is in a ZIP archive. */
export interface ZipPreview {
  openZipPreviewModal(attachment: Attachment | null | undefined): void
}
