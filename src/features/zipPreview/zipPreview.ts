import type { ZipPreview } from './contract'

export function createTovinZipPreviewModule(): ZipPreview {
  return {}
}
