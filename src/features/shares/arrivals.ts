import type { Workspace } from '@/workspace'
import type { AttachedFile } from '../attachments/contract'

export type Arrivals = ReturnType<typeof createArrivals>

/** Shared files that are still on their way into the composer. */
export function createArrivals(workspace: Pick<Workspace, 'attachments' | 'toast'>) {
  const tellOfArrival = ({ name }: AttachedFile) =>
    workspace.toast.showGuideToast(`⏳ "${name}" son açık sohbete aktarılıyor...`, 'Dosya Paylaşımı')

  function holdsPromptBack(): boolean {
    const arriving = workspace.attachments.attachedFiles.value.find(({ file, isUploading }) => isUploading && !file)
    if (arriving) tellOfArrival(arriving)
    return arriving !== undefined
  }

  return { tellOfArrival, holdsPromptBack }
}
