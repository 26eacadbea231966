import type { EarlyRecent } from '../../src/wire/efficiency.ts'

export const inTenths = (value: number) => Math.round(value * 10) / 10
export const sum = <Item>(items: readonly Item[], of: (item: Item) => number) =>
  items.reduce((total, item) => total + of(item), 0)
export const part = (count: number, of: number) => (of ? count / of : 0)
export const percent = (count: number, of: number) => inTenths(100 * part(count, of))

export function median(values: number[]) {
  const sorted = values.toSorted((one, other) => one - other)
  const middle = sorted.length / 2
  return sorted.length ? (sorted[Math.ceil(middle - 1)]! + sorted[Math.floor(middle)]!) / 2 : 0
}

/** How many times one value is the other. Very small ones count as 1: nothing is endlessly better than nothing. */
export const times = (value: number, of: number) => inTenths(Math.max(1, value) / Math.max(1, of))

export const rising = (early: number, recent: number): EarlyRecent => ({ early, recent, ratio: times(recent, early) })
export const falling = (early: number, recent: number): EarlyRecent => ({ early, recent, ratio: times(early, recent) })
