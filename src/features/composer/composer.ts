import { computed, ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { Workspace } from '@/workspace'
import { createActionButton } from './actionButton'
import type { ChatMessage } from '@/wire/conversations'
import type { Composer } from './contract'
import { createField } from './field/field'
import { createFieldScroll } from './field/fieldTouches'
import { cleanPromptText } from './field/fieldText'
import { createFocus } from './field/focus'
import { createDrafts } from './drafts/drafts'
import { createFieldDraft } from './drafts/fieldDraft'
import { createSending } from './sending/sendPrompt'
import type { Neighbours as SendingNeighbours } from './sending/steps'
import { createStopQuestion } from './stopping/question'
import { createStopping } from './stopping/stopping'
import { createSubmission } from './sending/submission'

/**
 * A prompt takes along what others hold for it (files, a quote, a spoken draft), goes where the turns and the queue let
 * it, and while it is written, nothing else may get in the way.
 */
type Neighbours = SendingNeighbours &
  Pick<
    Workspace,
    'documents' | 'overlays' | 'screens' | 'shares' | 'snapshot' | 'updates' | 'users' | 'viewport' | 'voice'
  >

export function createTovinComposerModule(workspace: Neighbours): Composer {
  const field = createField(workspace)
  const focus = createFocus(workspace, field)
  const drafts = createDrafts(workspace)
  const sending = createSending(workspace, drafts)
  const fieldDraft = createFieldDraft(workspace, drafts, field)
  const submission = createSubmission(workspace, field, fieldDraft, drafts, sending)
  const button = createActionButton(workspace, field, sending)
  const question = createStopQuestion(workspace)
  const editingQueuedMessage = ref<ChatMessage | null>(null)
  const editingPromptMessage = ref<ChatMessage | null>(null)
  const editing = later(async () => {
    const [{ createEditing }] = await Promise.all([import('./editing/editing'), import('./editing/EditBar.vue')])
    return createEditing(workspace, field, focus, sending, { drafts, fieldDraft })
  })

  const preparing = later(async () => (await import('./field/preparing')).createPreparing(workspace))
  const leftBehind = later(() => import('./drafts/leftBehind'))

  function startComposer() {
    const own = fieldDraft.start()
    field.startField()
    void leftBehind().then(({ bringBackDrafts }) => bringBackDrafts(workspace, drafts, own))
    focus.startFocus()
    button.startActionButton()
    question.startAsking()
  }

  return {
    ...field.offered,
    showSharedDraft: fieldDraft.showShared,
    ...focus.offered,
    ...createFieldScroll(() => field.chatTextarea.value),
    drafts,
    cleanPromptText,
    startComposer,
    ...sending.offered,
    ...submission,
    ...button.offered,
    editingQueuedMessage,
    editingPromptMessage,
    isSavingEdit: ref(false),
    editedPrompt: computed(() => editingQueuedMessage.value ?? editingPromptMessage.value),
    ...offer(preparing, 'preparePrompt'),
    ...offer(
      editing,
      'editPrompt',
      'resumeEdit',
      'saveEditedPrompt',
      'saveEditedQueuedPrompt',
      'cancelEditPrompt',
      'cancelEditQueuedPrompt',
      'leaveEdit',
    ),
    ...question.offered,
    ...createStopping(workspace),
  }
}
