import { ref } from 'vue'
import type { ChatEvent, ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import { answerCardOf } from './answerCard'
import type { Turns } from './contract'

export function createTovinTurnsModule(workspace: Pick<Workspace, 'conversations'>): Turns {
  const isGenerating = ref(false)

  function handleChatEvent(event: ChatEvent) {
    const { activeConversationId, messages, updateConversation } = workspace.conversations
    if (event.conversation_id !== activeConversationId.value) return
    const card = answerCardOf(messages.value, event)
    switch (event.type) {
      case 'title_updated':
        updateConversation(event.conversation_id, { title: event.title })
        break
      case 'step_update':
        if (card) card.text += event.text_delta ?? ''
        break
      case 'done':
      case 'result':
        if (card) card.text ||= event.response ?? ''
        finish(event)
        break
      case 'error':
        if (card) card.text += `❌ **Hata:** ${event.message ?? ''}`
        finish(event)
        break
    }
  }

  function finish(event: ChatEventOf<'done' | 'result' | 'error'>) {
    const card = answerCardOf(workspace.conversations.messages.value, event)
    if (card) card.isStreaming = false
    isGenerating.value = false
  }

  return { isGenerating, handleChatEvent }
}
