import { watch } from 'vue'
import type { Workspace } from '@/workspace'
import type { Saving } from './saving'

type Neighbours = Pick<Workspace, 'catchingUp' | 'conversations' | 'reading' | 'screens' | 'voice'>

/** The page may never come back once it is out of sight: what must last is saved then. */
export function createLeaving(workspace: Neighbours, saving: Saving) {
  const openId = () => workspace.conversations.activeConversationId.value

  function handleAppBackgroundOrClose() {
    workspace.voice.saveCurrentVoiceAndPromptDrafts()
    const id = openId()
    if (id) workspace.conversations.rememberActive()
    workspace.catchingUp.syncNativeBackgroundState()
    saving.saveSmartScroll(true, false, id)
  }

  function comeBack() {
    const id = openId()
    if (workspace.reading.isUserActivelyViewingConv(id)) workspace.conversations.markConversationRead(id, true, false)
  }

  function followPage() {
    watch(workspace.screens.activeMainScreen, comeBack)
    document.addEventListener('visibilitychange', () => (document.hidden ? handleAppBackgroundOrClose() : comeBack()))
    window.addEventListener('pagehide', handleAppBackgroundOrClose)
    window.addEventListener('beforeunload', handleAppBackgroundOrClose)
  }

  return { followPage }
}
