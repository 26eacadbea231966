import { computed, ref, watch } from 'vue'
import { isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Composer } from './contract'
import type { Field } from './field/field'
import { cleanPromptText } from './field/fieldText'
import { actOnPress } from './pressAndClick'
import type { Sending } from './sending/sendPrompt'
import { quotedTurn } from './sending/traffic'

type Neighbours = Pick<
  Workspace,
  'attachments' | 'composer' | 'conversations' | 'crm' | 'queue' | 'replies' | 'running' | 'screens' | 'voice'
>

const ACTION_GUARD_MS = 300
const MENU_GUARD_MS = 250
/** The tap that opened something must not close it through the layer that now lies under the finger. */
const CLOSE_GUARD_MS = 200
const ACTION_TOOLBAR_MS = 600

/** The round button: what it would do now, and doing it. */
export function createActionButton(workspace: Neighbours, field: Field, { trafficAt }: Sending) {
  const showQueuedActions = ref(false)
  const showAttachmentMenu = ref(false)
  let lastSendActionTime = 0
  let lastAttachmentToggleTime = 0

  const hasFiles = () => workspace.attachments.attachedFiles.value.length > 0

  const hasSendableContent = computed(
    () => !workspace.voice.voiceDraftCardOpen.value && (cleanPromptText(field.inputPrompt.value) !== '' || hasFiles()),
  )

  function getTargetConvIdForCurrentScreen(): string | null {
    const { conversations, crm } = workspace
    return crm.isComposerShared.value ? crm.sharedConversation() : conversations.activeConversationId.value || null
  }

  const isCurrentPromptTargetBusy = computed(() => {
    const target = getTargetConvIdForCurrentScreen()
    const isOpen = target === workspace.conversations.activeConversationId.value
    return workspace.running.runsIn(target) || (isOpen && hasQueue())
  })

  function hasQueue() {
    const { isMessageQueued, messageQueue } = workspace.queue
    const isWaiting = (card: ChatMessage) => isPrompt(card) && isMessageQueued(card)
    return messageQueue.value.length > 0 || workspace.conversations.messages.value.some(isWaiting)
  }

  function isReplyingToActiveRunningTurn(conversationId?: string | null): boolean {
    const target = conversationId || workspace.conversations.activeConversationId.value
    const reply = workspace.replies.replyingToMessage.value
    return Boolean(target && quotedTurn(reply, target, trafficAt(target), workspace.conversations.messages.value))
  }

  function act() {
    const { composer, voice } = workspace
    const now = Date.now()
    if (now - lastSendActionTime < ACTION_GUARD_MS || composer.isSendingHere.value) return
    lastSendActionTime = now
    field.readField()
    const isEditing = composer.editedPrompt.value !== null
    // Beside a spoken draft it is a microphone, too: what is said there joins the draft.
    if (!hasSendableContent.value && !isEditing) return void voice.startVoiceRecording(false)
    composer.markToolbarInteraction(ACTION_TOOLBAR_MS)
    const target = getTargetConvIdForCurrentScreen()
    if (!isEditing && isCurrentPromptTargetBusy.value && !isReplyingToActiveRunningTurn(target))
      return void (showQueuedActions.value = !showQueuedActions.value)
    showQueuedActions.value = false
    if (isEditing) void composer.saveEditedPrompt()
    else if (isCurrentPromptTargetBusy.value) void composer.handleQueueAction('append', target)
    else void composer.sendMessage()
  }

  function closeQueuedActions() {
    if (Date.now() - lastSendActionTime >= CLOSE_GUARD_MS) showQueuedActions.value = false
  }

  function toggleMenu() {
    const now = Date.now()
    if (now - lastAttachmentToggleTime < MENU_GUARD_MS) return
    lastAttachmentToggleTime = now
    workspace.composer.markToolbarInteraction()
    showAttachmentMenu.value = !showAttachmentMenu.value
    if (!showAttachmentMenu.value) return
    // The keyboard goes, so that the menu is seen whole.
    workspace.composer.isChatInputFocused.value = false
    field.chatTextarea.value?.blur()
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  }

  function closeMenu() {
    if (Date.now() - lastAttachmentToggleTime >= CLOSE_GUARD_MS) showAttachmentMenu.value = false
  }

  function startActionButton() {
    const { crm, screens } = workspace
    const place = () => [screens.activeMainScreen.value, crm.activeCrmContact.value?.id]
    watch(place, () => (showQueuedActions.value = false))
  }

  const offered = {
    hasSendableContent,
    isCurrentPromptTargetBusy,
    showQueuedActions,
    showAttachmentMenu,
    handleSendAction: actOnPress(act),
    closeQueuedActions: actOnPress(closeQueuedActions),
    toggleAttachmentMenu: actOnPress(toggleMenu),
    closeAttachmentMenu: actOnPress(closeMenu),
    getTargetConvIdForCurrentScreen,
    isReplyingToActiveRunningTurn,
  } satisfies Partial<Composer>
  return { offered, startActionButton }
}
