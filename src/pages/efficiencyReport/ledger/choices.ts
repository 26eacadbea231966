import type { LiveStatus, Tier } from '@/wire/efficiency'
import type { Tone } from '@/ui/tones'

export const tierTexts: Record<Tier, string> = {
  T4: 'T4 — Otonom İş Hattı (50p)',
  T3: 'T3 — Protokol & Köprü (20p)',
  T2: 'T2 — Modül / Araç (8p)',
  T1: 'T1 — Mikro Özellik (2p)',
}

export const reuseTexts: [number, string][] = [
  [1, '1.0x (Tek Proje)'],
  [1.5, '1.5x (Genişletilebilir)'],
  [2, '2.0x (2+ Girişim)'],
  [2.5, '2.5x (Çoklu Girişim)'],
  [3, '3.0x (Tüm Ekosistem)'],
]

export const statusTexts: Record<LiveStatus, string> = {
  live: 'Canlı (%100)',
  staging: 'Staging (%40)',
  draft: 'Taslak (%15)',
}

export const toneOfTier = (tier: string): Tone => (({ T4: 'green', T3: 'sky' }) as const)[tier] ?? 'grey'
