import { ref, watch } from 'vue'
import { copyTextWithFallback } from '@/platform/clipboard'
import type { FileViewReply } from '@/wire/documents'
import type { ViewerWorkspace } from './contract'
import { documentLineOf, downloadAddress, viewedFile } from './viewedFile'
import { wordsOf } from './words'

type Neighbours = Pick<ViewerWorkspace, 'conversations' | 'documents' | 'server' | 'toast' | 'voice'>

/** The window and the one document in it. */
export function createViewing(workspace: Neighbours) {
  const { showMdViewerModal } = workspace.documents
  const mdViewerFile = ref(viewedFile(''))
  /** Only the answer to the last question is heard. */
  let lastLoad = 0
  const nameDocument = () => (workspace.documents.documentLine.value = documentLineOf(mdViewerFile.value))
  watch(mdViewerFile, nameDocument, { flush: 'sync' })

  async function openMdViewerModal(target: string | null | undefined, entry?: string) {
    if (!target) return
    const { conversations, documents } = workspace
    mdViewerFile.value = viewedFile(target, entry)
    documents.mdViewerOriginConvId.value = conversations.activeConversationId.value ?? ''
    documents.mdViewerOriginConvTitle.value = conversations.activeConversationTitle.value || 'Sohbet'
    documents.mdViewerOriginConvIsClosed.value = conversations.activeConversationIsClosed.value
    documents.askedAbout.value = [documents.mdViewerOriginConvId.value, target, entry].join(' ')
    documents.showMdViewerAttachmentMenu.value = false
    await reloadMdViewerFile()
  }

  async function reloadMdViewerFile() {
    const { rawTarget, zipEntry } = mdViewerFile.value
    if (!rawTarget) return
    const load = ++lastLoad
    Object.assign(mdViewerFile.value, { isLoading: true, error: '' })
    const entry = zipEntry ? `&entry=${encodeURIComponent(zipEntry)}` : ''
    const address = `/api/file-view?path=${encodeURIComponent(rawTarget)}${entry}`
    const { ok, status, body, detail } = await workspace.server.get<FileViewReply>(address)
    if (load !== lastLoad) return
    if (ok && body) mdViewerFile.value = viewedFile(rawTarget, zipEntry, body)
    else {
      const isRefused = status > 0 && !ok
      const error = isRefused ? detail || 'Dosya sunucudan okunamadı.' : 'Dosya okunamadı.'
      // The file is there, but damaged or too large to be shown here: it can still be saved.
      const downloadUrl = status === 413 || status === 422 ? downloadAddress(mdViewerFile.value) : ''
      const name = body?.filename && { filename: body.filename, title: body.filename }
      mdViewerFile.value = { ...mdViewerFile.value, ...name, isLoading: false, error, downloadUrl }
    }
  }

  function closeMdViewerModal() {
    const { documents, voice } = workspace
    if (documents.isMdViewerRecording.value) {
      voice.cancelVoiceRecording()
      documents.clearMdViewerVoiceTimer()
    }
    documents.showMdViewerAttachmentMenu.value = false
    showMdViewerModal.value = false
  }

  async function copy(text: string, success: string) {
    const isCopied = await copyTextWithFallback(text)
    if (isCopied) workspace.toast.showGuideToast(success, 'Kopyalandı')
    else workspace.toast.showGuideToast('Metin panoya kopyalanamadı.', 'Kopyalanamadı', '⚠️')
  }

  async function copyMdViewerContent() {
    const content = wordsOf(mdViewerFile.value)
    if (!content.trim()) return copyMdViewerFilePathOnly()
    await copy(content, `📋 Dosya içeriği panoya kopyalandı (${content.length} karakter)`)
  }

  async function copyMdViewerFilePathOnly() {
    const { path, displayPath } = mdViewerFile.value
    if (path) await copy(path, `📋 Dosya yolu kopyalandı: ${displayPath || path}`)
  }

  async function copyHtmlCode() {
    const { content } = mdViewerFile.value
    if (content) await copy(content, '📋 HTML kaynak kodu panoya kopyalandı.')
  }

  return {
    mdViewerIsFullscreen: ref(false),
    htmlViewMode: ref<'render' | 'source'>('render'),
    pdfViewMode: ref<'render' | 'text'>('render'),
    mdViewerFile,
    openMdViewerModal,
    reloadMdViewerFile,
    closeMdViewerModal,
    copyMdViewerContent,
    copyMdViewerPath: copyMdViewerContent,
    copyMdViewerFilePathOnly,
    copyHtmlCode,
  }
}
