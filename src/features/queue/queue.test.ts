// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { transcribingText } from '@/text/prompts/spokenPrompts'
import { createServer } from '@/platform/server'
import type { Attachment } from '@/wire/attachments'
import { removeCards } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import { reactive, ref } from 'vue'
import { allCode } from '../../../tests/support/allCode'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { createTovinQueueModule } from './queue'

const target = { conversationId: 'c1', projectId: 'pendro', subprojectId: null }
const item = (id: string, text = id): QueueItem => ({ id, text, status: 'queued', created_at: '2026-01-01T09:00:00Z' })
const card = (id: string, more: Partial<ChatMessage> = {}): ChatMessage => ({ id, sender: 'user', text: id, ...more })
const stored = (id = 'c1') => JSON.parse(localStorage.getItem(`tovin_queue_${id}`) ?? 'null') as QueueItem[] | null
const idsOf = (list: { id: string }[] | null) => list?.map(({ id }) => id)
const settled = () => new Promise((resolve) => setTimeout(resolve))

/** The conversation "c1" is open; its queue has not been loaded yet. */
async function page(routes: Record<string, unknown> = {}) {
  const net = fakeNetwork({ 'POST /api/chat/queue/*': {}, 'PATCH /api/chat/queue/item/*': {}, ...routes })
  const messages = ref<ChatMessage[]>([])
  const addCard = (one: ChatMessage) => void messages.value.push(one)
  const removeFrom = (isGone: (one: ChatMessage) => boolean) => removeCards(messages.value, isGone)
  let lastCancel = 0
  const workspace = {
    access: { deviceStatus: ref('approved') },
    attachments: { attachedFiles: ref([]), endUpload: vi.fn() },
    server: createServer(net.network, () => ({ id: 'dev_1', token: 'token_1' })),
    composer: {
      editingQueuedMessage: ref<ChatMessage | null>(null),
      cancelEditQueuedPrompt: vi.fn(),
      returnToWriter: vi.fn(),
      promptCancelAction: vi.fn(),
      isCancelActionThrottled: () => Date.now() - lastCancel < 850,
      markCancelActionTime: () => (lastCancel = Date.now()),
    },
    conversations: {
      activeConversationId: ref('c1'),
      currentIdOf: (id: string) => id,
      messages,
      addCard,
      removeCards: removeFrom,
    },
    delivery: { hasPendingDelivery: vi.fn(() => false), isLineUp: ref(true) },
    projects: { placeOf: ({ projectId = 'tovin', subprojectId = null } = {}) => ({ projectId, subprojectId }) },
    running: { runningConversations: ref<Record<string, object>>({}), runsIn: () => true, updateRunning: vi.fn() },
    toast: { showGuideToast: vi.fn() },
    turns: { isGenerating: ref(false), chatModel: ref('auto'), chatEffort: ref('auto') },
  }
  const queue = createTovinQueueModule(workspace as unknown as Workspace)
  Object.assign(workspace, { queue })
  queue.openQueue('c1')
  await allCode()
  return { ...workspace, queue, net, later: (ms: number) => (lastCancel -= ms) }
}

beforeEach(() => {
  localStorage.clear()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('leaves no card of a prompt that is withdrawn, and those of the others', async () => {
  const { queue, conversations } = await page({ 'DELETE /api/chat/queue/item/*': {} })
  for (const id of ['a', 'b']) {
    await queue.addToQueue(item(id), target)
    conversations.addCard(card(id, { isQueued: true }))
  }
  await queue.withdrawFromQueue('c1', 'a')
  expect([idsOf(conversations.messages.value), idsOf(queue.messageQueue.value)]).toEqual([['b'], ['b']])
})

it('hands a new prompt over alone until it knows the server’s queue, then with the list', async () => {
  const { queue, net } = await page()
  await queue.addToQueue(item('a'), target)
  expect(net.sent('POST /api/chat/queue/sync')).toEqual([])
  expect(net.sent('POST /api/chat/queue/enqueue')[0]!.body).toEqual({
    id: 'a',
    conversation_id: 'c1',
    project_id: 'pendro',
    subproject_id: null,
    text: 'a',
    attachments: [],
    reply_to: null,
    model: 'auto',
    effort: 'auto',
    created_at: Date.parse('2026-01-01T09:00:00Z') / 1000,
  })
  queue.mergeLoadedQueue('c1', { queue: [item('a')] })
  await queue.addToQueue(item('b'), target)
  expect(net.sent('POST /api/chat/queue/sync')[0]!.body).toMatchObject({
    conversation_id: 'c1',
    queue: [{ id: 'a' }, { id: 'b' }],
  })
  expect(JSON.stringify(net.requests)).not.toContain('_confirmed')
  expect(net.sent('POST /api/chat/queue/enqueue')).toHaveLength(2)
})

it('keeps no file that another device has taken out of a waiting prompt', async () => {
  const { queue } = await page()
  const attachments = [{ url: '/api/uploads/a.pdf' }] as Attachment[]
  await queue.addToQueue({ ...item('a'), attachments }, target)
  queue.mergeServerItem('c1', { ...item('a'), updated_at: new Date(Date.now() + 9000).toISOString() })
  expect(queue.messageQueue.value[0]!.attachments).toEqual([])
})

it('lets no damaged entry hold up the prompts behind it', async () => {
  const damaged = [
    null,
    5,
    {},
    { id: 5 },
    { ...item('c'), _version: 1, _confirmed: 1, _projectId: 'p', attachments: null },
    { ...item('a'), _version: 1, _projectId: 'p', attachments: [null, { url: 5 }], reply_to: 7 },
  ]
  localStorage.setItem('tovin_queue_c1', JSON.stringify(damaged))
  const { queue, net } = await page()
  await queue.addToQueue(item('b'), target)
  const sent = net.sent('POST /api/chat/queue/enqueue').map(({ body }) => [body.id, body.attachments, body.reply_to])
  expect(sent).toEqual([
    ['a', [], null],
    ['b', [], null],
  ])
})

it('learns from the transcript what has run of which an older page kept no account', async () => {
  const spoken = item('s', transcribingText)
  const old = [item('a'), item('b', 'Raporu yaz'), { ...item('c'), status: 'queued' }, spoken]
  localStorage.setItem('tovin_queue_c2', JSON.stringify(old))
  localStorage.setItem('tovin_queue_c3', JSON.stringify([item('d')]))
  const { queue, net } = await page({ 'GET /api/conversations/c2': { status: 503 } })
  const told = () => net.sent('POST /api/chat/queue/enqueue').map(({ body }) => body.id)
  await queue.resendUnconfirmed()
  expect([told(), idsOf(stored('c2'))]).toEqual([[], ['a', 'b', 'c', 's']])

  const messages = [card('a'), card('task_7_user', { text: 'raporu  yaz' })]
  net.routes['GET /api/conversations/c2'] = { id: 'c2', project_id: 'tovin', messages, queue: [] }
  await queue.resendUnconfirmed()
  expect([told(), idsOf(stored('c2')), idsOf(stored('c3'))]).toEqual([['c'], ['c'], ['d']])
})

it('sends a prompt again that did not arrive, also from a conversation that is no longer open', async () => {
  const { queue, net } = await page({ 'POST /api/chat/queue/enqueue': { status: 503 } })
  await queue.addToQueue(item('a'), target)
  queue.openQueue('c2')
  expect(idsOf(queue.messageQueue.value)).toEqual([])
  net.routes['POST /api/chat/queue/enqueue'] = {}
  await queue.resendUnconfirmed()
  await queue.resendUnconfirmed()
  expect(net.sent('POST /api/chat/queue/enqueue').map(({ body }) => [body.id, body.project_id])).toEqual([
    ['a', 'pendro'],
    ['a', 'pendro'],
  ])
  queue.openQueue('c1')
  expect(queue.mergeLoadedQueue('c1', { queue: [] })).toEqual([])
})

it('keeps what the server has not heard of when it announces its queue', async () => {
  const { queue } = await page({ 'POST /api/chat/queue/enqueue': { status: 500 } })
  await queue.addToQueue(item('a'), target)
  queue.mergeServerQueue('c1', [item('b')])
  expect(idsOf(queue.messageQueue.value)).toEqual(['b', 'a'])
  expect(idsOf(stored())).toEqual(['b', 'a'])
  expect(queue.mergeServerQueue('c9', [item('x')])).toEqual([])
  expect(stored('c9')).toBeNull()
})

it('takes over the files that another tab has uploaded, and goes without those of a closed one', async () => {
  const file = (name: string, url = `blob:http://localhost/${name}`) => ({ id: name, name, url })
  const waiting = (id: string) => ({ ...item(id), attachments: [file(`${id}.pdf`)] }) as QueueItem
  const tab = await page()
  await tab.queue.addToQueue(waiting('a'), target)
  await tab.queue.addToQueue(waiting('b'), target)
  const { queue, net } = await page()
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('closed')))

  // Another device has just opened it for an edit: that one goes on.
  tab.queue.mergeServerQueue('c1', [{ ...waiting('a'), is_editing: true }, waiting('b')])
  const arrived = [file('a.pdf', '/api/uploads/a.pdf')] as Attachment[]
  await tab.queue.awaitFiles('c1', 'a', [], Promise.resolve({ arrived }))
  expect(tab.net.sent('PATCH /api/chat/queue/item/a')[0]!.body).not.toHaveProperty('is_editing', false)
  await queue.addToQueue(item('c'), target)
  expect(stored()![0]!.attachments![0]!.url).toBe('/api/uploads/a.pdf')
  await queue.resendUnconfirmed()
  vi.unstubAllGlobals()
  expect(stored()!.map(({ attachments }) => attachments?.map(({ url }) => url))).toEqual([
    ['/api/uploads/a.pdf'],
    [],
    undefined,
  ])
  // Another device may have it open for an edit: that one goes on.
  expect(net.sent('PATCH /api/chat/queue/item/b')[0]!.body).toEqual({ text: 'b', attachments: [], reply_to: null })
})

it('lets a prompt go without the file of a crashed page, also when an old list had taken it away', async () => {
  const file = { id: 'f', name: 'a.pdf', url: 'blob:http://localhost/a' }
  const waiting = { ...item('a'), attachments: [file] } as QueueItem
  const crashed = await page({ 'POST /api/chat/queue/enqueue': { status: 502 } })
  await crashed.queue.addToQueue(waiting, target)
  const { queue, net } = await page()
  for (const list of [[waiting], [], [waiting]]) queue.mergeServerQueue('c1', list)
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('closed')))
  await queue.resendUnconfirmed()
  vi.unstubAllGlobals()
  expect(net.sent('PATCH /api/chat/queue/item/a')[0]?.body).toMatchObject({ attachments: [] })
})

it.each(['its conversation is left', 'the page ends'])(
  'keeps a prompt over which another tab has written at the same moment, when %s',
  async (end) => {
    const { queue } = await page({ 'POST /api/chat/queue/*': { status: 503 } })
    await queue.addToQueue(item('a'), target)
    localStorage.setItem('tovin_queue_c1', JSON.stringify([item('b')]))
    if (end === 'the page ends') dispatchEvent(new Event('pagehide'))
    else queue.openQueue('c2')
    expect(idsOf(stored())).toEqual(expect.arrayContaining(['a', 'b']))
  },
)

it('shows at once what another tab has written or changed', async () => {
  const [{ queue, conversations }, tab] = [await page(), await page()]
  const hear = () => dispatchEvent(new StorageEvent('storage', { key: 'tovin_queue_c1' }))
  const adding = tab.queue.addToQueue(item('a'), target)
  hear()
  await adding
  hear()
  expect(queue.messageQueue.value).toMatchObject([{ id: 'a', _version: 1, _confirmed: 1 }])
  await tab.queue.changeInQueue('c1', 'a', { text: 'yeni', updated_at: new Date().toISOString() })
  hear()
  expect(conversations.messages.value).toMatchObject([{ id: 'a', text: 'yeni', isQueued: true }])
  expect(queue.messageQueue.value).toMatchObject([{ id: 'a', text: 'yeni' }])
})

it('changes an entry whatever is open, and sends a change again that did not arrive', async () => {
  const { queue, net } = await page({ 'PATCH /api/chat/queue/item/*': { status: 500 } })
  queue.mergeLoadedQueue('c1', { queue: [item('a')] })
  queue.openQueue('c2')
  await queue.changeInQueue('c1', 'a', { text: 'yeni', updated_at: '2026-01-01T10:00:00Z' })
  expect(stored()![0]!.text).toBe('yeni')
  net.routes['PATCH /api/chat/queue/item/*'] = {}
  await queue.resendUnconfirmed()
  await queue.resendUnconfirmed()
  const told = net.sent('PATCH /api/chat/queue/item/a').map(({ body }) => body.text)
  expect(told).toEqual(['yeni', 'yeni'])
})

it('tells the server of no new prompt while it believes that the one before is still being edited', async () => {
  const { queue, net } = await page({ 'PATCH /api/chat/queue/item/*': { status: 500 } })
  queue.mergeLoadedQueue('c1', { queue: [item('a'), item('b')] })
  await queue.changeInQueue('c1', 'a', { text: 'yeni', is_editing: false, updated_at: '2026-01-01T10:00:00Z' })
  await queue.addToQueue(item('c'), target)
  expect(net.sent('POST /api/chat/queue/sync').map(({ body }) => idsOf(body.queue))).toEqual([
    ['a', 'b'],
    ['a', 'b'],
  ])
  expect(net.sent('POST /api/chat/queue/enqueue')).toEqual([])
  net.routes['PATCH /api/chat/queue/item/*'] = {}
  await queue.resendUnconfirmed()
  expect(net.sent('POST /api/chat/queue/enqueue').map(({ body }) => body.id)).toEqual(['c'])
})

it('tells an edit where the prompt is, also when its first copy arrives late and starts meanwhile', async () => {
  let hasStarted = false
  const { queue, net } = await page({ 'POST /api/chat/queue/enqueue': { status: 503 } })
  await queue.addToQueue({ ...item('a'), attachments: [{ url: 'blob:1' } as Attachment] }, target)
  net.routes['PATCH /api/chat/queue/item/*'] = { status: 404 }
  net.routes['PATCH /api/chat/prompt/edit'] = () => ({ status: hasStarted ? 200 : 404 })
  net.routes['POST /api/chat/queue/enqueue'] = () => ((hasStarted = true), {})
  await queue.changeInQueue('c1', 'a', { text: 'yeni', updated_at: '2026-01-01T10:00:00Z' })
  const { body } = net.sent('PATCH /api/chat/prompt/edit').at(-1)!
  expect(body).toMatchObject({ message_id: 'a', text: 'yeni' })
  // Another tab may have uploaded its file.
  expect(body).not.toHaveProperty('attachments')
  expect(net.requests.at(-1)!.path).toBe('/api/chat/prompt/edit')
})

it('lets an edit that was opened late undo no words, and the newer of two changes arrive last', async () => {
  const { queue, net } = await page()
  queue.mergeLoadedQueue('c1', { queue: [item('a')] })
  let letGo: (answer: object) => void = () => {}
  net.routes['PATCH /api/chat/queue/item/*'] = () => new Promise((resolve) => (letGo = resolve))
  void queue.changeInQueue('c1', 'a', { is_editing: true })
  await settled()
  queue.purgeQueuedPromptFromLocalState('a', 'a')
  void queue.changeInQueue('c1', 'a', { text: 'yeni', is_editing: false })
  await settled()
  expect(net.sent('PATCH /api/chat/queue/item/a').map(({ body }) => body)).toEqual([{ is_editing: true }])
  net.routes['PATCH /api/chat/queue/item/*'] = { status: 404 }
  net.routes['PATCH /api/chat/prompt/edit'] = {}
  letGo({ status: 404 })
  await settled()
  expect(net.sent('PATCH /api/chat/prompt/edit').map(({ body }) => body.text)).toEqual(['yeni'])
})

it('tells the end of an edit again when the news that it was open may have come after it', async () => {
  let letGo = (_reply: object) => {}
  const { queue, net } = await page()
  queue.mergeLoadedQueue('c1', { queue: [item('a')] })
  net.routes['PATCH /api/chat/queue/item/*'] = () => new Promise((resolve) => (letGo = resolve))
  void queue.changeInQueue('c1', 'a', { is_editing: true })
  await settled()
  net.routes['PATCH /api/chat/queue/item/*'] = {}
  void queue.changeInQueue('c1', 'a', { text: 'yeni', is_editing: false, updated_at: '2026-01-01T10:00:00Z' })
  const tab = await page()
  await tab.queue.resendUnconfirmed()
  expect(tab.net.sent('PATCH /api/chat/queue/item/a')).toHaveLength(1)
  letGo({})
  await settled()
  expect(net.sent('PATCH /api/chat/queue/item/a').at(-1)!.body).toMatchObject({ text: 'yeni', is_editing: false })
})

it('has no queue in a closed conversation, and takes its queue along to a new id', async () => {
  const { queue } = await page()
  queue.mergeLoadedQueue('c1', { queue: [item('a')] })
  queue.renameQueue('c1', 'c7')
  queue.renameQueue('c1', 'c7')
  expect([idsOf(queue.messageQueue.value), stored('c1'), idsOf(stored('c7'))]).toEqual([['a'], null, ['a']])
  queue.mergeLoadedQueue('c7', { queue: [item('a')], is_closed: true })
  expect([queue.messageQueue.value, stored('c7')]).toEqual([[], null])
})

it.each([
  { asked: [], back: ['a', 'b'] },
  { asked: [card('a')], back: ['b'] },
])('gives back what a closed conversation never got: $back', async ({ asked, back }) => {
  const { queue, composer } = await page({ 'POST /api/chat/queue/enqueue': { status: 503 } })
  await queue.addToQueue(item('a'), target)
  await queue.addToQueue(item('b'), target)
  queue.mergeLoadedQueue('c1', { messages: asked, is_closed: true })
  expect(composer.returnToWriter.mock.calls.map(([{ text }]) => text)).toEqual(back)
})

it('gives its writer back his own words, without what the server has put around them', async () => {
  const { queue, composer } = await page({ 'GET /api/conversations/c1': { status: 404 } })
  await queue.addToQueue(item('a', '[CRM Kişi] Yaz'), target)
  const told = '<!-- TOVIN_AUTO_RAG_CONTEXT_START -->Kaynak<!-- TOVIN_AUTO_RAG_CONTEXT_END -->[CRM Kişi] Yaz'
  queue.mergeLoadedQueue('c1', { queue: [item('a', told)] })
  await queue.returnFromRemoved('c1')
  expect(composer.returnToWriter).toHaveBeenCalledWith(
    expect.objectContaining({ text: '[CRM Kişi] Yaz' }),
    expect.anything(),
  )
})

it('gives nothing back that has run and is refused only as a copy', async () => {
  const { queue, net, composer } = await page({ 'POST /api/chat/queue/enqueue': { status: 503 } })
  await queue.addToQueue(item('a'), target)
  await queue.addToQueue(item('b'), target)
  net.routes['POST /api/chat/queue/enqueue'] = { status: 409, detail: 'Sohbet kapalı' }
  net.routes['GET /api/conversations/c1'] = { messages: [card('a')] }
  await queue.resendUnconfirmed()
  expect(composer.returnToWriter.mock.calls.map(([{ text }]) => text)).toEqual(['b'])
  expect(queue.messageQueue.value).toEqual([])
})

it('lets no prompt overtake the one before it, which is still on its way', async () => {
  const { queue, net, delivery } = await page()
  queue.mergeLoadedQueue('c1', { queue: [] })
  delivery.hasPendingDelivery.mockReturnValue(true)
  await queue.addToQueue(item('a'), target)
  await queue.resendUnconfirmed()
  expect(net.requests).toEqual([])
  delivery.hasPendingDelivery.mockReturnValue(false)
  await queue.resendUnconfirmed('c1')
  expect(net.sent('POST /api/chat/queue/enqueue').map(({ body }) => body.id)).toEqual(['a'])
})

it('asks once for one tap, and not right after a dialog has closed', async () => {
  const { queue, composer, later } = await page()
  queue.mergeLoadedQueue('c1', { queue: [item('a', 'İlk')] })
  for (const type of ['mousedown', 'click']) queue.removeHeadOfQueue(new Event(type))
  expect(composer.promptCancelAction.mock.calls).toEqual([['removeFromQueue', 'a', 'İlk']])
  queue.clearQueue()
  later(900)
  queue.clearQueue()
  expect(composer.promptCancelAction).toHaveBeenLastCalledWith('clearQueue', null, '')
  expect(composer.promptCancelAction).toHaveBeenCalledTimes(2)
})

it('removes a prompt here and there, and keeps late news from bringing it back', async () => {
  const { queue, net, composer, conversations, toast } = await page({ 'DELETE /api/chat/queue/item/a': {} })
  queue.mergeLoadedQueue('c1', { queue: [item('a'), item('b')] })
  conversations.messages.value = queue.queuedCards()
  composer.editingQueuedMessage.value = card('a')
  // The server would start it at once.
  composer.cancelEditQueuedPrompt.mockImplementation(() => queue.changeInQueue('c1', 'a', { is_editing: false }))
  queue.doRemoveFromQueue('a')
  queue.mergeServerQueue('c1', [item('a'), item('b')])
  expect(composer.cancelEditQueuedPrompt).toHaveBeenCalled()
  expect([idsOf(queue.messageQueue.value), idsOf(conversations.messages.value)]).toEqual([['b'], ['b']])
  expect(toast.showGuideToast).toHaveBeenCalledWith('🗑️ İstem sıradan çıkarıldı.')
  expect(net.requests.map(({ method, path }) => `${method} ${path}`)).toEqual([
    'DELETE /api/chat/queue/item/a',
    'POST /api/chat/queue/sync',
  ])
})

it('takes away the card of a prompt that was removed on another device, or in another tab', async () => {
  const [{ queue, conversations }, tab] = [await page(), await page()]
  queue.mergeLoadedQueue('c1', { queue: [item('a'), item('b')] })
  conversations.messages.value = [card('soru', { isQueued: false }), ...queue.queuedCards()]
  queue.mergeServerQueue('c1', [item('b')])
  expect(idsOf(conversations.messages.value)).toEqual(['soru', 'b'])
  tab.queue.mergeLoadedQueue('c1', { queue: [item('b')] })
  tab.queue.doRemoveFromQueue('b')
  await vi.waitFor(() => expect(idsOf(conversations.messages.value)).toEqual(['soru']))
  expect(queue.messageQueue.value).toEqual([])
})

it('keeps the order when a prompt fails, and sends none that was removed meanwhile', async () => {
  const { queue, net } = await page({ 'POST /api/chat/queue/enqueue': { status: 500 } })
  await queue.addToQueue(item('a'), target)
  await queue.addToQueue(item('b'), target)
  net.routes['POST /api/chat/queue/enqueue'] = {}
  const sending = queue.resendUnconfirmed()
  queue.doRemoveFromQueue('b')
  await sending
  expect(net.sent('POST /api/chat/queue/enqueue').map(({ body }) => body.id)).toEqual(['a', 'a', 'a'])
})

it('asks for a removal until the server has heard of it, and shows a prompt again that it does not let go', async () => {
  vi.useFakeTimers()
  const { queue, net } = await page({
    'DELETE /api/chat/queue': { status: 502 },
    'DELETE /api/chat/queue/item/a': { status: 502 },
    'DELETE /api/chat/queue/item/b': {},
  })
  const list = [item('a'), item('b')]
  queue.mergeLoadedQueue('c1', { queue: list })
  queue.doClearQueue()
  await vi.advanceTimersByTimeAsync(1)
  expect(queue.mergeServerQueue('c1', list)).toEqual([])
  net.routes['DELETE /api/chat/queue/item/a'] = { status: 403 }
  await vi.advanceTimersByTimeAsync(60_000)
  expect(net.requests.filter(({ method }) => method === 'DELETE').map(({ path }) => path)).toEqual([
    '/api/chat/queue',
    '/api/chat/queue/item/a',
    '/api/chat/queue/item/a',
    '/api/chat/queue/item/b',
  ])
  expect(idsOf(queue.mergeServerQueue('c1', list))).toEqual(['a'])
  vi.useRealTimers()
})

it('does not give back a prompt that its owner has taken out while it was refused', async () => {
  let refuse!: (reply: object) => void
  const refusal = new Promise((resolve) => (refuse = resolve))
  const { queue, composer } = await page({
    'POST /api/chat/queue/enqueue': () => refusal,
    'DELETE /api/chat/queue/item/a': {},
  })
  const adding = queue.addToQueue(item('a'), target)
  await settled()
  queue.doRemoveFromQueue('a')
  refuse({ status: 409 })
  await adding
  expect(composer.returnToWriter).not.toHaveBeenCalled()
})

it('asks again for a removal that hangs on a dead line, as soon as the line is back', async () => {
  const { queue, net } = await page({ 'DELETE /api/chat/queue/item/a': () => new Promise(() => {}) })
  queue.mergeLoadedQueue('c1', { queue: [item('a')] })
  queue.doRemoveFromQueue('a')
  await settled()
  net.routes['DELETE /api/chat/queue/item/a'] = {}
  await queue.resendUnconfirmed()
  await settled()
  expect(net.sent('DELETE /api/chat/queue/item/a')).toHaveLength(2)
  expect(localStorage.getItem('tovin_untold_prompts')).toBeNull()
})

it('goes on asking for a removal after a reload, and does not show the prompt again', async () => {
  const first = await page({ 'DELETE /api/chat/queue/item/a': { status: 502 } })
  first.queue.mergeLoadedQueue('c1', { queue: [item('a'), item('b')] })
  first.queue.doRemoveFromQueue('a')
  await settled()
  const { queue, net } = await page({ 'DELETE /api/chat/queue/item/a': {} })
  void queue.resendUnconfirmed()
  expect(idsOf(queue.mergeLoadedQueue('c1', { queue: [item('a'), item('b')] }))).toEqual(['b'])
  await settled()
  expect(net.sent('DELETE /api/chat/queue/item/a')).toHaveLength(1)
  expect((await page()).net.requests.filter(({ method }) => method === 'DELETE')).toEqual([])
})

it('empties the queue with all its cards, and tells of a new prompt only when the server has done so', async () => {
  let answer = () => {}
  const emptied = new Promise((resolve) => (answer = () => resolve({})))
  const { queue, net, conversations } = await page({ 'DELETE /api/chat/queue': () => emptied })
  queue.mergeLoadedQueue('c1', { queue: [item('a')] })
  conversations.messages.value = [
    card('soru', { isQueued: false }),
    ...queue.queuedCards(),
    card('x', { isQueued: true }),
  ]
  queue.doClearQueue()
  expect([idsOf(conversations.messages.value), stored()]).toEqual([['soru'], []])
  expect(net.requests.map(({ path, query }) => path + query.get('conversation_id'))).toEqual([
    '/api/chat/queuec1',
    '/api/chat/queue/syncnull',
  ])
  const hasHeard = () => JSON.stringify(net.requests).includes('"id":"b"')
  await queue.addToQueue(item('b'), target)
  expect(hasHeard()).toBe(false)
  answer()
  await vi.waitFor(() => expect(hasHeard()).toBe(true))
})

it('keeps a prompt that the server has not got when another one of the same words starts', async () => {
  const { queue, conversations } = await page({ 'POST /api/chat/queue/enqueue': { status: 503 } })
  await queue.addToQueue(item('a', 'devam et'), target)
  conversations.messages.value = queue.queuedCards()
  expect(queue.purgeQueuedPromptFromLocalState('devam et')).toBe(false)
  expect(idsOf(stored())).toEqual(['a'])
})

it('takes a started prompt out by its id, or by its words once', async () => {
  const { queue, conversations } = await page()
  queue.mergeLoadedQueue('c1', { queue: [item('a', 'devam'), item('b', 'devam'), item('c', 'devam')] })
  conversations.messages.value = queue.queuedCards()
  expect(queue.purgeQueuedPromptFromLocalState('devam', 'user_5')).toBe(false)
  expect(queue.purgeQueuedPromptFromLocalState('devam', 'b')).toBe(true)
  expect(queue.purgeQueuedPromptFromLocalState(' Devam ')).toBe(true)
  expect(idsOf(queue.messageQueue.value)).toEqual(['c'])
  expect(conversations.messages.value.map(queue.isMessageQueued)).toEqual([false, false, true])
  expect(queue.purgeQueuedPromptFromLocalState('devam', null, 'c2')).toBe(false)
  expect(idsOf(queue.messageQueue.value)).toEqual(['c'])
})

it('knows which cards wait, and where', async () => {
  const { queue, conversations } = await page()
  queue.mergeLoadedQueue('c1', { queue: [item('a'), item('b', 'Rapor'), item('c')] })
  conversations.messages.value = [
    card('x', { queueId: 'x' }),
    card('y', { queueId: 'y', isQueued: false }),
    card('z', { text: ' Rapor ' }),
    card('v', { text: 'rapor' }),
    card('a'),
  ]
  expect(conversations.messages.value.map(queue.isMessageQueued)).toEqual([true, false, true, false, true])
  expect(['b', 'hiçbiri', null].map(queue.getQueuePosition)).toEqual(['#2', '#1', '#1'])
  expect(queue.getQueuePositionNum(card('z', { text: 'Rapor' }))).toBe(2)
  expect(queue.getQueueTotalCount()).toBe(3)
})

it('does not show the running prompt as waiting', async () => {
  const { queue, running, turns } = await page()
  queue.mergeLoadedQueue('c1', { queue: [item('a'), item('b')] })
  running.runningConversations.value = reactive({ c1: { firstPromptId: 'a', prompt: 'b', startedAt: Date.now() } })
  expect(idsOf(queue.displayedMessageQueue.value)).toEqual(['b'])
  running.runningConversations.value = reactive({ c1: { prompt: 'b', startedAt: Date.now() } })
  expect(idsOf(queue.displayedMessageQueue.value)).toEqual(['a', 'b'])
  turns.isGenerating.value = true
  expect(idsOf(queue.displayedMessageQueue.value)).toEqual(['a'])
})

it('starts the next prompt when nobody decides otherwise', async () => {
  vi.useFakeTimers()
  const { queue, net } = await page()
  queue.openQueueCountdown()
  vi.advanceTimersByTime(10_000)
  expect(queue.showQueueCancelModal.value).toBe(false)
  expect(net.sent('POST /api/chat/queue/run-next')[0]!.body).toEqual({ conversation_id: 'c1' })
  queue.openQueueCountdown()
  queue.pauseQueueCountdown()
  vi.advanceTimersByTime(20_000)
  expect(net.sent('POST /api/chat/queue/run-next')).toHaveLength(1)
  vi.useRealTimers()
})

it('reads and changes how turns wait for each other', async () => {
  const { queue, net, toast } = await page({ 'GET /api/settings/queue-mode': { mode: 'sequential' } })
  await queue.fetchQueueExecutionMode()
  expect(queue.queueExecutionMode.value).toBe('sequential')
  await queue.setQueueExecutionMode('başka')
  expect(queue.queueExecutionMode.value).toBe('async_parallel')
  expect(toast.showGuideToast).toHaveBeenLastCalledWith('Ayar kaydedilirken bir hata oluştu.')
  net.routes['POST /api/settings/queue-mode'] = {}
  await queue.setQueueExecutionMode('sequential')
  expect(net.sent('POST /api/settings/queue-mode')[1]!.body).toEqual({
    key: 'queue_execution_mode',
    value: 'sequential',
  })
  expect(toast.showGuideToast).toHaveBeenLastCalledWith('⏳ İstem Yürütme: Geleneksel Sıralı Mod Aktif')
})
