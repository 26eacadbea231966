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
    const ask = vi.spyOn(page.catchingUp, 'checkActiveChatStatus').mockResolvedValue(true)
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
    const ask = vi.spyOn(page.catchingUp, 'checkActiveChatStatus').mockResolvedValue(true)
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

it('a prompt that was edited on another device is known by its id before its words', async () => {
  const page = await openChat([prompt('p1', 'devam et'), answer('step_1', 'Tamam'), prompt('p2', 'devam')])
  page.hear('prompt_edited', { message_id: 'p2', prev_text: 'devam', text: 'devam edelim', reply_to: null })
  expect(page.card('p2')).toMatchObject({ text: 'devam edelim', _isEdited: true, reply_to: null })
  page.hear('prompt_edited', { message_id: 'user_9', prev_text: 'devam et', text: 'dur' })
  expect(page.card('p1').text).toBe('dur')
  page.hear('prompt_edited', { message_id: 'p1', text: '' })
  expect(page.card('p1').text).toBe('dur')
})

it('an account runs out of quota: only a turn on the screen stops being busy, and one answer is enough for all devices', async () => {
  const page = await openChat([prompt('user_1', 'yaz'), streaming('tovin_1', 'Yazı')])
  page.turns.showTurn()
  page.hear('quota_switch_required', { conversation_id: 'else', current_account: {} })
  expect([page.turns.isGenerating.value, page.connections.showQuotaSwitchModal.value]).toEqual([true, true])
  expect(toast(page)).toBe('⏳ Aktif hesap kotası doldu. Hesap geçiş onayı bekleniyor.')
  page.hear('quota_switch_required', {})
  expect([page.turns.isGenerating.value, page.card('tovin_1').isStreaming]).toEqual([false, true])
  page.routes['POST /api/chat/send'] = {}
  expect((await page.composer.sendPrompt({ text: 'sonra' })).outcome).toBe('sent')
  page.hear('account_switched', {})
  expect(page.connections.showQuotaSwitchModal.value).toBe(false)
})

it('an answer without quota may go on while its owner is asked, and has come to its end when he lets it wait', async () => {
  const page = await openChat([prompt('user_1', 'yaz'), streaming('tovin_1', 'Yazı')])
  page.access.deviceStatus.value = 'approved'
  page.routes['GET /api/chat/status'] = { tasks: {} }
  const stored = [prompt('user_1', 'yaz'), answer('step_1', 'Yazı yarım')]
  page.routes['GET /api/conversations/open'] = { id: 'open', messages: stored }
  page.hear('step_update', { task_db_id: '7', text_delta: ' ya' })
  page.hear('quota_switch_required', {})
  const beat = async () => {
    page.hear('heartbeat', { tasks: {} })
    await vi.advanceTimersByTimeAsync(50)
    return page.shown()
  }
  expect(await beat()).toEqual(['user: yaz', '~tovin: Yazı ya'])
  page.connections.showQuotaSwitchModal.value = false
  expect(await beat()).toEqual(['user: yaz', 'tovin: Yazı yarım'])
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
