import type {
  AuditEntry,
  BatchStatus,
  ReconciliationItem,
  ReconciliationTotals,
} from '../../src/wire/reconciliation.ts'
import type { Invoice } from './books.ts'

export interface KeptItem extends ReconciliationItem {
  customer_id: string
  email: string
  note: string
  included: boolean
  invoiced_eur: number
  paid_eur: number
  open_balance_eur: number
  send_status: '' | 'sent' | 'error'
  send_error: string
  invoices: Invoice[]
}

export interface KeptBatch {
  period: string
  status: BatchStatus
  auto_send_armed: boolean
  prepared_at: string
  invoices_scanned: number
  founder_annotation: string
  items: KeptItem[]
  audit_log: AuditEntry[]
  /** How often somebody has stopped it or written about it. */
  stops?: number
}

export const hasAddress = ({ email }: KeptItem) => email.includes('@')
export const isSent = ({ send_status }: KeptItem) => send_status === 'sent'
export const isReady = (item: KeptItem) => item.included && hasAddress(item) && !isSent(item)

export const stopsOf = ({ stops = 0 }: Pick<KeptBatch, 'stops'>) => stops

/** The statements went out. Who had no address then can still get one later. */
export const isOver = ({ status }: KeptBatch) => status === 'sent' || status === 'sent_auto_day2'

export function totalsOf(items: KeptItem[]): ReconciliationTotals {
  const count = (isMeant: (item: KeptItem) => boolean) => items.filter(isMeant).length
  const sum = (of: (item: KeptItem) => number) => Math.round(100 * items.reduce((all, item) => all + of(item), 0)) / 100
  return {
    customers: items.length,
    ready_to_send: count(isReady),
    missing_email: count((item) => !hasAddress(item)),
    invoiced_eur: sum((item) => item.invoiced_eur),
    paid_eur: sum((item) => item.paid_eur),
    open_balance_eur: sum((item) => item.open_balance_eur),
    sent_count: count(isSent),
  }
}
