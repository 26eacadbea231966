import { AsyncLocalStorage } from 'node:async_hooks'
import { setTimeout as wait } from 'node:timers/promises'
import { WebSocket } from 'ws'
import { Window } from 'happy-dom'
import { vi } from 'vitest'
import type { TestDevice } from '../../server/testing/device'
import type { TestServer } from '../../server/testing/startServer'
import { createWorkspace } from '../../src/main/createWorkspace'
import { fetchAhead } from '../../src/platform/later'

/** The page whose code runs at the moment. What a closed page had still planned must not happen. */
const running = new AsyncLocalStorage<{ isClosed: boolean }>()
const isOfClosedPage = () => running.getStore()?.isClosed ?? false

/** Gives all pages of a test one device's storage, and a clock that runs `haste` times faster than ours. */
export function standInForBrowser(haste: number) {
  const later = setTimeout
  const stored = new Map<string, string>()
  const storage = {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void (isOfClosedPage() || stored.set(key, value)),
    removeItem: (key: string) => void (isOfClosedPage() || stored.delete(key)),
  }
  const stores = new Proxy(storage, {
    ownKeys: () => [...stored.keys()],
    getOwnPropertyDescriptor: () => ({ enumerable: true, configurable: true }),
  })
  vi.stubGlobal('setTimeout', (act: (...given: []) => void, ms = 0, ...given: []) =>
    later(() => isOfClosedPage() || act(...given), ms / haste),
  )
  // The server runs in the same process and keeps its own `fetch`, `URL` and the like.
  const window = new Window({ url: 'http://localhost/' }) as unknown as typeof globalThis
  for (const name of [
    'document',
    'location',
    'history',
    'matchMedia',
    'requestAnimationFrame',
    'cancelAnimationFrame',
    'Element',
    'navigator',
  ] as const)
    vi.stubGlobal(name, window[name])
  vi.stubGlobal('window', window)
  vi.stubGlobal('addEventListener', window.addEventListener.bind(window))
  vi.stubGlobal('localStorage', stores)
  vi.stubGlobal('sessionStorage', { ...storage, getItem: () => null, setItem() {} })
  vi.stubGlobal('alert', () => {})
  vi.stubGlobal('WebSocket', WebSocket)
  vi.stubGlobal(
    'BroadcastChannel',
    class extends BroadcastChannel {
      override postMessage(message: unknown) {
        // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has none
        if (!isOfClosedPage()) super.postMessage(message)
      }
    },
  )
  const timeout = AbortSignal.timeout
  vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => timeout(Math.ceil(ms / haste)))
  vi.spyOn(console, 'warn').mockReturnValue()
}

/**
 * A page with all its features but without a screen. When it is closed, nothing reaches it and nothing leaves it. `told`
 * takes what it tells its owner.
 */
export function openStormyPage(server: TestServer, device: TestDevice, told: string[] = []) {
  const life = { isClosed: false }
  const sockets: WebSocket[] = []
  const files: string[] = []
  const network = {
    async fetch(path: string, init: RequestInit) {
      const reply = life.isClosed ? null : await fetch(server.url + path, init)
      return life.isClosed ? new Promise(() => {}) : reply
    },
    openSocket(address: string) {
      const socket = new WebSocket(address.replace('ws://localhost', server.url.replace('http', 'ws')))
      socket.on('error', () => {}) // as the browser does, which only closes it then
      sockets.push(socket)
      return socket
    },
  }
  const inside = <Result>(act: () => Result) => running.run(life, act)

  const workspace = inside(() => {
    const created = createWorkspace(network as never)
    created.toast.showGuideToast = (message) => void (isOfClosedPage() || told.push(message))
    created.access.deviceId.value = device.id
    created.access.deviceToken.value = device.token
    created.access.deviceStatus.value = 'approved'
    created.projects.projectsList.value = [{ id: 'tovin', name: 'Tovin' }]
    created.projects.moveTo({ projectId: 'tovin' })
    created.composer.startComposer()
    created.delivery.initChatWs()
    void fetchAhead(async () => {})
    return created
  })

  return {
    ...workspace,
    inside,
    /** Opens a conversation, whether or not the server answers, and leaves the page a moment for it. */
    async show(conversationId: string) {
      if (workspace.conversations.activeConversationId.value === conversationId) return
      inside(() => void workspace.conversations.loadConversation(conversationId))
      await wait(2)
    },
    attach(name: string) {
      const file = new File([name], name)
      const url = URL.createObjectURL(file)
      files.push(url)
      return { id: `att_${name}`, name, filename: name, path: '', url, size: file.size, type: 'text/plain', file }
    },
    close() {
      life.isClosed = true
      files.forEach(URL.revokeObjectURL)
      for (const socket of sockets) {
        socket.onopen = socket.onmessage = socket.onclose = null
        socket.terminate()
      }
    },
  }
}

export type StormyPage = ReturnType<typeof openStormyPage>
