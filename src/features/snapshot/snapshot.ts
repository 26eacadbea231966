import { ref } from 'vue'
import { localStore, readPlace, tabStore } from '@/platform/storage'
import type { ScrollState } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { RefreshRestoreSnapshot, Snapshot } from './contract'
import { createDraftExtras } from './draftExtras'

const key = 'tovin_refresh_restore_snapshot'
const VALID_FOR_MS = 180_000

type Neighbours = Pick<
  Workspace,
  'conversations' | 'projects' | 'screens' | 'reading' | 'transcript' | 'attachments' | 'replies'
>

export function createTovinSnapshotModule(workspace: Neighbours): Snapshot {
  const pendingRefreshRestore = ref<RefreshRestoreSnapshot | null>(null)

  const captureRefreshRestoreSnapshot: Snapshot['captureRefreshRestoreSnapshot'] = (isManual = false, position) => {
    const { conversations, projects, screens, reading, transcript } = workspace
    try {
      const conversation = conversations.activeConversationId.value || readPlace('tovin_active_conv_id')
      const project =
        projects.selectedProject.value?.id ||
        readPlace('tovin_active_conv_project_id') ||
        readPlace('tovin_selected_proj_id')
      const subproject = projects.selectedSubproject.value?.id ?? null
      if (conversation) conversations.rememberActive(conversation)
      if (project) projects.moveTo({ projectId: project, subprojectId: subproject })
      if (screens.activeMainScreen.value) localStore.write('tovin_last_active_screen', screens.activeMainScreen.value)
      const scrollState = position ?? (conversation ? positionIn(conversation) : null)
      const snapshot: RefreshRestoreSnapshot = {
        conv_id: conversation,
        project_id: project,
        subproject_id: subproject,
        main_screen: screens.activeMainScreen.value || 'chat',
        is_new_chat_draft: conversations.isNewChatDraft.value && !conversations.messages.value.length,
        visible_message_limit: transcript.visibleMessageLimit.value || 120,
        scroll_state: scrollState && conversation ? { ...scrollState, conv_id: conversation } : scrollState,
        had_bookmark: reading.heldAtTop(conversation).bookmark !== null,
        is_manual_refresh: isManual,
        timestamp: Date.now(),
      }
      const text = JSON.stringify(snapshot)
      tabStore.write(key, text)
      localStore.write(key, text)
      return snapshot
    } catch (error) {
      console.warn('[Refresh Restore]', error)
      return null
    }
  }

  /** What is on screen, else the last position known. */
  function positionIn(conversation: string): ScrollState | null {
    const { reading, conversations } = workspace
    const isOnScreen = conversations.loadedConversationId.value === conversation && conversations.messages.value.length
    return (
      (isOnScreen ? reading.saveSmartScroll(true, false, conversation) : null) ??
      reading.getSavedScrollAnchorForActiveConv(conversation)
    )
  }

  function readPendingRefreshRestoreSnapshot() {
    const snapshot = tabStore.readJson<RefreshRestoreSnapshot>(key) ?? localStore.readJson<RefreshRestoreSnapshot>(key)
    if (!snapshot || typeof snapshot !== 'object') return null
    const age = Date.now() - (snapshot.timestamp || 0)
    if (age >= 0 && age <= VALID_FOR_MS) return snapshot
    forgetStored()
    return null
  }

  function clearPendingRefreshRestoreSnapshot() {
    forgetStored()
    pendingRefreshRestore.value = null
  }

  return {
    pendingRefreshRestore,
    captureRefreshRestoreSnapshot,
    readPendingRefreshRestoreSnapshot,
    clearPendingRefreshRestoreSnapshot,
    ...createDraftExtras(workspace),
  }
}

function forgetStored() {
  tabStore.remove(key)
  localStore.remove(key)
}
