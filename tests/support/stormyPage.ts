import { AsyncLocalStorage } from 'node:async_hooks'
import { setTimeout as wait } from 'node:timers/promises'
import { WebSocket } from 'ws'
import { Window } from 'happy-dom'
import { vi } from 'vitest'
import { hum } from '../../server/voice/sound'
import { createWorkspace } from '../../src/main/createWorkspace'
import { fetchAhead } from '../../src/platform/later'
import type { TestDevice } from './serverDevice'
import type { TestServer } from './startServer'

/** A phone that records. What is heard in it, the server's control says. */
const recorder = {
  startNativeVoiceRecord: () => true,
  getNativeVoiceAmplitude: () => 100,
  stopNativeVoiceRecordBase64: () => hum(1).toString('base64'),
}

/** What a tab keeps over reloads. */
export type Tab = Map<string, string>

interface Life {
  isClosed: boolean
  device: string
  tab: Tab
  /** The locks that end with the page. */
  locks: Set<string>
}

/** The page whose code runs at the moment. What a closed page had still planned must not happen. */
const running = new AsyncLocalStorage<Life>()
const isOfClosedPage = () => running.getStore()?.isClosed ?? false
const lives = new Set<Life>()
const deviceNow = () => running.getStore()?.device ?? ''
/** What the pages of each device share. */
const devices = new Map<string, Map<string, string>>()

/** All devices are as new. */
export const forgetDevices = () => devices.clear()

/** Another device runs the same code, but nothing that the code remembers: both give the same moment the same stamp. */
export async function codeOfAnotherDevice(): Promise<Code> {
  vi.resetModules()
  const [main, platform] = await Promise.all([
    import('../../src/main/createWorkspace'),
    import('../../src/platform/later'),
  ])
  return { ...main, ...platform }
}

interface Code {
  createWorkspace: typeof createWorkspace
  fetchAhead: typeof fetchAhead
}

type Act = (lock: object | null) => unknown

/** The locks that all pages of a device share. One that ends gives its own back. */
const locks = {
  async request(name: string, ...rest: [Act] | [{ ifAvailable?: boolean }, Act]) {
    const [act, options] = rest.toReversed() as [Act, { ifAvailable?: boolean }?]
    const own = running.getStore()!
    const isFree = ![...lives].some((life) => life.device === own.device && !life.isClosed && life.locks.has(name))
    if (options?.ifAvailable && !isFree) return act(null)
    own.locks.add(name)
    await act({ name })
    own.locks.delete(name)
  },
}

/** Gives all pages of a device one storage, and a clock that runs `haste` times faster than ours. */
export function standInForBrowser(haste: number) {
  const later = setTimeout
  function stored() {
    if (!devices.has(deviceNow())) devices.set(deviceNow(), new Map())
    return devices.get(deviceNow())!
  }
  const followers: { life: Life | undefined; hear: (event: unknown) => void }[] = []
  /** The other pages hear of it, as in a browser. */
  function tellOthers(key: string, oldValue: string | null) {
    const writer = running.getStore()
    const event = { key, oldValue, newValue: storage.getItem(key) }
    for (const { life, hear } of followers)
      if (life && life !== writer && life.device === writer?.device && !life.isClosed)
        later(() => life.isClosed || running.run(life, hear, event))
  }
  const storage = {
    getItem: (key: string) => stored().get(key) ?? null,
    setItem(key: string, value: string) {
      const before = storage.getItem(key)
      if (isOfClosedPage() || before === value) return
      stored().set(key, value)
      tellOthers(key, before)
    },
    removeItem(key: string) {
      const before = storage.getItem(key)
      if (!isOfClosedPage() && stored().delete(key)) tellOthers(key, before)
    },
  }
  const tabs = {
    getItem: (key: string) => running.getStore()?.tab.get(key) ?? null,
    setItem: (key: string, value: string) => void (isOfClosedPage() || running.getStore()?.tab.set(key, value)),
    removeItem: (key: string) => void (isOfClosedPage() || running.getStore()?.tab.delete(key)),
  }
  const withKeys = (store: object, keys: () => Iterable<string>) =>
    new Proxy(store, {
      ownKeys: () => [...keys()],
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
  ] as const)
    vi.stubGlobal(name, window[name])
  vi.stubGlobal('window', window)
  vi.stubGlobal('TovinUpdater', recorder)
  vi.stubGlobal(
    'navigator',
    new Proxy(window.navigator, { get: (own, name) => (name === 'locks' ? locks : Reflect.get(own, name)) }),
  )
  vi.stubGlobal('addEventListener', (type: string, hear: (event: unknown) => void) => {
    if (type === 'storage') followers.push({ life: running.getStore(), hear })
    else window.addEventListener(type as 'message', hear)
  })
  vi.stubGlobal(
    'localStorage',
    withKeys(storage, () => stored().keys()),
  )
  vi.stubGlobal(
    'sessionStorage',
    withKeys(tabs, () => running.getStore()?.tab.keys() ?? []),
  )
  vi.stubGlobal('alert', () => {})
  vi.stubGlobal('WebSocket', WebSocket)
  vi.stubGlobal(
    'BroadcastChannel',
    class extends BroadcastChannel {
      constructor(name: string) {
        super(`${name} ${deviceNow()}`)
      }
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
export function openStormyPage(
  server: TestServer,
  device: TestDevice,
  told: string[] = [],
  tab: Tab = new Map(),
  code: Code = { createWorkspace, fetchAhead },
) {
  const life: Life = { isClosed: false, device: device.id, tab, locks: new Set() }
  lives.add(life)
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
    const created = code.createWorkspace(network as never)
    created.toast.showGuideToast = (message) => void (isOfClosedPage() || told.push(message))
    created.access.deviceId.value = device.id
    created.access.deviceToken.value = device.token
    created.access.deviceStatus.value = 'approved'
    created.projects.projectsList.value = [{ id: 'tovin', name: 'Tovin' }]
    created.projects.moveTo({ projectId: 'tovin' })
    created.composer.startComposer()
    created.delivery.initChatWs()
    void code.fetchAhead(async () => {})
    return created
  })

  return {
    ...workspace,
    inside,
    tab,
    /** Opens a conversation, whether or not the server answers, and leaves the page a moment for it. */
    async show(conversationId: string) {
      if (workspace.conversations.activeConversationId.value === conversationId) return
      inside(() => void workspace.conversations.loadConversation(conversationId))
      await wait(2)
    },
    /** Speaks a prompt that waits, or a draft. Resolves when the server has understood it. */
    async speak(isDraft = false) {
      const { voice } = workspace
      // Two presses right after each other count as one.
      for (; !voice.isVoiceRecording.value; await wait(50)) await inside(() => voice.startVoiceRecording())
      await inside(() => voice.submitVoiceAudioToZizCore(!isDraft, 'queue'))
    },
    attach(name: string) {
      const file = new File([name], name)
      const url = URL.createObjectURL(file)
      files.push(url)
      return { id: `att_${name}`, name, filename: name, path: '', url, size: file.size, type: 'text/plain', file }
    },
    close() {
      life.isClosed = true
      lives.delete(life)
      files.forEach(URL.revokeObjectURL)
      for (const socket of sockets) {
        socket.onopen = socket.onmessage = socket.onclose = null
        socket.terminate()
      }
    },
  }
}

export type StormyPage = ReturnType<typeof openStormyPage>
