import { notYet } from '@/platform/notYet'
import type { ZipPreview } from './contract'

export function createTovinZipPreviewModule(): ZipPreview {
  return { openZipPreviewModal: notYet('openZipPreviewModal') }
}
