import { inTime, untilAnswered } from '@/platform/requests/patience'
import { stampedId } from '@/platform/ids'
import type { Reply } from '@/platform/server'
import { bearsId, waitingCard } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import { createQueueCountdown } from './countdown'
import type { QueueItemChanges } from './contract'
import type { KeptItem } from './lists/mergeQueue'
import { type QueueList, toWire } from './lists/queueList'
import { followOtherTabs } from './otherTabs'
import { createQueuedFiles } from './sending/queuedFiles'
import { createReturning } from './removedConversations'

type Neighbours = Pick<
  Workspace,
  'attachments' | 'composer' | 'conversations' | 'delivery' | 'queue' | 'running' | 'server' | 'toast'
>

/** The server starts the entry with this id. */
type RunRequest = Partial<QueueItem> & { conversation_id?: string }

/** What the owner orders: take a prompt out of the queue, empty it, start the next one. */
export function createOrders(workspace: Neighbours, list: QueueList) {
  const { items, owner } = list
  const { endUploads, ...files } = createQueuedFiles(workspace, list)
  followOtherTabs(workspace, list)

  /** One tap arrives as a press and as a click, and one that closed a dialog may reach what lay behind it. */
  function isStrayTap(event: Event | undefined): boolean {
    event?.stopPropagation()
    if (event?.cancelable) event.preventDefault()
    return workspace.composer.isCancelActionThrottled()
  }

  function removeFromQueue(queueId: string) {
    const { composer, conversations } = workspace
    composer.markCancelActionTime()
    const entry = items.value.find(({ id }) => id === queueId)
    const card = conversations.messages.value.find((message) => bearsId(message, queueId))
    composer.promptCancelAction('removeFromQueue', queueId, (entry ?? card)?.text ?? '')
  }

  function removeHeadOfQueue(event?: Event) {
    if (isStrayTap(event)) return
    workspace.composer.markCancelActionTime()
    const head = workspace.queue.displayedMessageQueue.value[0] ?? items.value[0]
    if (head) removeFromQueue(head.id)
  }

  const doRemoveFromQueue = (queueId: string) => takeOut([queueId], '🗑️ İstem sıradan çıkarıldı.')

  function takeOut(ids: string[], notice: string, sendAtOnce?: () => Promise<Reply>) {
    const { composer, conversations, toast } = workspace
    composer.markCancelActionTime()
    if (!owner.value) return
    const isTaken = (card: ChatMessage | null) => ids.some((id) => bearsId(card, id))
    // First of all: what an edit lets go of starts at once where nothing else runs.
    void list.withdraw(owner.value, ids, sendAtOnce)
    list.change(owner.value, (queue) => queue.filter(({ id }) => !ids.includes(id)))
    conversations.removeCards(isTaken)
    if (isTaken(composer.editingQueuedMessage.value)) composer.cancelEditQueuedPrompt()
    correctCount()
    void list.syncQueuePersistence()
    endUploads(ids)
    toast.showGuideToast(notice)
  }

  /** The server tells how many wait only with its next heartbeat. */
  function correctCount() {
    const { running } = workspace
    if (running.runsIn(owner.value)) running.updateRunning(owner.value!, { queuedPromptsCount: items.value.length })
  }

  function clearQueue(event?: Event) {
    if (isStrayTap(event)) {
      console.warn('[clearQueue] Accidental click suppressed by throttle barrier.')
      return
    }
    workspace.composer.markCancelActionTime()
    workspace.composer.promptCancelAction('clearQueue', null, '')
  }

  function doClearQueue() {
    const cards = workspace.conversations.messages.value.filter(({ isQueued }) => isQueued)
    const ids = new Set([...items.value, ...cards].map(({ id }) => id))
    takeOut([...ids], '🛑 Bekleyen tüm istemler temizlendi.', () => list.emptyOnServer(owner.value!))
  }

  function removeAllFromQueue(conversationId: string) {
    const ids = list.listOf(conversationId).map(({ id }) => id)
    list.change(conversationId, () => [])
    endUploads(ids)
    return list.withdraw(conversationId, ids)
  }

  /** Changes nothing here: the server tells which prompt it has started. */
  async function processNextInQueue(fallbackItem: RunRequest | null = null, conversationId = owner.value) {
    if (!conversationId) return
    const head = () => list.listOf(conversationId)[0]
    const first = head()
    const item = fallbackItem ?? (first && toWire(first))
    const order = { conversation_id: conversationId, ...(item && { item }) }
    const isStillMeant = () => head()?.id === first?.id
    await untilAnswered(() => workspace.server.post('/api/chat/queue/run-next', order, inTime()), { isStillMeant })
  }

  async function forceRunQueuedItem(message: ChatMessage) {
    if (!message || !owner.value) return
    const conversationId = owner.value
    const { attachments, reply_to } = message
    const item = { id: message.queueId || message.id, text: message.text.trim(), attachments, reply_to }
    workspace.toast.showGuideToast('⚡ Sıradaki istem tetikleniyor...')
    await workspace.server.post('/api/chat/queue/enqueue', list.enqueueBody(conversationId, item))
    await processNextInQueue({ id: item.id, text: item.text, conversation_id: conversationId })
  }

  function withdrawFromQueue(conversationId: string, id: string) {
    list.drop(conversationId, id)
    // The transcript may have been loaded while this code was fetched, and shows it again.
    if (list.isOpen(conversationId)) list.removeCards([id])
    // What was written later may have waited for it here.
    void list.resendUnconfirmed(conversationId)
    return list.withdraw(conversationId, [id])
  }

  /** It is another entry: not every server takes new words for one that it knows. */
  async function finishInQueue(conversationId: string, id: string, words: QueueItemChanges) {
    if (list.removed.has(id)) return true
    const place = list.listOf(conversationId).find((item) => item.id === id)
    if (!place) return false
    const { reply_to, created_at, _projectId, _subprojectId } = place
    const kept = { reply_to, created_at, _projectId, _subprojectId, _version: 1 }
    const item: KeptItem = { ...kept, text: '', ...words, id: `msg_queue_${stampedId()}`, status: 'queued' }
    list.change(conversationId, (queue) => queue.map((one) => (one.id === id ? item : one)))
    const card = workspace.conversations.messages.value.find((one) => bearsId(one, id))
    if (card && list.isOpen(conversationId)) Object.assign(card, waitingCard(item))
    void list.withdraw(conversationId, [id])
    void list.resendUnconfirmed(conversationId)
    return true
  }

  return {
    ...createReturning(workspace, list),
    ...files,
    withdrawFromQueue,
    finishInQueue,
    removeFromQueue,
    removeHeadOfQueue,
    doRemoveFromQueue,
    clearQueue,
    doClearQueue,
    removeAllFromQueue,
    processNextInQueue,
    forceRunQueuedItem,
    ...createQueueCountdown(workspace),
  }
}
