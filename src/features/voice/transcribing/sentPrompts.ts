import { statusTexts } from '@/text/turns/turnStatus'
import { randomBase36 } from '@/platform/ids'
import { bearsId, isStreamingAnswer, waitingCard } from '@/wire/cards'
import type { VoiceDraft } from '@/wire/voice'
import type { Workspace } from '@/workspace'
import type { VoiceRequestMeta } from './request'

type Neighbours = Pick<Workspace, 'attachments' | 'conversations' | 'queue' | 'reading' | 'turns'>

/** The server has sent a spoken prompt by itself: the open conversation shows what became of it. */
export function createSentPrompts(workspace: Neighbours) {
  const cards = () => workspace.conversations.messages.value

  return function showSent(result: VoiceDraft, request: VoiceRequestMeta) {
    const { attachments, originConvId: conversationId, reply_to } = request
    const prompt = { text: result.prompt.trim(), attachments, reply_to }
    const id = request.placeholderQueueId ?? result.item_id ?? null
    if (request.directSendMode === 'append') showAdded(prompt)
    else if (result.is_queued) showWaiting(prompt, id ?? `msg_queue_${Date.now()}_${randomBase36(4)}`, conversationId)
    // A place in the queue that its owner has given up is not taken again.
    else if (request.directSendMode !== 'queue' || cards().some((card) => bearsId(card, id)))
      showStarted(prompt, id, conversationId)
  }

  type Prompt = Pick<VoiceRequestMeta, 'attachments' | 'reply_to'> & { text: string }

  function showAdded({ text, attachments }: Prompt) {
    const { turns } = workspace
    // Where the turn is over, the server's events bring what came of it.
    if (!cards().some(isStreamingAnswer)) return
    const card = turns.joinRunningTurn({ text, reply: null })
    if (attachments.length)
      card.attachments = workspace.attachments.mergeAttachments(card.attachments ?? null, attachments)
    turns.showTurnStep({ status: statusTexts.joined })
  }

  function showWaiting(prompt: Prompt, id: string, conversationId: string) {
    const { queue } = workspace
    const entry = queue.messageQueue.value.find((item) => item.id === id)
    const card = cards().find((one) => bearsId(one, id))
    // Its turn may have come before this word of it.
    if (card && !entry && !card._isVoiceTranscribing) return
    const created_at = entry?.created_at ?? new Date().toISOString()
    const marks = { _isVoicePrompt: true, _isVoiceTranscribing: false }
    const item = { id, ...prompt, ...marks, status: 'queued' as const, created_at }
    queue.mergeServerItem(conversationId, item)
    if (card) Object.assign(card, { ...prompt, ...marks, isQueued: true, queueId: id })
    else workspace.conversations.addCard(waitingCard(item))
  }

  function showStarted({ text, attachments, reply_to }: Prompt, id: string | null, conversationId: string) {
    const { queue, reading, turns } = workspace
    if (id) queue.purgeQueuedPromptFromLocalState(null, id, conversationId)
    turns.ensureActiveTurnInMessages(text, id, conversationId, true, attachments, reply_to)
    turns.showTurn({ status: statusTexts.answering })
    reading.showOwnPrompt(true)
  }
}
