import { notYet } from '@/platform/notYet'
import type { Documents } from './contract'

export function createTovinDocumentsModule(): Documents {
  return { openMdViewerModal: notYet('openMdViewerModal') }
}
