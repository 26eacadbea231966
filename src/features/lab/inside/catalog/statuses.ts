import type { Tone } from '@/ui/tones'
import type { DuviVozItem } from '@/wire/lab'

interface StatusWords {
  /** In the filter over the lists. */
  filter: string
  /** On a card. */
  card(item: DuviVozItem): string
  /** On a tile of the tree. */
  tag: string
  tone: Tone
}

/** What may be decided about a find. */
export const statuses: Record<string, StatusWords> = {
  inbox: { filter: '📥 Gelen Kutusu', card: () => '📥 Gelen Kutusu (İncelemede)', tag: 'Gelen', tone: 'cyan' },
  approved: {
    filter: '✅ Onaylı (Faz 1/2)',
    card: ({ phase = '' }) => `✅ Onaylı (${phase})`,
    tag: 'Onaylı',
    tone: 'green',
  },
  planned: { filter: '📅 Planlanan (Faz 2)', card: () => '📅 Planlanan (Faz 2)', tag: 'Faz 2', tone: 'sky' },
  deferred: { filter: '⏸️ Ötelenen (Faz 3)', card: () => '⏸️ Ötelendi (Faz 3)', tag: 'Faz 3', tone: 'amber' },
  rejected: { filter: '❌ Elenen', card: () => '❌ Elendi', tag: 'Red', tone: 'rose' },
}

/** A group's name without its number: "1. X" is "X". */
export const groupName = (name: string) => name.replace(/^\d+\.\s*/, '')
