import { expect, it } from 'vitest'
import { stemTurkishNoun, summarizePromptToTitle, trTitlePhrase } from './titles'

it.each([
  ['merhaba', 'Proje Sohbeti'],
  ['', 'Proje Sohbeti'],
  ['Merhaba, kota kullanımını azaltmak için GitHub repolarını araştır', 'Kota Optimizasyonu ve GitHub Araştırması'],
  ['github deposunda kota verimini artır', 'Kota Optimizasyonu ve GitHub Araştırması'],
  ['Bu sohbeti otomatik adlandır', 'Sohbet Başlığı'],
  ['arayüzü sadeleştir', 'Arayüz ve Tasarım Düzenlemesi'],
  ['Müşteri veritabanına bak', 'Veritabanı ve Şema Yapısı'],
  ['Sohbetleri böl lütfen', 'Sohbet Bölme ve Limit'],
  ['Heykel fotoğraflarını listele', 'Heykel ve Fotoğraf'],
  ['API UI', 'API ve UI'],
  ['Ödeme akışı hazırla', 'Ödeme ve Akışı Planı ve Kurgusu'],
  ['1. Fatura kes\n- Kargo\n```\nkod parçası\n```', 'Fatura ve Kes'],
])('calls %j "%s"', (prompt, title) => expect(summarizePromptToTitle(prompt)).toBe(title))

it('names a prompt without words by its file or by what it answers', () => {
  expect(summarizePromptToTitle('', null, [{ is_image: true }])).toBe('Görsel İncelemesi')
  expect(summarizePromptToTitle('', null, [{ name: 'cok-uzun-bir-dosya-adi.pdf' }])).toBe(
    'Belge Analizi (cok-uzun-bir-dosya)',
  )
  expect(summarizePromptToTitle('devam et', { snippet: 'Önce sql dosyasına bak' })).toBe('Veritabanı ve Şema Yapısı')
})

it('writes words as titles do', () => {
  expect(trTitlePhrase('ISI ve ışık için ilk github ile,')).toBe('Isı ve Işık için İlk GitHub ile')
  expect(trTitlePhrase('ve')).toBe('Yeni Sohbet')
  expect(['kitapların', 'kullanımında', 'api', 'müşterinin'].map(stemTurkishNoun)).toEqual([
    'Kitap',
    'Kullanımı',
    'API',
    'Müşteri',
  ])
})
