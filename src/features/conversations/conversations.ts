import { ref } from 'vue'
import { generateUUID } from '@/platform/ids'
import { localStore } from '@/platform/storage'
import type { ChatMessage, ConversationDetail } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Conversations } from './contract'

export const untitled = 'Yeni Sohbet'

export function createTovinConversationsModule(workspace: Pick<Workspace, 'server'>): Conversations {
  const activeConversationId = ref<string | null>(null)
  const activeConversationTitle = ref(untitled)
  const messages = ref<ChatMessage[]>([])

  async function loadConversation(id: string) {
    open(id)
    const { ok, body } = await workspace.server.get<ConversationDetail>(`/api/conversations/${encodeURIComponent(id)}`)
    const isStillOpen = activeConversationId.value === id
    if (!ok || !body || !isStillOpen) return false
    activeConversationTitle.value = body.title || untitled
    messages.value = body.messages ?? []
    return true
  }

  function beginConversation() {
    const id = generateUUID()
    open(id)
    return id
  }

  function open(id: string) {
    activeConversationId.value = id
    localStore.write('tovin_active_conv_id', id)
  }

  return { activeConversationId, activeConversationTitle, messages, loadConversation, beginConversation }
}
