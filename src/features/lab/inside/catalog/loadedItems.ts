import type { DuviVozItem } from '@/wire/lab'

type Loaded = Partial<DuviVozItem> & { full_name?: string }

/** Everything is found by its id. Finds that came without one are known by their name. */
export function withIds(items: readonly Loaded[]): DuviVozItem[] {
  const known = new Set(items.map(({ id }) => id))
  return items.map((item, index) => {
    const name = item.name || item.full_name || ''
    if (item.id) return { ...item, id: item.id, name }
    const byName = item.full_name || name
    const id = byName && !known.has(byName) ? byName : `${byName}#${index + 1}`
    known.add(id)
    return { ...item, id, name }
  })
}
