import { kindOf, type CardKind, type RadarFeedCard } from './cards'

const platforms: [name: string, marks: string[]][] = [
  ['Instagram', ['instagram']],
  ['YouTube', ['youtube']],
  ['TikTok', ['tiktok']],
  ['X', ['twitter', 'x /', 'tweet']],
  ['GitHub', ['github']],
]
const schools: typeof platforms = [
  ['Udemy', ['udemy']],
  ['Coursera', ['coursera']],
]

function named(from: typeof platforms, words: (string | undefined)[], otherwise: string) {
  const text = words
    .map((word) => word ?? '')
    .join(' ')
    .toLowerCase()
  return from.find(([, marks]) => marks.some((mark) => text.includes(mark)))?.[0] ?? otherwise
}

/** The chat in which one speaks about a card: one for each platform, and one for each book. */
export function getCardGroupTitle(
  card: RadarFeedCard | null,
  type: CardKind | undefined = card ? kindOf(card) : undefined,
) {
  if (!card) return 'Radar - Genel'
  const { headline, title, source, mediaBadge, mediaType, platform } = card
  if (type === 'library') return `Kütüphane - ${(headline || title || 'Kitap').split(':')[0]!.trim()}`
  if (type === 'academy') return `Akademi - ${named(schools, [source, mediaBadge, platform], 'YouTube')}`
  return `Radar - ${named(platforms, [source, mediaBadge, mediaType], 'Instagram')}`
}
