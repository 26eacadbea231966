import { computed, ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import { TovinApiClient } from './apiClient'
import type { Queue } from './contract'
import { type KeptItem, mergeQueue, type QueueSources, withLocalEdit } from './mergeQueue'
import { createQueueStore } from './queueStore'
import { storedQueues } from './storedQueues'

type Neighbours = Pick<Workspace, 'conversations' | 'delivery' | 'projects' | 'server' | 'turns'>

export type QueueList = ReturnType<typeof createQueueList>

/** The queue of the open conversation, the stored copies of all, and what of them the server still has to hear. */
export function createQueueList(workspace: Neighbours) {
  const { server } = workspace
  const { items, getPosition } = createQueueStore<KeptItem>({ ref, computed })
  const client = TovinApiClient(null, null, server)
  /** The conversation whose queue `items` is. */
  const owner = ref<string | null>(null)
  /** The server's list has been merged in. Before that, a whole list from here would tell the server less than it knows. */
  let isComplete = false
  const removed = new Set<string>()
  const underway = new Set<string>()

  const isOpen = (conversationId: string | null | undefined) =>
    Boolean(conversationId) && conversationId === owner.value
  const listOf = (conversationId: string) => (isOpen(conversationId) ? items.value : storedQueues.read(conversationId))

  /** The one writer: the list on screen and the stored copy change together. */
  function change(conversationId: string, apply: (list: KeptItem[]) => KeptItem[]): KeptItem[] {
    const list = apply(listOf(conversationId))
    if (isOpen(conversationId)) items.value = list
    storedQueues.write(conversationId, list)
    return list
  }

  function openQueue(conversationId: string | null) {
    if (conversationId === owner.value) return
    owner.value = conversationId
    isComplete = false
    items.value = conversationId ? storedQueues.read(conversationId) : []
  }

  const merge = (conversationId: string, sources: Omit<QueueSources, 'local' | 'removed' | 'deviceTime'>) =>
    change(conversationId, (list) =>
      mergeQueue({
        ...sources,
        local: [...list, ...storedQueues.read(conversationId)],
        removed,
        deviceTime: server.deviceTime,
      }),
    )

  const takeLoadedQueue: Queue['takeLoadedQueue'] = (id, detail, running = detail.active_task) => {
    if (isOpen(id)) isComplete = true
    if (detail.is_closed) {
      if (isOpen(id)) items.value = []
      storedQueues.remove(id)
      return []
    }
    const list = merge(id, { server: detail.queue ?? [], running, transcript: detail.messages })
    void resend(id)
    return list
  }

  const takeServerQueue: Queue['takeServerQueue'] = (id, queue, running) => {
    if (!isOpen(id)) return []
    isComplete = true
    const { messages } = workspace.conversations
    const before = items.value
    const asked = messages.value.filter((card) => !card.isQueued)
    const list = merge(id, { server: queue, running, transcript: asked })
    // What has left the queue without having been asked was taken out on another device, and so goes here.
    const gone = new Set(before.filter((item) => !list.some((one) => one.id === item.id)).map((item) => item.id))
    if (gone.size) messages.value = messages.value.filter((card) => !card.isQueued || !gone.has(card.id))
    return list
  }

  function takeServerItem(conversationId: string, item: QueueItem) {
    if (!isOpen(conversationId) || removed.has(item.id)) return
    change(conversationId, (list) =>
      put(
        list,
        withLocalEdit(
          item,
          list.find(({ id }) => id === item.id),
        ),
      ),
    )
  }

  function renameQueue(from: string, to: string) {
    if (from === to) return
    const list = [...listOf(from), ...listOf(to)]
    const merged = list.filter((item, index) => list.findIndex(({ id }) => id === item.id) === index)
    storedQueues.remove(from)
    if (isOpen(from)) owner.value = to
    if (merged.length || isOpen(to)) change(to, () => merged)
  }

  const addToQueue: Queue['addToQueue'] = async (item, { conversationId, projectId, subprojectId }) => {
    const entry: KeptItem = { ...item, _projectId: projectId, _subprojectId: subprojectId }
    change(conversationId, (list) => put(list, entry))
    void syncQueuePersistence(conversationId)
    await enqueue(conversationId, entry)
  }

  const changeInQueue: Queue['changeInQueue'] = async (conversationId, id, changes) => {
    const { text, attachments, reply_to, is_editing } = changes
    const told = { text, attachments, reply_to, is_editing }
    const isNews = text !== undefined || attachments !== undefined || reply_to !== undefined
    const find = () => listOf(conversationId).find((item) => item.id === id)
    const wasConfirmed = find()?._isConfirmed ?? true
    change(conversationId, (list) =>
      list.map((item) => (item.id === id ? { ...item, ...changes, ...(isNews && { _isConfirmed: false }) } : item)),
    )
    const sent = find()
    const { ok, status } = await server.patch(`/api/chat/queue/item/${encodeURIComponent(id)}`, told)
    const now = find()
    // The server may have started the entry meanwhile. One that it never knew has to be sent whole.
    if (sent && (ok || (status === 404 && wasConfirmed))) confirm(conversationId, sent)
    else if (now && status === 404) await enqueue(conversationId, now)
    await syncQueuePersistence(conversationId)
  }

  async function syncQueuePersistence(conversationId: string | null = owner.value) {
    if (!conversationId || !isOpen(conversationId)) return
    storedQueues.write(conversationId, items.value)
    if (!isComplete || awaitsEarlierPrompt(conversationId)) return
    await server.post('/api/chat/queue/sync', { conversation_id: conversationId, queue: items.value.map(toWire) })
  }

  /**
   * The prompt before which the queue waits is still on its way. In an idle conversation the server would start what
   * comes first: the queue follows as soon as that prompt has arrived.
   */
  const awaitsEarlierPrompt = (conversationId: string) => workspace.delivery.hasPendingDelivery(conversationId)

  /** Hands one entry to the server. What does not arrive stays unconfirmed and is sent again. */
  async function enqueue(conversationId: string, item: KeptItem) {
    if (underway.has(item.id) || awaitsEarlierPrompt(conversationId)) return
    underway.add(item.id)
    try {
      await client.enqueuePrompt(enqueueBody(conversationId, item))
      confirm(conversationId, item)
    } catch (error) {
      console.warn('[Queue]', (error as Error).message)
    } finally {
      underway.delete(item.id)
    }
  }

  function enqueueBody(conversationId: string, item: QueueItem) {
    const { _projectId, _subprojectId }: KeptItem = item
    const place = workspace.projects.placeOf({ projectId: _projectId, subprojectId: _subprojectId })
    return {
      id: item.id,
      conversation_id: conversationId,
      project_id: place.projectId,
      subproject_id: place.subprojectId,
      text: item.text,
      attachments: item.attachments ?? [],
      reply_to: item.reply_to ?? null,
      model: workspace.turns.chatModel.value,
      effort: workspace.turns.chatEffort.value,
      created_at: secondsOf(item.created_at),
      ...(item.updated_at && { updated_at: item.updated_at }),
      ...(item._isVoiceTranscribing && { _isVoiceTranscribing: true }),
    }
  }

  /** Only as it was sent: it may have been changed again since. */
  function confirm(conversationId: string, sent: KeptItem) {
    const contents = JSON.stringify([sent.text, sent.attachments, sent.reply_to])
    const isSent = (item: KeptItem) =>
      item.id === sent.id && JSON.stringify([item.text, item.attachments, item.reply_to]) === contents
    if (!listOf(conversationId).some(isSent)) return
    change(conversationId, (list) => list.map((item) => (isSent(item) ? { ...item, _isConfirmed: true } : item)))
  }

  async function resend(conversationId: string) {
    for (const { id } of listOf(conversationId)) {
      const item = listOf(conversationId).find((one) => one.id === id)
      if (item && !item._isConfirmed) await enqueue(conversationId, item)
    }
  }

  async function resendUnconfirmed(conversationId?: string) {
    await Promise.all(conversationId ? [resend(conversationId)] : storedQueues.conversationIds().map(resend))
  }

  /** Keeps a late list from bringing entries back, unless the server did not hear that they go. */
  async function withdraw(ids: string[], path: string) {
    for (const id of ids) removed.add(id)
    const { ok } = await server.delete(path)
    if (!ok) for (const id of ids) removed.delete(id)
  }

  function withdrawFromQueue(conversationId: string, id: string) {
    change(conversationId, (list) => list.filter((item) => item.id !== id))
    return withdraw([id], `/api/chat/queue/item/${encodeURIComponent(id)}`)
  }

  return {
    items,
    owner,
    getPosition,
    isOpen,
    change,
    withdraw,
    enqueueBody,
    openQueue,
    takeLoadedQueue,
    takeServerQueue,
    takeServerItem,
    renameQueue,
    addToQueue,
    changeInQueue,
    withdrawFromQueue,
    syncQueuePersistence,
    resendUnconfirmed,
    queuedCards: () => items.value.map(cardOf),
  }
}

const put = (list: KeptItem[], entry: KeptItem) =>
  list.some(({ id }) => id === entry.id)
    ? list.map((item) => (item.id === entry.id ? { ...item, ...entry } : item))
    : [...list, entry]

/** What only this device needs to know about an entry stays here. */
export function toWire({ _isConfirmed, _projectId, _subprojectId, ...item }: KeptItem): QueueItem {
  return item
}

const secondsOf = (time: QueueItem['created_at']) =>
  typeof time === 'number' ? time : (Date.parse(time ?? '') || Date.now()) / 1000

function cardOf(item: QueueItem): ChatMessage {
  return {
    id: item.id,
    queueId: item.id,
    sender: 'user',
    text: item.text,
    attachments: item.attachments ?? [],
    reply_to: item.reply_to ?? null,
    isQueued: true,
    _isEdited: Boolean(item.is_edited || item._isEdited),
    _isVoicePrompt: item._isVoicePrompt,
    _isVoiceTranscribing: item._isVoiceTranscribing,
    created_at: new Date(secondsOf(item.created_at) * 1000).toISOString(),
  }
}
