import { ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { Documents } from './contract'

export function createTovinDocumentsModule(workspace: Pick<Workspace, 'insideOf'>): Documents {
  const viewer = later(async () => workspace.insideOf((await import('./inside')).createDocumentViewer))
  const inside = offer(viewer, 'openMdViewerModal', 'closeMdViewerModal', 'sendMdViewerPrompt', 'takeBackQuestion')
  const showMdViewerModal = ref(false)
  return {
    showMdViewerModal,
    showMdViewerAttachmentMenu: ref(false),
    askedAbout: ref(''),
    documentLine: ref(''),
    mdViewerPrompt: ref(''),
    mdViewerAttachedFiles: ref([]),
    mdViewerIsSending: ref(false),
    isMdViewerRecording: ref(false),
    async openMdViewerModal(target, entry) {
      if (!target) return
      // The window stands at once, also where its code is still on its way.
      showMdViewerModal.value = true
      await inside.openMdViewerModal(target, entry)
    },
    closeMdViewerModal() {
      showMdViewerModal.value = false
      inside.closeMdViewerModal()
    },
    sendMdViewerPrompt: inside.sendMdViewerPrompt,
    takeBackQuestion: inside.takeBackQuestion,
  }
}
