import { nextTick, watch } from 'vue'
import type { Workspace } from '@/workspace'
import type { Restoring } from './restoring'
import type { SavedPositions } from './savedPositions'
import type { Saving } from './saving'

type Neighbours = Pick<Workspace, 'conversations' | 'screens' | 'status' | 'voice'>

interface Parts {
  positions: SavedPositions
  saving: Saving
  restoring: Restoring
}

/** The page may never come back once it is out of sight: what must last is saved then. */
export function createLeaving(workspace: Neighbours, { positions, saving, restoring }: Parts) {
  const openId = () => workspace.conversations.activeConversationId.value

  function handleAppBackgroundOrClose() {
    workspace.voice.saveCurrentVoiceAndPromptDrafts()
    const id = openId()
    if (id) workspace.conversations.rememberActive()
    workspace.status.syncNativeBackgroundState()
    saving.saveSmartScroll(true, false, id)
  }

  function comeBack() {
    const id = openId()
    if (id) workspace.conversations.markConversationRead(id, true, false)
  }

  function followPage() {
    document.addEventListener('visibilitychange', () => (document.hidden ? handleAppBackgroundOrClose() : comeBack()))
    window.addEventListener('pagehide', handleAppBackgroundOrClose)
    window.addEventListener('beforeunload', handleAppBackgroundOrClose)
    watch(workspace.screens.activeTab, (tab) => {
      if (tab !== 'chat') return
      void nextTick(() => restoring.realignToScrollAnchorImmediate(positions.getSavedScrollAnchorForActiveConv()))
    })
  }

  return { followPage }
}
