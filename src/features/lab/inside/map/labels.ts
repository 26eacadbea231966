import type { DuviVozItem } from '@/wire/lab'

/** A title as far as it goes into a node, without its detail after the dash. */
export function formatMindMapShortTitle(raw: string | null | undefined, maxLength = 26): string {
  const title = (raw ?? '').trim().split('—')[0]!.trim()
  return title.length > maxLength ? `${title.slice(0, maxLength - 1).trim()}…` : title
}

/** A role's name without the number in front: "3.1 Mimar" is "Mimar". */
export const withoutNumber = (title: string) => title.replace(/^\d+\.\d+\s*/, '')

export function formatCompactStars(stars: unknown): string {
  const count = Number(stars) || 0
  if (count <= 0) return ''
  if (count >= 10_000) return `⭐${Math.round(count / 1000)}K`
  return count >= 1000 ? `⭐${(count / 1000).toFixed(1)}K` : `⭐${count}`
}

const typeIcons: Record<string, string> = { skill: '⚡', technique: '🧠', architecture: '🏗️' }
export const typeIconOf = ({ item_type = '' }: DuviVozItem) => typeIcons[item_type] ?? '📦'

export const statusIconOf = ({ applied, status }: DuviVozItem) => (applied ? '✅' : status === 'rejected' ? '❌' : '⏳')

function phaseTag({ phase = '' }: DuviVozItem): string {
  if (phase.includes('Faz 1')) return 'F1'
  return phase.includes('Faz 2') ? 'F2' : 'F3'
}

/** The facts at a leaf's end: whether it has a note, then its stars or its phase. */
export const factsOf = (item: DuviVozItem, hasNote: boolean) =>
  [hasNote ? '💬' : '', formatCompactStars(item.stars) || phaseTag(item)].filter(Boolean).join(' ')
