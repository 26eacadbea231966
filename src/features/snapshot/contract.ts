import type { Ref } from 'vue'
import type { ScrollState } from '@/wire/conversations'

/** What was on screen just before the page reloaded itself. */
export interface RefreshRestoreSnapshot {
  conv_id: string | null
  project_id: string | null
  subproject_id: string | null
  main_screen: string
  /** A new chat was open in which nothing had been asked. */
  is_new_chat_draft: boolean
  visible_message_limit: number
  scroll_state: ScrollState | null
  had_bookmark: boolean
  is_manual_refresh: boolean
  /** Epoch milliseconds. */
  timestamp: number
}

/** What a reload must bring back: the place in the conversation, and what the composer held beside its text. */
export interface Snapshot extends DraftExtras {
  /** The snapshot that the start of the page decided to restore, until its conversation is loaded. */
  pendingRefreshRestore: Ref<RefreshRestoreSnapshot | null>
  /** Call it right before a reload. */
  captureRefreshRestoreSnapshot(
    isManualRefresh?: boolean,
    precomputedScrollState?: ScrollState | null,
  ): RefreshRestoreSnapshot | null
  /** The stored snapshot while it is at most three minutes old. */
  readPendingRefreshRestoreSnapshot(): RefreshRestoreSnapshot | null
  clearPendingRefreshRestoreSnapshot(): void
}

export interface DraftExtras {
  /** Gives the composer back its attachments and its reply, and from then on stores every change of them. */
  startComposerDraftExtras(): void
  persistComposerDraftExtras(): void
  /** Ends the reply that the composer holds, and forgets its stored copies. */
  clearComposerReplyDraft(conversationId?: string | null): void
  /** Another conversation is open: the reply that was begun there comes back, else the one at hand goes along. */
  restoreReplyDraft(conversationId: string): void
  /** A reply goes on to another conversation on purpose, but not when the message that it quotes is gone. */
  dropForeignReply(conversationId: string): void
}
