import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { headlineOf } from './headline'
import { createTovinToastModule } from './toast'

describe('the headline of a toast', () => {
  it.each([
    ['❌ Güncelleme hatası: ağ yok', 'Sistem Güncellemesi', '🚀'],
    ['Ses işleme durduruldu ve iptal edildi.', 'İstem Kuyruğu', '⏳'],
    ['Yeni proje hazır', 'Proje Bildirimi', '📁'],
    ['Görev kaydedilemedi.', 'Uyarı', '⚠\uFE0F'],
    ['Proje', 'Sistem Bildirimi', ''],
    ['⚠\uFE0F Dikkat', 'Uyarı', '⚠\uFE0F'],
    ['⚠ Dikkat', 'Sistem Bildirimi', ''],
  ])('%s', (message, title, icon) => expect(headlineOf(message)).toMatchObject({ title, icon }))
})

describe('the toast', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  it('stays 6 seconds after its own call, not after the one before', () => {
    const toast = createTovinToastModule()
    toast.showGuideToast('Bir')
    vi.advanceTimersByTime(4000)
    toast.showGuideToast('İki', 'Başlık')
    vi.advanceTimersByTime(5999)
    expect([toast.updateGuideToast.value, toast.guideToastTitle.value]).toEqual(['İki', 'Başlık'])
    vi.advanceTimersByTime(1)
    expect(toast.updateGuideToast.value).toBe('')
  })

  const switching = { otherwise: 'Geçiş yapılamadı.', before: '⚠️ Hata: ', unanswered: '⚠️ Bağlantı hatası: ' }
  const lost = 'Sunucudan yanıt gelmedi. İşlem yine de yapılmış olabilir: yinelemeden önce durumu kontrol edin.'
  it.each([
    ['what was done', { ok: true, status: 200, detail: '' }, switching, 'Geçildi'],
    [
      'the reason of the server',
      { ok: false, status: 409, detail: 'Hesap kilitli' },
      switching,
      '⚠️ Hata: Hesap kilitli',
    ],
    ['our own words', { ok: false, status: 500, detail: '' }, switching, '⚠️ Hata: Geçiş yapılamadı.'],
    ['that no answer came', { ok: false, status: 0, detail: '' }, switching, `⚠️ Bağlantı hatası: ${lost}`],
    ['a plain text', { ok: false, status: 500, detail: '' }, 'Olmadı.', 'Olmadı.'],
    ['that no answer came, plainly', { ok: false, status: 0, detail: '' }, 'Olmadı.', lost],
  ])('tells %s', (_, reply, failed, told) => {
    const toast = createTovinToastModule()
    expect(toast.tellOutcome(reply, 'Geçildi', failed)).toBe(reply.ok)
    expect(toast.updateGuideToast.value).toBe(told)
  })
})
