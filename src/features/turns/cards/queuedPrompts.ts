import { awaitsWords, isTranscribingText } from '@/text/prompts/spokenPrompts'
import { answerBehind, bearsId, isoTime, isPrompt } from '@/wire/cards'
import type { ChatMessage, ConversationDetail } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import { isWrittenHere, type QueueItem } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import { isEmptyAnswer } from './cards'
import { findPrompt } from './findPrompt'
import { withoutAdditions } from './joining'
import { releaseStarted, showQueue, takeFiles } from './queuedCards'

/** What the server has confirmed here may be missing in a list that comes later, because that list is older. */
const LOOK_AGAIN_AFTER_MS = 6000

type Neighbours = Pick<Workspace, 'attachments' | 'conversations' | 'queue' | 'running' | 'server'>

export type QueuedPrompts = ReturnType<typeof createQueuedPrompts>

/** Keeps the cards of waiting prompts in step with the queue that the server has. */
export function createQueuedPrompts(workspace: Neighbours) {
  const cards = () => workspace.conversations.messages.value
  const openId = () => workspace.conversations.activeConversationId.value
  let secondLook: ReturnType<typeof setTimeout> | undefined

  /** The queue goes back to the server only as long as it is the one of the transcript on screen. */
  function persist(id: string) {
    if (workspace.conversations.loadedConversationId.value === id) void workspace.queue.syncQueuePersistence(id)
  }

  /** The server lets a prompt wait that was sent to run at once. */
  function park(event: ChatEventOf<'ack'>) {
    const { conversation_id, item_id, prompt } = event
    const { endRunning, runningConversations, updateRunning } = workspace.running
    const id = openId()
    const isOpen = Boolean(id) && (!conversation_id || conversation_id === id)
    const card = isOpen && parkedPrompt(item_id, prompt)
    // What was added to it here has joined the turn that runs.
    if (card) card.text = withoutAdditions(card.text, prompt)
    if (card) parkCard(card, item_id, id!)
    const entry = runningConversations.value[conversation_id ?? '']
    // This device took the turn for begun when it sent the prompt.
    const isItsOwn = Boolean(item_id) && entry?.firstPromptId === item_id
    if (conversation_id && entry && !isItsOwn)
      return updateRunning(conversation_id, { queuedPromptsCount: (entry.queuedPromptsCount ?? 0) + 1 })
    if (conversation_id && entry) endRunning(conversation_id)
  }

  /**
   * Another device may have written the prompt that waits. What is being answered here already is not it, even with the
   * same words: to queue that would run it again.
   */
  function parkedPrompt(id: string | undefined, text: string | undefined): ChatMessage | undefined {
    const isFree = (card: ChatMessage) => {
      const answer = answerBehind(cards(), card)
      return !answer || (Boolean(answer.isStreaming) && isEmptyAnswer(answer))
    }
    const card = findPrompt(cards(), { id, text }, { from: 'newest', among: isFree })
    if (card || text) return card
    const newest = cards().findLast(isPrompt)
    return newest && isFree(newest) ? newest : undefined
  }

  function parkCard(card: ChatMessage, itemId: string | undefined, conversationId: string) {
    const answer = answerBehind(cards(), card)
    if (answer?.isStreaming && isEmptyAnswer(answer)) workspace.conversations.removeCards(({ id }) => id === answer.id)
    const id = itemId || card.queueId || card.id
    Object.assign(card, { isQueued: true, queueId: id, id })
    const { messageQueue, mergeServerItem } = workspace.queue
    const words = card.text.trim()
    if (messageQueue.value.some((item) => item.id === id || (!itemId && item.text.trim() === words))) return
    const { text, attachments = [], reply_to = null, created_at } = card
    const sent = { id, text, attachments, reply_to, status: 'queued' as const, created_at: isoTime(created_at) }
    // By its place the queue knows what was written here.
    const written = { ...sent, _projectId: '' }
    mergeServerItem(conversationId, written)
    persist(conversationId)
  }

  /** The whole queue of the open conversation, as the server has it. */
  function applyQueue(id: string, queue: QueueItem[]) {
    const before = workspace.queue.messageQueue.value
    const merged = showServerQueue(id, queue)
    const isIn = (list: QueueItem[], item: QueueItem) => list.some((one) => one.id === item.id)
    // What has started has left its card.
    const isLost = (item: QueueItem) => !isIn(merged, item) && !cards().some((card) => bearsId(card, item.id))
    clearTimeout(secondLook)
    if (merged.some((item) => !isIn(queue, item)) || before.some((item) => isWrittenHere(item) && isLost(item)))
      secondLook = setTimeout(() => void lookAgain(id), LOOK_AGAIN_AFTER_MS)
  }

  async function lookAgain(id: string) {
    const { body } = await workspace.server.get<ConversationDetail>(`/api/conversations/${encodeURIComponent(id)}`)
    if (body?.queue && id === openId()) showServerQueue(id, body.queue)
  }

  function showServerQueue(id: string, queue: QueueItem[]): QueueItem[] {
    const { attachments, conversations, running, server } = workspace
    const { isMessageQueued, purgeQueuedPromptFromLocalState, mergeServerQueue } = workspace.queue
    const { firstPromptId, prompt: runningPrompt, startedAt = 0 } = running.runningConversations.value[id] ?? {}
    if (firstPromptId) purgeQueuedPromptFromLocalState(runningPrompt, firstPromptId, id)
    const clockOffset = server.now() - Date.now()
    const started_at = (startedAt + clockOffset) / 1000
    const merged = mergeServerQueue(id, queue, { item_id: firstPromptId, prompt: runningPrompt, started_at })
    const shown = showQueue(cards(), merged, attachments.cleanAttachmentItem)
    const now = Date.now()
    const settled = releaseStarted(shown, { queue: merged, runningPrompt, isQueued: isMessageQueued, now })
    const isChanged = settled.length !== cards().length || settled.some((card, index) => card !== cards()[index])
    if (isChanged) conversations.arrangeCards(settled)
    return merged
  }

  /** One entry of the open conversation's queue has changed. */
  function applyQueueItem(id: string, { item, item_id, text }: ChatEventOf<'queue_sync' | 'queue_updated'>) {
    if (item?.id) {
      workspace.queue.mergeServerItem(id, item)
      persist(id)
    }
    const card = cards().find((one) => isPrompt(one) && bearsId(one, item_id || item?.id))
    if (!card) return
    // An edit made here counts until the server has it.
    const entry = item && workspace.queue.messageQueue.value.find((one) => one.id === item.id)
    const words = entry?.text || item?.text || text
    if (words && (entry || !card._isEdited)) card.text = words
    if (entry) takeFiles(card, entry, workspace.attachments.cleanAttachmentItem)
    const isTranscribed = item ? !awaitsWords(item) : Boolean(text) && !isTranscribingText(text)
    if (isTranscribed) delete card._isVoiceTranscribing
  }

  return { park, applyQueue, applyQueueItem }
}
