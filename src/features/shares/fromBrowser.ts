import { dropQueryKey, restoreQueryKey } from '@/platform/addresses'
import { isArchiveName } from '@/text/fileKinds'
import type { UploadedFile } from '@/wire/attachments'
import type { Workspace } from '@/workspace'
import { batchKey } from './arrivals'
import { gently } from './draftText'
import { batchedItem } from './sharedFiles'

type Neighbours = Pick<Workspace, 'access' | 'attachments' | 'server' | 'shares' | 'toast'>

interface SharedBatch {
  shared_text?: string
  files?: Partial<UploadedFile>[]
}

const ASK_AGAIN_MS = 5000

/** Takes what the browser's share menu has left on the server. The page's address names it. */
export function createBrowserShares(workspace: Neighbours) {
  const { toast } = workspace

  async function consumeWebShareBatchIfPresent() {
    const id = new URL(location.href).searchParams.get(batchKey)
    if (!id || workspace.access.deviceStatus.value !== 'approved') return
    // Before anything is waited for: no batch is taken twice.
    dropQueryKey(batchKey)
    const { ok, status, body } = await workspace.server.get<SharedBatch>(
      `/api/chat/shared-batch/${encodeURIComponent(id)}`,
    )
    if (status === 0 || status >= 500) return retryLater(id)
    if (!ok || !body) return toast.showGuideToast('⚠️ Paylaşılan içerik alınamadı. Lütfen yeniden paylaşın.')
    try {
      await applyBatch(body)
    } catch (error) {
      console.warn('Web share batch okunamadı:', error)
    }
  }

  /** The network was away, or the server. Should the page be left before the next try, its address still names the batch. */
  function retryLater(id: string) {
    console.warn('Web share batch okunamadı:', id)
    restoreQueryKey(batchKey, id)
    setTimeout(() => void consumeWebShareBatchIfPresent(), ASK_AGAIN_MS)
  }

  async function applyBatch({ shared_text = '', files = [] }: SharedBatch) {
    const { attachments, shares } = workspace
    await shares.ensureMostRecentOpenConversationForShare(shared_text)
    const hasArchive = files.some((file) => file.is_zip || isArchiveName(file.name || file.filename || ''))
    const hasText = Boolean(shared_text) && !hasArchive
    if (hasText) shares.appendSharedTextToDraft(shared_text, files.length > 0)
    attachments.attachedFiles.value.push(...files.map(batchedItem))
    if (files.length)
      toast.showGuideToast(`📎 Paylaşılan ${files.length} dosya son açık sohbete eklendi.`, 'Paylaşım Hazır')
    if (files.length || hasText) shares.focusChatInputWithCaretAtEnd(gently)
  }

  return consumeWebShareBatchIfPresent
}
