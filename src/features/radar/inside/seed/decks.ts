import type { RadarInsight } from '@/wire/insights'

export type DeckId = RadarInsight['deck']

export interface Deck {
  id: DeckId
  /** As the head of the decks calls it while it is in hand. */
  title: string
  emoji: string
  name: string
  about: string
  /** Whom the deck follows. */
  sources: string
  count: string
  readers: string
  accent: string
}

export const decks: Deck[] = [
  {
    id: 'ads',
    title: 'Büyüme & Meta/TikTok Ads',
    emoji: '📢',
    name: 'BÜYÜME & META/TIKTOK ADS',
    about: 'Cross-Border E-Ticaret, UGC & Kancalar',
    sources: 'Reklam kütüphaneleri, UGC arşivleri & B2B ilanları',
    count: '16 Kart',
    readers: 'Tüketici: Ulaş (Büyüme) & Koray',
    accent: '#c084fc',
  },
  {
    id: 'books',
    title: 'Dijital Gelir & Tek Kişilik Medya',
    emoji: '💰',
    name: 'DİJİTAL GELİR & TEKLİF MİMARİSİ',
    about: '$100M Offers, Mavi Okyanus & B2B Satış',
    sources: 'Strateji kitapları, bültenler & satış notları',
    count: '14 Kart',
    readers: 'Tüketici: Oğuz (CFO) & Kutay',
    accent: '#fbbf24',
  },
  {
    id: 'tech',
    title: 'Teknoloji & Otonom Ajan Mimarileri',
    emoji: '⚡',
    name: 'YAZILIM, DB & BULUT AKADEMİSİ',
    about: 'FastAPI, Vue 3, PostgreSQL 17 & OWASP',
    sources: 'Teknik kanallar, sürüm notları & iç standartlar',
    count: '18 Kart',
    readers: 'Tüketici: Demir, Mete, Pars, Doğan',
    accent: '#34d399',
  },
]

export const orchestratorOrder = '“Meta ve TikTok’ta B2B ile dijital ürün kancalarını süz.”'
