import { ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import type { Lightbox } from './contract'

export function createTovinLightboxModule(workspace: Pick<Workspace, 'insideOf'>): Lightbox {
  const pictures = later(async () => workspace.insideOf((await import('./inside')).createPictures))
  const { openLightbox, closeLightbox } = offer(pictures, 'openLightbox', 'closeLightbox')
  const showLightbox = ref(false)
  return {
    showLightbox,
    // The window stands at once, also where its code is still on its way.
    openLightbox(...picture) {
      showLightbox.value = true
      openLightbox(...picture)
    },
    closeLightbox() {
      showLightbox.value = false
      closeLightbox()
    },
  }
}
