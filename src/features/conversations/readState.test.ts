// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { pageWith } from '../../../tests/support/conversationPage'

const now = 1_800_000_000_000

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ now })
})
afterEach(() => void vi.useRealTimers())

it.each([
  ['an answer 2 s after the reading belongs to it', now / 1000 + 2, 0, false],
  ['a later answer is new', now / 1000 + 3, 0, true],
  ['without a time a reading holds for half a minute', undefined, 29_000, false],
  ['and no longer', undefined, 31_000, true],
])('%s', async (_, last_response_at, later, isUnread) => {
  const { conversations } = pageWith([])
  conversations.markConversationRead('a')
  vi.advanceTimersByTime(later)
  expect(conversations.isConvUnread({ id: 'a', has_unread_response: true, last_response_at })).toBe(isUnread)
})

it('takes no answer for read whose prompt was asked after the reading, however quick it was', () => {
  const { conversations } = pageWith([])
  conversations.markConversationRead('a')
  const [last_prompt_at, last_response_at] = [now / 1000 + 0.5, now / 1000 + 1]
  expect(conversations.isConvUnread({ id: 'a', unread_count: 1, last_prompt_at, last_response_at })).toBe(true)
})

it.each([
  ['soon after another', 500, [false, false], 1],
  ['soon after another, but forced', 500, [true, false], 2],
  ['clearing, soon after another', 500, [false, true], 1],
  ['clearing, a little later', 1500, [false, true], 2],
])('reports a reading %s', (_, later, how, reports) => {
  const { conversations, requests } = pageWith([])
  conversations.markConversationRead('a', false, true)
  vi.advanceTimersByTime(later)
  conversations.markConversationRead('a', ...(how as [boolean, boolean]))
  expect(requests).toHaveLength(reports)
})

it('reports nothing of a new chat, which the server does not know', async () => {
  const { conversations, requests } = pageWith([])
  conversations.startNewChat()
  conversations.markConversationRead(conversations.activeConversationId.value, true)
  expect(requests).toHaveLength(0)
})

it.each<[string, (page: ReturnType<typeof pageWith>, isHidden: boolean) => unknown]>([
  ['another screen', ({ screens }, isHidden) => screens.switchMainScreen(isHidden ? 'cockpit' : 'chat')],
  ['the lock', ({ users }, isHidden) => (users.isAppSessionLocked.value = isHidden)],
])('leaves an answer unread on all devices while %s hides the chat', async (_, hide) => {
  const listed = { id: 'a', project_id: 'tovin', has_unread_response: true, unread_count: 1, last_response_at: now }
  const page = pageWith([listed], [listed])
  const { conversations } = page
  await conversations.loadConversation('a')
  const reads = () => page.sent('POST /api/conversations/a/read').length
  const before = reads()
  hide(page, true)
  await conversations.fetchConversations()
  await conversations.loadConversation('a', { skipScroll: true })
  expect([reads() - before, conversations.unreadConversationsCount.value]).toEqual([0, 1])
  hide(page, false)
  await conversations.fetchConversations()
  expect([reads() - before, conversations.unreadConversationsCount.value]).toEqual([1, 0])
})

it('counts answers that arrived out of sight until they are read, over a reload', () => {
  pageWith([]).conversations.markConversationUnread('a', 2)
  const { conversations } = pageWith([])
  expect(conversations.getConvUnreadCount({ id: 'a' })).toBe(2)
  conversations.clearConversationUnread('a')
  expect(localStorage.getItem('tovin_unread_convs')).toBe('{}')
})

it('groups the list into archive, contact chats and vault', async () => {
  const page = pageWith([
    { id: 'open' },
    { id: 'closing', is_closed: true, pending_close: true },
    { id: 'old', is_closed: true, closed_at: 10 },
    { id: 'new', is_closed: true, closed_at: 20 },
    { id: 'crm-contact-ali' },
    { id: 'linked' },
    { id: 'crm-command-hub-1', crm_contact_id: 'c1' },
  ])
  page.crm.crmContactsDirectory.value = [{ id: 'c2', crm_conversation_id: 'linked' }]
  await page.conversations.fetchConversations(false, true)
  const { archiveConversations, crmContactConversations, vaultConversations } = page.conversations
  const groups = [archiveConversations, crmContactConversations, vaultConversations]
  expect(groups.map((group) => group.value.map(({ id }) => id))).toEqual([
    ['open', 'closing', 'crm-command-hub-1'],
    ['crm-contact-ali', 'linked'],
    ['new', 'old'],
  ])
})

it('keeps what was just toggled against an older answer of the server', async () => {
  const page = pageWith([])
  page.access.deviceId.value = page.access.deviceToken.value = 'd'
  page.routes['GET /api/settings/sidebar-state'] = { crm_accordion_open: true }
  const { fetchSidebarUiState, toggleCrmAccordion, isCrmAccordionOpen } = page.conversations
  const reading = fetchSidebarUiState()
  toggleCrmAccordion()
  await reading
  expect(isCrmAccordionOpen.value).toBe(false)
  vi.advanceTimersByTime(1)
  await fetchSidebarUiState()
  expect(isCrmAccordionOpen.value).toBe(true)
})
