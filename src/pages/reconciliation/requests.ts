import type { ReconciliationBatch } from '@/wire/reconciliation'

export const address = '/api/pendro/reconciliations'

/** The server hears how much of the month's stops is known here: an order that overtakes a newer one lifts none. */
export function pathOf({ period, stops }: Pick<ReconciliationBatch, 'period' | 'stops'>, deed: 'action' | 'send') {
  return `${address}/${encodeURIComponent(period)}/${deed}${stops === undefined ? '' : `?stops=${stops}`}`
}
