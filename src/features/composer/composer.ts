import { computed, ref } from 'vue'
import { notYet } from '@/platform/notYet'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Composer } from './contract'

export function createTovinComposerModule(
  workspace: Pick<Workspace, 'conversations' | 'delivery' | 'turns'>,
): Composer {
  const inputPrompt = ref(localStore.read('tovin_input_draft') ?? '')

  async function sendMessage() {
    const prompt = inputPrompt.value.trim()
    if (!prompt) return
    const { conversations, delivery, turns } = workspace
    const conversationId = conversations.activeConversationId.value ?? conversations.beginConversation()
    const now = Date.now()
    const itemId = `user_${now}`
    conversations.messages.value.push(
      { id: itemId, sender: 'user', text: prompt, created_at: new Date(now).toISOString() },
      { id: `tovin_${now}`, sender: 'tovin', text: '', isStreaming: true, queueId: itemId },
    )
    turns.isGenerating.value = true
    delivery.deliverPromptWithSilentRecovery({
      action: 'send',
      item_id: itemId,
      prompt,
      attachments: [],
      reply_to: null,
      conversation_id: conversationId,
      project_id: 'tovin',
      subproject_id: null,
      title: null,
      effort: 'auto',
      model: 'auto',
    })
    inputPrompt.value = ''
  }

  const rest = () => {}
  return {
    inputPrompt,
    sendMessage,
    sendPrompt: notYet('sendPrompt'),
    handleQueueAction: notYet('handleQueueAction'),
    isSending: ref(false),
    chatTextarea: ref(null),
    isChatInputFocused: ref(false),
    isKeyboardOpen: ref(false),
    isToolbarInteracting: ref(false),
    markToolbarInteraction: rest,
    placeholder: computed(() => ''),
    isIdle: computed(() => false),
    cleanPromptText: (text) => (text ?? '').trim(),
    onInputPromptChange: rest,
    syncChatTextareaDomWithState: rest,
    focusChatInput: rest,
    adjustTextareaHeight: rest,
    onChatInputFocus: rest,
    onChatInputBlur: rest,
    handleTextareaKeydown: rest,
    handleChatTextareaTouchStart: rest,
    handleChatTextareaTouchMove: rest,
    handleChatInputWrapperTouchMove: rest,
    startComposer: rest,
    hasSendableContent: computed(() => inputPrompt.value.trim() !== ''),
    isCurrentPromptTargetBusy: computed(() => false),
    showQueuedActions: ref(false),
    showAttachmentMenu: ref(false),
    handleSendAction: () => void sendMessage(),
    closeQueuedActions: rest,
    toggleAttachmentMenu: rest,
    closeAttachmentMenu: rest,
    getTargetConvIdForCurrentScreen: () => workspace.conversations.activeConversationId.value,
    isReplyingToActiveRunningTurn: () => false,
    editingQueuedMessage: ref(null),
    editingPromptMessage: ref(null),
    editPrompt: notYet('editPrompt'),
    saveEditedPrompt: notYet('saveEditedPrompt'),
    saveEditedQueuedPrompt: notYet('saveEditedQueuedPrompt'),
    cancelEditPrompt: rest,
    cancelEditQueuedPrompt: rest,
    showConfirmCancelModal: ref(false),
    confirmCancelType: ref('stop'),
    confirmCancelTargetId: ref(null),
    confirmCancelPromptSnippet: ref(''),
    promptCancelAction: notYet('promptCancelAction'),
    executeConfirmedCancel: notYet('executeConfirmedCancel'),
    cancelConfirmationDialog: notYet('cancelConfirmationDialog'),
    isCancelActionThrottled: () => false,
    markCancelActionTime: rest,
    cancelMessage: notYet('cancelMessage'),
    doCancelMessage: notYet('doCancelMessage'),
    stopAllQueuedPrompts: notYet('stopAllQueuedPrompts'),
  }
}
