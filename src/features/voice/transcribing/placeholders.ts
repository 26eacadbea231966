import { stampedId } from '@/platform/ids'
import { transcribingText } from '@/text/prompts/spokenPrompts'
import { isLocalFile } from '@/wire/attachments'
import { bearsId, isStreamingAnswer, promptCard, waitingCard } from '@/wire/cards'
import type { Workspace } from '@/workspace'
import type { VoiceRequestMeta } from './request'

export type PlaceholderNeighbours = Pick<Workspace, 'conversations' | 'queue' | 'reading' | 'turns'>

const appending = '🎙️ Ses işleniyor ve mevcut isteme ekleniyor...'

/** Shows a spoken prompt at once, where it was asked, and keeps its place in the queue. */
export function createPlaceholders(workspace: PlaceholderNeighbours) {
  const cards = () => workspace.conversations.messages.value
  const isOnScreen = ({ originConvId }: VoiceRequestMeta) =>
    workspace.conversations.activeConversationId.value === workspace.conversations.currentIdOf(originConvId)

  function show(request: VoiceRequestMeta) {
    if (request.directSendMode === 'append') return showAppending(request)
    const isQueued = request.directSendMode === 'queue'
    request.placeholderQueueId = `${isQueued ? 'msg_queue_' : 'vreq_msg_'}${stampedId()}`
    const { originConvId, originProjId, originSubId, attachments } = request
    const prompt = promptOf(request)
    if (isQueued) {
      const target = { conversationId: originConvId, projectId: originProjId, subprojectId: originSubId }
      // Files that are still on their way come with the words.
      const arrived = attachments.filter((file) => !isLocalFile(file))
      void workspace.queue.addToQueue({ ...prompt, attachments: arrived, status: 'queued' }, target)
    }
    if (!isOnScreen(request)) return
    const spoken = { ...prompt, attachments, _isVoicePrompt: true }
    workspace.conversations.addCard(isQueued ? waitingCard(spoken) : promptCard(spoken))
    workspace.reading.showOwnPrompt()
  }

  const promptOf = ({ placeholderQueueId, reply_to, startedAt }: VoiceRequestMeta) => ({
    id: placeholderQueueId!,
    text: transcribingText,
    reply_to,
    created_at: new Date(startedAt * 1000).toISOString(),
    _isVoiceTranscribing: true,
  })

  /** A transcript that comes from the server has no card for what it has not heard yet. The queue keeps its own. */
  function showAgain(request: VoiceRequestMeta) {
    const { attachments, directSendMode, placeholderQueueId: id } = request
    if (!id || directSendMode === 'queue' || !isOnScreen(request) || cards().some((card) => bearsId(card, id))) return
    workspace.conversations.addCard(promptCard({ ...promptOf(request), attachments, _isVoicePrompt: true }))
  }

  function showAppending(request: VoiceRequestMeta) {
    if (!isOnScreen(request)) return
    const answer = cards().findLast(isStreamingAnswer)
    if (answer) answer._isAppending = true
    workspace.turns.showTurnStep({ status: appending })
  }

  function remove(request: VoiceRequestMeta) {
    const { conversations, queue, turns } = workspace
    const { directSendMode, originConvId, placeholderQueueId: id } = request
    const isAppending = directSendMode === 'append' && isOnScreen(request)
    if (isAppending && turns.chatStatusText.value === appending) turns.showTurnStep({ status: '' })
    if (!id) return
    if (directSendMode === 'queue') void queue.withdrawFromQueue(conversations.currentIdOf(originConvId), id)
    conversations.removeCards((card) => bearsId(card, id))
  }

  /** The server keeps the prompt itself now. */
  function handOver({ directSendMode, originConvId, placeholderQueueId: id }: VoiceRequestMeta) {
    if (!id || directSendMode !== 'queue') return
    workspace.queue.purgeQueuedPromptFromLocalState(null, id, originConvId)
    void workspace.queue.resendUnconfirmed(originConvId)
  }

  return { show, showAgain, remove, handOver }
}

export type Placeholders = ReturnType<typeof createPlaceholders>
