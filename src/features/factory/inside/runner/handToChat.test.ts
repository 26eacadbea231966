// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import type { Locks } from '@/platform/locks'
import type { Conversation } from '@/wire/conversations'
import { allCode } from '../../../../../tests/support/allCode'
import { held, pageWith } from '../../../../../tests/support/conversationPage'
import type { SeenRequest } from '../../../../../tests/support/fakeNetwork'
import { handToChat } from './handToChat'

const task = { text: 'Başla', projectId: 'tovin', agentName: 'Kutay', taskTitle: 'Fikir Doğrulama' }
const title = 'Kutay: Fikir Doğrulama'

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  // The pages of a test follow each other.
  const request: Locks['request'] = async (_name, _options, act) => act({})
  Object.defineProperty(navigator, 'locks', { value: { request }, configurable: true })
  vi.spyOn(console, 'warn').mockReturnValue()
})

const conversation = (id: string, more: Partial<Conversation> = {}): Conversation => ({
  id,
  title: 'Sohbet',
  project_id: 'tovin',
  ...more,
})

/** A page on a server that has these conversations, with one of them open. */
async function page(listed: Conversation[], open?: string, routes: Record<string, unknown> = {}) {
  const isIn = (query: URLSearchParams) => (one: Conversation) =>
    one.project_id === query.get('project_id') && [null, one.subproject_id].includes(query.get('subproject_id'))
  const chat = pageWith([])
  Object.assign(chat.routes, {
    'GET /api/conversations': ({ query }: SeenRequest) => ({ conversations: listed.filter(isIn(query)) }),
    'GET /api/conversations/*': ({ path }: SeenRequest) => listed.find(({ id }) => path.endsWith(`/${id}`)),
    'POST /api/conversations': ({ body }: SeenRequest) => {
      listed.push({ id: body.conversation_id, title: body.title, project_id: body.project_id })
      return { id: body.conversation_id }
    },
    ...routes,
  })
  await allCode()
  if (open !== undefined) await chat.conversations.fetchConversations(false, true)
  if (open) await chat.conversations.loadConversation(open)
  const hand = (more = {}) => handToChat(chat, { ...task, ...more })
  /** What is on its way to the server: the conversations of the prompts. */
  const goesTo = () => chat.delivery.pendingPromptDeliveries().map(({ payload }) => payload.conversation_id)
  return { ...chat, listed, hand, goesTo }
}

it.each<[string, Conversation[], string]>([
  ['the task’s conversation', [conversation('a'), conversation('b', { title })], 'b'],
  ['one that names the task', [conversation('a'), conversation('b', { title: 'fikir doğrulama, ikinci tur' })], 'b'],
  ['the open one where the task has none', [conversation('a'), conversation('b')], 'a'],
  [
    'none whose words only begin like the task’s',
    [conversation('a'), conversation('b', { title: `${title}ları` })],
    'a',
  ],
  ['no customer’s', [conversation('a'), conversation('crm-contact-c1-5', { title: 'Fikir Doğrulama Ltd.' })], 'a'],
])('brings a task’s prompt into %s', async (_, listed, expected) => {
  const { conversations, goesTo, hand, screens } = await page(listed, 'a')
  screens.switchMainScreen('cockpit')
  await hand()
  expect(goesTo()).toEqual([expected])
  expect([conversations.activeConversationId.value, screens.activeMainScreen.value]).toEqual([expected, 'chat'])
})

it.each<[string, Conversation[], string]>([
  ['a customer’s conversation is open', [conversation('crm-contact-c1-5')], 'crm-contact-c1-5'],
  ['the open one is closed', [conversation('a', { is_closed: true })], 'a'],
  ['nothing has been said yet', [], ''],
  ['the task’s own one is closed', [conversation('b', { title, is_closed: true })], 'b'],
])('begins one conversation under the task’s name when %s, however often it is asked for', async (_, listed, open) => {
  const { conversations, hand, sent } = await page(listed, open)
  const outcomes = [...(await Promise.all([hand(), hand()])), await hand()]
  const [begun] = sent('POST /api/conversations').map(({ body }) => body)
  expect(begun).toMatchObject({ title, project_id: 'tovin' })
  expect(outcomes.map(({ conversationId }) => conversationId)).toEqual(Array(3).fill(begun.conversation_id))
  expect(conversations.activeConversationTitle.value).toBe(title)
})

it('asks the server where the list on show cannot tell whether there is one', async () => {
  const { hand, projects, sent } = await page([conversation('a')], 'a')
  const elsewhere = [await hand({ projectId: 'pendro' }), await hand({ projectId: 'pendro' })]
  const [begun] = sent('POST /api/conversations').map(({ body }) => body)
  expect(begun.project_id).toBe('pendro')
  expect(elsewhere.map(({ conversationId }) => conversationId)).toEqual(Array(2).fill(begun.conversation_id))
  expect(projects.selectedProject.value!.id).toBe('pendro')
})

it('waits for no transcript', async () => {
  const { goesTo, hand } = await page([conversation('a'), conversation('b', { title })], 'a', {
    'GET /api/conversations/b': () => new Promise(() => {}),
  })
  await hand()
  expect(goesTo()).toEqual(['b'])
})

it('finds its way after the page has ended, once, and without taking anybody along', async () => {
  const before = await page([], undefined, { 'GET /api/conversations': () => new Promise(() => {}) })
  void before.hand()
  await vi.waitFor(() => expect(before.sent('GET /api/conversations')).toHaveLength(1))
  expect(before.goesTo()).toEqual([])

  const listed = [conversation('a'), conversation('b', { title })]
  const after = await page(listed, 'a')
  after.composer.startComposer()
  await vi.waitFor(() => expect(after.goesTo()).toEqual(['b']))
  expect(after.conversations.activeConversationId.value).toBe('a')
  await vi.waitFor(() => expect(after.toast.updateGuideToast.value).toContain(title))

  localStorage.removeItem('tovin_pending_prompt_outbox_v1')
  const last = await page(listed, 'a')
  last.composer.startComposer()
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(last.goesTo()).toEqual([])
})

it.each<[string, (chat: Awaited<ReturnType<typeof page>>) => unknown]>([
  ['has opened another conversation', (chat) => chat.conversations.loadConversation('c')],
  ['writes', (chat) => chat.composer.setDraft('Bu arada')],
  ['looks at another screen', (chat) => chat.screens.switchMainScreen('cockpit')],
  ['is in the factory again', (chat) => chat.factory.openFactoryModal()],
])('does not take along who %s meanwhile, and tells where the prompt went', async (_, goOn) => {
  const list = held({ conversations: [conversation('b', { title, project_id: 'pendro' })] })
  const chat = await page([conversation('a'), conversation('c')], 'a')
  chat.routes['GET /api/conversations'] = list.answer
  const asked = () => chat.sent('GET /api/conversations').length
  const before = asked()
  const handing = chat.hand({ projectId: 'pendro' })
  await vi.waitFor(() => expect(asked()).toBeGreaterThan(before))
  await goOn(chat)
  const where = () => [chat.conversations.activeConversationId.value, chat.screens.activeMainScreen.value]
  const stands = where()
  list.release()
  await handing
  expect(chat.goesTo()).toEqual(['b'])
  expect(where()).toEqual(stands)
  expect(chat.toast.updateGuideToast.value).toContain(title)
})

it('leaves the screen alone while the factory stays open', async () => {
  const { conversations, goesTo, hand, toast } = await page([conversation('a'), conversation('b', { title })], 'a')
  await hand({ isInBackground: true })
  expect(goesTo()).toEqual(['b'])
  expect([conversations.activeConversationId.value, toast.updateGuideToast.value]).toEqual(['a', ''])
})

it('gives a refused prompt back', async () => {
  const { composer, hand, toast } = await page([conversation('a')], 'a')
  const refused = { outcome: 'refused', conversationId: null, cardId: null, detail: 'Olmadı.' } as const
  vi.spyOn(composer, 'sendPrompt').mockResolvedValueOnce(refused)
  await hand()
  expect([composer.inputPrompt.value, toast.updateGuideToast.value]).toEqual(['Başla', 'Olmadı.'])
})
