/**
 * Holds the content of an executive screen as plain typed data, with no logic of its own. Each
 * Alternative picks a theme and carries the texts of a header, a ribbon, two cabins and a seal,
 * and a Cabin describes one occupant by role, name, status and task. The interfaces guard the
 * array: an entry that lacks a required field or names an unlisted theme doesn't compile. The
 * texts are literals, clock times and states included, so nothing here updates them.
 */
export interface Cabin {
  role: string
  name: string
  /** The agent's picture; where there is none, the monogram stands in its place. */
  picture?: string
  /**
   * Required even for a cabin with a picture, as 'AL' is for Alaz.
   */
  monogram: string
  status: string
  task: string
}

export interface Alternative {
  /**
   * A closed set: a new look must be named here before an entry can use it.
   */
  theme: 'theme-horlogerie' | 'theme-stealth' | 'theme-navy'
  pill: string
  /**
   * The tuple labels exist for the type checker and the editor alone, so swapping the two strings
   * still compiles.
   */
  label: [name: string, note: string]
  /**
   * `unit` is set only in the first entry, 'Z' beside '14:50:22', so a reader must cope with
   * undefined. `right` is free text: a time in two entries, 'SYS_ONLINE' in the third.
   */
  header: { name: string; word: string; right: string; unit?: string }
  ribbon: { tag: string; line: string }
  /**
   * A fixed pair: one or three cabins are a type error, so indexes 0 and 1 can be read without a
   * check.
   */
  cabins: [Cabin, Cabin]
  seal: { label: string; target: string; button: string; alert: string }
}

/** One executive screen in three looks. */
export const alternatives: Alternative[] = [
  {
    theme: 'theme-horlogerie',
    pill: 'A: Saat İşçiliği',
    label: ['ALTERNATİF A — HAUTE HORLOGERIE', 'Önerilen • Saat İşçiliği'],
    header: { name: 'Pendro', word: 'Artisan Filo', right: '14:50:22', unit: 'Z' },
    ribbon: { tag: 'CANLI AKIŞ', line: '⚡ Alaz ➔ Fırın tanıtım videosunun kurgusunu tamamladı' },
    cabins: [
      {
        role: 'Medya & Prodüksiyon',
        name: 'Alaz',
        picture: 'alaz',
        monogram: 'AL',
        status: 'Son kareler işleniyor',
        task: 'Atina fırınları için otuz saniyelik tanıtımı üç dilde hazırlıyor.',
      },
      {
        role: 'Teknoloji & Altyapı',
        name: 'Demir',
        picture: 'demir',
        monogram: 'DE',
        status: 'Sistemler dengede',
        task: 'Sipariş hattını hafta sonu yoğunluğuna göre ölçekliyor.',
      },
    ],
    seal: {
      label: 'NEEDS YOUR CALL',
      target: 'Börek Üretim Kampanyası',
      button: 'MÜHÜRLE ✦',
      alert: 'Mühür vuruldu: Kampanya canlıya alındı.',
    },
  },
  {
    theme: 'theme-stealth',
    pill: 'B: Monokrom Stealth',
    label: ['ALTERNATİF B — STEALTH BENTO', 'Monokrom • Linear/Apple'],
    header: { name: 'KuloTerin', word: 'Esnaf Ağı', right: '14:50:22' },
    ribbon: { tag: 'PULSE', line: '⚡ Bora ➔ Esnaf veri sözleşmesini onayladı' },
    cabins: [
      {
        role: 'Prodüksiyon',
        name: 'Alaz',
        picture: 'alaz',
        monogram: 'AL',
        status: 'Çekim planı hazır',
        task: 'Berlin lansmanı için altı esnaf hikâyesini sıraya koyuyor.',
      },
      {
        role: 'Sistem Mimarisi',
        name: 'Bora & Pars',
        monogram: 'BP',
        status: 'Denetim sürüyor',
        task: 'Rehber kayıtlarını yinelenenlerden arındırıyor.',
      },
    ],
    seal: { label: 'KURUCU ONAYI', target: 'Berlin Lansman Akışı', button: 'MÜHÜRLE', alert: 'Onaylandı.' },
  },
  {
    theme: 'theme-navy',
    pill: 'C: Mimari Pafta',
    label: ['ALTERNATİF C — ATELIER NAVY', 'Teknik Pafta • Gece Mavisi'],
    header: { name: 'Tirun Kuant', word: 'Bilişsel Masası', right: 'SYS_ONLINE' },
    ribbon: { tag: 'TELEMETRY', line: '⚡ Holvet ➔ Sentetik emir simülasyonunu bitirdi' },
    cabins: [
      {
        role: 'SYS_MEDIA_01',
        name: 'Alaz',
        picture: 'alaz',
        monogram: 'AL',
        status: 'Rapor görselleri hazır',
        task: 'Haftalık pozisyon özetini tek paftada topluyor.',
      },
      {
        role: 'SYS_EXEC_02',
        name: 'Yorun Kağan',
        monogram: 'YK',
        status: 'Eşikler izleniyor',
        task: 'Yeni pozisyon için risk sınırını ve çıkış noktasını hesaplıyor.',
      },
    ],
    seal: {
      label: 'EXEC_GATE',
      target: 'Kuant Pozisyon İzni',
      button: 'EXECUTE_SEAL',
      alert: 'İmza onaylandı.',
    },
  },
]
