import { titleOfSeries } from '../topics/partNumbers'

const sayNothing = new Set(['yeni sohbet', 'sohbet', 'proje sohbeti', 'birleştirilmiş sohbet'])
const closingWord =
  /\s+(Sistemi|Yönetimi|Kurulumu|İncelemesi|Çözümü|Çözümleri|Ayarları|Planı|Geliştirmesi|Optimizasyonu|Araştırması|Tasarımı|Entegrasyonu|Özelliği|Özellikleri|Yapısı|Takibi|Analizi)$/i

/** What a conversation merged from those of these titles is about: "Ödeme Sistemi" and "Fatura Takibi" make "Ödeme ve Fatura Sistemi". */
export function mergedTopic(titles: (string | undefined)[]): string {
  if (!titles.length) return ''
  const topics = telling(titles.map((title) => titleOfSeries(title ?? '')))
  if (topics.length === 1) return topics[0]!
  const [first, second] = telling(topics.map(coreOf))
  if (!first || !second) return titleOfSeries(titles[0] || 'Proje Sohbeti')

  const both = `${first} ve ${second}`
  const closing = topics.map((topic) => closingWord.exec(topic)?.[1]).find(Boolean)
  const whole = closing && both.length + 1 + closing.length <= 40 ? `${both} ${closing}` : both
  return whole.length > 42 ? whole.slice(0, 40).replace(/\s+\S*$/, '') : whole
}

function coreOf(topic: string): string {
  const core = topic.replace(closingWord, '')
  return core.includes(' ve ') && core.split(/\s+/).length >= 3 ? core.slice(0, core.indexOf(' ve ')) : core
}

/** Each topic once, and none that would fit any conversation. */
function telling(topics: string[]): string[] {
  const seen = new Set(['', ...sayNothing])
  return topics.filter((topic) => {
    const key = topic.toLowerCase()
    return !seen.has(key) && seen.add(key)
  })
}
