import { ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { ZipPreview } from './contract'

export function createTovinZipPreviewModule(workspace: Pick<Workspace, 'insideOf'>): ZipPreview {
  const contents = later(async () => workspace.insideOf((await import('./inside')).createZipContents))
  const { openZipPreviewModal, closeZipPreviewModal } = offer(contents, 'openZipPreviewModal', 'closeZipPreviewModal')
  const showZipPreviewModal = ref(false)
  return {
    showZipPreviewModal,
    // The window stands at once, also where its code is still on its way.
    openZipPreviewModal(attachment) {
      if (!attachment) return
      showZipPreviewModal.value = true
      openZipPreviewModal(attachment)
    },
    closeZipPreviewModal() {
      showZipPreviewModal.value = false
      closeZipPreviewModal()
    },
  }
}
