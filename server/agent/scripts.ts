import { readFileSync } from 'node:fs'
import type { Script } from './agent.ts'
import type { Step } from './stage.ts'

/** A long answer from the folder beside this file. */
const answer = (name: string) => readFileSync(new URL(`longAnswers/${name}.md`, import.meta.url), 'utf8').trim()

export const scripts: Script[] = [
  {
    words: ['merhaba', 'selam', 'günaydın', 'iyi akşamlar'],
    steps: [{ say: 'Merhaba! 👋 Buradayım ve hazırım. Bugün ne üzerinde çalışalım?' }],
  },
  {
    words: ['yan görev', 'yan görevi', 'paralel'],
    worksBeside: true,
    steps: [
      { think: 'Bu iş öndekinden bağımsız; yanında yürüyebilir.' },
      {
        use: {
          name: 'invoke_subagent',
          action: 'Alt ajan çalışıyor',
          parameters: { Prompt: 'Bağımsız görevi ana akışı bekletmeden tamamla.' },
          output: 'Alt ajan işini bitirdi.',
        },
        seconds: 4,
      },
      {
        say: 'Yan görev tamam. Bir yanıt sürerken yazdığın "yan görev" istemleri sırada beklemez, onun yanında çalışır.\n\n> {istem}',
      },
    ],
  },
  {
    words: ['araç', 'araçlar', 'araçları', 'tool'],
    directives: [
      {
        kind: 'rag',
        badge: 'RAG',
        label: 'Otomatik Bilgi Tabanı (RAG)',
        content: '- [Derleme notları]: Testler `npm test` ile çalışır; sonuçlar `test-results` klasörüne yazılır.',
      },
    ],
    steps: [
      { think: 'Önce depoya bakmalı, sonra ilgili dosyayı okumalı ve testleri çalıştırmalıyım.' },
      {
        use: {
          name: 'run_command',
          action: 'Dosyalar listeleniyor',
          parameters: { CommandLine: 'git ls-files | head -5' },
          output: 'README.md\npackage.json\nsrc/main/entry.ts\nsrc/main/App.vue\nserver/main.ts',
        },
        seconds: 2,
      },
      {
        use: {
          name: 'read_file',
          action: 'package.json okunuyor',
          parameters: { AbsolutePath: '/root/projects/tovin/package.json' },
          output: '{ "name": "tovin", "type": "module" }',
        },
        seconds: 1,
      },
      { say: 'Depoda düzen iyi görünüyor. Şimdi testleri çalıştırıyorum.' },
      {
        use: {
          name: 'run_command',
          action: 'Testler çalışıyor',
          parameters: { CommandLine: 'npm test' },
          output: 'Test Files  12 passed (12)\n     Tests  148 passed (148)',
        },
        seconds: 5,
      },
      { say: '\n\n**Sonuç:** 148 testin hepsi geçti. Değiştirmem gereken bir şey kalmadı.' },
    ],
  },
  {
    words: ['düşün', 'düşünce', 'düşünerek'],
    steps: [
      { think: 'İstemde iki ayrı istek var: önce nedenini bulmak, sonra çözüm önermek.' },
      { think: 'Nedeni ararken ölçmeden karar vermemeliyim. En ucuz deney hangisi? Önce tek bir isteği izlemek.' },
      { think: 'Deney yeterli: gecikme sunucuda değil, istemcinin beklediği ikinci istekte.' },
      {
        say: 'Üzerinde düşündüm. Gecikme sunucudan değil, art arda beklenen iki istekten geliyor.\n\n1. İkisini aynı anda başlat.\n2. İlk yanıtı ekrana hemen yaz.\n3. Sonra yeniden ölç.',
      },
    ],
  },
  {
    words: ['soru', 'soru sor', 'bana sor'],
    steps: [
      { think: 'Devam etmek için kullanıcının seçmesi gereken bir nokta var.' },
      { ask: 'Yeni sürümü bu akşam mı, yarın sabah mı yayınlayayım?' },
      { say: 'Hazırım, ama bir şeyi sana sormam gerek:\n\n**Yeni sürümü bu akşam mı, yarın sabah mı yayınlayayım?**' },
    ],
  },
  {
    words: ['karar', 'karar ver'],
    steps: [
      { think: 'İki yol var; geri alınabilir olanı seçmek daha güvenli.' },
      { decide: 'Veri taşıma işini geri alınabilir adımlarla yapmaya karar verdim.' },
      {
        say: 'Kararım: taşımayı **geri alınabilir adımlarla** yapıyorum. Her adımdan sonra kayıt sayıları karşılaştırılacak.',
      },
    ],
  },
  {
    words: ['kesinti', 'kesil', 'yarım'],
    steps: [
      { say: 'İşe başladım. Önce yedeği alıyorum, sonra tabloları tek tek taşıyorum.\n\n- Yedek alındı.\n' },
      { retry: 3 },
      { breakOff: true },
      { say: '- Tablolar taşındı.\n- Kayıt sayıları eşleşti.\n\nKaldığım yerden devam ettim ve işi tamamladım.' },
    ],
  },
  {
    words: ['kota', 'kotası', 'kotayı'],
    steps: [
      { say: 'Raporu hazırlamaya başladım. İlk iki bölüm tamam.\n\n' },
      { usesUp: 'quota' },
      { say: 'Yeni hesapla kaldığım yerden sürdürdüm: son bölüm de tamam, rapor hazır.' },
    ],
  },
  {
    words: ['hata', 'başarısız'],
    steps: [
      { say: 'Deneniyor…' },
      {
        use: {
          name: 'run_command',
          action: 'Yayın hazırlanıyor',
          parameters: { CommandLine: 'npm run release' },
          output: 'error: no space left on device',
        },
        seconds: 2,
      },
      { fail: 'Sunucuda disk dolu olduğu için yayın hazırlanamadı.' },
    ],
  },
  {
    words: ['tünel', 'kilit', 'kilitli'],
    steps: [
      { waitFor: 'src/features/queue/queue.ts', place: 3, seconds: 9 },
      {
        use: {
          name: 'edit_file',
          action: 'queue.ts düzenleniyor',
          parameters: { TargetFile: 'src/features/queue/queue.ts' },
          output: '1 dosya değişti, 4 satır eklendi.',
        },
        seconds: 2,
      },
      { say: 'Dosyanın kilidi açıldı ve değişikliği yaptım.' },
    ],
  },
  {
    words: ['uzun', 'uzunca', 'ayrıntılı'],
    steps: [{ think: 'Konu geniş; bölümlere ayırmalıyım.' }, { say: answer('uzun') }],
  },
  { words: ['kod', 'kodu', 'kodla', 'fonksiyon'], steps: [{ say: answer('kod') }] },
  { words: ['tablo', 'tabloyu', 'karşılaştır'], steps: [{ say: answer('tablo') }] },
]

export const otherwise: Script = {
  words: [],
  steps: [{ think: 'Ne istendiğini kısaca özetleyip yanıtı vereceğim.' }, { say: answer('yanit') }],
}

export const addition: Step[] = [
  { say: '\n\nEk talebini de aldım, onu da katarak sürdürüyorum:\n\n> {istem}\n\nBu da tamam.' },
]
