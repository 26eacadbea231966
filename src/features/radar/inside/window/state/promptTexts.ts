import type { CardKind, RadarFeedCard } from './cards'

/** What the owner most likely wants to say about a card. */
export function promptAbout(card: RadarFeedCard, type: CardKind, groupTitle: string): string {
  const { headline, source, author, bookAuthor, deconstructed } = card
  const { tech = '', patch = '' } = deconstructed ?? {}
  const lines: Record<CardKind, string[]> = {
    radar: [
      `📡 Radar Kaynağı: ${source} • ${author}`,
      `📌 Başlık: ${headline}`,
      `💡 Keşif/Teknik: ${tech}`,
      `🚀 Kurulum ve Entegrasyon: ${patch}`,
      '',
      'Bu radar sinyalindeki teknik çözümü incele, projemize monte et ve kurulumunu gerçekleştir.',
    ],
    academy: [
      `🎓 Eğitim: ${headline}`,
      `📌 Eğitmen/Kaynak: ${author || source}`,
      `💡 İncelenen Yetenek: ${tech}`,
      `🚀 Kurulum ve Entegrasyon: ${patch}`,
      '',
      'Bu eğitimdeki metodolojiyi ve kod kalıplarını sistemimize entegre edip kurulumunu tamamlar mısın?',
    ],
    library: [
      `📚 Kitap: ${headline}`,
      `🧠 Yazar: ${bookAuthor || 'Bilinmiyor'}`,
      `💡 Temel Zihinsel Model: ${tech}`,
      `🚀 Kurulum ve Entegrasyon: ${patch}`,
      '',
      'Bu kitaptaki stratejik kanunları incele, ilgili C-Suite ajanlarına mühürle ve sistem kurulumunu tamamla.',
    ],
  }
  return [`🎯 [${groupTitle}]`, ...lines[type]].join('\n')
}

export const promptToSeal = ({ headline, bookAuthor }: RadarFeedCard, groupTitle: string): string =>
  [
    `🎯 [${groupTitle}]`,
    '📚 Bilişsel Bellek Mühürleme & Kurulum Talebi',
    `Kitap: ${headline} (${bookAuthor ?? ''})`,
    '',
    'Bu kitaptaki tüm kuralları ve zihin haritasını Tovin hafızasına mühürle, ilgili departmanlara kurulumunu yap ve tamamlandığını bildir.',
  ].join('\n')
