/*
 * Holds the conversations with which a seeded server begins, as plain data without ids or absolute
 * times. The planting code turns each entry into a conversation and each exchange into a prompt
 * and an answer, and works out the times from hoursAgo and secondsBetween. The entries cover
 * different cases: tool calls, wrapped prompts, links to files, a long history, a closed and
 * vaulted part, and a subproject.
 */
import type { Conversation } from '../../src/wire/conversations.ts'
import type { ToolCall } from '../../src/wire/tasks.ts'
import { envelopes } from './envelopes.ts'

/**
 * One prompt with its answer. Thought and tool calls are stored with the answer, not with the
 * prompt.
 */
interface Exchange {
  prompt: string
  answer: string
  thought?: string
  toolCalls?: ToolCall[]
}

/**
 * Any conversation field may be set here and is handed on, such as unread_count or part_number.
 * Fields that the planting works out itself, among them msg_count, custom_title and the times, are
 * overwritten. Title and project are required again because Partial makes them optional.
 */
export interface Sample extends Partial<Conversation> {
  title: string
  project_id: string
  /**
   * How long ago the conversation ended, not when it began. With 1 hour and two exchanges a minute
   * apart, the prompts are stamped 62 and 61 minutes ago.
   */
  hoursAgo: number
  /** Between one prompt and the next; a minute, unless it says more. */
  secondsBetween?: number
  /**
   * Oldest first: the position decides the time and the message ids, and the length decides how
   * far back the conversation begins. The diary's 70 exchanges, a day apart, begin 70 days before
   * its end.
   */
  exchanges: Exchange[]
}

/**
 * The count in the output appears again in the answer that uses this call, so change both
 * together.
 */
const testRun: ToolCall = {
  name: 'run_command',
  state: 'DONE',
  action: 'Testler çalıştı',
  parameters: { CommandLine: 'npm test' },
  output: 'Tests  148 passed (148)',
  duration: 42,
}

/** A tall conversation: for scrolling, for the message window and for the prompt navigator. */
const diary: Exchange[] = Array.from({ length: 70 }, (_, index) => ({
  prompt: `${index + 1}. günün özeti nedir?`,
  answer: `**${index + 1}. gün:** ${3 + (index % 5)} iş bitti, ${index % 3} iş ertelendi.\n\n- Sabah planı yapıldı.\n- Öğleden sonra denetim tamamlandı.`,
}))

/**
 * File links in the answers use the paths under which the planting adopts the documents, so a
 * renamed document needs its link changed here too.
 */
export const samples: Sample[] = [
  {
    title: 'Yayın hazırlığı',
    project_id: 'tovin',
    hoursAgo: 1,
    unread_count: 1,
    exchanges: [
      {
        prompt: 'Yayından önce son denetimi yapar mısın?',
        thought: 'Önce testler, sonra sürüm notları.',
        toolCalls: [testRun],
        answer:
          'Testlerin hepsi geçti.\n\n| Denetim | Sonuç |\n| --- | --- |\n| Testler | ✅ 148 / 148 |\n| Sürüm notları | ✅ Hazır |',
      },
      {
        prompt: 'Sürüm notlarını kısaca yaz.',
        answer: '## 1.1.151\n\n- Sohbetler daha hızlı açılıyor.\n- Bağlantı kopsa da istemler kaybolmuyor.',
      },
    ],
  },
  {
    title: 'Zarf biçimleri',
    project_id: 'tovin',
    hoursAgo: 3,
    exchanges: envelopes.map((prompt) => ({ prompt, answer: 'Görünmesi gereken yalnız "Zarf:" ile başlayan satır.' })),
  },
  {
    title: 'Belgeler',
    project_id: 'tovin',
    hoursAgo: 5,
    exchanges: [
      {
        prompt: 'Pendro belgelerini toplar mısın?',
        answer: [
          'Hepsi burada:\n',
          '- [Akış notları](/root/projects/pendro/akis-notlari.md)',
          '- [Aylık rapor (PDF)](/root/projects/pendro/rapor.pdf)',
          '- [Yol haritası (sunum)](/root/projects/pendro/yol-haritasi.pptx)',
          '- [Bütçe tablosu](/root/projects/pendro/butce.xlsx)',
          '- [Sözleşme taslağı](/root/projects/pendro/sozlesme.docx)',
          '- [Ödeme ekranı taslağı](/root/projects/pendro/sayfa.html)',
          '- [Tanıtım filmi](/root/projects/pendro/tanitim.mp4)',
          '- [Ses kaydı](/root/projects/pendro/kayit.mp3)',
          '- [Tüm dosyalar](/root/projects/pendro/arsiv.zip)',
          '- [Silinmiş bir dosya](/root/projects/pendro/yok.md)\n',
          '![Pano](/root/projects/pendro/pano.jpg)',
        ].join('\n'),
      },
    ],
  },
  { title: 'Günlük', project_id: 'tovin', hoursAgo: 20, secondsBetween: 86_400, exchanges: diary },
  {
    title: 'Sunucu taşıma #1',
    project_id: 'tovin',
    hoursAgo: 80,
    part_number: 1,
    is_closed: true,
    is_vaulted: true,
    exchanges: [
      { prompt: 'Taşıma için bir plan çıkar.', answer: '1. Yedek al.\n2. Tabloları taşı.\n3. Sayıları karşılaştır.' },
    ],
  },
  {
    title: 'Hafta sonu rotaları',
    project_id: 'pendro',
    subproject_id: 'pendro-filo',
    hoursAgo: 6,
    exchanges: [
      { prompt: 'Cumartesi rotasını kısalt.', answer: 'Liman durağını öne aldım; rota **38 dakika** kısaldı.' },
    ],
  },
  {
    title: 'Şehir listesi',
    project_id: 'kuloterin',
    hoursAgo: 30,
    exchanges: [
      { prompt: 'Köln için kaç işletme var?', answer: 'Köln rehberinde **214** işletme var; 19 tanesi bu ay eklendi.' },
    ],
  },
]
