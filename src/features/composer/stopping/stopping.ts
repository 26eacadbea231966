import { ref, watch } from 'vue'
import { inTime, untilAnswered } from '@/platform/requests/patience'
import type { Reply } from '@/platform/server'
import { stoppedHere } from '@/text/turns/endings'
import { isSentPrompt, isStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ServerTask } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { CancelKind, Composer } from '../contract'

type Neighbours = Pick<
  Workspace,
  'composer' | 'conversations' | 'delivery' | 'queue' | 'running' | 'server' | 'toast' | 'turns'
>

/** What runs, by conversation. */
interface Status {
  tasks?: Record<string, ServerTask>
}

const GHOST_TAP_MS = 850
const NEXT_PROMPT_AFTER_MS = 1200
const REQUEST_MS = 10_000
const REPEATED_AFTER_MS = 2500
const MEANT_FOR_MS = 5 * 60_000
/** The server's clock is known to a second. */
const CLOCK_TOLERANCE_MS = 1000

/** Ends turns and takes prompts away, after one question. */
export function createStopping(workspace: Neighbours) {
  const showConfirmCancelModal = ref(false)
  const confirmCancelType = ref<CancelKind>('stop')
  const confirmCancelTargetId = ref<string | null>(null)
  const confirmCancelPromptSnippet = ref('')
  let lastCancelActionTimestamp = 0
  let isStoppingAll = false

  const markCancelActionTime = () => void (lastCancelActionTimestamp = Date.now())
  const isCancelActionThrottled = () => Date.now() - lastCancelActionTimestamp < GHOST_TAP_MS

  function promptCancelAction(type: CancelKind, targetId: string | null = null, snippet = '') {
    confirmCancelType.value = type
    confirmCancelTargetId.value = targetId
    confirmCancelPromptSnippet.value = snippet
    isStoppingAll = false
    showConfirmCancelModal.value = true
  }

  function executeConfirmedCancel() {
    markCancelActionTime()
    showConfirmCancelModal.value = false
    const { queue, toast } = workspace
    const target = confirmCancelTargetId.value
    if (confirmCancelType.value === 'stop') doCancelMessage(target)
    else if (confirmCancelType.value === 'clearQueue') queue.doClearQueue()
    else if (target) queue.doRemoveFromQueue(target)
    if (isStoppingAll) toast.showGuideToast('🛑 Tüm istem sırası ve betik durduruldu.')
  }

  function cancelConfirmationDialog() {
    markCancelActionTime()
    showConfirmCancelModal.value = false
    confirmCancelTargetId.value = null
    confirmCancelPromptSnippet.value = ''
  }

  function cancelMessage(pressed?: ChatMessage) {
    markCancelActionTime()
    const { activeConversationId, messages } = workspace.conversations
    const isOwn = (card: ChatMessage) => isStreamingAnswer(card) && !card.parallelConvId
    const answer = pressed ?? messages.value.findLast(isOwn)
    const prompt = workspace.turns.getLinkedUserPrompt(answer) ?? messages.value.findLast(isSentPrompt)
    promptCancelAction('stop', answer?.parallelConvId || activeConversationId.value, prompt?.text ?? '')
  }

  function doCancelMessage(conversationId: string | null = null) {
    markCancelActionTime()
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
      const { item_id: id, prompt: text, attachments, reply_to: replyTo } = payload
      composer.returnToWriter({ id, text, attachments, replyTo })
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
      const status = isRepeated ? await server.get<Status>('/api/chat/status', inTime(REQUEST_MS)) : null
      isRepeated = true
      const begunAt = server.deviceTime(status?.body?.tasks?.[conversationId!]?.started_at ?? Infinity)
      // What runs by now may be the next prompt.
      if (status && begunAt > pressedAt + CLOCK_TOLERANCE_MS) return status
      return server.post(`/api/chat/cancel${query}`, undefined, inTime(REQUEST_MS))
    }
    const isStillMeant = () => conversationId !== null && Date.now() - pressedAt <= MEANT_FOR_MS
    return untilAnswered(ask, { pauseMs: REPEATED_AFTER_MS, isStillMeant })
  }

  function stopAllQueuedPrompts() {
    const { queue } = workspace
    queue.closeQueueCountdown()
    queue.clearQueue()
    isStoppingAll = showConfirmCancelModal.value && confirmCancelType.value === 'clearQueue'
  }

  function startStopping() {
    const { activeConversationId, currentIdOf } = workspace.conversations
    // The question was about the conversation that has just left the screen.
    watch(activeConversationId, (id) => {
      const target = confirmCancelTargetId.value
      const isAboutAnother = confirmCancelType.value === 'stop' && target !== null && currentIdOf(target) !== id
      if (showConfirmCancelModal.value && isAboutAnother) cancelConfirmationDialog()
    })
    // Or about what has gone on meanwhile: a yes would stop the next prompt, or take away one that has run.
    watch([showConfirmCancelModal, isStillThere], ([isAsked, isThere], [wasAsked, wasThere]) => {
      if (isAsked && wasAsked && wasThere && !isThere) cancelConfirmationDialog()
    })
  }

  function isStillThere(): boolean {
    const target = confirmCancelTargetId.value
    const waiting = workspace.queue.displayedMessageQueue.value
    // Another answer may go on beside it.
    if (confirmCancelType.value === 'stop')
      return (
        target !== null && workspace.conversations.currentIdOf(target) in workspace.running.runningConversations.value
      )
    if (confirmCancelType.value === 'clearQueue') return waiting.length > 0
    return waiting.some(({ id }) => id === target)
  }

  const offered = {
    showConfirmCancelModal,
    confirmCancelType,
    confirmCancelTargetId,
    confirmCancelPromptSnippet,
    promptCancelAction,
    executeConfirmedCancel,
    cancelConfirmationDialog,
    isCancelActionThrottled,
    markCancelActionTime,
    cancelMessage,
    doCancelMessage,
    stopAllQueuedPrompts,
  } satisfies Partial<Composer>
  return { offered, startStopping }
}
