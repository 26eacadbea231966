// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import { holdLastPlace } from '@/main/start/lastPlace'
import { allCode } from '../../../../tests/support/allCode'
import { held, pageWith } from '../../../../tests/support/conversationPage'
import { answer, prompt } from '../../../../tests/support/openChat'

const a = { id: 'a', title: 'Ödeme', project_id: 'tovin', messages: [prompt('a1', 'Planla')] }
const b = { id: 'b', title: 'Fatura', project_id: 'tovin', messages: [prompt('b1', 'Kes')] }

beforeEach(() => localStorage.clear())
afterEach(() => vi.restoreAllMocks())

it('shows only the conversation that was opened last, however the replies come', async () => {
  const page = pageWith([a, b])
  const [first, second] = [held(a), held(a)]
  const answers = [first, second]
  page.routes['GET /api/conversations/a'] = () => answers.shift()!.answer()
  page.routes['GET /api/conversations/b'] = b
  const { loadConversation, messages, activeConversationTitle, loadedConversationId } = page.conversations

  const loads = [loadConversation('a'), loadConversation('a'), loadConversation('b')]
  second.release()
  first.release()
  expect(await Promise.all(loads)).toEqual([false, false, true])
  expect(loadedConversationId.value).toBe('b')
  expect(activeConversationTitle.value).toBe('Fatura')
  expect(messages.value.map(({ id }) => id)).toEqual(['b1'])
})

it('comes back to a conversation at once, before the server has answered', async () => {
  const page = pageWith([a, b], [a, b])
  const { loadConversation, messages, activeConversationTitle } = page.conversations
  await loadConversation('a')
  await loadConversation('b')
  const again = held({ ...a, messages: [...a.messages, prompt('a2', 'Bitir')] })
  page.routes['GET /api/conversations/a'] = again.answer
  const load = loadConversation('a')
  expect(activeConversationTitle.value).toBe('Ödeme')
  expect(messages.value.map(({ id }) => id)).toEqual(['a1'])
  again.release()
  await load
  expect(messages.value.map(({ id }) => id)).toEqual(['a1', 'a2'])
})

it('keeps a prompt that was sent while the transcript was on its way, once, and its writer with it', async () => {
  const page = pageWith([a], [a])
  const { loadConversation, messages } = page.conversations
  const stay = vi.spyOn(page.reading, 'showOwnPrompt')
  const slow = held(a)
  page.routes['GET /api/conversations/a'] = slow.answer
  const load = loadConversation('a')
  const created_at = new Date().toISOString()
  page.conversations.addCard({ ...prompt('user_1', 'Bitir'), created_at })
  page.conversations.addCard({ id: 'tovin_1', sender: 'tovin', text: 'Ta', isStreaming: true, created_at })
  slow.release()
  await load
  expect(messages.value.map(({ id }) => id)).toEqual(['a1', 'user_1', 'tovin_1'])
  expect(page.turns.isGenerating.value).toBe(true)

  // Something has joined the first one meanwhile.
  page.routes['GET /api/conversations/a'] = { ...a, messages: [prompt('a1', 'Planla ve yaz'), prompt('a2', 'Bitir')] }
  await loadConversation('a')
  expect(messages.value.map(({ id }) => id)).toEqual(['a1', 'a2'])
  expect(stay).toHaveBeenCalledOnce()
})

const waiting = { id: 'msg_1', text: 'Bitir' }
it.each([
  ['kept here', [waiting], []],
  ['told of by an event', [], [waiting]],
  ['unknown until then', [], []],
])('takes nobody to a waiting prompt, %s, that began before the transcript came', async (_how, kept, told) => {
  localStorage.setItem('tovin_queue_a', JSON.stringify(kept))
  const page = pageWith([a])
  const stay = vi.spyOn(page.reading, 'showOwnPrompt')
  const slow = held({ ...a, messages: [...a.messages, prompt('msg_1', 'Bitir')] })
  page.routes['GET /api/conversations/a'] = slow.answer
  const load = page.conversations.loadConversation('a')
  await allCode()
  if (told.length) page.turns.handleChatEvent({ type: 'queue_sync', conversation_id: 'a', queue: told })
  page.turns.handleChatEvent({ type: 'queue_popped', conversation_id: 'a', item_id: 'msg_1', item: waiting })
  slow.release()
  await load
  expect(stay).not.toHaveBeenCalled()
})

it('stays with what was asked after a failed load, when the transcript comes at last', async () => {
  const page = pageWith([a])
  page.routes['GET /api/conversations/a'] = { status: 502 }
  await page.conversations.loadConversation('a')
  await page.composer.sendPrompt({ text: 'Bitir' })
  const stay = vi.spyOn(page.reading, 'showOwnPrompt')
  page.routes['GET /api/conversations/a'] = { ...a, messages: [...a.messages, prompt('a2', 'Bitir')] }
  // The list is read anew when the turn begins, and leads to what could not be read before.
  page.turns.handleChatEvent({ type: 'init', conversation_id: 'a' })
  await vi.waitFor(() => expect(page.conversations.messages.value[0]?.id).toBe('a1'))
  expect(stay).toHaveBeenCalledOnce()
})

it('shows a prompt that is still on its way to the server, also after a reload', async () => {
  const before = pageWith([a], [a])
  await before.conversations.loadConversation('a')
  await before.composer.sendPrompt({ text: 'Planla', conversationId: 'a' })
  const cards = ['user Planla', 'user Planla', 'tovin ']
  const page = pageWith([a], [a])
  page.delivery.initChatWs()
  for (const { conversations } of [before, page]) {
    await conversations.loadConversation('a')
    expect(conversations.messages.value.map(({ sender, text }) => `${sender} ${text}`)).toEqual(cards)
  }
  expect(page.turns.isGenerating.value).toBe(true)
})

it('comes back after a reload to the conversation whose first prompt is still on its way', async () => {
  const before = pageWith([a])
  before.conversations.startNewChat()
  await before.composer.sendPrompt({ text: 'Başla' })
  const page = pageWith([a], [a])
  page.routes['GET /api/conversations/*'] = { status: 404 }
  holdLastPlace(page)
  await page.conversations.fetchConversations(true)
  const { activeConversationId, messages } = page.conversations
  expect(activeConversationId.value).toBe(before.conversations.activeConversationId.value)
  expect(messages.value.map(({ text }) => text)).toEqual(['Başla', ''])
})

it('tells of a failed load, and no longer once it has succeeded', async () => {
  const page = pageWith([a])
  page.routes['GET /api/conversations/a'] = { status: 502, body: {} }
  const { loadConversation, hasLoadFailed } = page.conversations
  expect(await loadConversation('a')).toBe(false)
  expect(hasLoadFailed.value).toBe(true)
  // So do some servers say that nothing has been said yet.
  page.routes['GET /api/conversations/a'] = { ...a, messages: null }
  expect(await loadConversation('a')).toBe(true)
  expect(hasLoadFailed.value).toBe(false)
})

it.each([
  ['a new chat, to which a spoken draft leads back', 'new', [false, true]],
  ['what nobody knows, but as unread', null, [true, false]],
])('opens %s', async (_, origin, shown) => {
  const page = pageWith([a], [a])
  page.routes['GET /api/conversations/new'] = { status: 404 }
  page.voice.voiceDraftOriginConvId.value = origin
  const { activeConversationId, hasLoadFailed, isNewChatDraft, loadConversation } = page.conversations
  await loadConversation('a')
  await loadConversation('new')
  expect(activeConversationId.value).toBe('new')
  expect([hasLoadFailed.value, isNewChatDraft.value]).toEqual(shown)
})

it('leaves who is choosing conversations to merge alone when the open one is fetched again', async () => {
  const page = pageWith([a, b], [a, b])
  const { isMergeMode, loadConversation } = page.conversations
  await loadConversation('a')
  isMergeMode.value = true
  await loadConversation('a', { skipScroll: true })
  expect(isMergeMode.value).toBe(true)
  await loadConversation('b')
  expect(isMergeMode.value).toBe(false)
})

it('leaves the archive open in front of a conversation that cannot be read, so that another one can be chosen', async () => {
  const page = pageWith([a, b], [a, b])
  const { loadConversation, fetchConversations, toggleMobileSidebar, isMobileSidebarOpen } = page.conversations
  await fetchConversations(false, true)
  page.routes['GET /api/conversations/a'] = { status: 502, body: {} }
  await loadConversation('a', { userTriggered: true })
  toggleMobileSidebar()
  await fetchConversations()
  expect(isMobileSidebarOpen.value).toBe(true)
})

it('does not call a conversation that did not come by the name of the one before', async () => {
  const { conversations } = pageWith([a])
  await conversations.loadConversation('a')
  await conversations.loadConversation('gone')
  expect(conversations.activeConversationTitle.value).toBe('Yeni Sohbet')
})

it('goes to the project of the conversation, and does not let its list open another one', async () => {
  const elsewhere = { ...a, project_id: 'pendro', subproject_id: null }
  const page = pageWith([b], [elsewhere, b])
  await page.conversations.loadConversation('a')
  expect(page.projects.selectedProject.value?.id).toBe('pendro')
  expect(page.sent('GET /api/conversations')[0]!.query.get('project_id')).toBe('pendro')
  expect(page.conversations.activeConversationId.value).toBe('a')
  expect(localStorage.getItem('tovin_selected_proj_id')).toBe('pendro')
})

it('sends what is written before the transcript comes to the sub-project of its conversation', async () => {
  const ofMobil = { id: 'm', title: 'Menü', project_id: 'tovin', subproject_id: 'mobil' }
  const page = pageWith([ofMobil])
  const reply = held({ ...ofMobil, messages: [] })
  page.routes['GET /api/conversations/m'] = reply.answer
  await page.conversations.fetchConversations(false, true)
  const load = page.conversations.loadConversation('m')
  expect(page.projects.placeOf().subprojectId).toBe('mobil')
  reply.release()
  await load
})

it('shows where a waiting turn stands, in the view, the registry and the list alike', async () => {
  const task = { status: 'tunnel_waiting', queue_position: 2, queue_total: 5, started_at: Date.now() / 1000 - 30 }
  const page = pageWith([a], [{ ...a, is_running: true, active_task: task }])
  await page.conversations.fetchConversations(false, true)
  await page.conversations.loadConversation('a')
  expect(page.turns.isGenerating.value).toBe(true)
  expect(page.turns.chatStatusText.value).toBe('⏳ Kod Geliştirme Tüneli: Sıra #2 / 5...')
  expect(page.running.runningConversations.value.a).toMatchObject({ tunnelState: 'waiting', queuePosition: 2 })
  expect(page.conversations.conversations.value[0]).toMatchObject({ is_running: true, tunnel_state: 'waiting' })
  page.turns.endTurn('a')
})

it.each([
  ['quotes a message that is gone', { id: 'x', conv_id: 'a', origin_conv_id: 'a' }, false],
  ['quotes a message of this conversation', { id: 'a1', conv_id: 'a', origin_conv_id: 'a' }, true],
  ['quotes one that was stored under another id', { id: 'x', conv_id: 'a', text_prefix: 'Planla ve bitir' }, true],
  ['quotes another conversation', { id: 'x', conv_id: 'b', origin_conv_id: 'b' }, true],
])('a reply that %s', async (_, reply, stays) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const page = pageWith([a], [{ ...a, messages: [...a.messages, prompt('a2', 'Planla ve bitir')] }])
  page.replies.replyingToMessage.value = reply
  await page.conversations.loadConversation('a')
  expect(Boolean(page.replies.replyingToMessage.value)).toBe(stays)
})

it('a quote stays with its answer when another one begins with the same words', async () => {
  const words = 'İsteğini aldım, şöyle ilerledim'
  const messages = ['bir', 'iki'].flatMap((end) => [prompt(`p ${end}`, 'Devam et'), answer(end, `${words}: ${end}`)])
  const page = pageWith([a], [{ ...a, messages }])
  await page.conversations.loadConversation('a')
  // As it stood while it was being written.
  const first = Object.assign(page.conversations.messages.value[1]!, { id: 'live', text: words })
  page.snapshot.startComposerDraftExtras()
  page.replies.replyToMsg(first)
  await page.conversations.loadConversation('a', { skipScroll: true })
  expect(page.replies.replyingToMessage.value).toMatchObject({ id: 'bir', context_text: `${words}: bir` })
})

it('marks the conversation that is left and the one that is opened as read, on the server too', async () => {
  const page = pageWith([a, { ...b, has_unread_response: true, unread_count: 3 }], [a, b])
  await page.conversations.fetchConversations(false, true)
  await page.conversations.loadConversation('a')
  expect(page.conversations.unreadConversationsCount.value).toBe(1)
  await page.conversations.loadConversation('b')
  expect(page.conversations.unreadConversationsCount.value).toBe(0)
  const reads = page.requests.filter(({ path }) => path.endsWith('/read')).map(({ path }) => path.split('/')[3])
  expect(reads).toEqual(['a', 'a', 'b'])
})

it('restores what a reload interrupted, and forgets it then', async () => {
  const page = pageWith([b], [a])
  const position = { conv_id: 'a', last_message_id: 'a1', scroll_top: 40 }
  page.snapshot.pendingRefreshRestore.value = {
    conv_id: 'a',
    project_id: 'tovin',
    subproject_id: null,
    main_screen: 'chat',
    is_new_chat_draft: false,
    visible_message_limit: 300,
    scroll_state: position,
    had_bookmark: true,
    is_manual_refresh: false,
    timestamp: Date.now(),
  }
  page.reading.chatContainer.value = document.createElement('section')
  await page.conversations.fetchConversations()
  expect(page.conversations.loadedConversationId.value).toBe('a')
  expect(page.reading.getSavedScrollAnchorForActiveConv()).toMatchObject({ ...position, exact_refresh_restore: true })
  expect(page.transcript.visibleMessageLimit.value).toBe(120)
  expect(page.snapshot.pendingRefreshRestore.value).toBeNull()
})

const minutesAgo = (minutes: number) => Date.now() - minutes * 60_000
it.each([
  ['stays where it was read', 'before this device last showed it', 5, false],
  ['comes to the answer that was not seen', 'after that', 1, true],
])('%s, when another device has marked an answer that ended %s', async (_what, _when, endedMinutesAgo, isPinned) => {
  const finished_at_iso = new Date(minutesAgo(endedMinutesAgo)).toISOString()
  const messages: ChatMessage[] = [
    { id: 'p', sender: 'user', text: 'Planla' },
    { id: 's', sender: 'tovin', text: 'Plan hazır.', finished_at_iso },
  ]
  const scroll_state = { conv_id: 'a', has_unseen_responses: true, first_unseen_prompt_text: 'Planla' }
  const page = pageWith([a], [{ ...a, messages, scroll_state }])
  const left = { conv_id: 'a', last_message_id: 's', scroll_top: 900, timestamp: minutesAgo(3) }
  localStorage.setItem('tovin_scroll_a', JSON.stringify(left))
  await page.conversations.loadConversation('a')
  expect(page.reading.heldAtTop('a').prompt?.id).toBe(isPinned ? 'p' : undefined)
})
