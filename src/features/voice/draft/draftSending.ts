import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'projects' | 'running' | 'toast' | 'voice'>

/** Ways out of the draft card. The composer sends what it holds, and closes the card with it. */
export function createDraftSending(workspace: Neighbours) {
  const isEditing = () => workspace.composer.editedPrompt.value !== null
  const openConversation = () => workspace.conversations.activeConversationId.value

  const approveAndSendVoiceDraft = (conversationId = openConversation()) =>
    workspace.composer.sendMessage(conversationId)

  const approveVoiceDraftWithQueue = (action: 'queue' | 'append', conversationId = openConversation()) =>
    isEditing() ? workspace.composer.saveEditedPrompt() : workspace.composer.handleQueueAction(action, conversationId)

  function sendTo(conversationId: string | null, action: 'queue' | 'append') {
    if (action === 'append' || workspace.running.runsIn(conversationId))
      return approveVoiceDraftWithQueue(action, conversationId)
    return approveAndSendVoiceDraft(conversationId)
  }

  async function returnToVoiceDraftOriginConv() {
    const { conversations, projects, toast } = workspace
    const origin = workspace.voice.voiceDraftOrigin()
    if (!origin?.convId) return
    // It may still say that a draft waits to go there.
    toast.closeGuideToast()
    const { projId: projectId, subId } = origin
    const hasMoved = projectId && projects.moveTo({ projectId, subprojectId: subId ?? null })
    if (hasMoved) await conversations.fetchConversations(false)
    await conversations.loadConversation(origin.convId, { userTriggered: true })
  }

  async function sendVoiceDraftToOriginConv(action: 'queue' | 'append' = 'queue') {
    const conversationId = workspace.voice.voiceDraftOrigin()?.convId
    if (isEditing()) return workspace.composer.saveEditedPrompt()
    if (!conversationId) return approveAndSendVoiceDraft()
    await returnToVoiceDraftOriginConv()
    await sendTo(conversationId, action)
  }

  const sendVoiceDraftToCurrentConv = async (action: 'queue' | 'append' = 'queue') =>
    isEditing() ? workspace.composer.saveEditedPrompt() : sendTo(openConversation(), action)

  return {
    returnToVoiceDraftOriginConv,
    sendVoiceDraftToOriginConv,
    sendVoiceDraftToCurrentConv,
    approveAndSendVoiceDraft,
    approveVoiceDraftWithQueue,
  }
}
