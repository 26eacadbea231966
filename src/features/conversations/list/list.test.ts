// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { proxyRefs, type Ref } from 'vue'
import { held, pageWith } from '../../../../tests/support/conversationPage'
import { itemStatus } from './itemStatus'

const a = { id: 'a', title: 'Ödeme', last_prompt_at: 200 }
const b = { id: 'b', title: 'Fatura', last_prompt_at: 100 }

beforeEach(() => [localStorage, sessionStorage].forEach((store) => store.clear()))

it('keeps a conversation at the top whose first prompt the server has not listed yet', async () => {
  const page = pageWith([b])
  const { beginConversation, fetchConversations, conversations, addCard } = page.conversations
  const id = beginConversation()
  addCard({ id: 'u', sender: 'user', text: 'Merhaba' })
  await fetchConversations()
  expect(conversations.value.map((one) => one.id)).toEqual([id, 'b'])
  expect(conversations.value[0]).toMatchObject({ msg_count: 1, project_id: 'tovin', is_closed: false })
})

it('drops a list that belongs to the project selected before, or that is older than the one shown', async () => {
  const page = pageWith([])
  const [slow, fast] = [held({ conversations: [a] }), held({ conversations: [b] })]
  const answers = [slow, fast]
  page.routes['GET /api/conversations'] = () => answers.shift()!.answer()
  const { fetchConversations, conversations } = page.conversations
  const refreshes = [fetchConversations(false, true), fetchConversations(false, true)]
  fast.release()
  await refreshes[1]
  slow.release()
  await refreshes[0]
  expect(conversations.value.map(({ id }) => id)).toEqual(['b'])

  const old = held({ conversations: [a] })
  page.routes['GET /api/conversations'] = old.answer
  const refresh = fetchConversations(false, true)
  page.projects.moveTo({ projectId: page.projects.projectsList.value[1]!.id })
  old.release()
  await refresh
  expect(conversations.value.map(({ id }) => id)).toEqual(['b'])
})

it('lists a whole project, also while a conversation of a sub-project is open', async () => {
  const ofMobil = { ...b, project_id: 'tovin', subproject_id: 'mobil' }
  const page = pageWith([a, ofMobil], [ofMobil])
  const { conversations, fetchConversations, loadConversation, touchConversationPromptTime } = page.conversations
  await fetchConversations(false, true)
  await loadConversation('b')
  expect(page.projects.selectedSubproject.value?.id).toBe('mobil')
  await fetchConversations()
  touchConversationPromptTime('c', 1, 'Başka yerden', 'tovin', null)
  expect(conversations.value.map(({ id }) => id)).toEqual(['a', 'b', 'c'])
  expect(page.sent('GET /api/conversations').map(({ query }) => String(query))).toEqual(
    Array(2).fill('project_id=tovin'),
  )
})

it.each([
  ['its newest conversation', [{ ...b, subproject_id: 'mobil' }], 'b'],
  ['an empty chat where it has none', [], expect.stringMatching(/^[\w-]{36}$/)],
])('opens in a chosen sub-project %s', async (_, ofMobil, opened) => {
  const page = pageWith([a, ...ofMobil], [a, ...ofMobil])
  await page.conversations.loadConversation('a')
  const [project] = page.projects.projectsList.value
  await page.projects.selectProject(project, project!.subprojects![0])
  expect(page.projects.selectedSubproject.value?.id).toBe('mobil')
  expect(page.conversations.activeConversationId.value).toEqual(opened)
})

it.each([
  ['its own newest conversation', [a], 'a'],
  ['an empty chat where all lie in sub-projects', [], expect.stringMatching(/^[\w-]{36}$/)],
])('leads out of a sub-project into its project, to %s', async (_, own, opened) => {
  const ofMobil = { ...b, last_prompt_at: 300, project_id: 'tovin', subproject_id: 'mobil' }
  const page = pageWith([ofMobil, ...own], [ofMobil, ...own])
  await page.conversations.fetchConversations(true)
  expect(page.projects.placeOf().subprojectId).toBe('mobil')
  await page.projects.selectProject(page.projects.selectedProject.value)
  expect(page.conversations.activeConversationId.value).toEqual(opened)
  expect(page.projects.placeOf()).toEqual({ projectId: 'tovin', subprojectId: null })
})

it('shows the open conversation closed or open when the list says that this was changed elsewhere', async () => {
  const page = pageWith([a], [{ ...a, messages: [] }])
  await page.conversations.loadConversation('a')
  for (const is_closed of [true, null]) {
    page.routes['GET /api/conversations'] = { conversations: [{ ...a, is_closed }] }
    await page.conversations.fetchConversations()
    expect(page.conversations.activeConversationIsClosed.value).toBe(Boolean(is_closed))
  }
})

it('ends an answer that still streams when the server knows of no turn, and reads the transcript again', async () => {
  const page = pageWith([a], [{ ...a, messages: [] }])
  page.access.deviceStatus.value = 'approved'
  page.routes['GET /api/chat/status'] = { is_running: false }
  await page.conversations.loadConversation('a')
  page.conversations.addCard({ id: 't', sender: 'tovin', text: 'Yarım', isStreaming: true })
  page.turns.showTurn()
  page.routes['GET /api/conversations/a'] = { ...a, messages: [{ id: 's', sender: 'tovin', text: 'Bütün' }] }
  await page.conversations.fetchConversations()
  await vi.waitFor(() => expect(page.turns.isGenerating.value).toBe(false))
  await vi.waitFor(() => expect(page.conversations.messages.value[0]?.text).toBe('Bütün'))
})

it.each([
  ['the last conversation', {}, 'b', [true], 'b'],
  ['the project’s current one where the last is gone', { current: 'b' }, 'x', [true], 'b'],
  ['an ordinary one before one without context', { first: { is_stateless: true } }, null, [true], 'b'],
  ['nothing while a notification’s target opens', { isFocusing: true }, 'b', [true], null],
  ['nothing when it is told not to', {}, 'b', [false, true], null],
  ['the last conversation of another project after a reload', {}, 'c', [], 'c'],
  ['nothing by itself when there is no last one', {}, null, [], null],
])('opens %s', async (_, { current, first, isFocusing }: Record<string, any>, saved, call, opened) => {
  const page = pageWith([{ ...a, ...first }, b], [a, b, { id: 'c' }])
  page.projects.projectsList.value = [{ id: 'tovin', name: 'Tovin', active_conversation_id: current }]
  page.projects.moveTo({ projectId: 'tovin' })
  page.notices.isFocusingNotificationTarget.value = Boolean(isFocusing)
  if (saved) localStorage.setItem('tovin_active_conv_id', saved)
  await page.conversations.fetchConversations(...(call as [boolean?, boolean?]))
  expect(page.conversations.loadedConversationId.value).toBe(opened)
})

it('opens the newest conversation of a chosen project when the one it names is not there any more', async () => {
  const page = pageWith([a], [a, { id: 'x', project_id: 'tovin' }])
  // Nothing has been listed before.
  page.routes['GET /api/conversations'] = { status: 503 }
  await page.conversations.fetchConversations(true)
  page.routes['GET /api/conversations'] = { conversations: [a] }
  await page.projects.selectProject({ id: 'pendro', name: 'Pendro', active_conversation_id: 'x' })
  expect(page.conversations.activeConversationId.value).toBe('a')
})

it('never replaces a new chat by an older conversation', async () => {
  const page = pageWith([a], [a])
  page.conversations.startNewChat()
  const id = page.conversations.activeConversationId.value
  await page.conversations.fetchConversations(true)
  expect(page.conversations.activeConversationId.value).toBe(id)
})

it('opens a fresh chat in an empty project, without asking for it', async () => {
  const page = pageWith([])
  await page.conversations.fetchConversations(true)
  expect(page.conversations.activeConversationId.value).toMatch(/^[\da-f-]{36}$/)
  // A reload comes back to it.
  expect(page.conversations.isNewChatDraft.value).toBe(true)
  expect(page.requests).toHaveLength(1)
})

it('takes a list that cannot be read for none, and reads the conversation that stood open', async () => {
  const page = pageWith([a], [a])
  page.routes['GET /api/conversations'] = { status: 200, text: '{"conversations":[' }
  page.conversations.resetChatView('a')
  expect(await page.conversations.fetchConversations(true)).toBe(false)
  expect(page.conversations.loadedConversationId.value).toBe('a')
  expect(page.conversations.listState.value).toBe('failed')
})

it('does not take the user back who has gone on while the last conversation was loading', async () => {
  const page = pageWith([a, b], [b])
  localStorage.setItem('tovin_active_conv_id', 'a')
  const slow = held(a)
  page.routes['GET /api/conversations/a'] = slow.answer
  const refresh = page.conversations.fetchConversations(true)
  await vi.waitFor(() => expect(page.conversations.activeConversationId.value).toBe('a'))
  await page.conversations.loadConversation('b')
  slow.release()
  await refresh
  expect(page.conversations.loadedConversationId.value).toBe('b')
})

it.each<[string, { id: string }[]]>([
  ['a conversation', [a]],
  ['a fresh chat', []],
])('leaves the archive open over %s that opens by itself', async (_, listed) => {
  const page = pageWith(listed, [a])
  const slow = held({ conversations: listed })
  page.routes['GET /api/conversations'] = slow.answer
  const selected = page.projects.selectProject(page.projects.projectsList.value[0])
  page.conversations.toggleMobileSidebar()
  slow.release()
  await selected
  expect(page.conversations.activeConversationId.value).toBeTruthy()
  expect(page.conversations.isMobileSidebarOpen.value).toBe(true)
})

it('moves a conversation and its project up with each prompt', async () => {
  const page = pageWith([a, b])
  const { fetchConversations, touchConversationPromptTime, conversations } = page.conversations
  await fetchConversations(false, true)
  touchConversationPromptTime('b', 300)
  expect(conversations.value.map(({ id }) => id)).toEqual(['b', 'a'])
  touchConversationPromptTime('b', 150)
  expect(conversations.value[0]).toMatchObject({ id: 'b', last_prompt_at: 300 })
  touchConversationPromptTime('c', 400, 'Yeni konu', 'pendro')
  expect(conversations.value).toHaveLength(2)
  expect(page.projects.projectsList.value[0]).toMatchObject({ id: 'pendro', last_prompt_at: 400 })
})

it('says of no turn that it runs while there is no line', async () => {
  const page = pageWith([{ ...a, is_running: true }, b])
  await page.conversations.fetchConversations(false)
  const [running, resting] = page.conversations.conversations.value
  const known = {
    conversations: proxyRefs(page.conversations),
    delivery: proxyRefs(page.delivery),
    running: proxyRefs(page.running),
  }
  const rest = itemStatus(resting!, known)
  expect(itemStatus(running!, known)).toEqual(['⚡ İşleniyor', 'done'])
  ;(page.delivery.isLineUp as Ref<boolean>).value = false
  expect(itemStatus(running!, known)).toEqual(['⚡ İşleniyordu (bağlantı yok)', 'wait'])
  expect(itemStatus(resting!, known)).toEqual(rest)
})

it('keeps one whose first prompt has not left yet, also while another one is open', async () => {
  const page = pageWith([b], [b])
  const { activeConversationId, conversations, fetchConversations, loadConversation } = page.conversations
  await page.composer.sendPrompt({ text: 'Başla' })
  const begun = activeConversationId.value
  await loadConversation('b')
  await fetchConversations()
  expect(conversations.value.map(({ id }) => id)).toEqual([begun, 'b'])
})
