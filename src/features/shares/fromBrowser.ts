import { isAnswered } from '@/platform/requests/failures'
import { inTime } from '@/platform/requests/patience'
import { isArchiveName } from '@/text/fileKinds'
import type { UploadedFile } from '@/wire/attachments'
import type { Workspace } from '@/workspace'
import { keepBatches, waitingBatches } from './batches'
import { type DraftText, gently } from './draftText'
import { batchedItem } from './sharedFiles'

type Neighbours = Pick<Workspace, 'access' | 'attachments' | 'server' | 'shares' | 'toast'>

interface SharedBatch {
  shared_text?: string
  files?: Partial<UploadedFile>[]
}

const ASK_AGAIN_MS = 5000

/** Takes what the browser's share menu has left on the server. */
export function createBrowserShares(workspace: Neighbours, draftText: DraftText) {
  const { toast } = workspace

  let isAsking = false

  /** Its name stays in the tab until it has come: the page may be loaded anew meanwhile. */
  async function consumeWebShareBatchIfPresent() {
    const [id, ...others] = waitingBatches()
    if (!id || isAsking || workspace.access.deviceStatus.value !== 'approved') return
    isAsking = true
    const path = `/api/chat/shared-batch/${encodeURIComponent(id)}`
    const reply = await workspace.server.get<SharedBatch>(path, inTime())
    const { ok, body } = reply
    isAsking = false
    if (!isAnswered(reply)) {
      console.warn('Web share batch okunamadı:', id)
      return void setTimeout(() => void consumeWebShareBatchIfPresent(), ASK_AGAIN_MS)
    }
    keepBatches(others)
    if (!ok || !body) toast.showGuideToast('⚠️ Paylaşılan içerik alınamadı. Lütfen yeniden paylaşın.')
    else
      try {
        await applyBatch(body)
      } catch (error) {
        console.warn('Web share batch okunamadı:', error)
      }
    await consumeWebShareBatchIfPresent()
  }

  async function applyBatch({ shared_text = '', files = [] }: SharedBatch) {
    const { attachments, shares } = workspace
    const hasArchive = files.some((file) => file.is_zip || isArchiveName(file.name || file.filename || ''))
    const hasText = Boolean(shared_text) && !hasArchive
    if (hasText) draftText.appendSharedTextToDraft(shared_text, files.length > 0)
    attachments.attachedFiles.value.push(...files.map(batchedItem))
    if (files.length)
      toast.showGuideToast(`📎 Paylaşılan ${files.length} dosya son açık sohbete eklendi.`, 'Paylaşım Hazır')
    if (files.length || hasText) draftText.focusChatInputWithCaretAtEnd(gently)
    await shares.ensureMostRecentOpenConversationForShare(shared_text)
  }

  return consumeWebShareBatchIfPresent
}
