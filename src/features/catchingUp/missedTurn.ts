import { shell } from '@/platform/shell'
import { isoTime, isSentPrompt } from '@/wire/cards'
import { finishedTurn, isSilent, type ServerTask, type StatusReply } from '@/wire/tasks'
import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'conversations' | 'delivery' | 'notices' | 'projects' | 'reading' | 'turns'>

/** The turn ended while the socket was closed or the phone asleep: does what its last event would have done. */
function endMissedTurn(workspace: Neighbours, conversationId: string, reply: StatusReply) {
  const { conversations, delivery, reading, turns } = workspace
  const finished = finishedTurn(reply, conversationId)
  const isOfThisTurn = !delivery.isFinishedEventStaleForCurrentTurn(conversationId, finished)

  const finishedAt = finished?.finished_at ? isoTime(finished.finished_at) : undefined
  reading.keepLinesWhile(() => turns.endTurn(conversationId, { finishedAt }))
  if (finished?.status === 'done' && isOfThisTurn) announceAnswer(workspace, conversationId, finished)

  if (!conversations.isAtRest(conversationId)) return
  const isShown = conversations.loadedConversationId.value === conversationId
  void conversations.loadConversation(conversationId, {
    skipScroll: isShown && !hasUnseenAnswer(workspace, conversationId),
  })
}

export const createMissedTurn = (workspace: Neighbours) => ({
  endMissedTurn: (conversationId: string, reply: StatusReply) => endMissedTurn(workspace, conversationId, reply),
})

function announceAnswer(workspace: Neighbours, conversationId: string, finished: ServerTask) {
  const { conversations, notices, projects, reading } = workspace
  if (isSilent(finished)) return
  const asked = conversations.messages.value.findLast(isSentPrompt)
  const prompt = finished.prompt || asked?.text || 'İstem'
  reading.markAwayResponsePromptLock(conversationId, prompt, asked?.id ?? null)
  if (hasPhoneNotified(finished)) return

  const project = projects.selectedProject.value
  const subproject = projects.selectedSubproject.value
  notices.showOrUpdateResponseNotification(prompt, asked?.id ?? null, finished.text ?? '', {
    projectId: finished.project_id || project?.id,
    projectName: finished.project_name || project?.name,
    projectIcon: finished.project_icon || project?.icon,
    subprojectId: finished.subproject_id || subproject?.id,
    subprojectName: finished.subproject_name || subproject?.name,
    subprojectIcon: finished.subproject_icon || subproject?.icon,
    conversationId,
    conversationTitle: finished.conversation_title || conversations.activeConversationTitle.value || '',
    promptTopic: finished.prompt_topic ?? '',
    promptText: finished.prompt,
    finishedAt: finished.finished_at,
    queueItemId: finished.queue_item_id ?? '',
    suppressTovinNotification: false,
  })
}

/** The shell watches turns while the page sleeps, and may have told the owner already. */
function hasPhoneNotified({ finished_at = 0 }: ServerTask): boolean {
  const notifiedAt = finished_at > 0 ? (shell.call('getLastNativeNotifiedAt', []) ?? 0) : 0
  return notifiedAt > 0 && finished_at <= notifiedAt + 0.1
}

function hasUnseenAnswer({ conversations, reading }: Neighbours, conversationId: string): boolean {
  if (reading.heldAtTop(conversationId).prompt) return true
  // The server counts as unread what came while the line was down, also under its reader's eyes.
  if (reading.isUserActivelyViewingConv(conversationId)) return false
  const listed = conversations.conversations.value.find(({ id }) => id === conversationId)
  return Boolean(
    conversations.unreadConversations.value[conversationId] || listed?.has_unread_response || listed?.unread_count,
  )
}
