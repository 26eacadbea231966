import { isRefusal } from '@/platform/requests/failures'
import { inTime } from '@/platform/requests/patience'
import { promptWaits } from '@/text/prompts/delivering'
import type { PromptPayload, PromptReceipt } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { createChatSocket } from './chatSocket'
import type { Outbox, Parcel } from './outbox'

const ACKNOWLEDGED_WITHIN_MS = 8000
const HTTP_ATTEMPTS = 45
const QUICK_ATTEMPTS = 6
const QUICK_RETRY_MS = 2500
const SLOW_RETRY_MS = 5000
const ASK_STATUS_AFTER_MS = 800

interface Line extends Pick<ReturnType<typeof createChatSocket>, 'initChatWs' | 'isOpen' | 'sendChatAction'> {
  isHealthy(): boolean
  noteSignOfLife(): void
}

/**
 * Carries prompts to the server: over the socket, else over HTTP, again and again. Within a conversation one follows
 * the other, so that they arrive in the order in which they were written; conversations do not wait for each other.
 */
export function createCourier(
  workspace: Pick<
    Workspace,
    'server' | 'turns' | 'attachments' | 'composer' | 'conversations' | 'queue' | 'catchingUp' | 'toast'
  >,
  outbox: Outbox,
  line: Line,
) {
  function send(payload: PromptPayload, lane: string) {
    // What an earlier page left behind was written first.
    outbox.restore()
    outbox.add(payload, lane)
    if (!line.isOpen()) {
      line.initChatWs()
      for (const parcel of outbox.inLane(lane)) if (parcel.state === 'resting') wake(parcel)
    }
    sendNext(lane)
  }

  function sendNext(lane: string, isFlush = false) {
    const parcels = outbox.inLane(lane)
    const next = parcels.find(({ state }) => state === 'waiting')
    const isUnderWay = parcels.some(({ state }) => state === 'underWay')
    // A prompt that the server cannot take may be passed, but only while the server is known to be there.
    const isHeldUp = !line.isOpen() && parcels.some(({ state }) => state === 'resting')
    if (!next || isUnderWay || isHeldUp) return
    next.state = 'underWay'
    next.wasSent = true
    // Events name no addition: only the answer to a request tells for certain that it has arrived.
    const maySocketCarry = !next.goesByHttp && next.payload.action === 'send'
    if (maySocketCarry && line.sendChatAction(next.payload)) {
      next.goesByHttp = true
      next.timer = setTimeout(() => giveUpOnSocket(next), ACKNOWLEDGED_WITHIN_MS)
    } else void deliverPromptViaHttpFallback(next, 1, isFlush)
  }

  /**
   * Nothing was heard of the prompt, or that it is refused: the answer to a request says whether for good, and why. A
   * socket that was silent all the while is dead, however open it looks.
   */
  function giveUpOnSocket(parcel: Parcel) {
    void deliverPromptViaHttpFallback(parcel)
    if (!line.isHealthy()) line.initChatWs()
  }

  async function deliverPromptViaHttpFallback(parcel: Parcel, attempt = 1, isFlush = false) {
    const journey = Symbol(attempt)
    Object.assign(parcel, { journey, goesByHttp: true, isLeftAlone: isFlush })
    const reply = await post(parcel)
    if (parcel.journey === journey) parcel.isLeftAlone = false
    if (reply.ok && reply.body) return arrived(parcel, reply.body)
    if (!outbox.has(parcel)) return
    if (isRefusal(reply)) return refused(parcel, reply.detail)
    if (!reply.status || reply.ok) console.warn(`HTTP prompt fallback attempt ${attempt} failed:`, reply.status)
    if (parcel.journey === journey) tryAgain(parcel, attempt)
  }

  const post = ({ payload }: Parcel) => workspace.server.post<PromptReceipt>('/api/chat/send', payload, inTime())

  function tryAgain(parcel: Parcel, attempt: number) {
    if (attempt >= HTTP_ATTEMPTS) {
      parcel.state = 'resting'
      return sendNext(parcel.lane)
    }
    const { turns, conversations } = workspace
    if (turns.isGenerating.value && conversations.activeConversationId.value === parcel.lane)
      turns.showTurnStep({ status: promptWaits })
    const pause = attempt <= QUICK_ATTEMPTS ? QUICK_RETRY_MS : SLOW_RETRY_MS
    parcel.timer = setTimeout(() => void deliverPromptViaHttpFallback(parcel, attempt + 1), pause)
  }

  function arrived(parcel: Parcel, receipt: PromptReceipt) {
    line.noteSignOfLife()
    if (receipt.conversation_id && receipt.conversation_id !== parcel.lane)
      follow(parcel, receipt.conversation_id, receipt)
    settle([parcel])
    setTimeout(() => void workspace.catchingUp.checkActiveChatStatus(true), ASK_STATUS_AFTER_MS)
  }

  /** Another conversation has taken the prompt: what follows goes there too, and so does whoever still looks at it. */
  function follow({ lane, payload }: Parcel, takenBy: string, { redirected_from_closed, target_title }: PromptReceipt) {
    const { activeConversationId, adoptConversationId, conversations } = workspace.conversations
    // One that the server knows under its own id is no other one, whatever a receipt says.
    const isKept = conversations.value.some(({ id, isUnlisted }) => id === lane && !isUnlisted)
    if (isKept && !redirected_from_closed) return
    outbox.joinLanes(lane, takenBy)
    if (activeConversationId.value !== (payload.conversation_id ? lane : null)) return
    if (!redirected_from_closed) return adoptConversationId(takenBy)
    workspace.turns.handleChatEvent({
      type: 'conversation_redirected_from_closed',
      from_conversation_id: lane,
      to_conversation_id: takenBy,
      title: target_title,
    })
  }

  /**
   * The server will never take this prompt. Its writer gets the words back, and learns why: in the answer card, too,
   * where there is one. That goes as soon as the transcript is read anew, which will have neither.
   */
  function refused(parcel: Parcel, reason: string) {
    const { lane, payload } = parcel
    const refusal = `İstem kabul edilmedi: ${reason || payload.prompt}`
    settle([parcel])
    returnToWriter(payload, refusal)
    workspace.toast.showGuideToast(refusal, 'İstem Gönderilmedi', '⚠️')
    if (payload.action === 'append') return // the turn that it was meant for goes on
    const { item_id: queue_item_id, prompt } = payload
    workspace.turns.handleChatEvent({ type: 'error', conversation_id: lane, queue_item_id, prompt, message: reason })
  }

  function returnToWriter({ prompt: text, reply_to: replyTo, ...payload }: PromptPayload, reason?: string) {
    const attachments = workspace.attachments.mergeAttachments(payload.attachments, [])
    const prompt = { text, attachments, replyTo, conversationId: payload.conversation_id }
    workspace.composer.returnToWriter(prompt, reason)
  }

  function settle(parcels: readonly Parcel[]) {
    parcels.forEach(outbox.remove)
    for (const lane of lanesOf(parcels)) {
      sendNext(lane)
      // What waits behind these prompts was held back until now.
      if (!outbox.inLane(lane).length) void workspace.queue.resendUnconfirmed(lane)
    }
  }

  /** The line has been renewed: every prompt goes again, over HTTP. What is on its way since an earlier opening stays so. */
  function flushPendingOutboxOnReconnect() {
    for (const parcel of outbox.all()) {
      parcel.goesByHttp = true
      if (!parcel.isLeftAlone) wake(parcel)
    }
    sendWaiting()
  }

  /** Also what an earlier page has left behind. */
  function sendWaiting() {
    outbox.restore()
    for (const lane of lanesOf(outbox.all())) sendNext(lane, true)
  }

  return { send, settle, giveUpOnSocket, returnToWriter, flushPendingOutboxOnReconnect, sendWaiting }
}

const lanesOf = (parcels: readonly Parcel[]) => new Set(parcels.map(({ lane }) => lane))

function wake(parcel: Parcel) {
  clearTimeout(parcel.timer)
  parcel.journey = undefined
  parcel.state = 'waiting'
}
