import { expect, it } from 'vitest'
import { envelopes } from '../../../server/seed/envelopes.ts'
import { formatDirectiveMarkdown } from './directiveMarkdown'
import { extractPromptDirectivesFromText } from './directives'

const rag = '<!-- TOVIN_AUTO_RAG_CONTEXT_START -->kaynak<!-- TOVIN_AUTO_RAG_CONTEXT_END -->'
const project = '[TOVIN YARATIM ALANI — ALT PROJE YÜRÜTME DİREKTİFİ] temel alarak yanıt ver.'
const context = (inside: string) => `<!-- TOVIN_CONTEXT_PREFIX_START -->${inside}<!-- TOVIN_CONTEXT_PREFIX_END -->`
const reply = (inside: string) => `<!-- TOVIN_REPLY_CONTEXT_START -->${inside}<!-- TOVIN_REPLY_CONTEXT_END -->`

it.each<[string, string, string[]]>([
  ['the same block twice', rag + rag, ['RAG: kaynak']],
  ['a block before old sources', `${rag}\n[OTOMATİK BİLGİ TABANI (RAG) KAYNAKLARI]\n- a`, ['RAG: kaynak']],
  [
    'old sources',
    'x [OTOMATİK BİLGİ TABANI (RAG) KAYNAKLARI]\n- a\n\nSoru',
    ['RAG: [OTOMATİK BİLGİ TABANI (RAG) KAYNAKLARI]\n- a'],
  ],
  ['a project in a block, and no other', `${context(project)} ${project}`, [`Proje: ${project}`]],
  ['a project without a block', `Soru ${project}`, [`Proje: ${project}`]],
  ['an earlier chat', context(' a '), ['Bağlam: a']],
  ['a block without an end', '<!-- TOVIN_REPLY_CONTEXT_START --> a', []],
  ['a document that is only quoted', reply('\n[Doküman: a]\n'), ['Alıntı: [Doküman: a]']],
  [
    'a document and a customer',
    'a\n[Doküman: b] Soru\n[CRM Kişi · c]',
    ['Doküman: [Doküman: b]', 'CRM: [CRM Kişi · c]'],
  ],
  [
    'orders',
    '[KRİTİK SİSTEM DİREKTİFİ: a] [ÖNEMLİ SÜREKLİLİK TALİMATI: b]',
    ['Sistem: [KRİTİK SİSTEM DİREKTİFİ: a]', 'Süreklilik: [ÖNEMLİ SÜREKLİLİK TALİMATI: b]'],
  ],
  ['only what belongs to the request', `${rag}<USER_REQUEST>Soru</USER_REQUEST>`, []],
])('finds %s', (_what, text, found) => {
  expect(extractPromptDirectivesFromText(text).map(({ badge, content }) => `${badge}: ${content}`)).toEqual(found)
})

it('makes sources, tables and warnings readable', () => {
  const stored = envelopes.find((text) => text.includes('GÜNCELLİK'))!
  const [sources] = extractPromptDirectivesFromText(stored)
  expect(formatDirectiveMarkdown(sources!.content)).toBe(`#### Teslimat kuralları [2026-03]

Soğuk zincir ürünleri sabah altıda yola çıkar.

#### Fiyat listesi — ⚠️ 90 günden eski

Toptan fiyatlar KDV hariçtir.

> ⚠️ **Güncellik Uyarısı:** Fiyatları güncel listeyle karşılaştır.

| Ürün | Koli |
| --- | ---: |
| Baklava | 24 |`)
})

it.each([
  ['a ## b', 'a\n\n## b'],
  ['metin\n| a | b |\n|---|---|\n| 1 | 2 |\nson', 'metin\n\n| a | b |\n|---|---|\n| 1 | 2 |\n\nson'],
  ['[TOVIN OTONOM AJANİK ÇALIŞMA DİREKTİFİ]\r\n<!-- x -->Planla', 'Planla'],
  [null, ''],
])('formats %j', (content, markdown) => expect(formatDirectiveMarkdown(content)).toBe(markdown))
