import { inProcess, statusTexts } from '@/text/turns/turnStatus'
import { isTranscribingText } from '@/text/prompts/spokenPrompts'
import { answerBehind, answerCard, bearsId, isoTime, isPrompt, newestStreamingAnswer, promptCard } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import type { QueueItem } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import { awaitsTranscript } from '../cards/cards'
import { findPrompt, isAnswered } from '../cards/findPrompt'
import type { EventHandlers } from './dispatch'
import type { QueuedPrompts } from '../cards/queuedPrompts'

type Neighbours = Pick<Workspace, 'conversations' | 'queue' | 'reading' | 'running' | 'turns'>

/** Prompts that wait for their turn, and the one whose turn has come. */
export function queueEvents(workspace: Neighbours, queuedPrompts: QueuedPrompts): EventHandlers {
  const cards = () => workspace.conversations.messages.value

  function markRunning(id: string, promptId: string | undefined) {
    const entry = {
      firstPromptId: promptId,
      startedAt: Date.now(),
      ...inProcess,
      statusText: statusTexts.engineStarts,
      activeTool: null,
    }
    workspace.running.updateRunning(id, entry, 'replace')
  }

  /** The card of the prompt whose turn has come: it waits no longer, and has no second card. */
  function unqueuePrompt(id: string | undefined, item: QueueItem | undefined): ChatMessage | undefined {
    const text = item?.text.trim()
    const waits = (card: ChatMessage) => Boolean(card.isQueued)
    const isOpen = (card: ChatMessage) => !isAnswered(cards(), card)
    const card =
      findPrompt(cards(), { id, text }, { from: 'oldest', among: waits }) ??
      findPrompt(cards(), { text }, { from: 'oldest', among: isOpen })
    if (!card) return item?.text ? drawPrompt(id, item) : undefined

    if (awaitsTranscript(card) || item?._isVoicePrompt) card._isVoicePrompt = true
    if (text && (!card.text || isTranscribingText(card.text))) card.text = text
    card.isQueued = false
    delete card._isVoiceTranscribing
    if (id && (!card.id || card.id.startsWith('user_'))) card.id = id
    if (id) card.queueId = id
    workspace.conversations.removeCards(
      (other) => other !== card && isPrompt(other) && Boolean(other.isQueued) && bearsId(other, id),
    )
    return behindWhatRanBefore(card)
  }

  /** Prompts that were written later may have run first, while this one was being edited. */
  function behindWhatRanBefore(card: ChatMessage): ChatMessage {
    const later = cards().slice(cards().indexOf(card) + 1)
    if (later.every(workspace.queue.isMessageQueued) || answerBehind(cards(), card)) return card
    workspace.conversations.removeCards((one) => one === card)
    return workspace.conversations.addCard(card)
  }

  function drawPrompt(id: string | undefined, item: QueueItem): ChatMessage {
    const { text, attachments = [], _isVoicePrompt, created_at } = item
    const told = { text, attachments, _isVoicePrompt, _isHeard: true, created_at: isoTime(created_at) }
    return workspace.conversations.addCard(promptCard({ ...told, ...(id && { id }) }))
  }

  function ensureAnswer(prompt: ChatMessage | undefined, conversationId: string) {
    if (answerBehind(cards(), prompt) || newestStreamingAnswer(cards(), conversationId)) return
    workspace.conversations.addCard(answerCard(), prompt)
  }

  function applyQueueEvent(event: ChatEventOf<'queue_sync' | 'queue_updated'>, isOpen: boolean) {
    const { conversation_id: id, queue, last_prompt_at, title, project_id, subproject_id } = event
    if (!id) return
    if (last_prompt_at) {
      const { touchConversationPromptTime } = workspace.conversations
      touchConversationPromptTime(id, Number(last_prompt_at), title || null, project_id || null, subproject_id)
    }
    if (!isOpen) return
    if (Array.isArray(queue)) queuedPrompts.applyQueue(id, queue.filter(Boolean))
    else if (event.type === 'queue_updated') queuedPrompts.applyQueueItem(id, event)
  }

  return {
    queue_popped({ conversation_id: id, item_id, item }, { isDirectConv }) {
      if (!id) return
      markRunning(id, item_id)
      workspace.queue.purgeQueuedPromptFromLocalState(item?.text, item_id, id)
      if (!isDirectConv()) return
      const prompt = unqueuePrompt(item_id, item)
      ensureAnswer(prompt, id)
      workspace.turns.showTurn({ status: statusTexts.engineStarts })
      workspace.reading.pauseFollowing(id)
    },

    queue_sync: (event, { isDirectConv }) => applyQueueEvent(event, isDirectConv()),
    queue_updated: (event, { isDirectConv }) => applyQueueEvent(event, isDirectConv()),
  }
}
