import type { Ref } from 'vue'
import type { Attachment } from '@/wire/attachments'
import type { AttachedFile } from '../attachments/contract'

export interface ZipPreviewData {
  filename: string
  zip_size: number
  total_uncompressed_size: number
  file_count: number
  files: { name: string; size?: number }[]
}

/** The way to what is in a ZIP archive. */
export interface ZipPreview {
  showZipPreviewModal: Ref<boolean>
  openZipPreviewModal(attachment: Attachment | null | undefined): void
  closeZipPreviewModal(): void
}

/** The list of what is in it. */
export interface ZipContents extends ZipPreview {
  activeZipAttachment: Ref<AttachedFile | null>
  /** The server's list is on its way. */
  isLoadingZipPreview: Ref<boolean>
  zipPreviewData: Ref<ZipPreviewData>
  /** Fills the list anew, as after the archive has been uploaded. */
  initZipData(attachment: Attachment): Promise<void>
}
