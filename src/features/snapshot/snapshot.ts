import { ref } from 'vue'
import { notYet } from '@/platform/notYet'
import type { Snapshot } from './contract'

export function createTovinSnapshotModule(): Snapshot {
  return {
    pendingRefreshRestore: ref(null),
    captureRefreshRestoreSnapshot: notYet('captureRefreshRestoreSnapshot'),
    readPendingRefreshRestoreSnapshot: notYet('readPendingRefreshRestoreSnapshot'),
    clearPendingRefreshRestoreSnapshot: notYet('clearPendingRefreshRestoreSnapshot'),
    readStoredAttachments: notYet('readStoredAttachments'),
    readStoredReply: notYet('readStoredReply'),
    persistComposerDraftExtras: notYet('persistComposerDraftExtras'),
    clearComposerReplyDraft: notYet('clearComposerReplyDraft'),
  }
}
