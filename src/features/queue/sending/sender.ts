import { isRefusal } from '@/platform/requests/failures'
import { inTime } from '@/platform/requests/patience'
import type { Reply } from '@/platform/server'
import { epochSeconds } from '@/wire/cards'
import { isLocalFile } from '@/wire/attachments'
import type { ConversationDetail } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { KeptLists } from '../lists/keptLists'
import {
  alreadyAsked,
  hasLeft,
  isChanged,
  isUnaccounted,
  isUnconfirmed,
  type KeptItem,
  versionOf,
} from '../lists/mergeQueue'
import { upToUnfinished } from './filesUnderWay'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'delivery' | 'projects' | 'server' | 'toast' | 'turns'>

const FIRST_PAUSE_MS = 2500
const LONGEST_PAUSE_MS = 30_000

/** An entry, or what is new in it. */
export type ChangedItem = Pick<KeptItem, 'id'> & Partial<KeptItem>

export const itemPath = (id: string) => `/api/chat/queue/item/${encodeURIComponent(id)}`

/**
 * Tells the server what it has not heard of a queue, one entry after the other, again and again until it has it or
 * refuses it. So the prompts of a conversation run in the order in which they were written.
 */
export function createSender(workspace: Neighbours, lists: KeptLists) {
  const { server } = workspace
  const walks = new Map<string, Promise<void>>()
  const changes = new Map<string, Promise<Reply>>()
  const pauses = new Map<string, { length: number; timer?: ReturnType<typeof setTimeout> }>()

  /** Ends when everything is told, or with the first attempt that fails; another one follows by itself. */
  function sendUnconfirmed(conversationId: string): Promise<void> {
    clearTimeout(pauses.get(conversationId)?.timer)
    const walk = walks.get(conversationId) ?? Promise.resolve().then(() => sendAll(conversationId))
    walks.set(conversationId, walk)
    return walk
  }

  async function sendAll(conversationId: string) {
    try {
      for (let item = nextOf(conversationId); item; item = nextOf(conversationId)) {
        const reply = await send(conversationId, item)
        const isRefused = isRefusal(reply)
        const hasRun = isRefused && (await hasRunBefore(conversationId, item))
        if (reply.ok) confirm(conversationId, item)
        else if (!isRefused || hasRun === undefined) return tryLater(conversationId)
        else if (hasRun) lists.drop(conversationId, item.id)
        // Its owner may have taken it out meanwhile, or another tab may have given it back.
        else if (lists.find(conversationId, item.id)) returnToWriter(conversationId, item, reply.detail)
      }
      pauses.delete(conversationId)
      if (lists.listOf(conversationId).some(isNews)) tryLater(conversationId)
    } finally {
      walks.delete(conversationId)
    }
  }

  /**
   * An earlier attempt may have arrived, and only its answer was lost: the refusal is of the copy. Answers nothing where
   * that cannot be learnt now.
   */
  async function hasRunBefore(conversationId: string, item: KeptItem): Promise<boolean | undefined> {
    if (!hasLeft(item) || isChanged(item)) return false
    const address = `/api/conversations/${encodeURIComponent(conversationId)}`
    const reply = await server.get<ConversationDetail>(address)
    if (!reply.body && !isRefusal(reply)) return undefined
    return alreadyAsked([item], reply.body?.messages ?? []).size > 0
  }

  /**
   * An idle conversation starts what comes first. So nothing goes while a prompt that was sent before is still on its
   * way: the queue follows as soon as that one has arrived.
   */
  function nextOf(conversationId: string): KeptItem | undefined {
    if (workspace.delivery.hasPendingDelivery(conversationId) || lists.beingEmptied.has(conversationId))
      return undefined
    return upToUnfinished(lists.listOf(conversationId)).find(isNews)
  }

  function send(conversationId: string, item: KeptItem): Promise<Reply> {
    const isEdit = hasLeft(item) && isChanged(item)
    if (!hasLeft(item)) lists.changeItem(conversationId, item.id, { _confirmed: 0 })
    return isEdit ? sendEdit(conversationId, item) : enqueue(conversationId, item)
  }

  async function sendEdit(conversationId: string, item: KeptItem): Promise<Reply> {
    const edited = await sendChange(conversationId, item)
    if (edited.status !== 404) return edited
    const added = await enqueue(conversationId, item)
    if (!added.ok || !isNewest(conversationId, item)) return added
    // What was sent before may have arrived in between and have started. Then the server drops this copy, and its edit.
    // What it knows neither as waiting nor as asked was taken out elsewhere: the new words are their writer's again.
    const checked = await sendChange(conversationId, item)
    return checked.status === 404 && item.is_editing ? added : checked
  }

  /** One change of a prompt after the other: of two that are on their way at once, the older could arrive last. */
  function sendChange(conversationId: string, item: ChangedItem): Promise<Reply> {
    const change = (changes.get(item.id) ?? Promise.resolve()).then(() => patchItem(conversationId, item))
    changes.set(item.id, change)
    void change.then(() => changes.get(item.id) === change && changes.delete(item.id))
    return change
  }

  /** The server may have started the prompt before its edit arrived. Then it is an edit of what was asked. */
  async function patchItem(conversation_id: string, item: ChangedItem): Promise<Reply> {
    const { id, text, reply_to, is_editing = false } = item
    const news = whatIsNew(lists.asKnownHere(item))
    const inQueue = await patch(itemPath(id), news)
    if (inQueue.status !== 404 || text === undefined || is_editing) return inQueue
    // Files that this page knows only as being uploaded may have arrived from another one: then they stay as they are.
    const content = { text, attachments: news.attachments, reply_to: reply_to ?? null, remove_reply: !reply_to }
    const message = { conversation_id, message_id: id, db_task_id: null, prev_text: '' }
    return patch('/api/chat/prompt/edit', { ...message, ...content })
  }

  /**
   * A request can come late, after the page that sent it has ended. So one that only opens an edit repeats no words, and
   * none names files that are still being uploaded. One that only brings files ends no edit that is open elsewhere.
   */
  function whatIsNew({
    text,
    attachments,
    reply_to,
    updated_at,
    is_editing = updated_at ? false : undefined,
  }: ChangedItem) {
    const isOnlyOpened = is_editing && !updated_at
    return {
      text: isOnlyOpened ? undefined : text,
      attachments: attachments?.some(isLocalFile) ? undefined : attachments,
      reply_to,
      is_editing,
    }
  }

  const patch = (path: string, json: object) => server.patch(path, json, inTime())

  const enqueue = (conversationId: string, item: KeptItem) =>
    server.post('/api/chat/queue/enqueue', enqueueBody(conversationId, item), inTime())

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
      created_at: epochSeconds(item.created_at),
      ...(item.updated_at && { updated_at: item.updated_at }),
      ...(item._isVoiceTranscribing && { _isVoiceTranscribing: true }),
    }
  }

  /** The version that was told: it may have been changed again since. */
  function confirm(conversationId: string, told: KeptItem) {
    lists.changeItem(conversationId, told.id, { _confirmed: versionOf(told), _confirmedAt: Date.now() })
  }

  function isNewest(conversationId: string, told: KeptItem): boolean {
    const now = lists.find(conversationId, told.id)
    return now !== undefined && versionOf(now) === versionOf(told)
  }

  /** The server will never take this prompt. Its writer gets the words back and learns why. */
  function returnToWriter(conversationId: string, item: KeptItem, reason: string) {
    const { composer, conversations, toast } = workspace
    const isOnScreen = lists.isOpen(conversationId)
    lists.drop(conversationId, item.id)
    // Another tab would give the same words back.
    lists.announceRemoved([item.id])
    if (isOnScreen) conversations.removeCards(({ id }) => id === item.id)
    // Its words are not there yet, or stand in the composer, and find their own way.
    if (item._isVoiceTranscribing || composer.editingQueuedMessage.value?.id === item.id) return
    const attachments = item.attachments?.filter((file) => !isLocalFile(file))
    const refusal = `İstem kabul edilmedi: ${reason || item.text}`
    composer.returnToWriter({ text: item.text, attachments, replyTo: item.reply_to, conversationId }, refusal)
    // A closed conversation has no field in which they could be seen.
    const kept = item.text ? 'Yazdıklarınız duruyor.' : ''
    toast.showGuideToast(`${refusal} ${kept}`.trim(), 'İstem Gönderilmedi', '⚠️')
  }

  function tryLater(conversationId: string) {
    const length = Math.min(2 * (pauses.get(conversationId)?.length ?? FIRST_PAUSE_MS / 2), LONGEST_PAUSE_MS)
    pauses.set(conversationId, { length, timer: setTimeout(() => void sendUnconfirmed(conversationId), length) })
  }

  return { sendUnconfirmed, sendChange, enqueueBody, returnToWriter }
}

/** One that nobody knows yet and that is being written again is told when its words are there. */
const isNews = (item: KeptItem) => isUnconfirmed(item) && !isUnaccounted(item) && (hasLeft(item) || !item.is_editing)
