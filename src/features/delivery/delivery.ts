import { ref } from 'vue'
import { notYet } from '@/platform/notYet'
import type { Network } from '@/platform/server'
import type { ChatAction, ChatEvent } from '@/wire/events'
import type { PromptPayload } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { Delivery } from './contract'

const RECONNECT_AFTER_MS = 2500

export function createTovinDeliveryModule(
  workspace: Pick<Workspace, 'server' | 'access' | 'turns'>,
  network: Network,
): Delivery {
  let socket: WebSocket | null = null
  let reconnectTimer: ReturnType<typeof setTimeout> | undefined

  function initChatWs() {
    clearTimeout(reconnectTimer)
    detach(socket)
    const opened = network.openSocket(socketAddress())
    opened.onmessage = ({ data }) => receive(data)
    opened.onclose = () => {
      if (workspace.access.deviceStatus.value === 'approved')
        reconnectTimer = setTimeout(initChatWs, RECONNECT_AFTER_MS)
    }
    socket = opened
  }

  function socketAddress() {
    const { deviceId, deviceToken } = workspace.access
    const query = new URLSearchParams({ device_id: deviceId.value, token: deviceToken.value })
    return `${location.protocol === 'https:' ? 'wss:' : 'ws:'}//${location.host}/ws/chat?${query}`
  }

  /** One unreadable or mishandled event ends there; the next one is none the worse for it. */
  function receive(frame: unknown) {
    try {
      const event: unknown = JSON.parse(String(frame))
      if (isEvent(event)) workspace.turns.handleChatEvent(event)
    } catch (error) {
      console.warn('[Chat WS]', error)
    }
  }

  function sendChatAction(action: ChatAction) {
    if (socket?.readyState !== WebSocket.OPEN) return false
    socket.send(JSON.stringify(action))
    return true
  }

  function deliverPromptWithSilentRecovery(payload: PromptPayload) {
    if (!sendChatAction(payload)) void workspace.server.post('/api/chat/send', payload)
  }

  return {
    initChatWs,
    getChatWs: () => socket,
    sendChatAction,
    lastChatWsEventTime: ref(Date.now()),
    isChatWsHealthy: notYet('isChatWsHealthy'),
    deliverPromptWithSilentRecovery,
    pendingPromptDeliveries: notYet('pendingPromptDeliveries'),
    hasPendingDelivery: notYet('hasPendingDelivery'),
    markPromptDeliveryAcked: notYet('markPromptDeliveryAcked'),
    isInPromptStartupGraceWindow: notYet('isInPromptStartupGraceWindow'),
    lastPromptSentAt: notYet('lastPromptSentAt'),
    forgetPromptSentAt: notYet('forgetPromptSentAt'),
    isFinishedEventStaleForCurrentTurn: notYet('isFinishedEventStaleForCurrentTurn'),
  }
}

function detach(socket: WebSocket | null) {
  if (!socket) return
  socket.onopen = socket.onmessage = socket.onclose = socket.onerror = null
  socket.close()
}

const isEvent = (event: unknown): event is ChatEvent =>
  typeof event === 'object' && event !== null && typeof (event as ChatEvent).type === 'string'
