import { ref } from 'vue'
import { bringsWords, wordsOf } from '@/platform/clipboard'
import { shell } from '@/platform/shell'
import type { ViewerWorkspace } from '../contract'

/** What goes along with a prompt about the document: from the device, the camera or the clipboard. */
export function createPromptFiles(workspace: Pick<ViewerWorkspace, 'attachments' | 'documents' | 'toast'>) {
  const { mdViewerPrompt, mdViewerAttachedFiles, showMdViewerAttachmentMenu } = workspace.documents
  const mdViewerFileInputRef = ref<HTMLInputElement | null>(null)
  const mdViewerCameraInputRef = ref<HTMLInputElement | null>(null)
  const say = (message: string, icon = '') => workspace.toast.showGuideToast(message, 'Pano Yapıştırma', icon)

  function addMdViewerAttachedFile(...file: [file: File, name?: string, type?: string, isImage?: boolean]) {
    return workspace.attachments.attachTo(mdViewerAttachedFiles.value, 'att_md_', ...file)
  }

  function removeMdViewerAttachment(index: number) {
    workspace.attachments.detachFrom(mdViewerAttachedFiles.value, index)
  }

  function choose(input: HTMLInputElement | null, accept?: string) {
    if (!input) return
    if (accept) input.accept = accept
    // The same file can be chosen again.
    input.value = ''
    input.click()
  }

  function openMdViewerFilePicker(accept = '') {
    showMdViewerAttachmentMenu.value = false
    choose(mdViewerFileInputRef.value, accept || '*/*')
  }

  function openMdViewerCamera() {
    showMdViewerAttachmentMenu.value = false
    if (!shell.run('launchNativeCamera', [])) choose(mdViewerCameraInputRef.value)
  }

  function onMdViewerFileSelected({ target }: Event) {
    for (const file of (target as HTMLInputElement).files ?? []) addMdViewerAttachedFile(file)
  }

  async function pasteFromClipboardToMdViewer() {
    showMdViewerAttachmentMenu.value = false
    try {
      if ((await pastePictures()) || !navigator.clipboard?.readText) return
      const text = await navigator.clipboard.readText()
      if (!text) return
      mdViewerPrompt.value += (mdViewerPrompt.value && '\n') + text
      say('📋 Panodan metin yapıştırıldı')
    } catch {
      say('Panodan yapıştırma izni alınamadı', '⚠️')
    }
  }

  async function pastePictures(): Promise<boolean> {
    const items = (await navigator.clipboard?.read?.()) ?? []
    let hasAny = false
    for (const item of items) {
      const type = item.types.find((one) => one.startsWith('image/'))
      // Of cells there is only a picture of their words.
      if (!type || bringsWords(await wordsOf(item, 'text/plain'), await wordsOf(item, 'text/html'))) continue
      const name = `clipboard_${Date.now()}.png`
      addMdViewerAttachedFile(new File([await item.getType(type)], name, { type }), name, type, true)
      hasAny = true
    }
    return hasAny
  }

  return {
    mdViewerFileInputRef,
    mdViewerCameraInputRef,
    addMdViewerAttachedFile,
    removeMdViewerAttachment,
    openMdViewerFilePicker,
    openMdViewerCamera,
    onMdViewerFileSelected,
    pasteFromClipboardToMdViewer,
  }
}
