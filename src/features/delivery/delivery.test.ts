// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { createServer } from '@/platform/server'
import type { ChatEvent } from '@/wire/events'
import type { PromptPayload } from '@/wire/prompts'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import type { EventContext } from '../turns/events/dispatch'
import { createTovinDeliveryModule } from './delivery'
import { deliveryStep } from './events'
import { PENDING_OUTBOX_KEY } from './outbox'

const payload = (n: number, more: Partial<PromptPayload> = {}): PromptPayload => ({
  action: 'send',
  item_id: `user_${n}`,
  prompt: `istem ${n}`,
  attachments: [],
  reply_to: null,
  conversation_id: 'open',
  project_id: 'tovin',
  subproject_id: null,
  title: null,
  effort: 'auto',
  model: 'auto',
  ...more,
})

const POST = 'POST /api/chat/send'
const accepted = { conversation_id: 'open' }
const failing = { status: 503, body: { detail: 'Bakım' } }

/** A page: what delivery needs of its neighbours, over the network that all pages of a test share. */
function openPage(net: ReturnType<typeof fakeNetwork>) {
  const cells = {
    deviceStatus: ref('approved'),
    activeConversationId: ref<string | null>('open'),
    isSending: ref(false),
    isOwnPage: vi.fn(() => true),
  }
  const chatStatusText = ref('')
  const events: ChatEvent[] = []
  const neighbours = {
    server: createServer(net.network, () => ({ id: 'dev', token: 'gizli' })),
    access: {
      deviceStatus: cells.deviceStatus,
      deviceId: ref('dev&1'),
      deviceToken: ref('a+b'),
      leaveIfShutOut: vi.fn(async () => {}),
    },
    conversations: {
      activeConversationId: cells.activeConversationId,
      conversations: ref([{ id: 'open', isUnlisted: true }]),
      messages: ref([]),
      listState: ref('ready'),
      fetchConversations: vi.fn(async () => true),
      adoptConversationId: (id: string) => (cells.activeConversationId.value = id),
    },
    turns: {
      isGenerating: ref(true),
      chatStatusText,
      showTurnStep: ({ status = '' }) => void (chatStatusText.value = status),
      whenEventsAreHeard: (act: () => void) => act(),
      handleChatEvent(event: ChatEvent) {
        events.push(event)
        const concernsOpenView = () => event.conversation_id === cells.activeConversationId.value
        followEvent(event, { concernsOpenView } as EventContext)
      },
    },
    attachments: { mergeAttachments: (files: unknown[]) => files },
    composer: { isSending: cells.isSending, returnToWriter: vi.fn() },
    queue: { resendUnconfirmed: vi.fn(async () => {}) },
    catchingUp: { checkActiveChatStatus: vi.fn(async () => true) },
    connections: { showQuotaSwitchModal: ref(false) },
    updates: { checkForUpdates: vi.fn(async () => {}) },
    toast: { showGuideToast: vi.fn() },
    users: { isOwnPage: cells.isOwnPage, lockUnlessSignedIn: vi.fn() },
  }
  const delivery = createTovinDeliveryModule(neighbours as never, net.network)
  const followEvent = deliveryStep({ ...neighbours, delivery } as never) as (
    event: ChatEvent,
    context: EventContext,
  ) => void
  return { ...cells, ...neighbours, delivery, events }
}

let net: ReturnType<typeof fakeNetwork>
let page: ReturnType<typeof openPage>
const deliver = (n: number, more?: Partial<PromptPayload>) =>
  page.delivery.deliverPromptWithSilentRecovery(payload(n, more))
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
const posted = () => net.sent(POST).map(({ body }) => body.prompt)
const framed = () => net.sockets.flatMap(({ frames }) => frames.map(({ prompt }) => prompt))
const acknowledge = (n: number) => net.socket().push({ type: 'ack', conversation_id: 'open', item_id: `user_${n}` })
const stored = () => JSON.parse(localStorage.getItem(PENDING_OUTBOX_KEY) ?? 'null')

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
  net = fakeNetwork({ [POST]: accepted })
  page = openPage(net)
  page.delivery.initChatWs()
})
afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
})

describe('a prompt over the socket', () => {
  beforeEach(() => net.socket().open())

  it('lets the queue follow once it has arrived', () => {
    deliver(1)
    expect(page.queue.resendUnconfirmed).toHaveBeenCalledTimes(1)
    acknowledge(1)
    expect(page.queue.resendUnconfirmed).toHaveBeenLastCalledWith('open')
  })

  it('is answered by events that leave out what the server has nothing to say about', () => {
    net.socket().push('{"type":"ack","conversation_id":"open","prompt":null,"subproject_id":null}')
    expect(page.events).toStrictEqual([{ type: 'ack', conversation_id: 'open', subproject_id: null }])
  })

  it('is kept until an event names it', async () => {
    deliver(1)
    expect(framed()).toEqual(['istem 1'])
    expect(stored()).toEqual({ user_1: { payload: payload(1), sentAt: Date.now() } })
    expect(page.delivery.hasPendingDelivery('open')).toBe(true)
    acknowledge(1)
    expect(stored()).toBeNull()
    expect(page.delivery.hasPendingDelivery('open')).toBe(false)
    await pass(60_000)
    expect(posted()).toEqual([])
  })

  it('asks for the reason at once when it is refused there', async () => {
    net.routes[POST] = { status: 403, body: { detail: 'Yetki yok' } }
    deliver(1)
    net.socket().push({ type: 'error', item_id: 'user_1', message: 'Yetki yok' })
    await pass(0)
    expect(page.events.at(-1)).toMatchObject({ type: 'error', queue_item_id: 'user_1', message: 'Yetki yok' })
    expect(page.composer.returnToWriter).toHaveBeenCalledTimes(1)
  })

  it('goes over HTTP after 8 seconds of silence, and the dead socket is replaced', async () => {
    deliver(1)
    await pass(7999)
    expect([posted(), net.sockets.length]).toEqual([[], 1])
    await pass(1)
    expect([posted(), net.sockets.length]).toEqual([['istem 1'], 2])
    expect(stored()).toBeNull()
    await pass(800)
    expect(page.catchingUp.checkActiveChatStatus).toHaveBeenLastCalledWith(true)
  })

  it('is followed by the next one of its conversation, and does not hold up the others', () => {
    deliver(1)
    deliver(2)
    deliver(3, { conversation_id: 'other' })
    expect(framed()).toEqual(['istem 1', 'istem 3'])
    acknowledge(1)
    expect(framed()).toEqual(['istem 1', 'istem 3', 'istem 2'])
  })

  it('is one prompt, however often it is handed over', () => {
    deliver(1)
    deliver(1)
    acknowledge(1)
    expect(framed()).toEqual(['istem 1'])
  })
})

describe('a prompt over HTTP', () => {
  it('goes at once when the socket is closed, and again when it opens before an answer', async () => {
    net.routes[POST] = () => new Promise(() => {})
    deliver(1)
    expect(posted()).toEqual(['istem 1'])
    net.socket().open()
    expect(posted()).toEqual(['istem 1', 'istem 1'])
  })

  it('is tried 45 times, and rests until the socket opens', async () => {
    net.routes[POST] = failing
    deliver(1)
    await pass(0)
    expect(page.turns.chatStatusText.value).toBe(
      'Sunucu yeniden başlıyor, isteminiz güvenli kuyrukta otomatik iletiliyor...',
    )
    await pass(6 * 2500 + 38 * 5000 - 1)
    expect(posted()).toHaveLength(44)
    await pass(600_000)
    expect(posted()).toHaveLength(45)
    net.routes[POST] = accepted
    net.socket().open()
    await pass(0)
    expect([posted().length, stored()]).toEqual([46, null])
  })

  it.each([
    ['goes again', 200, 2, 0],
    ['goes again', 403, 2, 0],
    ['is its writer’s when it is too large', 413, 1, 1],
  ])('%s where a gateway answers it with a page of its own (%i)', async (_, status, attempts, returned) => {
    const { fetch } = net.network
    net.network.fetch = async (...request) => (await fetch(...request), new Response('<html>', { status }))
    deliver(1)
    await pass(2500)
    expect([posted().length, page.composer.returnToWriter.mock.calls.length]).toEqual([attempts, returned])
  })

  it('comes back to its writer with the reason when the server refuses it; the next one goes its way', async () => {
    net.routes[POST] = ({ body }: any) =>
      body.item_id === 'user_1' ? { status: 422, body: { detail: 'İstem boş.' } } : accepted
    deliver(1)
    deliver(2)
    await pass(0)
    expect(page.events).toMatchObject([
      { type: 'error', conversation_id: 'open', queue_item_id: 'user_1', message: 'İstem boş.' },
    ])
    const back = { text: 'istem 1', attachments: [], replyTo: null, conversationId: 'open' }
    expect(page.composer.returnToWriter.mock.calls.map(([prompt]) => prompt)).toEqual([back])
    expect([posted(), stored()]).toEqual([['istem 1', 'istem 2'], null])
  })

  it('tells of a refusal that concerns no card on the screen', async () => {
    net.routes[POST] = { status: 403, body: { detail: 'Yetki yok' } }
    deliver(1, { conversation_id: 'other' })
    await pass(0)
    expect(page.toast.showGuideToast).toHaveBeenCalledWith(
      expect.stringContaining('Yetki yok'),
      expect.any(String),
      '⚠️',
    )
  })

  it('moves the open conversation to the one that took it, unless the user is elsewhere', async () => {
    net.routes[POST] = { conversation_id: 'next' }
    deliver(1, { conversation_id: 'other' })
    await pass(0)
    expect(page.activeConversationId.value).toBe('open')
    deliver(2)
    await pass(0)
    expect(page.activeConversationId.value).toBe('next')
  })

  it('stays in a conversation that the server knows, whatever a receipt says', async () => {
    page.conversations.conversations.value = [{ id: 'open', isUnlisted: false }]
    net.routes[POST] = { conversation_id: 'a stranger’s' }
    deliver(1)
    await pass(0)
    expect([page.activeConversationId.value, stored()]).toEqual(['open', null])
  })
})

describe('after a reload', () => {
  const reload = () => {
    page.deviceStatus.value = 'loading' // the old page is gone: it opens nothing any more
    page = openPage(net)
    page.delivery.initChatWs()
  }

  it('what was left behind goes first, in its order', async () => {
    net.routes[POST] = failing
    deliver(1)
    deliver(2)
    await pass(14 * 60_000)
    net.requests.length = 0
    net.routes[POST] = accepted
    reload()
    deliver(3)
    net.socket().open()
    await pass(0)
    expect([...new Set(posted()), ...framed()]).toEqual(['istem 1', 'istem 2', 'istem 3'])
    expect(stored()).toBeNull()
  })

  it('what was left behind waits for no socket that does not open, and goes once if it opens then', async () => {
    net.routes[POST] = failing
    deliver(1)
    await pass(0)
    vi.clearAllTimers()
    reload()
    net.requests.length = 0
    let answer!: (receipt: typeof accepted) => void
    net.routes[POST] = () => new Promise((resolve) => (answer = resolve))
    await pass(3000)
    expect(posted()).toEqual(['istem 1'])
    net.socket().open()
    answer(accepted)
    await pass(10_000)
    expect([posted(), stored()]).toEqual([['istem 1'], null])
  })

  it('an addition is the same one to the server', async () => {
    net.routes[POST] = failing
    net.socket().open()
    deliver(1, { action: 'append', item_id: undefined })
    await pass(0)
    reload()
    net.socket().open()
    await pass(0)
    const [first, ...copies] = net.sent(POST).map(({ body }) => body.item_id)
    expect(first).toMatch(/^append_/)
    expect(copies).toEqual([first])
  })

  it('what is older than a quarter of an hour no longer runs: its words come back, unless it has run', async () => {
    net.routes[POST] = failing
    deliver(1)
    deliver(2, { conversation_id: 'other' })
    await pass(15 * 60_000)
    net.routes['GET /api/chat/status'] = { tasks: {}, recent_finished: [{ item_id: 'user_2' }] }
    net.requests.length = 0
    reload()
    net.socket().open()
    await pass(0)
    expect(posted()).toEqual([])
    const back = { text: 'istem 1', attachments: [], replyTo: null, conversationId: 'open' }
    expect(page.composer.returnToWriter.mock.calls.map(([prompt]) => prompt)).toEqual([back])
    expect(stored()).toBeNull()
  })

  it('entries that cannot be ours hold up nothing, and the first question already knows the others', async () => {
    const left = { open: { payload: payload(1), sentAt: Date.now() } }
    localStorage.setItem(PENDING_OUTBOX_KEY, JSON.stringify({ a: null, b: 7, c: { sentAt: 1 }, ...left }))
    page.deviceStatus.value = 'loading'
    page = openPage(net)
    expect(page.delivery.hasPendingDelivery('open')).toBe(true)
    page.delivery.initChatWs()
    deliver(2)
    net.socket().open()
    await pass(0)
    expect([...new Set(posted()), ...framed()]).toEqual(['istem 1', 'istem 2'])
    expect(stored()).toBeNull()
  })

  it('an addition with the words of the prompt before it still goes', async () => {
    net.routes[POST] = failing
    deliver(1, { prompt: 'devam et' })
    deliver(2, { prompt: 'devam et', action: 'append' })
    await pass(0)
    net.routes[POST] = accepted
    reload()
    net.socket().open()
    await pass(0)
    expect(new Set(net.sent(POST).map(({ body }) => body.item_id))).toEqual(new Set(['user_1', 'user_2']))
    expect(stored()).toBeNull()
  })
})

describe('the socket', () => {
  it('carries the device pair, and asks what it has missed when it opens', () => {
    expect(net.socket().address).toContain(`ws://${location.host}/ws/chat?device_id=dev%261&token=a%2Bb`)
    const opened = Date.now()
    vi.setSystemTime(opened + 5000)
    net.socket().open()
    expect(page.catchingUp.checkActiveChatStatus).toHaveBeenCalledWith(true, opened)
    expect(page.updates.checkForUpdates).toHaveBeenCalledWith(true)
  })

  it('is replaced 2.5 seconds after it closed, once, and only for an admitted device', async () => {
    net.socket().close()
    net.sockets[0]!.onclose?.()
    await pass(2499)
    expect(net.sockets).toHaveLength(1)
    await pass(1)
    expect(net.sockets).toHaveLength(2)
    page.deviceStatus.value = 'pending'
    net.socket().close()
    await pass(60_000)
    expect(net.sockets).toHaveLength(2)
  })

  it('is closed once somebody else has signed in: prompts go in their writer’s own name, by HTTP', async () => {
    net.socket().open()
    page.isOwnPage.mockReturnValue(false)
    page.delivery.initChatWs()
    expect(page.delivery.getChatWs()).toBeNull()
    deliver(1)
    await pass(60_000)
    expect([posted(), net.sockets.length]).toEqual([['istem 1'], 1])
  })

  it('is replaced when it has fallen silent, and at once when the device has lost its network', async () => {
    const first = net.socket()
    first.open()
    await pass(15_000)
    first.push({ type: 'heartbeat' })
    await pass(15_000)
    expect([net.socket() === first, page.delivery.isLineUp.value]).toEqual([true, true])
    await pass(9000)
    expect([net.socket() === first, page.delivery.isLineUp.value]).toEqual([false, false])
    const second = net.socket()
    second.open()
    expect(page.delivery.isLineUp.value).toBe(true)
    window.dispatchEvent(new Event('offline'))
    expect(net.socket()).not.toBe(second)
  })

  it('is left alone by a server that speaks every half minute, once that has shown', async () => {
    net.socket().open()
    await pass(20_000)
    const second = net.socket()
    second.open()
    for (const _heartbeat of [1, 2, 3]) {
      await pass(30_000)
      second.push({ type: 'heartbeat' })
    }
    expect([net.sockets.length, net.socket() === second]).toEqual([2, true])
  })

  it('outlives frames that nobody understands', () => {
    net.socket().open()
    for (const frame of ['{', 'null', '[]', '{"type":7}']) net.socket().push(frame)
    acknowledge(1)
    expect(page.events).toHaveLength(1)
  })
})

describe('how young a turn is', () => {
  beforeEach(() => net.socket().open())

  it('a conversation keeps its grace for 7 seconds after a prompt, and while one waits', async () => {
    const { isInPromptStartupGraceWindow } = page.delivery
    deliver(1)
    acknowledge(1)
    await pass(6999)
    expect(isInPromptStartupGraceWindow('open')).toBe(true)
    await pass(1)
    expect([isInPromptStartupGraceWindow('open'), isInPromptStartupGraceWindow()]).toEqual([false, false])
    page.isSending.value = true
    expect([isInPromptStartupGraceWindow('open'), isInPromptStartupGraceWindow()]).toEqual([true, true])
  })

  it('a finished turn is an earlier one when it ended before the prompt, or answered another', () => {
    const { isFinishedEventStaleForCurrentTurn } = page.delivery
    deliver(1)
    const begun = Date.now()
    const isStale = (finished: object) => isFinishedEventStaleForCurrentTurn('open', finished)
    expect(isStale({ finished_at: (begun - 800) / 1000 })).toBe(false)
    expect(isStale({ finished_at: (begun - 801) / 1000 })).toBe(true)
    page.conversations.messages.value = [{ sender: 'tovin', isStreaming: true, queueId: 'user_1' }] as never
    expect(isStale({ finished_at: (begun + 1) / 1000, item_id: 'user_0' })).toBe(true)
    expect(isFinishedEventStaleForCurrentTurn('open', null)).toBe(false)
  })
})
