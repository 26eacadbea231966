// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEvent } from '@/wire/events'
import type { Draft } from '@/features/composer/contract'
import type { OutboxEntry } from '@/features/delivery/contract'
import { allCode } from '../../../tests/support/allCode'
import { endEachPage, held } from '../../../tests/support/conversationPage'
import { fakeNetwork, type SeenRequest } from '../../../tests/support/fakeNetwork'
import { signInNext } from '../../../tests/support/signInNext'

const projects = [{ id: 'tovin', name: 'Tovin' }]
const note = { url: '/api/uploads/not.pdf', path: '/srv/not.pdf', filename: 'not.pdf', name: 'not.pdf', size: 3 }

/** The composer with its field, in a workspace whose socket is open, with a conversation on screen. */
async function page(routes: Record<string, unknown> = {}, opened: string | null = 'c1') {
  const net = fakeNetwork({
    'GET /api/conversations/c1': { id: 'c1', title: 'Ödeme', messages: [] },
    'GET /api/conversations/c2': { id: 'c2', title: 'Fatura', messages: [] },
    'POST /api/chat/*': {},
    'PATCH /api/chat/*': {},
    ...routes,
  })
  const workspace = createWorkspace(net.network)
  await allCode()
  const { composer, conversations, delivery, projects: room } = workspace
  room.projectsList.value = projects
  room.moveTo({ projectId: 'tovin' })
  const field = document.body.appendChild(document.createElement('div'))
  field.tabIndex = 0
  composer.chatTextarea.value = field
  workspace.snapshot.startComposerDraftExtras()
  composer.startComposer()
  delivery.initChatWs()
  net.socket().open()
  if (opened) await conversations.loadConversation(opened)
  await settled()

  function type(text: string) {
    field.textContent = text
    composer.onInputPromptChange()
  }
  const frames = () => net.socket().frames
  const cards = () => conversations.messages.value
  return { ...net, ...workspace, field, type, frames, cards }
}

const settled = () => new Promise((resolve) => setTimeout(resolve))
const file = (name = 'not.pdf') => ({
  id: 'att_1',
  name,
  filename: name,
  path: '',
  url: 'blob:1',
  size: 3,
  type: '',
  file: new File(['not'], name),
})

/** Lets the server answer when the test says so. */
function heldRoute(path: string, body: unknown) {
  const { answer, release } = held(body)
  return { route: { [path]: answer }, release }
}
const heldUpload = (body: unknown = { file: note }) => heldRoute('POST /api/chat/upload', body)
const heldEdit = (body: unknown) => heldRoute('PATCH /api/chat/prompt/edit', body)

beforeEach(() => {
  localStorage.clear()
  document.body.replaceChildren()
  vi.stubGlobal('alert', vi.fn())
  endEachPage()
  vi.spyOn(window, 'addEventListener')
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  // The pages of one test hear nothing of the next one's.
  vi.mocked(window.addEventListener).mock.calls.forEach(([type, hear]) => window.removeEventListener(type, hear))
  vi.restoreAllMocks()
})

it('sends the first prompt of a new chat, and names the chat after it', async () => {
  const { composer, conversations, running, type, frames, cards, field } = await page()
  conversations.startNewChat()
  // Before somebody has written a prompt, the rules for titles are there.
  await vi.waitFor(() => expect(conversations.proposeTitle('Ödeme sistemi')).not.toBe('Yeni Sohbet'))
  type('Ödeme sistemi planı hazırla')
  await composer.sendMessage()

  const [prompt, answer] = cards() as [ChatMessage, ChatMessage]
  const id = conversations.activeConversationId.value!
  expect(frames().at(-1)).toMatchObject({
    action: 'send',
    item_id: prompt.id,
    prompt: 'Ödeme sistemi planı hazırla',
    conversation_id: id,
    title: null,
    project_id: 'tovin',
  })
  expect(answer).toMatchObject({ sender: 'tovin', isStreaming: true, queueId: prompt.id })
  expect(conversations.conversations.value[0]).toMatchObject({ id, is_running: true, msg_count: 1 })
  expect(conversations.activeConversationTitle.value).not.toBe('Yeni Sohbet')
  expect(conversations.isNewChatDraft.value).toBe(false)
  expect(running.runningConversations.value[id]).toMatchObject({ firstPromptId: prompt.id })
  expect([composer.inputPrompt.value, field.textContent]).toEqual(['', ''])
  expect(localStorage.getItem('tovin_input_draft')).toBeNull()
})

it('sends once however often the button is pressed', async () => {
  const { composer, type, frames } = await page()
  type('Bir')
  await Promise.all([composer.sendMessage(), composer.sendMessage()])
  type('Bir')
  await composer.sendMessage()
  expect(frames()).toHaveLength(1)
  expect(composer.inputPrompt.value).toBe('Bir')
})

it('keeps an empty field empty, whatever another tab has written meanwhile', async () => {
  const { composer, conversations, field } = await page()
  localStorage.setItem('tovin_input_draft', 'Öteki sekme')
  await conversations.loadConversation('c2')
  composer.syncChatTextareaDomWithState(true)
  await settled()
  expect([composer.inputPrompt.value, field.textContent]).toEqual(['', ''])
  expect(localStorage.getItem('tovin_input_draft')).toBe('Öteki sekme')
})

it('delivers to the conversation of the press, though another one is open by the end of the upload', async () => {
  const upload = heldUpload()
  const { attachments, composer, conversations, running, type, frames, cards } = await page(upload.route)
  attachments.attachedFiles.value = [file()]
  type('İncele')
  const sent = composer.sendMessage()
  expect([composer.inputPrompt.value, composer.isSendingHere.value]).toEqual(['', true])
  await conversations.loadConversation('c2')
  expect([composer.isSending.value, composer.isSendingHere.value]).toEqual([true, false])
  type('Başka bir cümle')
  upload.release()
  await sent
  expect(frames().at(-1)).toMatchObject({ conversation_id: 'c1', prompt: 'İncele', attachments: [{ url: note.url }] })
  expect(cards()).toEqual([])
  expect(Object.keys(running.runningConversations.value)).toEqual(['c1'])
  expect(composer.inputPrompt.value).toBe('Başka bir cümle')
})

it('gives everything back when a file does not arrive', async () => {
  const upload = heldUpload({ status: 413, body: { detail: 'Dosya çok büyük' } })
  const { attachments, composer, replies, turns, type, frames, cards } = await page(upload.route)
  attachments.attachedFiles.value = [file()]
  replies.replyingToMessage.value = { id: 'u1' }
  type('İncele')
  const sent = composer.sendMessage()
  type('ve özetle')
  upload.release()
  await sent
  expect(alert).toHaveBeenCalledWith('Dosya yükleme hatası: Dosya çok büyük')
  expect(composer.inputPrompt.value).toBe('İncele\n\nve özetle')
  expect(attachments.attachedFiles.value).toHaveLength(1)
  expect(replies.replyingToMessage.value).toMatchObject({ id: 'u1' })
  expect([frames(), cards(), turns.isGenerating.value]).toEqual([[], [], false])
})

it.each([
  ['a reload', () => {}],
  ['the end of its tab', () => sessionStorage.clear()],
])('tells once which files %s has cost the prompt that is being written', async (_, end) => {
  const first = await page(heldUpload().route)
  first.attachments.attachedFiles.value = [file()]
  first.type('Yarım')
  await settled()
  end()
  const { composer, toast } = await page()
  expect(composer.inputPrompt.value).toBe('Yarım')
  expect(toast.updateGuideToast.value).toContain('not.pdf sunucuya ulaşmadı')
  expect((await page()).toast.updateGuideToast.value).toBe('')
})

it('keeps words over a reload on a device that is full', async () => {
  const refuse = () => {
    throw new DOMException('', 'QuotaExceededError')
  }
  vi.stubGlobal('localStorage', { getItem: () => null, removeItem() {}, setItem: refuse })
  onTestFinished(() => void (vi.unstubAllGlobals(), sessionStorage.clear()))
  const first = await page()
  first.type('Yarım')
  await settled()
  const { composer } = await page()
  expect(composer.inputPrompt.value).toBe('Yarım')
  await composer.sendMessage()
  expect((await page()).composer.inputPrompt.value).toBe('')
})

it('keeps the latest words on a full device, also when another tab writes there', async () => {
  const first = await page()
  first.type('Yarım')
  await settled()
  const newValue = localStorage.getItem('tovin_drafts')!
  const refusing = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, value) {
    if (this === localStorage) throw new DOMException('', 'QuotaExceededError')
    this[key] = value
  })
  first.type('Yarım kalan')
  await settled()
  refusing.mockRestore()
  localStorage.setItem('tovin_drafts', `${newValue} `)
  window.dispatchEvent(new StorageEvent('storage', { key: 'tovin_drafts', newValue }))
  expect((await page()).composer.inputPrompt.value).toBe('Yarım kalan')
})

it('brings back what was on its way when the page was loaded anew', async () => {
  const upload = heldUpload()
  const first = await page(upload.route)
  first.attachments.attachedFiles.value = [file()]
  first.type('Yolda')
  void first.composer.sendMessage()
  first.type('Yarım')
  await settled()
  const second = await page()
  expect(second.composer.inputPrompt.value).toBe('Yolda\n\nYarım')
  expect(second.toast.updateGuideToast.value).toContain('not.pdf sunucuya ulaşmadı')
  expect((await page()).composer.inputPrompt.value).toBe('Yolda\n\nYarım')
})

it('keeps words that come back for the conversation in which they were pressed, and leads there', async () => {
  const upload = heldUpload({ status: 413, body: { detail: 'Dosya çok büyük' } })
  const { attachments, composer, conversations, toast, type } = await page(upload.route)
  attachments.attachedFiles.value = [file()]
  type('İncele')
  const sent = composer.sendMessage()
  await conversations.loadConversation('c2')
  type('Yarım')
  upload.release()
  await sent
  await vi.waitFor(() => expect(toast.updateGuideToast.value).toMatch(/"Ödeme" sohbetine .* Dosya çok büyük/))
  expect([composer.inputPrompt.value, attachments.attachedFiles.value]).toEqual(['Yarım', []])
  expect(alert).not.toHaveBeenCalled()
  toast.guideToastLead.value!.go()
  await vi.waitFor(() => expect(composer.inputPrompt.value).toBe('İncele\n\nYarım'))
  expect(conversations.activeConversationId.value).toBe('c1')
  expect(attachments.attachedFiles.value[0]!.file).toBeInstanceOf(File)
})

it.each([
  ['their own conversation', false, 'c2', 'Sohbeti Aç'],
  ['their own conversation, also while a new chat is open', false, null, 'Sohbeti Aç'],
  ['a new chat, where theirs never began', true, 'c2', 'Yeni Sohbet Aç'],
])('keeps words that a reload brings back for %s', async (_, isNew, open, way) => {
  const first = await page(heldUpload().route)
  if (isNew) first.conversations.startNewChat()
  first.attachments.attachedFiles.value = [file()]
  first.type('Yolda')
  void first.composer.sendMessage()
  if (open) await first.conversations.loadConversation(open)
  else first.conversations.startNewChat()
  const asked = [{ id: 'u1', sender: 'user', text: 'Fatura nerede?' }]
  const others = { 'GET /api/conversations/c2': { id: 'c2', title: 'Fatura', messages: asked } }
  const { composer, conversations, toast } = await page(
    { 'GET /api/conversations/*': { status: 404 }, ...others },
    open,
  )
  await vi.waitFor(() => expect(toast.guideToastLead.value?.label).toBe(way))
  expect(toast.updateGuideToast.value).toContain('not.pdf sunucuya ulaşmadı')
  expect(composer.inputPrompt.value).toBe('')
  toast.guideToastLead.value!.go()
  await vi.waitFor(() => expect(composer.inputPrompt.value).toBe('Yolda'))
  expect([conversations.activeConversationId.value === 'c1', conversations.isNewChatDraft.value]).toEqual([
    !isNew,
    isNew,
  ])
})

it('gives words whose chat never began back in an empty one that has opened by itself', async () => {
  const unknown = { 'GET /api/conversations/*': { status: 404 }, 'GET /api/conversations': { conversations: [] } }
  const { composer, conversations } = await page(unknown, null)
  await conversations.fetchConversations(true)
  composer.returnToWriter({ text: 'Uçakta yazıldı', conversationId: 'gone' })
  await vi.waitFor(() => expect(composer.inputPrompt.value).toBe('Uçakta yazıldı'))
})

it('comes back after a reload to the new chat whose first prompt was on its way with a file', async () => {
  const first = await page(heldUpload().route)
  first.conversations.resetChatView(null)
  first.attachments.attachedFiles.value = [file()]
  first.type('Yolda')
  void first.composer.sendMessage()
  await settled()
  const { composer, conversations } = await page({}, null)
  await vi.waitFor(() => expect(composer.inputPrompt.value).toBe('Yolda'))
  await conversations.fetchConversations(true)
  expect(conversations.isNewChatDraft.value).toBe(true)
})

it('queues behind a running turn, and brings the files after whatever is open then', async () => {
  const upload = heldUpload()
  const { attachments, composer, conversations, running, type, cards, sent } = await page(upload.route)
  running.updateRunning('c1', { tunnelState: 'processing' })
  attachments.attachedFiles.value = [file()]
  type('Sonra incele')
  await composer.sendMessage()
  const card = cards().at(-1)!
  expect(card).toMatchObject({ isQueued: true, text: 'Sonra incele', attachments: [{ url: 'blob:1' }] })
  await conversations.loadConversation('c2')
  upload.release()
  await vi.waitFor(() => expect(sent(`PATCH /api/chat/queue/item/${card.id}`)).toHaveLength(1))
  expect(sent(`PATCH /api/chat/queue/item/${card.id}`)[0]!.body.attachments).toMatchObject([{ url: note.url }])
  expect(localStorage.getItem('tovin_queue_c1')).toContain(note.url)
})

it('answers the last card when the turn to join is over', async () => {
  const { conversations, composer, type, frames } = await page()
  conversations.addCard({ id: 't1', sender: 'tovin', text: 'Bitti' })
  type('Şunu da ekle')
  await composer.handleQueueAction('append')
  expect(frames().at(-1)).toMatchObject({ action: 'send', prompt: 'Şunu da ekle', reply_to: { id: 't1' } })
})

it('takes a prompt of other screens without touching what is being written', async () => {
  const { composer, delivery, running, type } = await page()
  type('Yarım cümle')
  const outcomes = [
    await composer.sendPrompt({ text: ' Ara ', conversationId: 'c2' }),
    await composer.sendPrompt({ text: 'Bekle', conversationId: 'c2' }),
    await composer.sendPrompt({ text: 'Katıl', conversationId: 'c2', how: 'append' }),
    await composer.sendPrompt({ text: ' ', conversationId: 'c2' }),
  ]
  expect(outcomes.map(({ outcome }) => outcome)).toEqual(['sent', 'queued', 'appended', 'refused'])
  const handedOver = delivery.pendingPromptDeliveries().map(({ payload }) => payload)
  expect(outcomes[0]).toMatchObject({ conversationId: 'c2', cardId: handedOver[0]!.item_id })
  expect(handedOver.map(({ action, prompt }) => [action, prompt])).toEqual([
    ['send', 'Ara'],
    ['append', 'Katıl'],
  ])
  expect(composer.inputPrompt.value).toBe('Yarım cümle')
  await composer.sendPrompt({ text: 'Arkada', conversationId: 'c3', isInBackground: true })
  expect(running.runningConversations.value.c3).toMatchObject({ prompt: 'Arkada' })
  expect(composer.getTargetConvIdForCurrentScreen()).toBe('c2')
})

it('gives back a refused prompt of the tasks screen in its own room', async () => {
  const upload = heldUpload({ status: 413, body: { detail: 'Dosya çok büyük' } })
  const rooms = [{ id: 'zen-room-1', title: 'Odak', project_id: 'tovin', is_zen_room_chat: true }]
  const routes = { ...upload.route, 'GET /api/conversations': { conversations: rooms } }
  const { attachments, composer, conversations, screens, toast, type } = await page(routes)
  screens.activeMainScreen.value = 'tasks'
  attachments.attachedFiles.value = [file()]
  type('İncele')
  const sent = composer.sendMessage()
  await vi.waitFor(() => expect(conversations.activeConversationId.value).toBe('zen-room-1'))
  await conversations.loadConversation('c2')
  type('Yarım')
  upload.release()
  await sent
  await vi.waitFor(() => expect(toast.guideToastLead.value?.label).toBe('Sohbeti Aç'))
  expect([composer.inputPrompt.value, attachments.attachedFiles.value]).toEqual(['Yarım', []])
  toast.guideToastLead.value!.go()
  await vi.waitFor(() => expect(composer.inputPrompt.value).toBe('İncele\n\nYarım'))
  expect(conversations.activeConversationId.value).toBe('zen-room-1')
})

it('sends no prompt of the tasks screen without the file that ended with its page', async () => {
  const routes = { 'GET /api/conversations': { conversations: [{ id: 'zen-room-1', is_zen_room_chat: true }] } }
  const first = await page({ ...routes, ...heldUpload().route })
  first.screens.activeMainScreen.value = 'tasks'
  first.attachments.attachedFiles.value = [file()]
  first.type('İncele')
  void first.composer.sendMessage()
  await vi.waitFor(() => expect(first.conversations.activeConversationId.value).toBe('zen-room-1'))
  await settled()
  const { composer, frames } = await page(routes, 'zen-room-1')
  await vi.waitFor(() => expect(composer.inputPrompt.value).toMatch(/İncele$/))
  expect(frames()).toEqual([])
})

it('shows a task that another feature sends as its card, also while it waits', async () => {
  const { composer, cards } = await page()
  const taskCard = { taskCode: '2.1', taskTitle: 'Ödeme ekranı' }
  for (const text of ['Başla', 'Sonra']) {
    const { cardId } = await composer.sendPrompt({ text, taskCard })
    const card = cards().find(({ id }) => id === cardId)
    expect(card).toMatchObject({ text, isDualLayerTaskCard: true, taskCardMeta: taskCard })
  }
  expect(cards().at(-1)).toMatchObject({ isQueued: true })
})

it('tells of a file that did not reach a waiting prompt, and stops nobody who writes', async () => {
  const routes = { 'POST /api/chat/upload': { status: 500, body: {} }, 'GET /api/chat/status': {} }
  const { composer, toast } = await page(routes)
  await composer.sendPrompt({ text: 'Sonra', attachments: [file()], how: 'queue' })
  const told = '"not.pdf" sunucuya ulaşmadı; istem onsuz gönderiliyor.'
  await vi.waitFor(() => expect(toast.updateGuideToast.value).toBe(told))
  expect(alert).not.toHaveBeenCalled()
})

it('lets a prompt wait in sight whose files take longer than the answer that it was to join', async () => {
  const upload = heldUpload({ status: 500, body: {} })
  const { composer, delivery, queue, routes, running, cards } = await page({
    ...upload.route,
    'GET /api/chat/status': {},
  })
  running.updateRunning('c1', { tunnelState: 'processing' })
  running.updateRunning('beside', { parentConversationId: 'c1' })
  const joined = composer.sendPrompt({ text: 'Bak', attachments: [file()], how: 'append' })
  // The question about a stop that closes with the answer has stopped nothing.
  composer.cancelConfirmationDialog()
  running.endRunning('c1')
  expect(await joined).toMatchObject({ outcome: 'queued' })
  expect(cards().at(-1)).toMatchObject({ text: 'Bak', isQueued: true })
  // It fails, and goes again.
  routes['POST /api/chat/upload'] = { file: note }
  upload.release()
  await vi.waitFor(() => expect(queue.messageQueue.value).toMatchObject([{ attachments: [{ url: note.url }] }]))
  expect(delivery.pendingPromptDeliveries()).toEqual([])
})

it('gives back what was on its way into the answer that its writer stops', async () => {
  const { attachments, composer, queue, running, type } = await page(heldUpload().route)
  running.updateRunning('c1', { tunnelState: 'processing' })
  attachments.attachedFiles.value = [file()]
  type('Bak')
  const joined = composer.handleQueueAction('append')
  composer.doCancelMessage('c1')
  await joined
  expect([composer.inputPrompt.value, attachments.attachedFiles.value.length]).toEqual(['Bak', 1])
  expect(queue.messageQueue.value).toEqual([])
})

const cutOff = () => Promise.reject(new TypeError('Failed to fetch'))
const fails = (status: number) => () => ({ status, body: {} })

it.each([
  ['whose line breaks again and again', Array(9).fill(cutOff)],
  ['whose line breaks, and whose server starts anew then', [...Array(4).fill(cutOff), ...Array(4).fill(fails(503))]],
])('sends the files of a waiting prompt again for somebody %s', async (_, troubles) => {
  const upload = () => (troubles.shift() ?? (() => ({ file: note })))()
  const { composer, queue } = await page({ 'POST /api/chat/upload': upload, 'GET /api/chat/status': {} })
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  await composer.sendPrompt({ text: 'Sonra', attachments: [file()], how: 'queue' })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(queue.messageQueue.value).toMatchObject([{ attachments: [{ url: note.url }] }])
})

it('asks a server that can’t take a file only once more, however often the line loses the next one', async () => {
  const upload = ({ body }: SeenRequest) => (body.get('file').name === '1.png' ? fails(500) : cutOff)()
  const { composer, queue, sent } = await page({ 'POST /api/chat/upload': upload, 'GET /api/chat/status': {} })
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const attachments = ['1.png', '2.png'].map((name) => ({ ...file(name), id: name }))
  await composer.sendPrompt({ text: 'Sonra', attachments, how: 'queue' })
  await vi.advanceTimersByTimeAsync(300_000)
  expect(queue.messageQueue.value).toMatchObject([{ attachments: [] }])
  const names = sent('POST /api/chat/upload').map(({ body }) => body.get('file').name)
  expect(names.filter((name) => name === '1.png')).toHaveLength(2)
})

it('uploads nothing more for a prompt that was taken out, and so makes room for the next files', async () => {
  const { attachments, composer, queue, sent } = await page({ 'POST /api/chat/upload': () => new Promise(() => {}) })
  const add = (name: string) => attachments.addAttachedFile(new File(['x'], name))
  const photos = ['1.png', '2.png', '3.png'].map(add)
  const { cardId } = await composer.sendPrompt({ text: 'Sonra', attachments: photos, how: 'queue' })
  add('4.png')
  queue.doRemoveFromQueue(cardId!)
  const names = () => sent('POST /api/chat/upload').map(({ body }) => body.get('file').name)
  await vi.waitFor(() => expect(names()).toEqual(['1.png', '2.png', '3.png', '4.png']))
})

it('sends what is written on the tasks screen into the focus room, with its context', async () => {
  const rooms = [{ id: 'zen-room-1', project_id: 'tovin', is_zen_room_chat: true }]
  const { composer, screens, type, frames } = await page({ 'GET /api/conversations': { conversations: rooms } })
  screens.activeMainScreen.value = 'tasks'
  type('Sıradaki adım ne?')
  await composer.sendMessage()
  expect(frames().at(-1)).toMatchObject({
    conversation_id: 'zen-room-1',
    prompt: expect.stringMatching(/^\[Zen Odası .*\]\n\nSıradaki adım ne\?$/),
  })
})

it('puts what comes back in its order before what is being written, and no file twice', async () => {
  const { attachments, composer, type } = await page()
  type('Yarım')
  composer.returnToWriter({ text: 'Önce' })
  composer.returnToWriter({ text: 'Sonra' })
  expect(composer.inputPrompt.value).toBe('Önce\n\nSonra\n\nYarım')
  type('Önce\n\nSonra gelene de bak')
  composer.returnToWriter({ text: 'İlk' })
  expect(composer.inputPrompt.value).toBe('İlk\n\nÖnce\n\nSonra gelene de bak')
  type('Başka')
  for (const text of ['En', 'son']) composer.returnToWriter({ text, attachments: [file()] })
  expect(composer.inputPrompt.value).toBe('En\n\nson\n\nBaşka')
  expect(attachments.attachedFiles.value).toHaveLength(1)
})

it('finds its own draft again, with what has come back, although another tab writes over the device’s', async () => {
  const { composer } = await page()
  composer.returnToWriter({ text: 'Önce', attachments: [{ ...file(), url: '/api/uploads/not.pdf' }] })
  composer.returnToWriter({ text: 'Sonra' })
  await settled()
  localStorage.setItem('tovin_input_draft', 'Öteki sekme')
  const next = await page()
  expect(next.composer.inputPrompt.value).toBe('Önce\n\nSonra')
  expect(next.attachments.attachedFiles.value.map(({ name }) => name)).toEqual(['not.pdf'])
  next.type('Başka')
  await settled()
  expect((await page()).composer.inputPrompt.value).toBe('Başka')
})

it('lets go of a file without words that another tab has sent', async () => {
  const first = await page()
  first.attachments.attachedFiles.value = [{ ...file(), url: '/api/uploads/not.pdf', path: 'uploads/not.pdf' }]
  await settled()
  sessionStorage.clear()
  const second = await page()
  const files = () => second.attachments.attachedFiles.value.map(({ name }) => name)
  expect(files()).toEqual(['not.pdf'])
  const stored = () => localStorage.getItem('tovin_drafts')
  const states = [stored()]
  first.type('Buna bak')
  await settled()
  states.push(stored())
  await first.composer.sendMessage()
  states.push(stored())
  // A busy tab hears of the words only when all has been sent.
  for (const [index, newValue] of states.slice(1).entries())
    window.dispatchEvent(new StorageEvent('storage', { key: 'tovin_drafts', oldValue: states[index], newValue }))
  expect(files()).toEqual([])
})

it('brings nothing back that was sent at the moment in which another tab wrote', async () => {
  const first = await page()
  first.type('Bir kez')
  await settled()
  const newValue = localStorage.getItem('tovin_drafts')!
  await first.composer.sendMessage()
  localStorage.setItem('tovin_drafts', newValue)
  window.dispatchEvent(new StorageEvent('storage', { key: 'tovin_drafts', newValue }))
  const { composer } = await page()
  await settled()
  expect(composer.inputPrompt.value).toBe('')
})

it('keeps what has come back over an edit, and brings nothing back that another tab has sent', async () => {
  const { conversations, composer, cards } = await page()
  composer.returnToWriter({ text: 'Önce' })
  conversations.addCard({ id: 'u1', sender: 'user', text: 'Rapor' })
  composer.editPrompt(cards()[0]!)
  await settled()
  composer.cancelEditPrompt()
  await settled()
  localStorage.removeItem('tovin_input_draft')
  expect((await page()).composer.inputPrompt.value).toBe('Önce')
  await composer.sendMessage()
  await settled()
  expect((await page()).composer.inputPrompt.value).toBe('')
})

it.each([
  ['the same prompt, while its words are the same', 'Rapor yaz', 1],
  ['another prompt, once a word has changed', 'Rapor yazma', 2],
])('sends what a crash brought back as %s', async (_, words, prompts) => {
  const first = await page()
  first.type('Rapor yaz')
  await settled()
  const written = { ...localStorage }
  await first.composer.sendMessage()
  // The browser had not written down any more than this.
  localStorage.clear()
  Object.assign(localStorage, written)
  const next = await page()
  expect(next.composer.inputPrompt.value).toBe('Rapor yaz')
  next.type(words)
  await next.composer.sendMessage()
  const ids = [first, next].map(({ frames }) => frames().at(-1).item_id)
  expect(new Set(ids).size).toBe(prompts)
})

it('keeps what was written for its writer, also from a release that kept the words of all in one list', async () => {
  const own = await page()
  own.type('Maaşları hazırla')
  const hers = { id: '1_a', text: 'Bütçeyi gönder', writer: 'usr_talvia' }
  localStorage.tovin_drafts = JSON.stringify([...JSON.parse(localStorage.tovin_drafts), hers])
  for (const [username, words] of [
    ['orvel', 'Maaşları hazırla'],
    ['talvia', 'Bütçeyi gönder'],
    ['orvel', 'Maaşları hazırla'],
  ] as const) {
    signInNext(username)
    const { composer } = await page()
    await vi.waitFor(() => expect(composer.inputPrompt.value).toBe(words))
  }
})

it('changes a sent prompt, and gives back what stood in the composer', async () => {
  const { conversations, composer, routes, replies, type, cards, sent, toast } = await page()
  conversations.addCard({ id: 'u1', sender: 'user', text: 'Rapr yaz', db_task_id: '7' })
  type('Yarım')
  replies.replyingToMessage.value = { id: 't0' }
  composer.editPrompt(cards()[0]!)
  expect(composer.inputPrompt.value).toBe('Rapr yaz')

  type('Rapor yaz')
  routes['PATCH /api/chat/prompt/edit'] = { status: 409, body: { detail: 'İstem kilitli' } }
  await composer.saveEditedPrompt()
  expect([cards()[0]!.text, composer.inputPrompt.value]).toEqual(['Rapr yaz', 'Rapor yaz'])
  expect(toast.updateGuideToast.value).toBe('İstem kilitli')

  routes['PATCH /api/chat/prompt/edit'] = { active_turn_updated: true }
  await composer.saveEditedPrompt()
  expect(sent('PATCH /api/chat/prompt/edit')[1]!.body).toMatchObject({
    conversation_id: 'c1',
    message_id: 'u1',
    db_task_id: '7',
    prev_text: 'Rapr yaz',
    text: 'Rapor yaz',
    reply_to: null,
    remove_reply: true,
  })
  expect(cards()[0]).toMatchObject({ text: 'Rapor yaz', _isEdited: true })
  expect(toast.updateGuideToast.value).toBe('Devam eden istem güncellendi, kaldığı yerden devam ediyor.')
  expect([composer.editingPromptMessage.value, composer.inputPrompt.value]).toEqual([null, 'Yarım'])
  expect(replies.replyingToMessage.value).toMatchObject({ id: 't0' })
})

it('holds a waiting prompt while it is edited, and lets it go as it was or changed', async () => {
  const { composer, running, type, cards, sent, queue } = await page()
  running.updateRunning('c1', { tunnelState: 'processing' })
  for (const text of ['Bir', 'İki']) await composer.sendPrompt({ text })
  const path = `PATCH /api/chat/queue/item/${cards()[1]!.id}`
  await settled()

  composer.editPrompt(cards()[1]!)
  type('İki buçuk')
  await settled()
  composer.cancelEditPrompt()
  await settled()
  composer.editPrompt(cards()[1]!)
  type('Üç')
  await settled()
  await composer.saveEditedPrompt()
  expect(sent(path).map(({ body }) => [body.is_editing, body.text])).toEqual([
    [true, undefined],
    [false, undefined],
    [true, undefined],
    [false, 'Üç'],
  ])
  expect(queue.messageQueue.value.map(({ text }) => text)).toEqual(['Bir', 'Üç'])
  expect(cards().map(({ text, isQueued }) => [text, isQueued])).toEqual([
    ['Bir', true],
    ['Üç', true],
  ])
  expect(composer.inputPrompt.value).toBe('')
})

it.each(['a load', 'a reload'])(
  'saves an edit in its own prompt when %s names it anew and others say the same',
  async (way) => {
    const first = await page()
    const prompts = ['p1', 'p2', 'p3'].map((id) => ({ id, sender: 'user' as const, text: '' }))
    for (const prompt of prompts) first.conversations.addCard({ ...prompt, id: `user_${prompt.id}` })
    first.composer.editPrompt(first.cards()[1]!)
    first.type('Bu fişi işle')
    await settled()
    const messages = prompts.flatMap((prompt) => [prompt, { id: `t_${prompt.id}`, sender: 'tovin' }])
    const answered = { 'GET /api/conversations/c1': { id: 'c1', messages } }
    const { composer, conversations, routes, sent, cards } = way === 'a load' ? first : await page(answered)
    Object.assign(routes, answered, { 'PATCH /api/chat/prompt/edit': { status: 409 } })
    await conversations.loadConversation('c1', { skipScroll: true })
    await vi.waitFor(() => expect(composer.inputPrompt.value).toBe('Bu fişi işle'))
    await composer.saveEditedPrompt()
    expect(sent('PATCH /api/chat/prompt/edit')[0]!.body.message_id).toBe('p2')
    routes['PATCH /api/chat/prompt/edit'] = { db_task_id: '7' }
    await composer.saveEditedPrompt()
    expect(cards().flatMap(({ sender, text, db_task_id }) => (sender === 'user' ? [[text, db_task_id]] : []))).toEqual([
      ['', undefined],
      ['Bu fişi işle', '7'],
      ['', undefined],
    ])
  },
)

it.each(['a load', 'a reload'])(
  'knows a photo without words by its file when only %s tells of its turn',
  async (way) => {
    const photo = (id: string) => ({
      id,
      sender: 'user' as const,
      text: '',
      attachments: [{ ...note, id, url: `/${id}`, type: '' }],
    })
    const first = await page()
    first.conversations.addCard({ ...photo('mine'), id: 'user_1' })
    first.composer.editPrompt(first.cards()[0]!)
    first.type('Bu fişi işle')
    await settled()
    /** The file may stand in the text alone. */
    function stored(id: string) {
      const { attachments, ...card } = photo(id)
      const text = `<!-- TOVIN_ATTACHMENTS: ${JSON.stringify(attachments)} -->`
      return way === 'a load' ? photo(id) : { ...card, text }
    }
    const messages = ['theirs', 'mine', 'newest'].flatMap((id) => [stored(id), { id: `t_${id}`, sender: 'tovin' }])
    const answered = { 'GET /api/conversations/c1': { id: 'c1', messages }, 'PATCH /api/chat/prompt/edit': {} }
    const { composer, conversations, routes, sent } = way === 'a load' ? first : await page(answered)
    Object.assign(routes, answered)
    await conversations.loadConversation('c1', { skipScroll: true })
    await vi.waitFor(() => expect(composer.inputPrompt.value).toBe('Bu fişi işle'))
    await composer.saveEditedPrompt()
    expect(sent('PATCH /api/chat/prompt/edit')[0]!.body.message_id).toBe('mine')
  },
)

it('names an edited prompt that runs by its own task, and never by that of another device', async () => {
  const { composer, sent, turns, type, cards } = await page()
  await composer.sendPrompt({ text: 'devam' })
  composer.editPrompt(cards()[0]!)
  const prompt = cards()[0]!.id
  for (const [item_id, task] of [
    ['user_elsewhere', 'theirs'],
    [prompt, 'mine'],
  ] as const) {
    const names = { conversation_id: 'c1', item_id, task_db_id: task, prompt: 'devam' }
    turns.handleChatEvent({ type: 'ack', status: 'running', ...names })
    type(`devam ${task}`)
    await composer.saveEditedPrompt()
    composer.editPrompt(cards()[0]!)
  }
  expect(sent('PATCH /api/chat/prompt/edit').map(({ body }) => body.db_task_id)).toEqual([null, 'mine'])
})

it.each([
  ['its own prompt when the server has named that', 'p2', 'p2_task'],
  ['the newest of the same words when it has not', 'p3', undefined],
])('saves an edit of what was sent before its transcript came in %s', async (_, expected, task_db_id) => {
  const asked = (id: string, created_at: string) => [
    { id, sender: 'user', text: 'devam', db_task_id: `${id}_task`, created_at },
    { id: `t_${id}`, sender: 'tovin', text: 'Bitti.', finished_at_iso: created_at },
  ]
  const soon = new Date(Date.now() + 9000).toISOString()
  const messages = [...asked('p1', '2026-01-01T09:00:00Z'), ...asked('p2', soon), ...asked('p3', soon)]
  const { route, release } = heldRoute('GET /api/conversations/c1', { id: 'c1', messages })
  const { composer, conversations, sent, turns, type, cards } = await page(route, null)
  const load = conversations.loadConversation('c1')
  await composer.sendPrompt({ text: 'devam', conversationId: 'c1' })
  turns.handleChatEvent({ type: 'ack', status: 'running', conversation_id: 'c1', item_id: cards()[0]!.id, task_db_id })
  composer.editPrompt(cards()[0]!)
  type('devam et')
  release()
  await load
  await composer.saveEditedPrompt()
  expect(sent('PATCH /api/chat/prompt/edit')[0]!.body.message_id).toBe(expected)
})

it('saves what is written on in the same prompt when a load has named that anew with its first new words', async () => {
  const { route, release } = heldEdit({})
  const { composer, conversations, routes, sent, type, cards } = await page(route)
  const messages = [
    { id: 'p1', sender: 'user' as const, text: 'devam' },
    { id: 't1', sender: 'tovin' as const, text: 'Bitti.' },
  ]
  for (const card of [...messages, { ...messages[0]!, id: 'user_2' }]) conversations.addCard({ ...card })
  composer.editPrompt(cards()[2]!)
  type('devam et')
  const isSaved = composer.saveEditedPrompt()
  routes['GET /api/conversations/c1'] = {
    id: 'c1',
    messages: [...messages, { ...messages[0], id: 'p2', text: 'devam et' }],
  }
  await conversations.loadConversation('c1', { skipScroll: true })
  type('devam et, lütfen')
  release()
  await isSaved
  await composer.saveEditedPrompt()
  expect(sent('PATCH /api/chat/prompt/edit').map(({ body }) => body.message_id)).toEqual(['user_2', 'p2'])
})

it.each([
  ['after an edit was saved here', 'own'],
  ['while an edit is being saved here', 'being saved'],
  ['after another device has edited a prompt', 'another device'],
])('shows no old words that come with a transcript %s', async (_, edit) => {
  const asked = (text: string) => ({ id: 'c1', messages: [{ id: 'p1', sender: 'user', text }] })
  const { composer, conversations, routes, turns, type, cards } = await page({
    'GET /api/conversations/c1': asked('Rapr yaz'),
  })
  const [transcript, answer] = [heldRoute('GET /api/conversations/c1', asked('Rapr yaz')), heldEdit({})]
  Object.assign(routes, transcript.route, answer.route)
  const load = conversations.loadConversation('c1', { skipScroll: true })
  await settled()
  routes['GET /api/conversations/c1'] = asked('Rapor yaz')
  if (edit === 'another device')
    turns.handleChatEvent({ type: 'prompt_edited', conversation_id: 'c1', message_id: 'p1', text: 'Rapor yaz' })
  else {
    composer.editPrompt(cards()[0]!)
    type('Rapor yaz')
    const isSaved = composer.saveEditedPrompt()
    if (edit === 'being saved') {
      transcript.release()
      await load
    }
    answer.release()
    await isSaved
  }
  transcript.release()
  await load
  expect(cards().map(({ text }) => text)).toEqual(['Rapor yaz'])
})

it.each(['a load', 'two reloads'])('leaves in an edited prompt what has joined it before %s', async (way) => {
  const [seen, added] = ['fis', 'ek'].map((name) => ({ ...file(name), url: `/${name}`, id: name, file: undefined }))
  const joined = (text: string) => ({
    id: 'c1',
    messages: [{ id: 'p1', sender: 'user', text: `${text}\n\n[Eklenen İstem]: Özetle`, attachments: [seen, added] }],
  })
  const answered = { 'GET /api/conversations/c1': joined('Rapr yaz'), 'PATCH /api/chat/prompt/edit': {} }
  const first = await page()
  first.conversations.addCard({ id: 'p1', sender: 'user', text: 'Rapr yaz', attachments: [seen!] })
  first.composer.editPrompt(first.cards()[0]!)
  first.type('Rapor yaz')
  await settled()
  const isReloaded = way === 'two reloads'
  if (isReloaded) await page(answered)
  const { composer, conversations, routes, sent, cards } = isReloaded ? await page(answered) : first
  Object.assign(routes, answered)
  await conversations.loadConversation('c1', { skipScroll: true })
  expect(composer.inputPrompt.value).toBe('Rapor yaz')
  routes['GET /api/conversations/c1'] = joined('Rapor yaz')
  await composer.saveEditedPrompt()
  const { prev_text, text, attachments } = sent('PATCH /api/chat/prompt/edit')[0]!.body
  expect([prev_text, text, attachments.map(({ id }: { id: string }) => id)]).toEqual([
    'Rapr yaz',
    'Rapor yaz',
    ['fis', 'ek'],
  ])
  await vi.waitFor(() => expect(cards()[0]!.text).toBe('Rapor yaz\n\n[Eklenen İstem]: Özetle'))
})

it('asks only once for a transcript when the clock was put back after an edit', async () => {
  const { conversations, turns, sent } = await page({
    'GET /api/conversations/c1': { id: 'c1', messages: [{ id: 'p1', sender: 'user', text: 'Rapr yaz' }] },
  })
  turns.handleChatEvent({ type: 'prompt_edited', conversation_id: 'c1', message_id: 'p1', text: 'Rapor yaz' })
  const now = Date.now()
  vi.spyOn(Date, 'now').mockReturnValue(now - 120_000)
  await conversations.loadConversation('c1', { skipScroll: true })
  expect(sent('GET /api/conversations/c1')).toHaveLength(2)
})

it('takes out of an edited prompt what its writer saw, and took out', async () => {
  const { composer, conversations, type, cards } = await page({ 'PATCH /api/chat/prompt/edit': {} })
  conversations.addCard({ id: 'u1', sender: 'user', text: 'Oku:\n[Doküman: a.pdf (/a.pdf)]' })
  composer.editPrompt(cards()[0]!)
  type('Özetle')
  await composer.saveEditedPrompt()
  expect(cards()[0]!.text).toBe('Özetle')
})

it('leaves an edited prompt the contact or the document that it is about', async () => {
  const { composer, running, type, queue } = await page()
  running.updateRunning('c1', { tunnelState: 'processing' })
  await composer.sendPrompt({ text: '[CRM Kişi · Sıfır Bağlam: Ada]\n\nYaz' })
  for (const [shown, next] of [
    ['Yaz', 'Ara'],
    ['Ara', 'Sor'],
  ]) {
    composer.editPrompt(queue.queuedCards()[0]!)
    expect(composer.inputPrompt.value).toBe(shown)
    type(next!)
    await composer.saveEditedPrompt()
  }
  expect(queue.messageQueue.value[0]!.text).toBe('[CRM Kişi · Sıfır Bağlam: Ada]\n\nSor')
})

it('gives back what was written for a prompt that another device took out, and undoes no words of others', async () => {
  const { composer, running, routes, type, cards, sent, queue, snapshot, toast } = await page()
  running.updateRunning('c1', { tunnelState: 'processing' })
  for (const text of ['Bir', 'İki']) await composer.sendPrompt({ text, replyTo: { id: 't0' } })
  await settled()
  const [first, second] = queue.messageQueue.value
  composer.editPrompt(cards()[0]!)
  await settled()
  // As each load of the conversation does.
  snapshot.restoreReplyDraft('c1')
  queue.mergeServerItem('c1', { ...first!, text: 'Bir buçuk', updated_at: new Date(Date.now() + 9000).toISOString() })
  await composer.saveEditedPrompt()
  await settled()
  expect(sent(`PATCH /api/chat/queue/item/${first!.id}`).at(-1)!.body).toEqual({ is_editing: false })
  expect([queue.messageQueue.value[0]!.text, cards()[0]!.text]).toEqual(['Bir buçuk', 'Bir buçuk'])

  composer.editPrompt(cards()[1]!)
  type('İki buçuk')
  routes[`PATCH /api/chat/queue/item/${second!.id}`] = routes['PATCH /api/chat/prompt/edit'] = { status: 404 }
  await composer.saveEditedPrompt()
  expect([composer.editingQueuedMessage.value, composer.inputPrompt.value]).toEqual([null, 'İki buçuk'])
  expect(toast.updateGuideToast.value).toBe('Düzenlediğiniz istem artık sırada değil. Yazdıklarınız duruyor.')
  expect(cards().map(({ text }) => text)).toEqual(['Bir buçuk'])
})

it.each([
  ['Rapor yaz', 'Yarım', []],
  ['Raporu uzun yaz', 'Raporu uzun yaz\n\nYarım', [{ conversationId: 'c1', text: 'Raporu uzun yaz' }]],
])('lets "%s" wait for its own conversation when another one comes over its edit', async (written, found, kept) => {
  const { composer, conversations, type, cards } = await page()
  conversations.addCard({ id: 'u1', sender: 'user', text: 'Rapor yaz' })
  type('Yarım')
  composer.editPrompt(cards()[0]!)
  type(written)
  const isOpen = conversations.loadConversation('c2')
  // The page may end at this moment.
  const drafts: Draft[] = JSON.parse(localStorage.getItem('tovin_drafts')!)
  expect(drafts.filter(({ conversationId }) => conversationId)).toMatchObject(kept)
  await isOpen
  expect([composer.editingPromptMessage.value, composer.inputPrompt.value]).toEqual([null, 'Yarım'])
  await conversations.loadConversation('c1')
  await settled()
  expect(composer.inputPrompt.value).toBe(found)
})

it.each([[[]], [[{ id: 'c2' }]]])('leaves an edit also where a project is chosen that has %j', async (listed) => {
  const routes = { 'GET /api/conversations': { conversations: listed } }
  const { composer, conversations, projects: room, type, cards } = await page(routes)
  conversations.addCard({ id: 'u1', sender: 'user', text: 'Rapor yaz' })
  composer.editPrompt(cards()[0]!)
  type('Raporu uzun yaz')
  await room.selectProject({ id: 'pendro', name: 'Pendro', active_conversation_id: listed[0]?.id }, null)
  expect([conversations.activeConversationId.value === 'c1', composer.editedPrompt.value]).toEqual([false, null])
})

it('never closes over what was added while an edit was being saved, and saves it with the next press', async () => {
  const { route, release } = heldEdit({})
  const { composer, conversations, type, cards, sent } = await page(route)
  conversations.addCard({ id: 'u1', sender: 'user', text: 'Rapr' })
  composer.editPrompt(cards()[0]!)
  const write = (text: string) => (type(text), composer.saveEditedPrompt())
  void write('Rapor')
  void write('Rapor yaz')
  type('Rapor yaz ve özetle')
  expect(composer.isSavingEdit.value).toBe(true)
  release()
  await vi.waitFor(() => expect(composer.isSavingEdit.value).toBe(false))
  expect([composer.editedPrompt.value?.id, composer.inputPrompt.value]).toEqual(['u1', 'Rapor yaz ve özetle'])
  await composer.saveEditedPrompt()
  expect(sent('PATCH /api/chat/prompt/edit').map(({ body }) => [body.prev_text, body.text])).toEqual([
    ['Rapr', 'Rapor'],
    ['Rapor', 'Rapor yaz'],
    ['Rapor yaz', 'Rapor yaz ve özetle'],
  ])
  expect([composer.editedPrompt.value, composer.inputPrompt.value]).toEqual([null, ''])
})

it('saves a prompt once more whose quote was taken out while it was being saved', async () => {
  const { route, release } = heldEdit({})
  const { composer, conversations, replies, type, cards, sent } = await page(route)
  conversations.addCard({ id: 'u1', sender: 'user', text: 'Rapr', reply_to: { id: 't0' } })
  composer.editPrompt(cards()[0]!)
  type('Rapor')
  void composer.saveEditedPrompt()
  replies.cancelReply()
  void composer.saveEditedPrompt()
  release()
  await vi.waitFor(() => expect(composer.editedPrompt.value).toBeNull())
  expect(sent('PATCH /api/chat/prompt/edit').map(({ body }) => body.remove_reply)).toEqual([false, true])
  expect(cards()[0]!.reply_to).toBeNull()
})

it('gives the words of a refused edit back when the next one has ended, and none of them to that one', async () => {
  const { route, release } = heldEdit({ status: 409, body: { detail: 'Kilitli' } })
  const { composer, conversations, type, cards } = await page(route)
  for (const id of ['u1', 'u2']) conversations.addCard({ id, sender: 'user', text: id })
  composer.editPrompt(cards()[0]!)
  type('Bir')
  void composer.saveEditedPrompt()
  composer.editPrompt(cards()[1]!)
  release()
  await settled()
  await settled()
  expect([cards()[0]!.text, composer.inputPrompt.value]).toEqual(['u1', 'u2'])
  composer.cancelEditPrompt()
  await settled()
  expect(composer.inputPrompt.value).toBe('Bir')
})

it('goes on with an edit whose file is still under way, and drops it when its prompt is taken out', async () => {
  const upload = heldUpload()
  const { attachments, composer, conversations, queue, routes, running, type, cards, sent } = await page(upload.route)
  running.updateRunning('c1', { tunnelState: 'processing' })
  for (const text of ['Bir', 'İki']) await composer.sendPrompt({ text })
  const [first, second] = queue.messageQueue.value.map(({ id }) => id)
  routes['GET /api/conversations/c1'] = {
    id: 'c1',
    messages: [],
    queue: [
      { id: first, text: 'Bir' },
      { id: second, text: 'İki' },
    ],
  }
  const edit = (at: number, text: string) => {
    composer.editPrompt(cards()[at]!)
    attachments.attachedFiles.value = [file()]
    type(text)
    void composer.saveEditedPrompt()
  }
  edit(0, 'Bir buçuk')
  await conversations.loadConversation('c2')
  await conversations.loadConversation('c1')
  composer.editPrompt(cards()[0]!)
  expect([composer.inputPrompt.value, attachments.attachedFiles.value.length]).toEqual(['Bir buçuk', 1])
  type('Bir buçuk daha')
  void composer.saveEditedPrompt()
  composer.cancelEditPrompt()

  edit(1, 'İki buçuk')
  queue.doRemoveFromQueue(second!)
  await vi.waitFor(() => expect(cards()).toHaveLength(1))
  upload.release()
  await vi.waitFor(() => expect(queue.messageQueue.value).toMatchObject([{ id: first, text: 'Bir buçuk daha' }]))
  await settled()
  expect(sent(`PATCH /api/chat/queue/item/${first}`).at(-1)!.body.text).toBe('Bir buçuk daha')
  expect(composer.inputPrompt.value).toBe('')
})

it('keeps an edit that was left on a hanging line, also when the page ends', async () => {
  const { composer, conversations, type, cards } = await page({
    'PATCH /api/chat/prompt/edit': () => new Promise(() => {}),
  })
  conversations.addCard({ id: 'u1', sender: 'user', text: 'Rapr' })
  composer.editPrompt(cards()[0]!)
  type('Rapor')
  void composer.saveEditedPrompt()
  conversations.startNewChat()
  await settled()
  expect(composer.inputPrompt.value).toBe('')
  const next = await page()
  await vi.waitFor(() => expect(next.composer.inputPrompt.value).toBe('Rapor'))
})

it('shows only the files of the edited prompt, and gives back what lay there, although storage is full', async () => {
  const { attachments, composer, conversations, type, cards, sent } = await page()
  conversations.addCard({ id: 'u1', sender: 'user', text: 'Rapr' })
  const stored = localStorage
  vi.stubGlobal('localStorage', { getItem: () => null, removeItem: () => {} })
  type('Yarım')
  attachments.attachedFiles.value = [{ ...file(), path: '/srv/not.pdf', url: '/api/uploads/not.pdf' }]
  composer.editPrompt(cards()[0]!)
  type('Rapor')
  await composer.saveEditedPrompt()
  vi.stubGlobal('localStorage', stored)
  expect(sent('PATCH /api/chat/prompt/edit')[0]!.body.attachments).toEqual([])
  expect(composer.inputPrompt.value).toBe('Yarım')
  expect(attachments.attachedFiles.value.map(({ name }) => name)).toEqual(['not.pdf'])
})

it('does not save a file that an earlier page could not upload', async () => {
  const { composer, attachments, running, cards, sent } = await page()
  running.updateRunning('c1', { tunnelState: 'processing' })
  const { file: _gone, ...dead } = file()
  await composer.sendPrompt({ text: 'İncele', attachments: [dead] })
  composer.editPrompt(cards()[0]!)
  await composer.saveEditedPrompt()
  expect(alert).toHaveBeenCalledWith(expect.stringContaining('not.pdf henüz sunucuya ulaşmadı'))
  attachments.attachedFiles.value = []
  await composer.saveEditedPrompt()
  expect(sent(`PATCH /api/chat/queue/item/${cards()[0]!.id}`).at(-1)!.body.attachments).toEqual([])
})

it('changes a waiting prompt as a sent one when it has started meanwhile', async () => {
  const { composer, queue, running, type, cards, sent } = await page()
  running.updateRunning('c1', { tunnelState: 'processing' })
  await composer.sendPrompt({ text: 'Bekleyen' })
  composer.editPrompt(cards()[0]!)
  queue.purgeQueuedPromptFromLocalState('Bekleyen', cards()[0]!.id)
  type('Başlamış')
  await composer.saveEditedPrompt()
  expect(sent('PATCH /api/chat/prompt/edit')[0]!.body).toMatchObject({ prev_text: 'Bekleyen', text: 'Başlamış' })
})

it('asks about the turn of the open conversation only', async () => {
  const { composer, conversations } = await page()
  composer.cancelMessage()
  conversations.adoptConversationId('c1-final')
  await settled()
  expect(composer.showConfirmCancelModal.value).toBe(true)
  await conversations.loadConversation('c2')
  expect(composer.showConfirmCancelModal.value).toBe(false)
})

it('asks no longer about a prompt that has gone on, so that a yes changes nothing else', async () => {
  const { composer, queue, turns, type, cards } = await page()
  type('Kısa iş')
  await composer.sendMessage()
  await composer.sendPrompt({ text: 'Sıradaki' })
  const { id, text } = cards().at(-1)!
  composer.cancelMessage()
  await settled()
  expect(composer.showConfirmCancelModal.value).toBe(true)
  turns.handleChatEvent({ type: 'done', conversation_id: 'c1', response: 'Bitti.' })
  await settled()
  expect(composer.showConfirmCancelModal.value).toBe(false)

  queue.removeFromQueue(id)
  await settled()
  expect(composer.showConfirmCancelModal.value).toBe(true)
  queue.purgeQueuedPromptFromLocalState(text, id)
  await settled()
  expect(composer.showConfirmCancelModal.value).toBe(false)
})

it('repeats a stop that was lost with the line, but stops nothing that began later, and has the queue go on', async () => {
  const tasks = { c1: { started_at: Date.now() / 1000 - 60 } }
  const { composer, type, sent } = await page({
    'GET /api/chat/status': () => ({ tasks }),
    'POST /api/chat/cancel': () => Promise.reject(new TypeError('Failed to fetch')),
  })
  type('Uzun iş')
  await composer.sendMessage()
  vi.useFakeTimers()
  composer.doCancelMessage()
  await vi.advanceTimersByTimeAsync(2600)
  expect(sent('POST /api/chat/cancel')).toHaveLength(2)
  expect(sent('POST /api/chat/queue/run-next')).toHaveLength(0)
  tasks.c1.started_at = Date.now() / 1000
  await vi.advanceTimersByTimeAsync(6000)
  expect(sent('POST /api/chat/cancel')).toHaveLength(2)
  expect(sent('POST /api/chat/queue/run-next')).toHaveLength(1)
  vi.useRealTimers()
})

it('gives back a prompt that was stopped before it could leave, and stops it again if it arrives all the same', async () => {
  const { composer, delivery, turns, type, sent, socket } = await page({ 'POST /api/chat/send': { status: 503 } })
  socket().close()
  type('Uzun iş')
  await composer.sendMessage()
  type('Yarım')
  const [{ payload }] = delivery.pendingPromptDeliveries() as [OutboxEntry]
  composer.doCancelMessage()
  expect(composer.inputPrompt.value).toBe('Uzun iş\n\nYarım')
  expect(delivery.pendingPromptDeliveries()).toEqual([])
  await settled()
  turns.handleChatEvent({ type: 'ack', conversation_id: 'c1', item_id: payload.item_id, prompt: 'Uzun iş' })
  await settled()
  expect(sent('POST /api/chat/cancel')).toHaveLength(2)
})

it('hands a reply to a running sub-task to that one, and what else comes beside it runs by itself', async () => {
  const { composer, conversations, replies, turns, cards, sent, socket } = await page()
  socket().close()
  conversations.addCard({ id: 'u0', sender: 'user', text: 'Rapor' })
  conversations.addCard({ id: 't0', sender: 'tovin', text: 'Rapor bitti.' })
  const side = { parallel_conversation_id: 'side', parent_conversation_id: 'c1', prompt: 'Yan görev' }
  turns.handleChatEvent({ type: 'parallel_task_started', ...side } as ChatEvent)
  const [asked, answer] = cards().slice(2)
  await composer.sendPrompt({ text: 'Bunu da', replyTo: replies.referenceTo(answer!) })
  await composer.sendPrompt({ text: 'Başka iş', how: 'append' })
  expect(asked!.text).toBe('Yan görev\n\n[Eklenen İstem]: Bunu da')
  expect(cards().map(({ text }) => text)).toEqual(['Rapor', 'Rapor bitti.', asked!.text, '', 'Başka iş', ''])
  const posts = sent('POST /api/chat/send').map(({ body }) => [body.action, body.conversation_id, body.prompt])
  expect(posts).toEqual([
    ['append', 'side', 'Bunu da'],
    ['send', 'c1', 'Başka iş'],
  ])
})

it('stops the answer whose button was pressed, and asks with its own prompt', async () => {
  const { composer, turns, type, cards, sent } = await page()
  type('Uzun iş')
  await composer.sendMessage()
  const side = { parallel_conversation_id: 'side', parent_conversation_id: 'c1', prompt: 'Yan görev' }
  turns.handleChatEvent({ type: 'parallel_task_started', ...side } as ChatEvent)
  const [own, beside] = cards().filter(({ sender }) => sender === 'tovin')
  composer.cancelMessage(own)
  expect(composer.confirmCancelPromptSnippet.value).toBe('Uzun iş')
  composer.cancelMessage(beside)
  expect(composer.confirmCancelPromptSnippet.value).toBe('Yan görev')
  composer.executeConfirmedCancel()
  expect([own!.isStreaming, beside!.isStreaming]).toEqual([true, false])
  expect(sent('POST /api/chat/cancel').map(({ query }) => query.get('conversation_id'))).toEqual(['side'])
})

it.each([
  ['the sub-task that writes it, once that is known', { tasks: { side: { prompt: 'Yan görev' }, c1: {} } }, ['side']],
  ['nothing where the server does not say which that is', { status: 503 }, []],
])('stops the answer of a transcript that tells of no sub-tasks: %s', async (_what, status, stopped) => {
  const { access, composer, conversations, cards, sent } = await page({ 'GET /api/chat/status': status })
  access.deviceStatus.value = 'approved'
  const ask = (id: string, text: string) => {
    conversations.addCard({ id, sender: 'user', text })
    conversations.addCard({ id: `${id}t`, sender: 'tovin', text: '', isStreaming: true, db_task_id: id })
  }
  ask('1', 'Uzun iş')
  ask('2', 'Yan görev')
  composer.cancelMessage(cards().at(-1))
  expect(composer.confirmCancelPromptSnippet.value).toBe('Yan görev')
  composer.executeConfirmedCancel()
  await settled()
  expect(sent('POST /api/chat/cancel').map(({ query }) => query.get('conversation_id'))).toEqual(stopped)
})

it('stops a turn here at once and on the server, and then has the next prompt run', async () => {
  const { composer, queue, running, turns, type, cards, frames, sent } = await page()
  type('Uzun iş')
  await composer.sendMessage()
  await composer.sendPrompt({ text: 'Sıradaki' })
  const answer = cards().find(({ sender }) => sender === 'tovin')!
  answer.toolCalls = [{ state: 'running' }, { state: 'DONE' }]

  vi.useFakeTimers()
  composer.cancelMessage()
  expect(composer.confirmCancelPromptSnippet.value).toBe('Uzun iş')
  composer.executeConfirmedCancel()
  expect(answer).toMatchObject({ isStreaming: false, toolCalls: [{ state: 'CANCELLED' }, { state: 'DONE' }] })
  expect(answer.text).toContain('*(İşlem kullanıcı tarafından durduruldu)*')
  expect(frames().at(-1)).toEqual({ action: 'cancel', conversation_id: 'c1' })
  expect(sent('POST /api/chat/cancel')[0]!.query.get('conversation_id')).toBe('c1')
  expect([running.runningConversations.value.c1, turns.isGenerating.value]).toEqual([undefined, false])
  await vi.advanceTimersByTimeAsync(1200)
  const [next] = queue.messageQueue.value
  expect(sent('POST /api/chat/queue/run-next').map(({ body }) => body.item.id)).toEqual([next!.id])
  vi.useRealTimers()
})

it('brings no old words back with an edit in which nothing was written before its page ended', async () => {
  const { composer, running, cards, queue } = await page()
  running.updateRunning('c1', { tunnelState: 'processing' })
  await composer.sendPrompt({ text: 'Bir' })
  composer.editPrompt(cards()[0]!)
  await settled()
  const updated_at = new Date(Date.now() + 9000).toISOString()
  const changed = { ...queue.messageQueue.value[0]!, is_editing: true, text: 'Bir buçuk', updated_at }
  const next = await page({ 'GET /api/conversations/c1': { id: 'c1', title: 'Ödeme', messages: [], queue: [changed] } })
  await vi.waitFor(() => expect(next.composer.inputPrompt.value).toBe('Bir buçuk'))
  await next.composer.saveEditedPrompt()
  expect(next.queue.messageQueue.value[0]!.text).toBe('Bir buçuk')
})
