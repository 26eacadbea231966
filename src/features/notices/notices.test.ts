// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { allCode } from '../../../tests/support/allCode'
import { held, pageWith } from '../../../tests/support/conversationPage'
import { openChat } from '../../../tests/support/openChat'
import type { ParallelTaskItem } from '../running/contract'
import type { NoticeContext } from './contract'
import { noticeIdOf } from './raising/noticeId'
import { decodeNotificationPayload } from './following/target'

const a = { id: 'conv_a', title: 'Ödeme', project_id: 'tovin' }
const b = { id: 'conv_b', title: 'Fatura', project_id: 'pendro' }

async function page() {
  const showChatNotification = vi.fn()
  const cancelChatNotification = vi.fn()
  window.TovinUpdater = { showChatNotification, cancelChatNotification }
  const workspace = pageWith([a, b], [a, b])
  await allCode()
  workspace.conversations.conversations.value = [a, b]
  /** The notices that the phone shows: number, title, body. */
  const shown = () => showChatNotification.mock.calls.map((call) => call.slice(0, 3))
  const target = () => decodeNotificationPayload(showChatNotification.mock.lastCall![3])
  return { ...workspace, shown, target, cancelChatNotification }
}

beforeEach(() => localStorage.clear())
afterEach(() => {
  delete window.TovinUpdater
  vi.useRealTimers()
})

it('numbers notices as the Android shell does', async () =>
  expect(['abc', 'abcdefg'].map(noticeIdOf)).toEqual([106354, 301356]))

describe('an answer', () => {
  const announce = ({ notices }: Awaited<ReturnType<typeof page>>, context: NoticeContext = {}) =>
    notices.showOrUpdateResponseNotification('Taksitleri aç', 'u1', 'Açıldı.', { conversationId: 'conv_a', ...context })

  it('is told once, until the owner has turned to the chat', async () => {
    const own = await page()
    announce(own)
    announce(own)
    expect(own.shown()).toEqual([[noticeIdOf('conv_a'), '⚡ [Tovin] Ödeme — Yanıtlandı', 'Taksitleri aç']])
    expect(own.target()).toEqual({
      projectId: 'tovin',
      subprojectId: null,
      conversationId: 'conv_a',
      messageId: 'u1',
      promptPrefix: 'Taksitleri aç',
    })
    own.notices.clearChatNotification('conv_a')
    expect(own.cancelChatNotification).toHaveBeenCalledWith(noticeIdOf('conv_a'), 'conv_a')
    announce(own)
    expect(own.shown()).toHaveLength(2)
    expect(own.notices.notificationsFeedItems.value).toEqual([])
  })

  it.each<[NoticeContext, string, string]>([
    [{ conversationTitle: '[Tovin]: Yeni modül' }, '⚡ [Tovin] Yeni modül — Yanıtlandı', 'Taksitleri aç'],
    [{ conversationTitle: 'Tovin' }, '⚡ [Tovin] Tovin — Yanıtlandı', 'Taksitleri aç'],
    [{ conversationTitle: 'Tovinler - tovin' }, '⚡ [Tovin] Tovinler — Yanıtlandı', 'Taksitleri aç'],
    [{ conversationTitle: 'Yeni Sohbet', agentName: 'Denetçi' }, '⚡ [Tovin] Denetçi — Yanıtlandı', 'Taksitleri aç'],
    [
      { projectId: 'pendro', conversationTitle: 'Tovin — Kasa —', promptTopic: 'Konu: Kasa sayımı — YANITLANDI ✅' },
      '🥐 [Pendro] Kasa — — Yanıtlandı',
      'Kasa sayımı',
    ],
    [
      { projectId: 'kuloterin', projectIcon: '/a.png', promptTopic: 'İstem' },
      '🧳 [KuloTerin] Ödeme — Yanıtlandı',
      'Taksitleri aç',
    ],
  ])('says what %j is about', async (context, title, body) => {
    const own = await page()
    announce(own, context)
    expect(own.shown()[0]!.slice(1)).toEqual([title, body])
  })
})

describe('a question', () => {
  it('is asked once while its tool runs, and stays in the feed until it is read', async () => {
    const own = await page()
    const ask = (text: string) =>
      own.notices.notifyAgentQuestion(text, { conversationId: 'conv_b', projectId: 'pendro' })
    ask('Hangi kasa?')
    ask('Hangi kasa?')
    expect(own.shown()).toHaveLength(1)
    expect(own.notices.unreadNotificationsCount.value).toBe(1)
    const [entry] = own.notices.notificationsFeedItems.value
    expect(entry).toMatchObject({ type: 'question', body: 'Hangi kasa?', cleanTitle: 'Fatura', projName: 'Pendro' })

    own.notices.showNotificationsModal.value = true
    own.notices.onNotificationFeedItemClick(entry!)
    expect(own.notices.showNotificationsModal.value).toBe(false)
    expect(own.notices.unreadNotificationsCount.value).toBe(0)
    await vi.waitFor(() => expect(own.conversations.loadedConversationId.value).toBe('conv_b'))
    expect(own.projects.selectedProject.value?.id).toBe('pendro')

    for (let count = 0; count < 50; count++) ask(`Soru ${count}`)
    ask('Hangi kasa?')
    expect(own.shown()).toHaveLength(52)
  })

  it('is told again when the next prompt leads to it', async () => {
    const own = await page()
    own.running.updateRunning('conv_b', { firstPromptId: 'user_1' })
    // Not every event names its prompt.
    for (const item_id of ['user_1', undefined, 'user_2'])
      own.turns.handleChatEvent({ type: 'agent_question', question: 'Onay?', conversation_id: 'conv_b', item_id })
    expect(own.shown()).toHaveLength(2)
  })

  it('from elsewhere says nothing of what is open', async () => {
    const own = await page()
    await own.conversations.loadConversation('conv_a')
    own.projects.moveTo({ projectId: 'tovin', subprojectId: 'mobil' })
    own.turns.handleChatEvent({
      type: 'ask_question',
      question: 'Kaç?',
      conversation_id: 'conv_b',
      project_id: 'pendro',
    })
    expect(own.shown()[0]![1]).toContain('[Pendro] Fatura — ')
    expect(own.target()).toMatchObject({ projectId: 'pendro', subprojectId: null })
  })

  it('leads to the prompt whose answer asks it', async () => {
    const own = await page()
    own.running.updateRunning('conv_b', { prompt: `<!-- ${'not '.repeat(30)}-->Sürümü yayınla` })
    own.turns.handleChatEvent({ type: 'agent_question', question: 'Bu akşam mı?', conversation_id: 'conv_b' })
    expect(own.target()).toMatchObject({ conversationId: 'conv_b', promptPrefix: 'Sürümü yayınla' })
  })

  it('is silent, like an answer, where the owner hears of it elsewhere', async () => {
    const own = await page()
    const event = { type: 'agent_question', question: 'Hangisi?', conversation_id: 'conv_b' } as const
    own.turns.handleChatEvent({ ...event, suppress_tovin_notification: true })
    own.turns.handleChatEvent({ ...event, type: 'agent_decision', queue_item_id: 'TG_7' })
    expect([own.shown(), own.notices.notificationsFeedItems.value]).toEqual([[], []])
    own.turns.handleChatEvent(event)
    expect(own.shown()).toHaveLength(1)
  })
})

it('keeps the newest 150 entries over a reload, and no answers of older pages', async () => {
  const own = await page()
  for (let count = 0; count < 151; count++) own.notices.notifyAgentDecision(`Karar ${count}`, {})
  expect(own.notices.notificationsFeedItems.value).toHaveLength(151)
  const stored = JSON.parse(localStorage.getItem('tovin_notifications_feed')!)
  localStorage.setItem('tovin_notifications_feed', JSON.stringify([{ type: 'response' }, null, ...stored]))

  const next = await page()
  next.notices.startNotices()
  const bodies = next.notices.notificationsFeedItems.value.map(({ body }) => body)
  expect([bodies.length, bodies[0], bodies.at(-1)]).toEqual([150, 'Karar 150', 'Karar 1'])
})

it('keeps one feed for all tabs: each notice stands there once, and what one has cleared stays away', async () => {
  const tabs = [(await page()).notices, (await page()).notices] as const
  tabs.forEach(({ startNotices }) => startNotices())
  const hearOfOther = () => dispatchEvent(new StorageEvent('storage', { key: 'tovin_notifications_feed' }))
  const shown = () => tabs.map(({ notificationsFeedItems }) => notificationsFeedItems.value.map(({ body }) => body))
  // Two at the same moment, and each tab is the first to hear of one.
  for (const tab of tabs) tab.notifyAgentQuestion('Bugün mü?', {})
  for (const tab of tabs.toReversed()) tab.notifyAgentQuestion('Yarın mı?', {})
  hearOfOther()
  expect(shown()).toEqual(tabs.map(() => ['Yarın mı?', 'Bugün mü?']))
  tabs[0].clearAllNotificationsFeed()
  hearOfOther()
  for (const tab of tabs) {
    tab.notifyAgentQuestion('Saat kaçta?', {})
    hearOfOther()
  }
  expect(shown()).toEqual(tabs.map(() => ['Saat kaçta?']))
})

describe('a tapped notice', () => {
  const opened = (own: Awaited<ReturnType<typeof page>>) =>
    own.requests
      .filter(({ method, path }) => method === 'GET' && path.startsWith('/api/conversations/'))
      .map(({ path }) => path.split('/').pop())

  it('opens its place once, however often it arrives', async () => {
    const own = await page()
    await Promise.all([1, 2].map(() => own.notices.focusNotificationTarget('tovin::::::conv_a')))
    await own.notices.focusNotificationTarget('tovin::::::conv_a')
    expect(opened(own)).toEqual(['conv_a'])
  })

  it('gives way to one that is tapped later, although its own way is longer', async () => {
    const own = await page()
    const slow = held({ projects: own.projects.projectsList.value })
    own.routes['GET /api/projects'] = slow.answer
    const first = own.notices.focusNotificationTarget('yeni::::::conv_a')
    await own.notices.focusNotificationTarget('pendro::::::conv_b')
    slow.release()
    await first
    expect(own.conversations.activeConversationId.value).toBe('conv_b')
    expect(opened(own)).toEqual(['conv_b'])
  })

  it('keeps other conversations away until a moment after it', async () => {
    vi.useFakeTimers()
    const own = await page()
    await own.notices.focusNotificationTarget('conv_b')
    expect(own.projects.selectedProject.value?.id).toBe('pendro')
    vi.advanceTimersByTime(1199)
    expect(own.notices.isFocusingNotificationTarget.value).toBe(true)
    vi.advanceTimersByTime(1)
    expect(own.notices.isFocusingNotificationTarget.value).toBe(false)
  })

  it.each(['TOVIN_NOTIF::%%', '{"conversationId":', {}, ':::'])('leads nowhere when it is %j', async (target) => {
    const own = await page()
    await own.conversations.loadConversation('conv_a')
    await own.notices.focusNotificationTarget(target)
    expect(opened(own)).toEqual(['conv_a'])
    expect(own.notices.isFocusingNotificationTarget.value).toBe(false)
  })

  it('stays in a subproject that it does not name', async () => {
    const own = await page()
    own.projects.moveTo({ projectId: 'tovin', subprojectId: 'mobil' })
    await own.notices.focusNotificationTarget('tovin::::::conv_a')
    expect(own.projects.selectedSubproject.value?.id).toBe('mobil')
  })
})

it('goes from the list of running prompts to one in a project that is not listed', async () => {
  const own = await page()
  own.routes['GET /api/projects'] = { projects: own.projects.projectsList.value }
  own.notices.openParallelTasksModal()
  const item = { conversationId: 'conv_b', projectId: 'depo', projectName: 'Depo', prompt: 'Say' } as ParallelTaskItem
  await own.notices.focusParallelTaskItem(item)
  expect(own.notices.showParallelTasksModal.value).toBe(false)
  expect(own.conversations.loadedConversationId.value).toBe('conv_b')
  expect(own.sent('GET /api/conversations').some(({ query }) => query.get('project_id') === 'depo')).toBe(true)
})

it('goes to the very prompt that was chosen of two with the same words', async () => {
  const queue = [1, 2].map((number) => ({ id: `wait_${number}`, text: 'Raporu yenile' }))
  const { notices, reading } = await openChat([], queue)
  const shown = vi.spyOn(reading, 'showCard')
  await notices.focusParallelTaskItem({ conversationId: 'open', projectId: 'tovin' } as ParallelTaskItem, queue[1])
  await vi.waitFor(() => expect(shown).toHaveBeenCalled())
  expect(shown.mock.lastCall![0]).toBe('wait_2')
})
