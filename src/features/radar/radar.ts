import { ref } from 'vue'
import { generateUUID } from '@/platform/ids'
import type { Workspace } from '@/workspace'
import type { Radar, RadarSendToChatPayload } from './contract'

export function createTovinRadarModule(workspace: Pick<Workspace, 'composer' | 'conversations'>): Radar {
  const showRadarModal = ref(false)

  function handleRadarSendToChat({ prompt, groupTitle }: RadarSendToChatPayload = {}) {
    showRadarModal.value = false
    if (!prompt) return
    if (groupTitle) openChatNamed(groupTitle)
    void workspace.composer.preparePrompt(prompt)
  }

  /** The list holds the chats of the selected project, the newest first. */
  function openChatNamed(title: string) {
    const { conversations, loadConversation, showConversation } = workspace.conversations
    const known = conversations.value.find((one) => one.title === title && !one.is_closed)
    if (known) void loadConversation(known.id, { userTriggered: true })
    else showConversation(generateUUID(), title)
  }

  return { showRadarModal, activeRadarInsight: ref(null), handleRadarSendToChat }
}
