// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { createServer } from '@/platform/server'
import type { Conversation } from '@/wire/conversations'
import type { Project } from '@/wire/projects'
import { allCode } from '../../../tests/support/allCode'
import { endEachPage, held, pageWith } from '../../../tests/support/conversationPage'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import type { Composer, PromptOutcome } from '../composer/contract'
import type { ScreenId } from '../screens/mainScreens'
import { createTovinToastModule } from '../toast/toast'
import type { Crm } from './contract'
import { createTovinCrmModule } from './crm'
import type { Neighbours } from './neighbours'

const [tovin, pendro] = [
  { id: 'tovin', name: 'Tovin' },
  { id: 'pendro', name: 'Pendro' },
]
const handedOver: PromptOutcome = { outcome: 'sent', conversationId: null, cardId: null, detail: '' }
const ali = { id: 'c/1', full_name: 'Ali Kaya', project_id: 'pendro' }

function page(routes: Record<string, unknown>) {
  const net = fakeNetwork(routes)
  const mayTakeAlong = vi.fn(() => true)
  const rooms = {
    server: createServer(net.network, () => ({ id: '', token: '' })),
    toast: createTovinToastModule(),
    screens: { activeMainScreen: ref<ScreenId>('crm'), switchMainScreen: vi.fn() },
    projects: {
      projectsList: ref<Project[]>([tovin!, pendro!]),
      selectedProject: ref<Project | null>(tovin!),
      selectProject: vi.fn(async () => {}),
    },
    conversations: {
      conversations: ref<Conversation[]>([]),
      updateConversation: vi.fn(),
      showConversation: vi.fn(),
      adoptConversationId: vi.fn(),
      loadConversation: vi.fn(),
      mayTakeAlong: () => mayTakeAlong,
    },
    composer: {
      sendPrompt: vi.fn<Composer['sendPrompt']>(async () => handedOver),
      returnToWriter: vi.fn(),
    },
    voice: { startVoiceRecording: vi.fn() },
  } satisfies Neighbours
  return { ...net, rooms, mayTakeAlong, crm: createTovinCrmModule(rooms) }
}

beforeEach(() => {
  vi.useFakeTimers({ now: 5000 })
  localStorage.clear()
  endEachPage()
})
afterEach(() => void vi.useRealTimers())

const listOf = (...conversations: Conversation[]) => ({ 'GET /api/conversations': { conversations } })

/** The whole page, with the CRM screen on show, and what is on its way to the server. */
async function chat(routes: Record<string, unknown>) {
  const whole = pageWith([])
  delete whole.routes['GET /api/conversations']
  Object.assign(whole.routes, routes)
  await allCode()
  whole.screens.switchMainScreen('crm')
  const payloads = () => whole.delivery.pendingPromptDeliveries().map(({ payload }) => payload)
  return { ...whole, payloads }
}

it('sends a prompt into the newest open part of its contact’s conversation, and waits for no transcript', async () => {
  const { conversations, crm, payloads, projects, screens, sent } = await chat({
    ...listOf(
      { id: 'p4', title: 'Ali Kaya #4', part_number: 4, is_closed: true },
      { id: 'p3', title: 'Ali Kaya #3', part_number: 3 },
    ),
    'GET /api/conversations/p3': () => new Promise(() => {}),
    'PATCH /api/crm/contacts/*': {},
  })
  await crm.handleCrmPromptSend({ contact: ali, prompt: ' Ara ', projectId: 'tovin' })
  expect(sent('GET /api/conversations')[0]!.query.get('project_id')).toBe('pendro')
  expect(sent('PATCH /api/crm/contacts/c%2F1')[0]!.body).toEqual({ crm_conversation_id: 'p3' })
  expect(payloads()).toMatchObject([
    { conversation_id: 'p3', project_id: 'pendro', prompt: expect.stringMatching(/^\[CRM Kişi .*\]\n\nAra$/) },
  ])
  const shown = [conversations.activeConversationId, screens.activeMainScreen].map(({ value }) => value)
  expect([...shown, projects.selectedProject.value!.id]).toEqual(['p3', 'chat', 'pendro'])
})

it('sends a prompt after the page has ended that looked for its conversation, and takes nobody along', async () => {
  const contact = { ...ali, notes: 'Uzun '.repeat(100), linked_conversations: [{ conversation_id: 'x' }] }
  const before = await chat({ 'GET /api/conversations': () => new Promise(() => {}) })
  void before.crm.handleCrmPromptSend({ contact, prompt: 'Ara' })
  await vi.waitFor(() => expect(before.sent('GET /api/conversations')).toHaveLength(1))
  expect(localStorage.getItem('tovin_drafts')).not.toContain('Uzun')

  const after = await chat(listOf({ id: 'own', title: 'Ali Kaya', project_id: 'pendro' }))
  after.composer.startComposer()
  await vi.waitFor(() => expect(after.payloads()).toMatchObject([{ conversation_id: 'own', project_id: 'pendro' }]))
  expect([after.screens.activeMainScreen.value, after.conversations.activeConversationId.value]).toEqual(['crm', null])
  expect(after.toast.updateGuideToast.value).toContain('Ali Kaya')
})

it.each<[string, () => object]>([
  [
    'is lost',
    () => {
      throw new TypeError('Failed to fetch')
    },
  ],
  ['is only a gateway’s', () => ({ status: 502, text: '<h1>Bad Gateway' })],
])('continues a topic whose parts are all closed, also when the first answer %s', async (_, first) => {
  const answer = vi.fn((): object => ({ new_conversation: { id: 'z2', title: '🧘 Zen Odası #2' } }))
  answer.mockImplementationOnce(first)
  const { crm, rooms } = page({
    ...listOf({ id: 'z1', is_zen_room_chat: true, is_closed: true }),
    'POST /api/conversations/z1/continue-topic': answer,
  })
  await crm.openZenRoomChat()
  expect(rooms.conversations.showConversation).toHaveBeenCalledWith('z2')
  expect(rooms.screens.switchMainScreen).toHaveBeenCalledWith('chat')
  expect(rooms.conversations.conversations.value).toMatchObject([{ id: 'z2', project_id: 'tovin' }])
  const marks = { title: '🧘 Zen Odası #2', stateless: true, is_zen_room_chat: true }
  expect(rooms.conversations.updateConversation).toHaveBeenCalledWith('z2', expect.objectContaining(marks))
})

it('shows a first conversation as what it is, empty, though its project was not the selected one', async () => {
  const { conversations, crm, projects } = pageWith([])
  await crm.openCrmContactChat({ contact: ali })
  const { activeConversationId, activeConversationTitle, loadedConversationId } = conversations
  expect([projects.selectedProject.value?.id, activeConversationTitle.value]).toEqual(['pendro', 'Ali Kaya'])
  expect(loadedConversationId.value).toBe(activeConversationId.value)
  expect(loadedConversationId.value).toMatch(/^crm-contact-c1-/)
})

it('leaves the sub-project behind from which the zen room is opened for the first time', async () => {
  const { crm, projects } = pageWith([])
  projects.moveTo({ projectId: 'tovin', subprojectId: 'mobil' })
  await crm.openZenRoomChat()
  expect(projects.placeOf()).toEqual({ projectId: 'tovin', subprojectId: null })
})

it('does not call back from another screen who has sent a prompt, and tells where it went', async () => {
  const list = held({ conversations: [{ id: 'own', title: 'Ali Kaya', project_id: 'pendro' }] })
  const { conversations, crm, payloads, screens, sent, toast } = await chat({ 'GET /api/conversations': list.answer })
  const sending = crm.handleCrmPromptSend({ contact: ali, prompt: 'Ara' })
  await vi.waitFor(() => expect(sent('GET /api/conversations')).toHaveLength(1))
  screens.switchMainScreen('cockpit')
  list.release()
  await sending
  expect(payloads()).toMatchObject([{ conversation_id: 'own', project_id: 'pendro' }])
  expect([screens.activeMainScreen.value, conversations.activeConversationId.value]).toEqual(['cockpit', null])
  expect(toast.updateGuideToast.value).toContain('Ali Kaya')
})

it('keeps what the composer sends on the CRM screen with its contact, and leaves its writer where he writes on', async () => {
  const list = held({ conversations: [{ id: 'own', title: 'Ali Kaya', project_id: 'pendro' }] })
  const { composer, conversations, crm, payloads, screens, sent } = await chat({
    'GET /api/conversations': list.answer,
  })
  crm.activeCrmContact.value = ali
  composer.setDraft('Ara')
  const sending = composer.sendMessage()
  await vi.waitFor(() => expect(sent('GET /api/conversations')).toHaveLength(1))
  const stored = {
    text: expect.stringMatching(/^\[CRM Kişi .*Ali Kaya.*\]\n\nAra$/),
    goal: { wanted: { contact: ali } },
  }
  expect(JSON.parse(localStorage.getItem('tovin_drafts')!)).toMatchObject([stored])

  screens.switchMainScreen('chat')
  conversations.showConversation('other')
  composer.setDraft('Başka')
  list.release()
  await sending
  expect(payloads()).toMatchObject([{ conversation_id: 'own', prompt: stored.text }])
  expect([conversations.activeConversationId.value, composer.inputPrompt.value]).toEqual(['other', 'Başka'])
})

it.each<[string, (crm: Crm, mayTakeAlong: ReturnType<typeof page>['mayTakeAlong']) => void, boolean]>([
  ['waits', () => {}, true],
  ['selects that contact', (crm) => (crm.activeCrmContact.value = ali), true],
  ['selects another one', (crm) => (crm.activeCrmContact.value = { id: 'c2' }), false],
  ['turns to something else', (_, mayTakeAlong) => mayTakeAlong.mockReturnValue(false), false],
])('opens the microphone late only for who still is there: he %s', async (_, act, isOpened) => {
  const list = held({ conversations: [{ id: 'own', title: 'Ali Kaya', project_id: 'pendro' }] })
  const { crm, mayTakeAlong, rooms, sent } = page({ 'GET /api/conversations': list.answer })
  const speaking = crm.handleCrmVoicePrompt({ contact: ali })
  await vi.waitFor(() => expect(sent('GET /api/conversations')).toHaveLength(1))
  act(crm, mayTakeAlong)
  list.release()
  await speaking
  expect(rooms.conversations.loadConversation).toHaveBeenCalledTimes(Number(isOpened))
  expect(rooms.voice.startVoiceRecording).toHaveBeenCalledTimes(Number(isOpened))
})

it('loses no prompt without the server, sends none twice, and begins one conversation for two', async () => {
  const { conversations, crm } = await chat({})
  await Promise.all(['Bir', 'Bir', 'İki'].map((prompt) => crm.handleCrmPromptSend({ contact: ali, prompt })))
  expect(conversations.activeConversationId.value).toBe('crm-contact-c1-5000')
  const prompts = conversations.messages.value.filter(({ sender }) => sender === 'user')
  expect(prompts.map(({ text }) => text.split('\n').at(-1))).toEqual(['Bir', 'İki'])
  expect(crm.crmContactsDirectory.value).toMatchObject([{ id: 'c/1', crm_conversation_id: 'crm-contact-c1-5000' }])
})

it('goes on in the conversation that it knows when the list cannot be read', async () => {
  const { crm, rooms, routes } = page({})
  rooms.conversations.conversations.value = [
    { id: 'other', title: 'Ali Kaya', project_id: 'tovin' },
    { id: 'own', title: 'Ali Kaya #2', project_id: 'pendro' },
  ]
  const opened = () => rooms.conversations.loadConversation.mock.lastCall?.[0]
  await crm.openCrmContactChat({ contact: ali })
  expect(opened()).toBe('own')
  await crm.openCrmContactChat({ contact: { ...ali, crm_conversation_id: 'linked' } })
  expect(opened()).toBe('linked')
  // A network that wants a sign-in answers everything with a page.
  routes['GET /api/conversations'] = { status: 200, text: '<!doctype html>' }
  await crm.openCrmContactChat({ contact: ali })
  expect(opened()).toBe('linked')
})

it('lets no other turn hold up a task’s prompt, and leaves it in the composer when its files do not arrive', async () => {
  const { crm, rooms } = page({})
  const refused = {
    ...handedOver,
    outcome: 'refused',
    conversationId: 'zen-room-1',
    detail: 'Dosya çok büyük',
  } as const
  rooms.composer.sendPrompt.mockResolvedValue(refused)
  await crm.handleTaskPromptSend({ prompt: 'İncele' })
  expect(rooms.composer.sendPrompt.mock.lastCall![0].ignoresOtherConversations).toBe(true)
  expect(rooms.composer.returnToWriter).toHaveBeenCalledWith(
    expect.objectContaining({ text: expect.stringMatching(/İncele$/), conversationId: 'zen-room-1' }),
    'Dosya yükleme hatası: Dosya çok büyük',
  )
  expect(rooms.toast.updateGuideToast.value).toBe('Dosya yükleme hatası: Dosya çok büyük')
})
