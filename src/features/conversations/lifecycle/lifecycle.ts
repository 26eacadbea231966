import { nextTick, ref } from 'vue'
import { later, offer } from '@/platform/later'
import { untitled } from '@/wire/cards'
import type { Workspace } from '@/workspace'
import { bringChatForward } from '../opening/chatInFront'
import type { Lifecycle } from '../contract'
import type { KeepingCells } from './keeping'
import type { OpenConversation } from '../opening/openConversation'

type Neighbours = Pick<
  Workspace,
  | 'server'
  | 'toast'
  | 'conversations'
  | 'questions'
  | 'queue'
  | 'composer'
  | 'snapshot'
  | 'reading'
  | 'running'
  | 'factory'
>

/** Begins conversations; what else is done with them comes later. */
export function createLifecycle(workspace: Neighbours, view: OpenConversation): Lifecycle {
  const { activeConversationId, activeConversationTitle } = view.cells
  const cells: KeepingCells = {
    showRenameModal: ref(false),
    renamingConv: ref(null),
    renameInput: ref(''),
    showCloseConvModal: ref(false),
    convToClose: ref(null),
  }
  const keeping = later(async () => (await import('./keeping')).createKeeping(workspace, view, cells))

  function startNewChat() {
    const hasMessages = view.cells.messages.value.length > 0
    const isLoaded = activeConversationId.value && activeConversationId.value === view.cells.loadedConversationId.value
    const isUntitled = [untitled, ''].includes(activeConversationTitle.value)
    const isStateless = workspace.conversations.isStatelessOrCatalogConv(activeConversationId.value)
    // Its first prompt may still be uploading its files.
    const isAsked = workspace.running.runsIn(activeConversationId.value)
    const isAlreadyNew = isLoaded && !hasMessages && isUntitled && !isStateless && !isAsked
    if (!isAlreadyNew) openNewChat(hasMessages)
    bringChatForward(workspace)
    void nextTick(workspace.composer.focusChatInput)
  }

  function openNewChat(hasMessages: boolean) {
    if (activeConversationId.value && hasMessages)
      workspace.reading.saveSmartScroll(true, false, activeConversationId.value)
    view.openEmptyChat()
    // A quote made in one conversation may begin the next one.
    workspace.snapshot.persistComposerDraftExtras()
  }

  return {
    ...cells,
    startNewChat,
    ...offer(
      keeping,
      'openRenameModal',
      'openRenameModalCurrent',
      'submitRename',
      'confirmDeleteConv',
      'toggleCloseConv',
      'toggleCloseCurrentConv',
      'confirmCloseOnly',
      'confirmCloseAndStartNewSameName',
    ),
  }
}
