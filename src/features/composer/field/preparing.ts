import { nextTick } from 'vue'
import { tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Composer } from '../contract'
import { joinTexts } from '../drafts/texts'

/** What was prepared last, also by this tab's page before a reload. */
const preparedKey = 'tovin_prepared_prompt'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'screens'>

/** How prompts that others have written come before the owner. */
export function createPreparing(workspace: Neighbours): Pick<Composer, 'preparePrompt'> {
  async function preparePrompt(text: string, isOwn = false) {
    const { composer, conversations, screens } = workspace
    // The field is needed for this now: an open edit gives back what stood there before.
    if (composer.editedPrompt.value) composer.leaveEdit()
    const before = tabStore.read(preparedKey) ?? ''
    tabStore.write(preparedKey, isOwn ? '' : text)
    composer.setDraft(withPrepared(composer.inputPrompt.value, before, text))
    if (!text.trim()) return

    conversations.isMobileSidebarOpen.value = false
    if (screens.activeMainScreen.value !== 'chat') screens.switchMainScreen('chat')
    // Nothing can be written into a closed conversation.
    if (conversations.activeConversationIsClosed.value) conversations.startNewChat()
    await nextTick()
    composer.focusChatInput()
  }

  return { preparePrompt }
}

/** The draft with the prepared text at its end, in place of an earlier one that still stands there as it came. */
export function withPrepared(draft: string, earlier: string, text: string): string {
  // An earlier page may have prepared the same one.
  const untouched = [text, earlier].find((prompt) => endsWith(draft, prompt))
  const own = untouched ? draft.trimEnd().slice(0, -untouched.trimEnd().length).trimEnd() : draft
  return text.trim() && !isWrittenOn(own, text) ? joinTexts(own, text) : own
}

/** Its owner has added something to the same one. */
function isWrittenOn(draft: string, prompt: string): boolean {
  const last = prompt.trimEnd()
  const start = `\n\n${draft}`.indexOf(`\n\n${last}`)
  return start >= 0 && !/^[\p{L}\p{N}]/u.test(draft.slice(start + last.length))
}

/** It stands there by itself, and is no end of another sentence. */
function endsWith(draft: string, prompt: string): boolean {
  const [written, last] = [draft.trimEnd(), prompt.trimEnd()]
  return last !== '' && (written === last || written.endsWith(`\n\n${last}`))
}
