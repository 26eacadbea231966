import { generateUUID } from '@/platform/ids'
import type { Workspace } from '@/workspace'

interface RadarSendToChatPayload {
  prompt: string
  /** Its owner has written it, and not only taken what was offered. */
  isOwn?: boolean
  /** The chat in which the prompt belongs: the newest open one of this name, else a new one. */
  groupTitle?: string
}

/** How a prompt leaves the radar: it waits in the chat, and the owner sends it. */
export function createHandOver(workspace: Pick<Workspace, 'composer' | 'conversations' | 'radar'>) {
  function leave() {
    workspace.radar.showRadarModal.value = false
  }

  function handleRadarSendToChat({ prompt, isOwn, groupTitle }: RadarSendToChatPayload) {
    leave()
    if (!prompt) return
    if (groupTitle) openChatNamed(groupTitle)
    void workspace.composer.preparePrompt(prompt, isOwn)
  }

  /** The list holds the chats of the selected project, the newest first. */
  function openChatNamed(title: string) {
    const chat = workspace.conversations
    const known = chat.conversations.value.find((one) => one.title === title && !one.is_closed)
    if (known?.id === chat.activeConversationId.value) return
    if (known) return void chat.loadConversation(known.id, { userTriggered: true })
    const id = generateUUID()
    chat.showConversation(id, title)
    // Nothing was asked in it yet: else a reload would leave it, and the prompt would go into another one.
    chat.beginConversation(true, id)
    // Named as the owner would do it: else the server names it after its first prompt, and it is not found again.
    chat.openRenameModal({ id: '', title })
    void chat.submitRename()
  }

  return { handleRadarSendToChat, leave }
}
