import { ownOrigin } from '@/platform/addresses'
import { tabId } from '@/platform/ids'
import type { Network } from '@/platform/server'
import type { ChatAction } from '@/wire/events'
import type { Workspace } from '@/workspace'

/** `WebSocket.OPEN`, also where there is no browser. */
const OPEN = 1
const RECONNECT_AFTER_MS = 2500
/** How long a socket may be silent where the server says every few seconds what runs, and where it says that seldom. */
const SILENT_FOR_MS = 20_000
const LONGEST_SILENCE_MS = 90_000
/** What comes closer together tells nothing of the server's pace. */
const TOLD_AT_ONCE_MS = 2000

interface Listener {
  onOpen(): void
  /** There is no open socket now; another one is on its way. */
  onGap(): void
  onFrame(frame: unknown): void
}

/**
 * The page's one chat socket. A closed one is replaced for as long as the device is admitted, and so is one that has
 * fallen silent: when a phone loses its network, nobody closes the socket.
 */
export function createChatSocket(workspace: Pick<Workspace, 'access' | 'users'>, network: Network, listener: Listener) {
  let chatWs: WebSocket | null = null
  let chatReconnectTimer: ReturnType<typeof setTimeout> | null = null
  let silence: ReturnType<typeof setTimeout> | undefined
  let patience = SILENT_FOR_MS
  let heardAt = 0

  globalThis.addEventListener?.('offline', () => chatWs && reconnect())

  function initChatWs() {
    if (chatReconnectTimer) clearTimeout(chatReconnectTimer)
    chatReconnectTimer = null
    discard(chatWs)
    chatWs = null
    // It would tell what is for whoever has signed in since.
    if (!workspace.users.isOwnPage()) return clearTimeout(silence)
    awaitWord()
    const opened = network.openSocket(socketAddress())
    chatWs = opened
    listener.onGap()
    let isRefused = true
    opened.onopen = () => {
      isRefused = false
      listener.onOpen()
    }
    opened.onmessage = ({ data }) => {
      if (opened !== chatWs) return
      const pause = Date.now() - heardAt
      if (pause > TOLD_AT_ONCE_MS) patience = pause > SILENT_FOR_MS ? LONGEST_SILENCE_MS : SILENT_FOR_MS
      awaitWord()
      listener.onFrame(data)
    }
    opened.onclose = () => {
      clearTimeout(silence)
      if (opened === chatWs) chatWs = null
      if (isRefused) void workspace.access.leaveIfShutOut()
      listener.onGap()
      if (isAdmitted()) chatReconnectTimer ??= setTimeout(reconnect, RECONNECT_AFTER_MS)
    }
  }

  function awaitWord() {
    clearTimeout(silence)
    heardAt = Date.now()
    silence = setTimeout(() => {
      patience = LONGEST_SILENCE_MS
      reconnect()
    }, patience)
  }

  function reconnect() {
    chatReconnectTimer = null
    if (isAdmitted()) initChatWs()
  }

  const isAdmitted = () => workspace.access.deviceStatus.value === 'approved'

  function socketAddress() {
    const { deviceId, deviceToken } = workspace.access
    const query = `device_id=${encodeURIComponent(deviceId.value)}&token=${encodeURIComponent(deviceToken.value)}&tab=${tabId}`
    return `${ownOrigin().replace(/^http/, 'ws')}/ws/chat?${query}`
  }

  const isOpen = () => chatWs?.readyState === OPEN

  function sendChatAction(action: ChatAction): boolean {
    if (!chatWs || !isOpen()) return false
    try {
      chatWs.send(JSON.stringify(action))
      return true
    } catch {
      return false
    }
  }

  return { initChatWs, getChatWs: () => chatWs, isOpen, sendChatAction }
}

/** A socket that was replaced never calls back. */
function discard(socket: WebSocket | null) {
  if (!socket) return
  socket.onopen = socket.onmessage = socket.onclose = socket.onerror = null
  try {
    socket.close()
  } catch {
    // It is gone in any case.
  }
}
