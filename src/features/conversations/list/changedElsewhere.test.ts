// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import { allCode } from '../../../../tests/support/allCode'
import { held, pageWith } from '../../../../tests/support/conversationPage'

const prompt = (id: string, text: string): ChatMessage => ({ id, sender: 'user', text })
const a = { id: 'a', title: 'Ödeme', project_id: 'tovin', mtime: 100, messages: [prompt('a1', 'Planla')] }
const b = { id: 'b', title: 'Fatura', project_id: 'tovin', mtime: 100, messages: [prompt('b1', 'Kes')] }
const gone = { status: 404, body: { detail: 'Sohbet bulunamadı.' } }

/** "a" is open, and "b" listed beside it. */
async function openPage() {
  const page = pageWith([a, b], [a, b])
  await allCode()
  await page.conversations.fetchConversations(false, true)
  await page.conversations.loadConversation('a')
  const tell = vi.spyOn(page.toast, 'showGuideToast')
  return { ...page, ...page.conversations, tell }
}

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

it.each([
  ['deleted elsewhere, once the list lacks it', 'a'],
  ['opened from an old list', 'b'],
])('leaves a conversation that was %s, into an empty chat', async (_, id) => {
  const page = await openPage()
  page.routes[`GET /api/conversations/${id}`] = gone
  page.routes['GET /api/conversations'] = { conversations: [a, b].filter((one) => one.id !== id) }
  if (id === 'b') await page.loadConversation('b', { userTriggered: true })
  else await page.fetchConversations()
  await vi.waitFor(() => expect(page.isNewChatDraft.value).toBe(true))
  expect(page.tell).toHaveBeenCalledExactlyOnceWith(expect.any(String), 'Bu Sohbet Artık Yok', '🗑️')
  expect([page.messages.value, page.activeConversationTitle.value]).toEqual([[], 'Yeni Sohbet'])
  await vi.waitFor(() => expect(page.conversations.value).toHaveLength(1))
})

it('stays in a conversation that the server does not know yet, or that it only lists no more', async () => {
  const page = await openPage()
  page.routes['GET /api/conversations'] = { conversations: [b] }
  await page.fetchConversations()
  await vi.advanceTimersByTimeAsync(5000)
  expect(page.loadedConversationId.value).toBe('a')

  const id = page.beginConversation()
  page.addCard(prompt('u', 'Merhaba'))
  page.routes[`GET /api/conversations/${id}`] = gone
  await page.fetchConversations()
  await page.loadConversation(id)
  expect(page.activeConversationId.value).toBe(id)
})

it('goes along with a conversation that was merged into another one', async () => {
  const page = await openPage()
  const merged = { ...b, messages: [...a.messages, ...b.messages] }
  Object.assign(page.routes, { 'GET /api/conversations/a': merged, 'GET /api/conversations/b': merged })
  page.routes['GET /api/conversations'] = { conversations: [b] }
  await page.fetchConversations()
  await vi.waitFor(() => expect(page.messages.value.map(({ id }) => id)).toEqual(['a1', 'b1']))
  expect([page.activeConversationId.value, page.activeConversationTitle.value]).toEqual(['b', 'Fatura'])
})

it.each([
  ['the open conversation', 'a'],
  ['another one', 'b'],
])('gives back what its writer has waiting in %s when that is deleted', async (_, id) => {
  const page = await openPage()
  page.routes['POST /api/chat/queue/*'] = {}
  const target = { conversationId: id, projectId: 'tovin', subprojectId: null }
  await page.queue.addToQueue({ id: 'q1', text: 'Sonra bunu yap' }, target)
  page.routes[`GET /api/conversations/${id}`] = gone
  page.routes['GET /api/conversations'] = { conversations: [a, b].filter((one) => one.id !== id) }
  await page.fetchConversations()
  if (id === 'b') {
    // In the open one, they would leave with the next press.
    await vi.waitFor(() => expect(page.toast.guideToastLead.value?.label).toBe('Yeni Sohbet Aç'))
    expect(page.composer.inputPrompt.value).toBe('')
    page.toast.guideToastLead.value!.go()
  }
  await vi.waitFor(() => expect(page.composer.inputPrompt.value).toBe('Sonra bunu yap'))
  await vi.waitFor(() => expect(page.isNewChatDraft.value).toBe(true))
  expect(page.queue.messageQueue.value).toEqual([])
})

it('gives back what waited in a conversation that was deleted while no page was open, unless it has run', async () => {
  const waiting = (id: string) => ({
    id,
    text: id,
    _version: 1,
    _confirmed: 1,
    _confirmedAt: Date.now(),
    _projectId: 'tovin',
  })
  localStorage.setItem('tovin_queue_c', JSON.stringify([waiting('bekleyen'), waiting('yanıtlanan')]))
  const page = pageWith([a, b], [a, b])
  page.routes['GET /api/conversations/c'] = gone
  page.routes['GET /api/chat/status'] = { recent_finished: [{ conversation_id: 'c', queue_item_id: 'yanıtlanan' }] }
  await page.conversations.fetchConversations()
  page.conversations.startNewChat()
  await vi.waitFor(() => expect(page.composer.inputPrompt.value).toBe('bekleyen'))
  expect(JSON.parse(localStorage.getItem('tovin_queue_c') ?? '[]')).toEqual([])
})

it('leaves a deleted conversation when the prompt that was on its way there has come back', async () => {
  const page = await openPage()
  const refusal = held(gone)
  Object.assign(page.routes, { 'POST /api/chat/send': refusal.answer, 'GET /api/conversations/a': gone })
  page.routes['GET /api/conversations'] = { conversations: [b] }
  await page.composer.sendPrompt({ text: 'Hemen yap', conversationId: 'a' })
  await page.fetchConversations()
  await vi.advanceTimersByTimeAsync(1000)
  expect(page.activeConversationId.value).toBe('a')
  refusal.release()
  await vi.advanceTimersByTimeAsync(5000)
  expect([page.isNewChatDraft.value, page.composer.inputPrompt.value]).toEqual([true, 'Hemen yap'])
})

it('reads the open conversation anew when it was changed while nobody told of it, and only then', async () => {
  const page = await openPage()
  const reads = () => page.sent('GET /api/conversations/a').length
  await page.fetchConversations()
  await vi.advanceTimersByTimeAsync(2000)
  expect(reads()).toBe(1)
  const changed = { ...a, mtime: 200, messages: [prompt('a1', 'Planla, sonra yap')] }
  page.routes['GET /api/conversations/a'] = changed
  page.routes['GET /api/conversations'] = { conversations: [changed, b] }
  for (const _time of [1, 2]) {
    await page.fetchConversations()
    await vi.advanceTimersByTimeAsync(2000)
  }
  expect([reads(), page.messages.value[0]!.text]).toEqual([2, 'Planla, sonra yap'])
})
