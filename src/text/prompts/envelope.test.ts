import { describe, expect, it } from 'vitest'
import { envelopes } from '../../../server/seed/envelopes.ts'
import { attachmentsIn, replyReferenceIn, sanitizeUserPromptText } from './envelope'
import { normalizePromptMatch, promptsMatch } from './matching'

const marked = (name: string, inside: string) => `<!-- TOVIN_${name}_START -->${inside}<!-- TOVIN_${name}_END -->`

describe('the words of a stored prompt', () => {
  it.each(envelopes.map((stored) => [/Zarf: [^\n]*/.exec(stored)?.[0] ?? '', stored]))('%s', (words, stored) => {
    expect(sanitizeUserPromptText(stored)).toBe(words)
  })

  it.each<[string, string, string]>([
    ['nothing but envelope', marked('AUTO_RAG_CONTEXT', 'a') + marked('REPLY_CONTEXT', 'b'), ''],
    ['markers with other blanks', '<!--TOVIN_CONTEXT_PREFIX_START-->a<!--\ntovin_context_prefix_end --> Soru', 'Soru'],
    ['a block whose beginning was cut off', 'kalıntı <!-- TOVIN_REPLY_CONTEXT_END --> Soru', 'Soru'],
    ['a block without an end takes the rest', 'Soru <!-- TOVIN_AUTONOMOUS_PERSONA_START --> metin', 'Soru'],
    ['an unclosed request', 'önce <USER_REQUEST>Soru', 'Soru'],
    [
      'an old persona banner',
      '[TOVIN OTONOM İŞ AKIŞI & PERSONA AKTİVASYONU]\n\n🎭 Rol\n\nSoru\n\nDevamı',
      'Soru\n\nDevamı',
    ],
    ['old sources', '[OTOMATİK BİLGİ TABANI (RAG) KAYNAKLARI]\n\n- [a]: b\n\n⚠️ eski\n\nSoru', 'Soru'],
    ['an earlier chat', '[Önceki Sohbet Bağlamı: x]\n> a\n\n> b\n\nSoru', 'Soru'],
    ['a guard directive', 'Soru [KRİTİK SİSTEM DİREKTİFİ: sus] bir', 'Soru  bir'],
    [
      'a sub-project directive',
      'A [TOVIN YARATIM ALANI — ALT PROJE YÜRÜTME DİREKTİFİ] x temel alarak yanıt ver.\n\nB',
      'A B',
    ],
    [
      'one without its last words stays',
      '[TOVIN YARATIM ALANI — ALT PROJE YÜRÜTME DİREKTİFİ] x',
      '[TOVIN YARATIM ALANI — ALT PROJE YÜRÜTME DİREKTİFİ] x',
    ],
    ['a recovery prefix', 'Önceki adım kesintiye uğradı,\nşunu tamamla: Soru', 'Soru'],
    [
      'but not further back',
      'Soru. Servis yeniden başlatması, tamamla: x',
      'Soru. Servis yeniden başlatması, tamamla: x',
    ],
    ['words behind the attachments', 'Soru <!-- TOVIN_ATTACHMENTS: [] --> gizli', 'Soru'],
    ['single files', 'Soru\n📎 Ekli Dosya: a.pdf\nDevamı', 'Soru\nDevamı'],
    ['listed files', 'Soru\n - [Görsel 1] a.png\n- [Ses] b\n\nDevamı', 'Soru\n\nDevamı'],
    ['but no list of links', 'Oku:\n- [Belgeler](/a)\n- Özetle', 'Oku:\n- [Belgeler](/a)\n- Özetle'],
    [
      'a quoted text that the reference names',
      'Eski söz\n\nSoru <!-- TOVIN_REPLY_TO: {"context_text":"Eski söz"} -->',
      'Soru',
    ],
    [
      'the words of a quote that its writer says himself',
      `${marked('REPLY_CONTEXT', '> devam et')}devam et <!-- TOVIN_REPLY_TO: {"context_text":"devam et"} -->`,
      'devam et',
    ],
    [
      'a quoted comment within the reference',
      `${marked('REPLY_CONTEXT', '> a')}Düzelt <!-- TOVIN_REPLY_TO: {"context_text":"<!-- {{ ad }} --> son"} -->`,
      'Düzelt',
    ],
    ['a reference that cannot be read', 'Eski söz Soru <!-- TOVIN_REPLY_TO: {bozuk} -->', 'Eski söz Soru'],
    [
      'a reply banner with its quote',
      "[Bu ek talep Tovin'nın yanıtına istinaden yazılmıştır.]\n> a\n > b\n\nSoru",
      'Soru',
    ],
    ['quote headers', '> **Önceki İstem:**\n> a\n> **İlişkili Konuşma & Reply Silsilesi (2)**:\n> b\nSoru', 'Soru'],
    ['context tags', '[Doküman: a.md (/a.md)] [CRM Kişi · Sıfır Bağlam: Ada] Soru', 'Soru'],
    ['in this order only', '[CRM Komuta Merkezi · Sıfır Bağlam] [Doküman: a] Soru', '[Doküman: a] Soru'],
    ['edit and follow-up prefixes', 'Kullanıcı İsteminde Güncelleme Yaptı: ÖNEMLİ TALİMAT: x: Soru', 'Soru'],
    [
      'continuity with brackets of its own',
      '[ÖNEMLİ SÜREKLİLİK VE GÜNCELLEME TALİMATI: kaldığınız yerden [a] tamamlayın.] Soru',
      'Soru',
    ],
  ])('%s', (_what, stored, shown) => expect(sanitizeUserPromptText(stored)).toBe(shown))

  it('gives nothing for nothing', () => expect(sanitizeUserPromptText(null)).toBe(''))
})

describe('comparing prompts', () => {
  it.each<[string, string, string]>([
    ['case and white space', '  Testleri\n\tÇalıştır ', 'testleri çalıştır'],
    ['tags go, their content stays', '<USER_REQUEST>Soru</USER_REQUEST>', 'soru'],
    [
      'an attachment note',
      'Soru 📎 Ekli Dosyalar / Belgeler:\n- a\n(Yukarıdaki dosya… inceleyebilirsin.) son',
      'soru son',
    ],
    ['and one without an end', 'Soru 📎 Ekli Dosyalar / Belgeler:\n- a', 'soru'],
    ['other comments', 'So<!-- x\ny -->ru', 'soru'],
    [
      'what only the server says',
      `<USER_REQUEST>${marked('AUTONOMOUS_SLASH_COMMAND', 'a')}${marked('AUTO_RAG_CONTEXT', 'b')}Soru</USER_REQUEST>
<SYSTEM_MESSAGE>c</SYSTEM_MESSAGE>`,
      'soru',
    ],
    ['a follow-up', 'Önceki talebime ek olarak şunu da: Soru', 'soru'],
  ])('%s', (_what, text, normalised) => expect(normalizePromptMatch(text)).toBe(normalised))

  it('finds the typed prompt in what the server made of it', () => {
    const stored = `${marked('CONTEXT_PREFIX', '[Önceki Sohbet Bağlamı: x]\n> a')}
${marked('REPLY_CONTEXT', '> b')} Raporu Hazırla
📎 Ekli Dosyalar / Belgeler:
- [Belge] a.pdf
<!-- TOVIN_ATTACHMENTS: [{"name":"a.pdf"}] -->`
    expect(normalizePromptMatch(stored)).toBe('raporu hazırla')
  })

  it('takes one prompt for a part of the other only when both are long', () => {
    const long = 'rapor taslağını hazırla ve bana gönder'
    expect(promptsMatch(long, `${long}, sonra da ekibe anlat`)).toBe(true)
    expect(promptsMatch('rapor taslağını', long)).toBe(false)
    expect(promptsMatch('', '')).toBe(false)
  })
})

it('reads the comments behind a prompt, without addresses that would run something', () => {
  const stored = `Soru <!-- TOVIN_ATTACHMENTS: [{"name":"a","url":"javascript:alert(1)","thumb_url":"/t.webp"}, null] -->
<!-- TOVIN_REPLY_TO: {"id":"step_1","chain":[{"id":"a"}]} -->`
  expect(attachmentsIn(stored)).toEqual([{ name: 'a', url: '', thumb_url: '/t.webp' }])
  expect(replyReferenceIn(stored)).toEqual({ id: 'step_1', chain: [{ id: 'a' }] })
  expect(replyReferenceIn('Soru')).toBeNull()
  expect(attachmentsIn('<!-- TOVIN_ATTACHMENTS: [bozuk] -->')).toEqual([])
})

it('finds the attachments of a list that breaks among the entries of an archive', () => {
  const broken =
    '<!-- TOVIN_ATTACHMENTS:[{"name":"a.png","url":"/a"},{"name":"b.zip","url":"/b","extracted_files":[{"na'
  for (const stored of [broken, `${broken} -->`])
    expect(attachmentsIn(stored)).toEqual([
      { name: 'a.png', url: '/a' },
      { name: 'b.zip', url: '/b', extracted_files: [] },
    ])
})
