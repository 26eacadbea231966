import { ref } from 'vue'
import { shell } from '@/platform/shell'
import type { PromptOutcome } from '@/features/composer/contract'
import type { ViewerSendMode, ViewerWorkspace } from '../contract'
import type { ViewedFile } from '../viewedFile'

type Neighbours = Pick<ViewerWorkspace, 'attachments' | 'composer' | 'conversations' | 'documents' | 'toast'>

const warning = '⚠️'

/** Prompts about the document on show. */
export function createPromptBox(workspace: Neighbours) {
  const { mdViewerPrompt, mdViewerAttachedFiles, showMdViewerAttachmentMenu } = workspace.documents
  const mdViewerIsSending = ref(false)
  const mdViewerOriginConvId = ref('')
  const mdViewerOriginConvTitle = ref('')
  const mdViewerOriginConvIsClosed = ref(false)
  const mdViewerFileInputRef = ref<HTMLInputElement | null>(null)
  const mdViewerCameraInputRef = ref<HTMLInputElement | null>(null)
  const say = (message: string, title: string, icon = '') => workspace.toast.showGuideToast(message, title, icon)

  function addMdViewerAttachedFile(...file: [file: File, name?: string, type?: string, isImage?: boolean]) {
    return workspace.attachments.attachTo(mdViewerAttachedFiles.value, 'att_md_', ...file)
  }

  function removeMdViewerAttachment(index: number) {
    workspace.attachments.detachFrom(mdViewerAttachedFiles.value, index)
  }

  function clearMdViewerAttachments() {
    while (mdViewerAttachedFiles.value.length) removeMdViewerAttachment(0)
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
      say('📋 Panodan metin yapıştırıldı', 'Pano Yapıştırma')
    } catch {
      say('Panodan yapıştırma izni alınamadı', 'Pano Yapıştırma', warning)
    }
  }

  async function pastePictures(): Promise<boolean> {
    const items = (await navigator.clipboard?.read?.()) ?? []
    let hasAny = false
    for (const item of items) {
      const type = item.types.find((one) => one.startsWith('image/'))
      if (!type) continue
      const name = `clipboard_${Date.now()}.png`
      addMdViewerAttachedFile(new File([await item.getType(type)], name, { type }), name, type, true)
      hasAny = true
    }
    return hasAny
  }

  async function sendMdViewerPrompt(mode: ViewerSendMode = 'direct') {
    if (mdViewerIsSending.value) return
    const { composer, conversations, documents } = workspace
    const written = mdViewerPrompt.value
    const text = written.trim()
    const attachments = [...mdViewerAttachedFiles.value]
    if (!text && !attachments.length)
      return say('Lütfen göndermek için bir istem yazın, ses kaydedin veya dosya ekleyin.', 'Boş İstem', warning)
    const title = mdViewerOriginConvTitle.value || conversations.activeConversationTitle.value
    mdViewerIsSending.value = true
    try {
      const outcome = await composer.sendPrompt({
        text: `${headline(documents.mdViewerFile.value)}\n\n${text}`,
        attachments,
        conversationId: mdViewerOriginConvId.value,
        how: mode === 'direct' ? 'send' : mode,
        isInBackground: true,
        awaitsReceipt: true,
      })
      if (outcome.outcome === 'refused') return say(outcome.detail, 'Hata', warning)
      // What was written meanwhile is the next prompt.
      if (mdViewerPrompt.value === written) mdViewerPrompt.value = ''
      await showConversation(outcome.conversationId)
      say(...newsOf(outcome, mode, title))
    } finally {
      mdViewerIsSending.value = false
    }
  }

  async function showConversation(id: string | null) {
    const { conversations, documents } = workspace
    documents.closeMdViewerModal()
    await conversations.fetchConversations()
    if (id) await conversations.loadConversation(id)
  }

  return {
    mdViewerIsSending,
    mdViewerOriginConvId,
    mdViewerOriginConvTitle,
    mdViewerOriginConvIsClosed,
    mdViewerFileInputRef,
    mdViewerCameraInputRef,
    addMdViewerAttachedFile,
    removeMdViewerAttachment,
    clearMdViewerAttachments,
    openMdViewerFilePicker,
    openMdViewerCamera,
    onMdViewerFileSelected,
    pasteFromClipboardToMdViewer,
    sendMdViewerPrompt,
  }
}

/** Names the document; the chat shows it as a badge of the prompt. */
function headline({ filename, displayPath, path }: ViewedFile): string {
  const place = displayPath || path
  return `[Doküman: ${filename || 'Doküman'}${place && ` (${place})`}]`
}

/** What the toast says, and its title. */
function newsOf(
  outcome: PromptOutcome,
  mode: ViewerSendMode,
  title: string,
): [message: string, title: string, icon?: string] {
  if (outcome.detail) return [`Dosya yükleme hatası: ${outcome.detail}`, 'Hata', warning]
  if (outcome.continuedIn)
    return [
      `⚡ İsteminiz gönderildi! Kilitli sohbet yerine devam sohbetine (${outcome.continuedIn}) aktarıldı.`,
      'Devam Sohbetine Eklendi',
    ]
  if (mode === 'queue') return [`➕ İsteminiz "${title}" sohbetinde sıraya eklendi.`, 'Sıraya Alındı']
  if (mode === 'append')
    return [`⚡ İsteminiz "${title}" sohbetinde devam eden işleme eklendi.`, 'İşlemle Birleştirildi']
  return [`✨ İsteminiz "${title}" sohbetine başarıyla gönderildi!`, 'İstem Gönderildi']
}
