import { nextTick } from 'vue'
import type { Workspace } from '@/workspace'
import type { Composer } from '../contract'
import { joinTexts } from '../drafts/texts'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'screens'>

/** How prompts that others have written come before the owner. */
export function createPreparing(workspace: Neighbours): Composer['preparePrompt'] {
  let prepared = ''

  return async function preparePrompt(text) {
    const { composer, conversations, screens } = workspace
    // The field is needed for this now: an open edit gives back what stood there before.
    if (composer.editedPrompt.value) composer.leaveEdit()
    const before = prepared
    prepared = text
    composer.setDraft(withPrepared(composer.inputPrompt.value, before, text))
    if (!text.trim()) return

    conversations.isMobileSidebarOpen.value = false
    if (screens.activeMainScreen.value !== 'chat') screens.switchMainScreen('chat')
    // Nothing can be written into a closed conversation.
    if (conversations.activeConversationIsClosed.value) conversations.startNewChat()
    await nextTick()
    composer.focusChatInput()
  }
}

/** The draft with the prepared text at its end, in place of an earlier one that still stands there as it came. */
export function withPrepared(draft: string, earlier: string, text: string): string {
  const [written, unchanged] = [draft.trimEnd(), earlier.trimEnd()]
  const isUntouched = unchanged !== '' && (written === unchanged || written.endsWith(`\n\n${unchanged}`))
  const own = isUntouched ? written.slice(0, -unchanged.length).trimEnd() : draft
  return text.trim() ? joinTexts(own, text) : own
}
