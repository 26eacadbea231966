import { ref } from 'vue'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { Composer } from './contract'

export function createTovinComposerModule(
  workspace: Pick<Workspace, 'conversations' | 'delivery' | 'turns'>,
): Composer {
  const inputPrompt = ref(localStore.read('tovin_input_draft') ?? '')

  function sendMessage() {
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

  return { inputPrompt, sendMessage }
}
