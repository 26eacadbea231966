import { generateUUID } from '@/platform/ids'
import type { Workspace } from '@/workspace'

interface RadarSendToChatPayload {
  prompt: string
  /** The chat in which the prompt belongs: the newest open one of this name, else a new one. */
  groupTitle?: string
}

/** How a prompt leaves the radar: it waits in the chat, and the owner sends it. */
export function createHandOver(workspace: Pick<Workspace, 'composer' | 'conversations' | 'radar'>) {
  function leave() {
    workspace.radar.showRadarModal.value = false
  }

  function handleRadarSendToChat({ prompt, groupTitle }: RadarSendToChatPayload) {
    leave()
    if (!prompt) return
    if (groupTitle) openChatNamed(groupTitle)
    void workspace.composer.preparePrompt(prompt)
  }

  /** The list holds the chats of the selected project, the newest first. */
  function openChatNamed(title: string) {
    const { activeConversationId, conversations, loadConversation, showConversation, openRenameModal, submitRename } =
      workspace.conversations
    const known = conversations.value.find((one) => one.title === title && !one.is_closed)
    if (known?.id === activeConversationId.value) return
    if (known) return void loadConversation(known.id, { userTriggered: true })
    showConversation(generateUUID(), title)
    // Named as the owner would do it: else the server names it after its first prompt, and it is not found again.
    openRenameModal({ id: '', title })
    void submitRename()
  }

  return { handleRadarSendToChat, leave }
}
