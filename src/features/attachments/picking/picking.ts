import type { Workspace } from '@/workspace'
import type { AttachmentSource } from '../contract'
import { fileInputOf } from './fileInputs'

const LARGEST_FILE = 200 * 1024 * 1024
/** Android opens its picker over the menu: a menu that closed at once would take the tap along. */
const MENU_CLOSES_AFTER_MS = 120

/** The ways of the attachment menu. */
export function createPicking(workspace: Pick<Workspace, 'access' | 'attachments' | 'composer'>) {
  const isOnPhone = () => /android|iphone|ipad|ipod/i.test(navigator.userAgent) || workspace.access.isNativeApp.value

  function triggerAttachmentOption(source: AttachmentSource, event?: Event) {
    const { attachments, composer } = workspace
    event?.stopPropagation()
    composer.markToolbarInteraction()
    composer.blurChatInput()
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    if (source === 'camera' && !isOnPhone()) {
      event?.preventDefault()
      composer.showAttachmentMenu.value = false
      void attachments.openWebcamModal()
      return
    }
    const input = fileInputOf(source)
    if (input) input.value = ''
    // A label opens its input by itself.
    const isFromLabel = event?.target instanceof Element && event.target.closest('label') !== null
    if (!isFromLabel) input?.click()
    setTimeout(() => (composer.showAttachmentMenu.value = false), MENU_CLOSES_AFTER_MS)
  }

  /** Takes what was chosen in one of the page's file inputs. */
  function handleFileSelect({ target }: Event) {
    const input = target as HTMLInputElement
    for (const file of input.files ?? [])
      if (file.size > LARGEST_FILE) alert(`"${file.name}" çok büyük. Maksimum dosya boyutu 200MB'dir.`)
      else workspace.attachments.addAttachedFile(file)
    // The same file can be chosen again.
    input.value = ''
    // At a computer one writes on at once, and may begin with a blank.
    if (!isOnPhone()) workspace.composer.focusChatInput()
  }

  return {
    triggerAttachmentOption,
    triggerCamera: (event?: Event) => triggerAttachmentOption('camera', event),
    triggerImage: (event?: Event) => triggerAttachmentOption('image', event),
    triggerZip: (event?: Event) => triggerAttachmentOption('zip', event),
    triggerFile: (event?: Event) => triggerAttachmentOption('file', event),
    handleFileSelect,
  }
}
