import { watch } from 'vue'
import type { Workspace } from '@/workspace'
import type { Aligning } from '../promptLock/aligning'
import { RESTORING } from '../scrolling/thresholds'
import type { Saving } from './saving'

type Neighbours = Pick<Workspace, 'catchingUp' | 'conversations' | 'reading' | 'screens' | 'users' | 'voice'>

/** The page may never come back once it is out of sight: what must last is saved then. */
export function createLeaving(workspace: Neighbours, saving: Saving, { readWhole }: Aligning) {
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

  /** What fits the screen was read by nobody behind the lock. It may still be on its way to its place. */
  function readHeld() {
    const { getIsRestoringConversationScroll, heldAtTop } = workspace.reading
    const id = openId()
    if (!id || !heldAtTop(id).prompt) return
    if (getIsRestoringConversationScroll()) setTimeout(readHeld, RESTORING.align)
    else readWhole(id)
  }

  function followPage() {
    watch(workspace.screens.isChatInSight, comeBack)
    watch(workspace.users.isAppSessionLocked, (isLocked) => isLocked || readHeld())
    document.addEventListener('visibilitychange', () => (document.hidden ? handleAppBackgroundOrClose() : comeBack()))
    window.addEventListener('pagehide', handleAppBackgroundOrClose)
    window.addEventListener('beforeunload', handleAppBackgroundOrClose)
  }

  return { followPage }
}
