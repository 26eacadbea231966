import { inTime, untilAnswered } from '@/platform/requests/patience'
import { isRefusal } from '@/platform/requests/failures'
import type { Reply } from '@/platform/server'
import { awaitsWords } from '@/text/prompts/spokenPrompts'
import { waitingCard } from '@/wire/cards'
import type { ChatMessage, ConversationDetail } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { Queue } from '../contract'
import { awaitsFiles, upToUnfinished } from '../sending/filesUnderWay'
import { createSender, itemPath } from '../sending/sender'
import { createLateChanges, type LateChange } from '../sending/lateChanges'
import { createKeptLists } from './keptLists'
import {
  alreadyAsked,
  hasLeft,
  isChanged,
  isUnaccounted,
  isUnconfirmed,
  type KeptItem,
  mergeQueue,
  type QueueSources,
  versionOf,
  withLocalEdit,
} from './mergeQueue'
import { storedQueues } from './storedQueues'

type Neighbours = Pick<
  Workspace,
  'composer' | 'conversations' | 'delivery' | 'projects' | 'queue' | 'server' | 'toast' | 'turns'
>

/** An event may come this much later than the answer to a request that was made after it. */
const LATEST_NEWS_MS = 5000

export type QueueList = ReturnType<typeof createQueueList>

/** The queue of the open conversation and the stored copies of all, as the server and this device's owner change them. */
export function createQueueList(workspace: Neighbours) {
  const { server } = workspace
  const lists = createKeptLists()
  const { items, owner, isOpen, listOf, change } = lists
  const sender = createSender(workspace, lists)
  const { sendUnconfirmed, enqueueBody } = sender
  const lateChanges = createLateChanges(sendLateChange)
  /** The server's list has been merged in. Before that, a whole list from here would tell the server less than it knows. */
  let isComplete = false
  /** Taken out on this device: a late list of the server's brings none of them back. */
  const removed = new Set(lateChanges.removals())
  /** What a list has taken away. It may have been an old one: when the next one brings it back, it is this device's still. */
  const missed = new Map<string, KeptItem>()

  async function sendLateChange({ conversationId, item, isGone }: LateChange) {
    if (!isGone) return sender.sendChange(conversationId, item)
    const reply = await server.delete(itemPath(item.id), { ...inTime(), keepalive: true })
    // The server has it, and does not let it go.
    if (isRefusal(reply) && reply.status !== 404) removed.delete(item.id)
    return reply
  }

  /** What its owner has written for a prompt that has started counts all the same. */
  function sendEditsOf(conversationId: string, started: KeptItem[]) {
    const edited = started.filter((item) => hasLeft(item) && isChanged(item) && isUnconfirmed(item) && item.updated_at)
    void lateChanges.send(edited.map((item) => ({ conversationId, item: { ...item, is_editing: false } })))
  }

  /** What its owner has taken out must not run because a request got lost. */
  function withdraw(conversationId: string, ids: string[], sendAtOnce?: () => Promise<Reply>) {
    for (const id of ids) removed.add(id)
    lists.announceRemoved(ids)
    const gone = ids.map((id) => ({ conversationId, item: { id }, isGone: true }))
    return lateChanges.send(gone, sendAtOnce)
  }

  /** In one request, which takes along whatever the server has when it arrives. */
  async function emptyOnServer(conversationId: string): Promise<Reply> {
    lists.beingEmptied.add(conversationId)
    const path = `/api/chat/queue?conversation_id=${encodeURIComponent(conversationId)}`
    const reply = await server.delete(path, { ...inTime(), keepalive: true })
    lists.beingEmptied.delete(conversationId)
    void sendUnconfirmed(conversationId)
    return reply
  }

  function openQueue(conversationId: string | null) {
    if (conversationId === owner.value) return
    isComplete = false
    lists.open(conversationId)
  }

  function merge(conversationId: string, sources: Omit<QueueSources, 'local' | 'removed' | 'deviceTime'>) {
    const before = listOf(conversationId)
    const { deviceTime } = server
    const back = sources.server.flatMap((item) => missed.get(item?.id ?? '') ?? [])
    const list = change(conversationId, (local) =>
      mergeQueue({ ...sources, local: [...local, ...back], removed, deviceTime }),
    )
    const gone = before.filter(({ id }) => !removed.has(id) && !list.some((item) => item.id === id))
    for (const item of gone) missed.set(item.id, { ...item, is_editing: undefined, _confirmed: versionOf(item) })
    // As far as this list tells, they have started.
    sendEditsOf(conversationId, gone)
    return list
  }

  const mergeLoadedQueue: Queue['mergeLoadedQueue'] = (id, detail, running = detail.active_task, listedAt) => {
    if (isOpen(id)) isComplete = true
    if (detail.is_closed) return closeQueue(id, detail.messages)
    merge(id, { server: detail.queue ?? [], listedAt, running, transcript: detail.messages })
    // What its transcript does not know has never run. Words that were not there when an older page ended never come.
    const isLost = (item: KeptItem) => isUnaccounted(item) && awaitsWords(item)
    const known = { _version: 1, _confirmed: 0, _projectId: detail.project_id, _subprojectId: detail.subproject_id }
    const account = (item: KeptItem) => (isUnaccounted(item) ? { ...item, ...known } : item)
    const list = change(id, (all) => all.filter((item) => !isLost(item)).map(account))
    void sendUnconfirmed(id)
    return list
  }

  /** Whether a prompt has run of which no account was kept, its conversation tells. */
  async function settleUnaccounted(id: string) {
    if (!listOf(id).some(isUnaccounted)) return
    const askedAt = Date.now()
    const address = `/api/conversations/${encodeURIComponent(id)}`
    const { status, body } = await server.get<ConversationDetail>(address, inTime())
    if (body?.id === id) mergeLoadedQueue(id, body, body.active_task, askedAt)
    else if (status) await workspace.queue.returnFromRemoved(id)
  }

  /** A closed conversation takes nothing more: what may never have arrived there goes back to its writer. */
  function closeQueue(conversationId: string, transcript: ChatMessage[] = []): KeptItem[] {
    const asked = alreadyAsked(listOf(conversationId), transcript)
    for (const item of listOf(conversationId))
      if (isUnconfirmed(item) && !asked.has(item.id)) sender.returnToWriter(conversationId, item, 'Sohbet kapatılmış.')
    if (isOpen(conversationId)) items.value = []
    storedQueues.remove(conversationId)
    return []
  }

  const mergeServerQueue: Queue['mergeServerQueue'] = (id, queue, running) => {
    if (!isOpen(id)) return []
    isComplete = true
    const before = items.value
    const asked = workspace.conversations.messages.value.filter((card) => !card.isQueued)
    const list = merge(id, { server: queue, listedAt: Date.now() - LATEST_NEWS_MS, running, transcript: asked })
    // What has left the queue without having been asked was taken out on another device, and so goes here.
    const gone = before.map((item) => item.id).filter((one) => !list.some((item) => item.id === one))
    if (gone.length) removeCards(gone)
    return list
  }

  function mergeServerItem(conversationId: string, item: QueueItem) {
    if (!isOpen(conversationId) || removed.has(item.id)) return
    const copy = lists.find(conversationId, item.id)
    const told = withLocalEdit(item, copy, Date.now() - LATEST_NEWS_MS, server.deviceTime)
    change(conversationId, (list) => put(list, told))
  }

  function renameQueue(from: string, to: string) {
    if (from === to) return
    const list = [...listOf(from), ...listOf(to)]
    const merged = list.filter((item, index) => list.findIndex(({ id }) => id === item.id) === index)
    storedQueues.remove(from)
    if (isOpen(from)) owner.value = to
    if (merged.length || isOpen(to)) change(to, () => merged)
    if (merged.length) void sendUnconfirmed(to)
  }

  const addToQueue: Queue['addToQueue'] = async (item, { conversationId, projectId, subprojectId }) => {
    const entry: KeptItem = { ...item, _version: 1, _projectId: projectId, _subprojectId: subprojectId }
    change(conversationId, (list) => put(list, entry))
    void syncQueuePersistence(conversationId)
    await sendUnconfirmed(conversationId)
  }

  const changeInQueue: Queue['changeInQueue'] = async (conversationId, id, changes) => {
    if (changes.is_editing) lists.editedHere.add(id)
    else if (changes.is_editing === false) lists.editedHere.delete(id)
    const item = lists.find(conversationId, id)
    if (Object.keys(changes).every((name) => name === 'is_editing')) return hold(conversationId, id, changes, item)
    // Not in the list for the moment, but on the server: in its queue, or asked already.
    if (!item) return lateChanges.send([{ conversationId, item: { id, ...changes } }])
    lists.changeItem(conversationId, id, { ...changes, _version: versionOf(item) + 1 })
    await sendUnconfirmed(conversationId)
    if (changes.is_editing !== true) await syncQueuePersistence(conversationId)
  }

  /** That an edit opens or ends without new words makes no other version of a prompt: its old words are not told again. */
  async function hold(conversationId: string, id: string, { is_editing }: Partial<QueueItem>, item?: KeptItem) {
    if (item) lists.changeItem(conversationId, id, { is_editing })
    if (item && !hasLeft(item)) return sendUnconfirmed(conversationId)
    if (!is_editing) return lateChanges.send([{ conversationId, item: { id, is_editing } }])
    const isStillMeant = () => lists.editedHere.has(id)
    await untilAnswered(() => sender.sendChange(conversationId, { id, is_editing }), { isStillMeant })
  }

  async function syncQueuePersistence(conversationId: string | null = owner.value) {
    if (!conversationId || !isOpen(conversationId)) return
    storedQueues.write(conversationId, listOf(conversationId))
    if (!isComplete || workspace.delivery.hasPendingDelivery(conversationId)) return
    const known = lists.beingEmptied.has(conversationId) ? [] : items.value.filter((item) => !isUnaccounted(item))
    const queue = upToUnconfirmedEdit(upToUnfinished(known)).map(lists.asKnownHere).map(toWire)
    const told = new Set(queue.map(({ id }) => id))
    // The server may start any of them from now on: an edit looks for it there.
    change(conversationId, (list) =>
      list.map((item) => (told.has(item.id) ? { ...item, _confirmed: item._confirmed ?? 0 } : item)),
    )
    await server.post('/api/chat/queue/sync', { conversation_id: conversationId, queue })
  }

  async function resendUnconfirmed(conversationId?: string) {
    if (conversationId) return sendUnconfirmed(conversationId)
    void lateChanges.sendAll(true)
    const all = storedQueues.conversationIds()
    const settled = all.map(settleUnaccounted)
    await Promise.all(all.filter((id) => listOf(id).some(awaitsFiles)).map(workspace.queue.goWithoutLostFiles))
    await Promise.all([...all.map(sendUnconfirmed), ...settled])
  }

  const removeCards = (ids: string[]) =>
    workspace.conversations.removeCards((card) => Boolean(card.isQueued) && ids.includes(card.id))

  return {
    items,
    owner,
    removals: lists.removals,
    isOpen,
    listOf,
    find: lists.find,
    change,
    drop: lists.drop,
    keepShown: lists.keepShown,
    sendEditsOf,
    removed,
    withdraw,
    emptyOnServer,
    removeCards,
    enqueueBody,
    returnToWriter: sender.returnToWriter,
    openQueue,
    mergeLoadedQueue,
    mergeServerQueue,
    mergeServerItem,
    renameQueue,
    addToQueue,
    changeInQueue,
    syncQueuePersistence,
    resendUnconfirmed,
    queuedCards: () => items.value.map((item) => ({ ...waitingCard(item), _isHeard: true })),
  }
}

const put = (list: KeptItem[], entry: KeptItem) =>
  list.some(({ id }) => id === entry.id)
    ? list.map((item) => (item.id === entry.id ? { ...item, ...entry } : item))
    : [...list, entry]

/**
 * The server passes over a prompt that it believes to be open in an edit. What it has not got yet stays here until it has
 * heard that the edit has ended.
 */
function upToUnconfirmedEdit(list: KeptItem[]): KeptItem[] {
  const edited = list.findIndex((item) => hasLeft(item) && isChanged(item) && isUnconfirmed(item) && item.updated_at)
  return edited < 0 ? list : list.filter((item, index) => hasLeft(item) || index < edited)
}

/** What only this device needs to know about an entry stays here. */
export function toWire({
  _version,
  _confirmed,
  _confirmedAt,
  _projectId,
  _subprojectId,
  ...item
}: KeptItem): QueueItem {
  return item
}
