import { expect, it } from 'vitest'
import { cleanReplyContextText, makeReplySnippet } from './replyContext'

it.each([
  ['', ''],
  ['{"context_text":" Merhaba ","text":"x"}', 'Merhaba'],
  ['"bir metin"', 'bir metin'],
  ['{bozuk}', '{bozuk}'],
  ['bir\\niki\\t\\"üç\\"', 'bir\niki  "üç"'],
  ['önce <truncated 300 bytes> sonra [truncated 4 lines] bitti... [truncated]', 'önce  sonra  bitti'],
  ['a <USER_REQUEST>istek</USER_REQUEST> b<SYSTEM_MESSAGE>gizli</SYSTEM_MESSAGE>', 'a istek b'],
  ['<!-- TOVIN_AUTONOMOUS_PERSONA_START -->rol<!-- TOVIN_AUTONOMOUS_PERSONA_END -->\n\nYap', 'Yap'],
  ['[TOVIN OTONOM İŞ AKIŞI & PERSONA AKTİVASYONU]\n🎭 PERSONA DİREKTİFİ: x\n\n• y\n\nYap', 'Yap'],
  ['[Doküman: a.md] [CRM Kişi: Ali] Ara', 'Ara'],
  ['Sor <!-- TOVIN_REPLY_TO: {"id":"a"} --> bunu <!-- başka\nyorum -->', 'Sor  bunu'],
  ['[Bu istem önceki yanıta istinaden yazılmıştır.]\n> eski\n> söz\n\nYeni', 'Yeni'],
  ['> **Önceki Yanıt:**\n> eski\n\nYeni', 'Yeni'],
  ['Bak\n📎 Ekli Dosyalar / Belgeler:\n- [Belge] a.pdf', 'Bak'],
  ['ÖNEMLİ TALİMAT: dikkat: yap', 'yap'],
  ['⚙️ *Terminal üzerinden yürütülen araç çağrıları ve komutlar tamamlandı.*\n\nSonuç', 'Sonuç'],
  ['a\n\n\n\nb', 'a\n\nb'],
])('keeps what people wrote in %j', (raw, text) => expect(cleanReplyContextText(raw)).toBe(text))

it.each([
  ['', 'Mesaj'],
  ['** `` **', 'Mesaj'],
  ['## Başlık\n> alıntı *ve*  `kod`', 'Başlık alıntı ve kod'],
  ['a'.repeat(90), 'a'.repeat(90)],
  ['a'.repeat(200), `${'a'.repeat(90)}...`],
])('labels %j', (text, snippet) => expect(makeReplySnippet(text)).toBe(snippet))
