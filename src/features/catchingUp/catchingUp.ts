import { shallowRef } from 'vue'
import { ownOrigin } from '@/platform/addresses'
import { later, offer } from '@/platform/later'
import { patiently } from '@/platform/requests/patience'
import { shell } from '@/platform/shell'
import { readPlace } from '@/platform/storage'
import { sanitizeUserPromptText } from '@/text/prompts/envelope'
import { placedTask } from '@/text/turns/turnStatus'
import { isStreamingAnswer } from '@/wire/cards'
import type { QueueItem } from '@/wire/prompts'
import { finishedTurn, type ServerTask, type StatusReply } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { CatchingUp } from './contract'

type Neighbours = Pick<
  Workspace,
  | 'access'
  | 'conversations'
  | 'delivery'
  | 'notices'
  | 'projects'
  | 'queue'
  | 'reading'
  | 'running'
  | 'server'
  | 'turns'
>

/** No event tells of a project that has been taken away. */
const ASK_AT_LEAST_EVERY_MS = 60_000
/** A reading that takes longer hangs. */
const READ_WITHIN_MS = 60_000

export function createTovinCatchingUpModule(workspace: Neighbours): CatchingUp {
  const missedTurn = later(async () => (await import('./missedTurn')).createMissedTurn(workspace))
  const { endMissedTurn } = offer(missedTurn, 'endMissedTurn')
  const openId = () => workspace.conversations.activeConversationId.value
  const lastEnded = shallowRef<ServerTask[]>([])
  /** What happened later than this may have gone unheard, until the server has told of it. */
  let unheardSince = Infinity
  let askedAt = Date.now()
  /** The conversation in which an answer ended without its last words. */
  let cutShortIn: string | null = null
  /** The conversation that is being read anew. */
  let reading: { id: string; isRead: Promise<unknown> } | null = null

  function syncNativeBackgroundState(isExpectingAnswer: boolean | null = null) {
    const { access, queue, running } = workspace
    const conversationId = openId() || readPlace('tovin_active_conv_id') || ''
    const isWorking = isExpectingAnswer ?? (running.runsIn(conversationId) || queue.messageQueue.value.length > 0)
    shell.call('syncNativeAuth', [
      access.deviceId.value,
      access.deviceToken.value,
      conversationId,
      isWorking,
      ownOrigin(),
    ])
  }

  async function checkActiveChatStatus(forceHttp = false, silentSince = Infinity): Promise<boolean> {
    if (workspace.access.deviceStatus.value !== 'approved') return true
    syncNativeBackgroundState()
    const since = (unheardSince = Math.min(unheardSince, silentSince))
    // It may hang, or be older than what went unheard now.
    if (silentSince !== Infinity) reading = null
    const isToldAll = since === Infinity && Date.now() - askedAt < ASK_AT_LEAST_EVERY_MS
    if (!forceHttp && isToldAll && workspace.delivery.isChatWsHealthy()) return true

    const asked = (askedAt = Date.now())
    const askedFor = openId()
    const query = askedFor ? `?conversation_id=${encodeURIComponent(askedFor)}` : ''
    const { ok, status, body } = await workspace.server.get<StatusReply>(`/api/chat/status${query}`)
    // Its project has been taken away.
    if (status === 403) void workspace.conversations.fetchConversations()
    if (!ok || !body) return false
    lastEnded.value = body.recent_finished ?? []

    const { conversations, delivery, running, turns } = workspace
    const isNews = (id: string) => !running.hasTurnedSince(id, asked)
    if (askedFor && !isNews(askedFor)) return checkActiveChatStatus(true)
    const toldOf = (body.is_running && body.task?.conversation_id) || ''
    const runningId = isNews(toldOf) && toldOf
    for (const [id, task] of Object.entries(body.tasks ?? {}))
      if (isNews(id)) running.upsertRunningConversationFromServerTask(id, task)
    if (runningId && conversations.mayOpenByItself()) void conversations.loadConversation(runningId)
    if (runningId) turns.followTask(runningId, placedTask(body.task, body))
    // Unless the server has only now been asked for it.
    const hasMissedEnd = !body.is_running && hasOwnTurn(askedFor) && !delivery.isInPromptStartupGraceWindow(askedFor)
    if (askedFor && hasMissedEnd) endMissedTurn(askedFor, body)
    else if (askedFor && (cutShortIn === askedFor || hasNewsSince(since, askedFor, body))) {
      // It is read when its owner has done, or when the server answers again.
      if (!conversations.isAtRest(askedFor) || conversations.loadedConversationId.value !== askedFor) return true
      // Begun anew with each look, it would never come over a slow line.
      if (reading?.id === askedFor) return true
      const load = conversations.loadConversation(askedFor, { skipScroll: true })
      const own = (reading = { id: askedFor, isRead: patiently(load, READ_WITHIN_MS) })
      const isRead = await own.isRead
      if (reading !== own) return true
      reading = null
      if (!isRead) return true
    }
    unheardSince = Infinity
    cutShortIn = null
    return true
  }

  const hasOwnTurn = (id: string | null) => Boolean(workspace.running.runningConversations.value[id ?? ''])

  function endUnheard(id: string) {
    const { running, turns } = workspace
    const parentId = running.runningConversations.value[id]?.parentConversationId
    if (id === openId()) return void checkActiveChatStatus(true)
    turns.endTurn(id)
    if (parentId && parentId === openId()) readRest()
  }

  function readRest() {
    cutShortIn = openId()
    void checkActiveChatStatus(true, Date.now())
  }

  /** Something was answered or begun, or waits otherwise, while nothing was heard, perhaps by another device. */
  function hasNewsSince(time: number, conversationId: string, reply: StatusReply): boolean {
    if (time === Infinity) return false
    const isLater = (seconds = 0) => workspace.server.deviceTime(seconds) > time
    if (isLater(finishedTurn(reply, conversationId)?.finished_at)) return true
    const { item_id, started_at, queued_prompts = [] } = reply.task ?? {}
    const isShown = workspace.conversations.messages.value.some(
      (card) => isStreamingAnswer(card) && item_id && card.queueId === item_id,
    )
    const waiting = workspace.queue.messageQueue.value
    return (isLater(started_at) && !isShown) || contentOf(queued_prompts) !== contentOf(waiting)
  }

  return { lastEnded, checkActiveChatStatus, endUnheard, readRest, syncNativeBackgroundState }
}

/** What its reader sees of it. */
const contentOf = (queue: readonly QueueItem[]) =>
  JSON.stringify(
    queue.map(({ id, text, reply_to, attachments = [] }) => [
      id,
      sanitizeUserPromptText(text),
      reply_to?.id,
      ...attachments.map(({ url }) => url),
    ]),
  )
