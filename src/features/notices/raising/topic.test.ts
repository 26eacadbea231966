import { expect, it } from 'vitest'
import { workOf } from '../../../../tests/support/work'
import { summarizePromptToTwoWords } from './topic'

it.each([
  ['ödeme sayfasını düzelt', 'Ödeme sayfasını düzelt'],
  ['<!-- x -->\n2) Lütfen, şimdi [raporu](https://a.b/c) yaz https://a.b `npm`', 'Raporu yaz'],
  ['SANIRIM artık iade akışı bozuk\n```\nkod\n```', 'İade akışı bozuk'],
  ['<USER_REQUEST>\n[KRİTİK SİSTEM DİREKTİFİ: Yedek al.]\n\nFiyatları güncelle\n</USER_REQUEST>', 'Fiyatları güncelle'],
  ['[CRM Kişi · Sıfır Bağlam: Elif Demir]\n\nTeklif hazırla', 'Teklif hazırla'],
  ['Selamünaleyküm ustam', 'Selamünaleyküm ustam'],
  ['Kaldığın yerden tamamlaya bastım. Fiyatlar boş', 'Fiyatlar boş'],
  ['Önceki adım kesildi, tamamla:\n\nFiyat listesini güncelle', 'Fiyat listesini güncelle'],
  ['Logoyu değiştir\n📎 Ekli Dosyalar: logo.png', 'Logoyu değiştir'],
  [
    'Müşterilerin bayram siparişlerini şubelere göre ayırıp listele',
    'Müşterilerin bayram siparişlerini şubelere göre…',
  ],
  [`Raporu ${'x'.repeat(49)}`, `Raporu ${'x'.repeat(46)}…`],
  [`${'x'.repeat(52)}👨👨`, `X${'x'.repeat(51)}…`],
])('tells what %j is about', (prompt, topic) => expect(summarizePromptToTwoWords(prompt, '')).toBe(topic))

it.each([
  ['İstem', 'Bitti.\n## ✅ **Sipariş akışı** (yeni) hazır\nSon', 'Sipariş akışı hazır'],
  ['istem', '# Tam', 'İstem'],
  ['Merhaba', '', 'İstem'],
])('takes the answer’s heading where the prompt is %j', (prompt, answer, topic) =>
  expect(summarizePromptToTwoWords(prompt, answer)).toBe(topic),
)

it.each(['#', '# (', '('])('is not held up by a long prompt and an answer full of beginnings: %j', (first) => {
  const hostile = ['<!-- ', '[a](', '`', 'tamamla: ', '[Bu istem '].map((piece) => piece.repeat(60_000)).join('\n')
  expect(workOf(() => summarizePromptToTwoWords(hostile, first + first.at(-1)!.repeat(200_000)))).toBeLessThan(3000)
})
