import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { WebSocket } from 'ws'
import { setTimeout as wait } from 'node:timers/promises'
import { createDevice, type TestDevice } from '../server/testing/device'
import { startServer, type TestServer } from '../server/testing/startServer'
import { createTovinDeliveryModule } from '../src/features/delivery/delivery'
import { createServer } from '../src/platform/server'
import type { ChatEvent } from '../src/wire/events'

/*
 * Whatever happens to the line, the page and the server: every prompt reaches the server, runs once, and those of one
 * conversation run in the order in which they were written. Each seed is another run of bad luck; a failure names it.
 */
const SEEDS = (process.env.TOVIN_SEEDS ?? '1,2,3').split(',').map(Number)
const PROMPTS = 60
/** The page's clock runs this much faster than ours, so that a quarter of a minute's wait takes a moment. */
const HASTE = 20

let server: TestServer
let device: TestDevice
/** Asks again where a restart had cut the connection. */
const ask: TestDevice['ask'] = (...request) => device.ask(...request).catch(() => ask(...request))
const control = (order: string, body: object) => ask('POST', `/api/control/${order}`, body)

beforeAll(async () => {
  const later = setTimeout
  const stored = new Map<string, string>()
  vi.stubGlobal('setTimeout', (act: () => void, ms = 0, ...given: []) => later(act, ms / HASTE, ...given))
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value),
    removeItem: (key: string) => void stored.delete(key),
  })
  vi.spyOn(console, 'warn').mockReturnValue()
  server = await startServer({ agentSpeed: 200 })
  device = createDevice(server)
  await device.register()
})
afterAll(async () => {
  await server.close()
  vi.unstubAllGlobals()
})

/** A page as far as delivery knows it. When it is closed, nothing reaches it and nothing leaves it any more. */
function openPage(openConversation: string) {
  const activeConversationId = ref(openConversation)
  const deviceStatus = ref('approved')
  const sockets: WebSocket[] = []
  let isClosed = false
  const network = {
    async fetch(path: string, init: RequestInit) {
      const reply = isClosed ? null : await fetch(server.url + path, init)
      return isClosed ? new Promise(() => {}) : reply
    },
    openSocket(address: string) {
      const socket = new WebSocket(address.replace('ws://localhost', server.url.replace('http', 'ws')))
      socket.on('error', () => {}) // as the browser does, which only closes it then
      sockets.push(socket)
      return socket
    },
  }
  const nothing = async () => {}
  const delivery = createTovinDeliveryModule(
    {
      server: createServer(network as never, () => device),
      access: { deviceStatus, deviceId: ref(device.id), deviceToken: ref(device.token) },
      conversations: { activeConversationId, messages: ref([]), adoptConversationId: () => {} },
      turns: {
        isGenerating: ref(false),
        chatStatusText: ref(''),
        handleChatEvent: (event: ChatEvent) =>
          delivery.acknowledgeDeliveries(event, () => event.conversation_id === activeConversationId.value),
      },
      composer: { isSending: ref(false) },
      queue: { resendUnconfirmed: nothing },
      status: { checkActiveChatStatus: nothing },
      updates: { checkForUpdates: nothing },
      toast: { showGuideToast: (message: string) => expect.fail(message) },
    } as never,
    network as never,
  )
  delivery.initChatWs()
  return {
    delivery,
    activeConversationId,
    close() {
      isClosed = true
      deviceStatus.value = 'loading'
      for (const socket of sockets) {
        socket.onopen = socket.onmessage = socket.onclose = null
        socket.terminate()
      }
    },
  }
}

/** The same numbers for the same seed. */
function dice(seed: number) {
  let state = seed
  const next = () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  const below = (limit: number) => Math.floor(next() * limit)
  return { below, one: <T>(list: T[]) => list[below(list.length)]! }
}

/** The prompts of a conversation in the order in which they ran; an addition stands in the prompt that it joined. */
async function ranIn(conversation: string): Promise<string[]> {
  const { body } = await ask('GET', `/api/conversations/${conversation}`)
  const prompts = (body.messages ?? []).filter(({ sender }: { sender: string }) => sender === 'user')
  return prompts.flatMap(({ text }: { text: string }) => text.match(/(istem|ek) \d+/g))
}

async function isServerIdle(conversations: string[]): Promise<boolean> {
  const { body } = await ask('GET', '/api/chat/status')
  if (Object.keys(body.tasks).length) return false
  const waiting = await Promise.all(conversations.map((id) => ask('GET', `/api/conversations/${id}`)))
  return waiting.every((reply) => !reply.body.queue?.length)
}

test.each(SEEDS)(
  'nothing is lost, nothing runs twice, and the order is kept (seed %i)',
  { timeout: 60_000 },
  async (seed) => {
    const conversations = ['ev', 'iş', 'yol'].map((name) => `${name}-${seed}`)
    const { below, one } = dice(seed)
    const nothingYet = (): Record<string, string[]> => Object.fromEntries(conversations.map((id) => [id, []]))
    const [written, added] = [nothingYet(), nothingYet()]
    let page = openPage(conversations[0]!)

    const reload = () => {
      page.close()
      page = openPage(one(conversations))
    }
    const post = '/api/chat/send'
    const mishaps: (() => unknown)[] = [
      () => control('line', { close: true }),
      () => control('line', { isDeaf: true }),
      () => control('line', { isMute: true }),
      () => control('line', { isDeaf: false, isMute: false }),
      () => control('line', { isDeaf: false, isMute: false }),
      () => control('disturb', { path: post, status: 503, times: 1 + below(4) }),
      () => control('disturb', { path: post, lose: 'request', times: 1 + below(2) }),
      () => control('disturb', { path: post, lose: 'reply', times: 1 + below(2) }),
      () => control('disturb', { path: post, delay: 1 + below(100), times: 1 + below(3) }),
      () => control('event', { event: { type: 'sync_state', tasks: {} } }),
      () => control('event', { event: { type: 'done', conversation_id: one(conversations), item_id: 'user_older' } }),
      () => control('event', { event: { type: 'step_update', conversation_id: one(conversations), prompt: 'eski' } }),
      () => server.restart(),
      () => (page.activeConversationId.value = one(conversations)),
      reload,
    ]
    /** A request of the old page is still on its way while the new page sends the prompt again. */
    async function reloadTooEarly() {
      await control('line', { close: true })
      await control('disturb', { path: post, delay: 100 + below(400), times: 1 })
      await wait(below(150))
      reload()
    }

    for (let number = 1; number <= PROMPTS; number++) {
      const conversation_id = one(conversations)
      const isAddition = below(6) === 0
      const prompt = `${isAddition ? 'ek' : 'istem'} ${number}`
      ;(isAddition ? added : written)[conversation_id]!.push(prompt)
      page.delivery.deliverPromptWithSilentRecovery({
        ...(isAddition ? { action: 'append' } : { action: 'send', item_id: `user_${seed}_${number}`, title: null }),
        prompt,
        attachments: [],
        reply_to: null,
        conversation_id,
        project_id: 'tovin',
        subproject_id: null,
        effort: 'auto',
        model: 'auto',
      })
      if (isAddition && below(2) === 0) await reloadTooEarly()
      if (below(3) === 0) await one(mishaps)()
      await wait(below(25))
    }

    await control('reset', {})
    await vi.waitFor(() => expect(page.delivery.pendingPromptDeliveries()).toEqual([]), 20_000)
    await vi.waitFor(async () => expect(await isServerIdle(conversations)).toBe(true), 20_000)
    page.close()
    for (const id of conversations) {
      const ran = await ranIn(id)
      expect(ran.filter((prompt) => prompt.startsWith('istem'))).toEqual(written[id])
      expect(ran.filter((prompt) => prompt.startsWith('ek')).toSorted()).toEqual(added[id]!.toSorted())
    }
  },
)
