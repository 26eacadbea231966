import { ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import { createActionButton } from './actionButton'
import type { Composer } from './contract'
import { createDraft } from './field/draft'
import { createFieldScroll } from './field/fieldTouches'
import { cleanPromptText } from './field/fieldText'
import { createFocus } from './field/focus'
import { createPreparing } from './field/preparing'
import { createSending } from './sending/sendPrompt'
import { createStopping } from './stopping/stopping'
import { createSubmission } from './sending/submission'

export function createTovinComposerModule(workspace: Workspace): Composer {
  const draft = createDraft(workspace)
  const focus = createFocus(workspace, draft)
  const sending = createSending(workspace)
  const submission = createSubmission(workspace, draft, sending)
  const button = createActionButton(workspace, draft, sending)
  const stopping = createStopping(workspace)
  const editing = later(async () => {
    const [{ createEditing }] = await Promise.all([import('./editing/editing'), import('./editing/EditBar.vue')])
    return createEditing(workspace, draft, focus, sending)
  })

  function startComposer() {
    draft.startDraft()
    focus.startFocus()
    button.startActionButton()
    stopping.startStopping()
  }

  return {
    ...draft.offered,
    ...focus.offered,
    ...createFieldScroll(() => draft.chatTextarea.value),
    cleanPromptText,
    preparePrompt: createPreparing(workspace),
    startComposer,
    ...sending.offered,
    ...submission,
    ...button.offered,
    editingQueuedMessage: ref(null),
    editingPromptMessage: ref(null),
    ...offer(
      editing,
      'editPrompt',
      'saveEditedPrompt',
      'saveEditedQueuedPrompt',
      'cancelEditPrompt',
      'cancelEditQueuedPrompt',
      'letOtherTabsGo',
    ),
    ...stopping.offered,
  }
}
