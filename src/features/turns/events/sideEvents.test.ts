// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { answer, openChat, prompt, streaming } from '../../../../tests/support/openChat'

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

describe('a heartbeat', () => {
  const runs = { title: 'Fatura', started_at: Date.parse('2026-01-01T11:59:00Z') / 1000 }

  it('leaves in the registry what the server runs, and asks about an open turn that it does not', async () => {
    const page = await openChat([prompt('user_1', 'merhaba'), streaming('tovin_1')])
    const ask = vi.spyOn(page.status, 'checkActiveChatStatus').mockResolvedValue(true)
    page.turns.showTurn()
    page.running.updateRunning('open', {})
    page.hear('heartbeat', { tasks: { else: runs } })
    expect(Object.keys(page.running.runningConversations.value)).toEqual(['open', 'else'])
    expect(page.listedAs('else').is_running).toBe(true)
    expect(ask).toHaveBeenCalledExactlyOnceWith(true)

    page.hear('heartbeat', {})
    expect(Object.keys(page.running.runningConversations.value)).toEqual(['open', 'else'])
    page.hear('heartbeat', { tasks: { open: runs } })
    expect(Object.keys(page.running.runningConversations.value)).toEqual(['open'])
  })

  it('does not doubt a turn whose prompt is still on its way', async () => {
    const page = await openChat([prompt('user_1', 'merhaba'), streaming('tovin_1')])
    const ask = vi.spyOn(page.status, 'checkActiveChatStatus').mockResolvedValue(true)
    vi.spyOn(page.delivery, 'isInPromptStartupGraceWindow').mockReturnValue(true)
    page.hear('heartbeat', { tasks: {} })
    expect(ask).not.toHaveBeenCalled()
  })

  it.each([
    ['heartbeat', { html_mtime: 100, version_code: 5 }, 0],
    ['heartbeat', { html_mtime: 101, version_code: 5 }, 1],
    ['server_restarted', {}, 1],
    ['update_available', {}, 2],
    ['system_updated', { html_mtime: 101, version_code: 6 }, 4],
  ] as const)('%s with %o looks for updates %i times', async (type, release, times) => {
    const page = await openChat([])
    window.TovinUpdater = { getVersionCode: () => 5 }
    page.updates.currentLoadedHtmlMtime = () => 100
    const check = vi.spyOn(page.updates, 'checkForUpdates').mockResolvedValue()
    page.hear(type, release)
    expect(check).toHaveBeenCalledTimes(times)
  })
})

describe('the tunnel', () => {
  it('shows where the open turn waits, and that it runs', async () => {
    const page = await openChat([prompt('user_1', 'düzelt'), streaming('tovin_1')])
    const { chatStatusText, isGenerating } = page.turns
    page.hear('code_tunnel_waiting', { position: 2, queue_total: 5 })
    expect([isGenerating.value, chatStatusText.value]).toEqual([true, '⏳ Kod Geliştirme Tüneli: Sıra #2 / 5...'])
    expect(page.listedAs('open')).toMatchObject({ tunnel_state: 'waiting', queue_position: 2, queue_total: 5 })
    page.hear('code_tunnel_waiting', {})
    expect(chatStatusText.value).toBe('⏳ Kod Geliştirme Tüneli: Sıra #1...')

    page.hear('code_tunnel_active', { model: 'sonnet' })
    expect(chatStatusText.value).toBe('ZIZ motoru başlatılıyor...')
    expect([page.card('user_1').model, page.card('tovin_1').model]).toEqual(['sonnet', 'sonnet'])
    page.turns.showTurnStep({ status: 'Yanıt aktarılıyor...' })
    page.hear('code_tunnel_active', { model: 'opus' })
    expect([chatStatusText.value, page.card('tovin_1').model]).toEqual(['Yanıt aktarılıyor...', 'sonnet'])
  })

  it('notes in the answer that the service pauses and goes on', async () => {
    const page = await openChat([prompt('user_1', 'düzelt'), streaming('tovin_1', '', { thought: 'Bakıyorum.' })])
    page.running.updateRunning('open', { title: 'Ödeme' })
    page.hear('service_reloading', {})
    expect(page.card('tovin_1').thought).toMatch(/^Bakıyorum\.\n\n⚡ \[Servis Geçişi\]/)
    page.hear('service_resumed', { message: 'Döndük' })
    expect(page.card('tovin_1').thought).toMatch(/\n\n🚀 \[Servis Geçişi\]/)
    expect([toast(page), page.running.runningConversations.value.open?.title]).toEqual(['Döndük', undefined])
  })
})

describe('another device', () => {
  it('has edited a prompt: its id decides before its words do', async () => {
    const page = await openChat([prompt('p1', 'devam et'), answer('step_1', 'Tamam'), prompt('p2', 'devam')])
    page.hear('prompt_edited', { message_id: 'p2', prev_text: 'devam', text: 'devam edelim', reply_to: null })
    expect(page.card('p2')).toMatchObject({ text: 'devam edelim', _isEdited: true, reply_to: null })
    page.hear('prompt_edited', { message_id: 'user_9', prev_text: 'devam et', text: 'dur' })
    expect(page.card('p1').text).toBe('dur')
    page.hear('prompt_edited', { message_id: 'p1', text: '' })
    expect(page.card('p1').text).toBe('dur')
  })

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
  it('an account runs out of quota: only a turn on the screen stops being busy', async () => {
    const page = await openChat([prompt('user_1', 'yaz'), streaming('tovin_1', 'Yazı')])
    page.turns.showTurn()
    page.hear('quota_switch_required', { conversation_id: 'else', current_account: {} })
    expect([page.turns.isGenerating.value, page.connections.showQuotaSwitchModal.value]).toEqual([true, true])
    expect(toast(page)).toBe('⏳ Aktif hesap kotası doldu. Hesap geçiş onayı bekleniyor.')
    page.hear('quota_switch_required', {})
    expect([page.turns.isGenerating.value, page.card('tovin_1').isStreaming]).toEqual([false, true])
  })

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

it('a refused prompt says why in its answer card, and nothing looks busy any more', async () => {
  const page = await openChat([])
  page.routes['POST /api/chat/send'] = { status: 422, body: { detail: 'İstem çok uzun.' } }
  page.routes['GET /api/chat/status'] = { tasks: {} }
  await page.composer.sendPrompt({ text: 'uzun bir istem', conversationId: 'open' })
  await vi.advanceTimersByTimeAsync(50)
  expect(page.shown()).toEqual(['user: uzun bir istem', expect.stringContaining('❌ **Hata:** İstem çok uzun.')])
  expect([page.turns.isGenerating.value, page.delivery.pendingPromptDeliveries()]).toEqual([false, []])
})
