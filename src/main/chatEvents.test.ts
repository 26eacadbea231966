// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { openChat, prompt } from '../../tests/support/openChat'

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ now: Date.parse('2026-01-01T12:00:00Z') })
})
afterEach(() => {
  delete window.TovinUpdater
  vi.useRealTimers()
  vi.restoreAllMocks()
})

type Page = Awaited<ReturnType<typeof openChat>>
const toast = (page: Page) => page.toast.updateGuideToast.value

describe('another device', () => {
  it.each([
    ['from the open conversation', 'open', false, true],
    ['from a conversation that nobody looks at', 'else', false, false],
    ['while something else is written in a new chat', 'else', true, false],
  ])('has been redirected %s', async (_, from, isWriting, follows) => {
    const page = await openChat([prompt('p1', 'selam')])
    if (isWriting) {
      page.conversations.startNewChat()
      page.updates.isUserWritingPrompt = () => true
    }
    const load = vi.spyOn(page.conversations, 'loadConversation').mockResolvedValue(true)
    page.hear('conversation_redirected_from_closed', {
      from_conversation_id: from,
      to_conversation_id: 'next',
      title: 'Ödeme #2',
    })
    expect(load.mock.calls).toEqual(follows ? [['next']] : [])
    expect(toast(page)).toBe(follows ? '"Ödeme #2" sohbetine yönlendirildi.' : '')
  })

  it('closes and reopens a conversation', async () => {
    const page = await openChat([])
    const { activeConversationIsClosed, activeConversationPendingClose } = page.conversations
    page.hear('conversation_pending_close', {})
    expect(activeConversationPendingClose.value).toBe(true)
    page.hear('conversation_closed', { conversation: { id: 'open', closed_at: 1767268800 } })
    expect([activeConversationIsClosed.value, activeConversationPendingClose.value]).toEqual([true, false])
    expect(page.listedAs('open')).toMatchObject({ is_closed: true, closed_at: 1767268800 })
    page.hear('conversation_updated', { conversation: { id: 'open', title: 'Yeni ad' } })
    expect(page.listedAs('open')).toMatchObject({ is_closed: false, closed_at: null, title: 'Yeni ad' })
    expect(activeConversationIsClosed.value).toBe(false)
  })

  it('has read the answer, or seen it to its end', async () => {
    const page = await openChat([])
    page.conversations.updateConversation('else', { has_unread_response: true, unread_count: 2 })
    const hear = (scroll_state: object) =>
      page.hear('scroll_sync', { conversation_id: 'else', scroll_state: { conv_id: 'else', ...scroll_state } })
    hear({})
    expect(page.listedAs('else').unread_count).toBe(2)
    hear({ has_unseen_responses: false })
    expect(page.listedAs('else')).toMatchObject({ has_unread_response: false, unread_count: 0 })
  })

  it('has folded the sidebar, unless it was this one or somebody else', async () => {
    const page = await openChat([])
    page.users.currentUserAccount.value = { id: 'u1', username: 'ada' }
    page.access.deviceId.value = 'dev_me'
    const { isCrmAccordionOpen } = page.conversations
    isCrmAccordionOpen.value = false
    page.hear('sidebar_ui_state_updated', { source_device_id: 'dev_me', crm_accordion_open: true })
    page.hear('sidebar_ui_state_updated', { source_device_id: 'dev_2', user_id: 'u2', crm_accordion_open: true })
    expect(isCrmAccordionOpen.value).toBe(false)
    page.hear('sidebar_ui_state_updated', { source_device_id: 'dev_2', user_id: 'default', crm_accordion_open: true })
    expect(isCrmAccordionOpen.value).toBe(true)
  })

  it('has sent a spoken prompt: only what went along leaves the composer', async () => {
    const page = await openChat([])
    const file = (url: string) => ({ id: url, name: url, filename: url, path: '', url, size: 1, type: '' })
    page.attachments.attachedFiles.value = [file('/a'), file('/b')]
    page.hear('voice_transcribe_done', { server_dispatched: true, attachments: [file('/a')], reply_to: null })
    expect(page.attachments.attachedFiles.value.map(({ url }) => url)).toEqual(['/b'])
  })
})

describe('beside the answers', () => {
  it('a call rings until that call ends', async () => {
    const page = await openChat([])
    page.hear('reduz_incoming_call', { call_id: 'k1', remote_identifier: '+90 555' })
    expect(toast(page)).toBe('📞 REDUZ Gelen Çağrı: +90 555')
    page.hear('reduz_call_ended', { call_id: 'k0' })
    expect(page.connections.incomingReduzCall.value?.call_id).toBe('k1')
    page.hear('reduz_call_ended', { call_id: 'k1' })
    expect(page.connections.incomingReduzCall.value).toBeNull()
  })

  it.each([
    ['tasks_updated', { ingested_tasks: 2 }, '✦ WhatsApp Görev Kanalı: +2 görev, +0 akıl yürütme güncellendi.'],
    ['tasks_updated', {}, ''],
    ['crm_phone_bridge_updated', { inserted_calls: 3 }, 'Telefon Hattı CRM: +0 SMS, +3 arama kaydı eklendi.'],
    [
      'file_bridge_job_updated',
      { status: 'completed', match_count: 3 },
      '📂 Cihaz Dosya Araması Tamamlandı: 3 eşleşme',
    ],
    ['file_bridge_job_updated', { status: 'running', match_count: 3 }, ''],
    ['zen_focus_nudge', { nudge: { reason: 'Sıradaki iş' } }, '🎯 Zen Odak Hatırlatması — Sıradaki iş'],
    ['crm_reminder_due', { title: 'Ara', reminder: { summary: 'Ayşe' } }, 'Ara — Ayşe'],
    ['account_switched', { message: 'Hesap değişti' }, 'Hesap değişti'],
  ] as const)('%s with %o says "%s"', async (type, fields, message) => {
    const page = await openChat([])
    page.hear(type, fields as never)
    expect(toast(page)).toBe(message)
  })

  it('the phone uploads its records as the server asks', async () => {
    const page = await openChat([])
    const syncPhoneBridgeBackfill = vi.fn()
    window.TovinUpdater = { syncPhoneBridgeBackfill }
    page.hear('crm_phone_bridge_sync_requested', { backfill_all: true })
    expect(syncPhoneBridgeBackfill).toHaveBeenCalledWith(true)
  })
})
