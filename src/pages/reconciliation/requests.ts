import type { ReconciliationBatch } from '@/wire/reconciliation'

export const address = '/api/pendro/reconciliations'

/**
 * The server hears how much of the month's stops is known here: an order that overtakes a newer one lifts none. And it
 * hears when the page was left before it could look whether another month is due by now.
 */
export function pathOf(
  { period, stops }: Pick<ReconciliationBatch, 'period' | 'stops'>,
  deed: 'action' | 'send',
  isLeaving = false,
) {
  const known = new URLSearchParams({
    ...(stops !== undefined && { stops: String(stops) }),
    ...(isLeaving && { left: 'true' }),
  })
  return `${address}/${encodeURIComponent(period)}/${deed}${known.size ? `?${known}` : ''}`
}
