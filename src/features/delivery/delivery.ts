import { ref } from 'vue'
import type { Network } from '@/platform/server'
import { withoutNulls } from '@/platform/withoutNulls'
import type { ChatEvent } from '@/wire/events'
import type { PromptPayload } from '@/wire/prompts'
import { promptIdsOf, type StatusReply } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import { createChatSocket } from './chatSocket'
import type { Delivery } from './contract'
import { createCourier } from './courier'
import { createOutbox } from './outbox'
import { createTurnAge } from './turnAge'

const SOCKET_SILENCE_MS = 7000
/** A gap that is over sooner is not worth a word. */
const GAP_COUNTS_AFTER_MS = 3000
const READ_LIST_AFTER_MS = 1000
const notSent = 'Zamanında gönderilemeyen istem yeniden yazı alanında.'

export function createTovinDeliveryModule(
  workspace: Pick<
    Workspace,
    | 'server'
    | 'access'
    | 'attachments'
    | 'turns'
    | 'conversations'
    | 'composer'
    | 'queue'
    | 'catchingUp'
    | 'connections'
    | 'updates'
    | 'toast'
    | 'users'
  >,
  network: Network,
): Delivery {
  const lastChatWsEventTime = ref(Date.now())
  /** When the server last told something of its own accord. */
  let heardUntil = Date.now()
  const outbox = createOutbox()
  const socket = createChatSocket(workspace, network, { onOpen, onGap, onFrame })
  const courier = createCourier(workspace, outbox, {
    ...socket,
    initChatWs: openSocket,
    isHealthy: isChatWsHealthy,
    noteSignOfLife,
  })
  const age = createTurnAge(workspace, outbox)

  /** What an earlier page left behind leaves as soon as the socket is open, or takes too long to open. */
  function initChatWs() {
    void returnOutdated()
    openSocket()
  }

  /** What is too old is its writer's again, unless it has run, and only the word of it got lost. */
  async function returnOutdated() {
    if (!outbox.hasOutdated()) return
    const { body } = await workspace.server.get<StatusReply>('/api/chat/status')
    if (!body) return
    const ran = promptIdsOf([...Object.values(body.tasks ?? {}), ...(body.recent_finished ?? [])])
    const unsent = outbox.removeOutdated().filter(({ item_id }) => !item_id || !ran.has(item_id))
    for (const payload of unsent) courier.returnToWriter(payload)
    if (unsent.length) workspace.toast.showGuideToast(notSent, 'Gönderilmedi', '↩️')
  }

  function openSocket() {
    workspace.turns.whenEventsAreHeard(socket.initChatWs)
  }

  function noteSignOfLife() {
    lastChatWsEventTime.value = Date.now()
  }

  function isChatWsHealthy() {
    return socket.isOpen() && Date.now() - lastChatWsEventTime.value < SOCKET_SILENCE_MS
  }

  const isLineUp = ref(true)
  let wasOpen = false
  let gap: ReturnType<typeof setTimeout> | undefined

  function onGap() {
    gap ??= setTimeout(() => {
      isLineUp.value = false
      // Some networks let no socket through: what an earlier page has left behind must not wait for one.
      if (!wasOpen) courier.sendWaiting()
    }, GAP_COUNTS_AFTER_MS)
  }

  function onOpen() {
    clearTimeout(gap)
    gap = undefined
    isLineUp.value = true
    noteSignOfLife()
    void returnOutdated()
    courier.flushPendingOutboxOnReconnect()
    void workspace.queue.resendUnconfirmed()
    void workspace.catchingUp.checkActiveChatStatus(true, heardUntil)
    setTimeout(readList, READ_LIST_AFTER_MS)
    // The server ends the line when a sign-in has ended, or its person's rights are others. At the start, whoever was not
    // greeted has just been asked for.
    if (wasOpen || workspace.users.greeting) void workspace.users.lockUnlessSignedIn()
    wasOpen = true
    const { fetchGoogleAccounts, showQuotaSwitchModal } = workspace.connections
    if (showQuotaSwitchModal.value) void fetchGoogleAccounts()
    void workspace.updates.checkForUpdates(true)
  }

  /** What was renamed, merged or deleted while nobody listened. At the start, the list was asked for before. */
  function readList() {
    const { fetchConversations, listState } = workspace.conversations
    if (listState.value === 'ready') void fetchConversations()
  }

  /** One unreadable or mishandled event ends there; the next one is none the worse for it. */
  function onFrame(frame: unknown) {
    noteSignOfLife()
    heardUntil = Date.now()
    try {
      const event: unknown = withoutNulls(JSON.parse(String(frame)))
      if (isEvent(event)) workspace.turns.handleChatEvent(event)
    } catch (error) {
      console.warn('[Chat WS]', error)
    }
  }

  function deliverPromptWithSilentRecovery(payload: PromptPayload) {
    const lane = payload.conversation_id || workspace.conversations.activeConversationId.value || 'default'
    age.notePromptSent(lane)
    courier.send(payload, lane)
  }

  function markPromptDeliveryAcked(conversationId?: string | null) {
    noteSignOfLife()
    const settled = conversationId ? outbox.of(conversationId) : outbox.all()
    courier.settle(settled)
  }

  return {
    initChatWs,
    getChatWs: socket.getChatWs,
    sendChatAction: socket.sendChatAction,
    lastChatWsEventTime,
    isLineUp,
    isChatWsHealthy,
    deliverPromptWithSilentRecovery,
    pendingPromptDeliveries: () => outbox.all().map(({ payload, sentAt }) => ({ payload, sentAt })),
    hasPendingDelivery: (conversationId) =>
      Boolean(conversationId) && (outbox.of(conversationId!).length > 0 || outbox.isCarriedElsewhere(conversationId!)),
    markPromptDeliveryAcked,
    onTheirWay: { all: outbox.all, ...courier },
    isInPromptStartupGraceWindow: age.isInPromptStartupGraceWindow,
    isFinishedEventStaleForCurrentTurn: age.isFinishedEventStaleForCurrentTurn,
    notePromptSent: age.notePromptSent,
    forgetPromptSentAt: age.forgetPromptSentAt,
  }
}

const isEvent = (event: unknown): event is ChatEvent =>
  typeof event === 'object' && event !== null && typeof (event as ChatEvent).type === 'string'
