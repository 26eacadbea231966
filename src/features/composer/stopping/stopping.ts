import { watch } from 'vue'
import { inTime, untilAnswered } from '@/platform/requests/patience'
import type { Reply } from '@/platform/server'
import { stoppedHere } from '@/text/turns/endings'
import type { StatusReply } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { Composer } from '../contract'

type Neighbours = Pick<
  Workspace,
  'composer' | 'conversations' | 'delivery' | 'queue' | 'running' | 'server' | 'toast' | 'turns'
>

const NEXT_PROMPT_AFTER_MS = 1200
const REQUEST_MS = 10_000
const REPEATED_AFTER_MS = 2500
const MEANT_FOR_MS = 5 * 60_000
/** The server's clock is known to a second. */
const CLOCK_TOLERANCE_MS = 1000

/** Stops a turn here at once, and on the server as soon as that can be reached. */
export function createStopping(workspace: Neighbours): Pick<Composer, 'doCancelMessage'> {
  function doCancelMessage(conversationId: string | null = null) {
    workspace.composer.markCancelActionTime()
    const { conversations, delivery, queue, toast, turns } = workspace
    const openId = conversations.activeConversationId.value
    const stopped = conversationId ? conversations.currentIdOf(conversationId) : openId
    // What a dead line takes in may arrive much later, and stop another prompt.
    if (delivery.isChatWsHealthy()) delivery.sendChatAction({ action: 'cancel', conversation_id: stopped })
    const isTold = requestStop(stopped)
    if (stopped) {
      turns.endTurn(stopped, { tools: 'CANCELLED', lastWords: stoppedHere, isAhead: true })
      returnUndelivered(stopped)
    }
    // What waits behind a sub-task's parent does not wait for the sub-task.
    const hasNext = stopped === openId && queue.messageQueue.value.length > 0
    toast.showGuideToast(
      hasNext ? '⏹ Mevcut işlem durduruldu. Sırada bekleyen istem hazırlanıyor...' : '⏹ İstem yanıtı durduruldu.',
    )
    if (stopped) void runNext(stopped, hasNext, isTold)
    void isTold.then((reply) => reply.status === 403 && tellThatItGoesOn(stopped, reply))
  }

  /** The server heeds no stop of his. */
  function tellThatItGoesOn(id: string | null, { detail }: Reply) {
    const { conversations, toast } = workspace
    toast.showGuideToast(detail, 'Durdurulamadı', '⚠️')
    if (id === conversations.activeConversationId.value) void conversations.loadConversation(id!, { skipScroll: true })
  }

  /** They go no more, and no transcript will have them. */
  function returnUndelivered(conversationId: string) {
    const { composer, conversations, delivery } = workspace
    const undelivered = delivery
      .pendingPromptDeliveries()
      .filter(({ payload }) => conversations.currentIdOf(payload.conversation_id) === conversationId)
    delivery.markPromptDeliveryAcked(conversationId)
    for (const { payload } of undelivered) {
      const { prompt: text, attachments, reply_to: replyTo } = payload
      composer.returnToWriter({ text, attachments, replyTo, conversationId })
    }
    if (undelivered.length) stopLateArrival(undelivered.map(({ payload }) => payload.item_id))
  }

  /** What was on its way may reach the server after its stop. */
  function stopLateArrival(ids: (string | undefined)[]) {
    const { runningConversations } = workspace.running
    const isIt = (id: string) => ids.includes(runningConversations.value[id]!.firstPromptId ?? '')
    const end = watch(
      () => Object.keys(runningConversations.value).find(isIt),
      (id) => id && void runNext(id, true, requestStop(id)),
    )
    setTimeout(end, MEANT_FOR_MS)
  }

  /** After a stop the server waits until it is asked to go on, whatever is open here by then. */
  async function runNext(stopped: string, hasNext: boolean, isTold: Promise<unknown>) {
    const { conversations, queue, running } = workspace
    const pressedAt = Date.now()
    await Promise.all([isTold, new Promise((wake) => setTimeout(wake, NEXT_PROMPT_AFTER_MS))])
    const id = conversations.currentIdOf(stopped)
    // Something may have been written and sent while the line was down.
    const isLate = Date.now() - pressedAt >= REPEATED_AFTER_MS
    const isIdle = !(id in running.runningConversations.value)
    if (isLate || (hasNext && isIdle)) void queue.processNextInQueue(null, id)
  }

  /** Without a network the answer goes on unseen: the request is repeated as long as that turn runs. */
  function requestStop(conversationId: string | null) {
    const { server } = workspace
    const pressedAt = Date.now()
    const query = conversationId ? `?conversation_id=${encodeURIComponent(conversationId)}` : ''
    let isRepeated = false

    async function ask(): Promise<Reply> {
      const status = isRepeated ? await server.get<StatusReply>('/api/chat/status', inTime(REQUEST_MS)) : null
      isRepeated = true
      const begunAt = server.deviceTime(status?.body?.tasks?.[conversationId!]?.started_at ?? Infinity)
      // What runs by now may be the next prompt.
      if (status && begunAt > pressedAt + CLOCK_TOLERANCE_MS) return status
      return server.post(`/api/chat/cancel${query}`, undefined, inTime(REQUEST_MS))
    }
    const isStillMeant = () => conversationId !== null && Date.now() - pressedAt <= MEANT_FOR_MS
    return untilAnswered(ask, { pauseMs: REPEATED_AFTER_MS, isStillMeant })
  }

  return { doCancelMessage }
}
