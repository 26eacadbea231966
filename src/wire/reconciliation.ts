/** Where a month's statements stand: see `server/reconciliation/`. */
export type BatchStatus =
  'pending_approval' | 'awaiting_day2_auto_send' | 'approved' | 'annotated' | 'held' | 'sent' | 'sent_auto_day2'

/** A customer's month. */
export interface ReconciliationItem {
  customer_id: string | number
  customer_name: string
  /** Counts as an address only with an at sign in it. */
  email?: string
  note?: string
  /** Chosen for sending. */
  included?: boolean
  invoice_count: number
  invoiced_eur?: number
  paid_eur?: number
  open_balance_eur?: number
  /** "sent" or "error"; anything else has not been tried yet. */
  send_status?: string
  send_error?: string
  email_subject?: string
  email_preview_html?: string
}

export interface ReconciliationTotals {
  customers: number
  /** Whom a send would reach now. */
  ready_to_send: number
  missing_email: number
  invoiced_eur: number
  paid_eur: number
  open_balance_eur: number
  sent_count: number
}

export interface AuditEntry {
  ts: string
  actor: string
  detail: string
}

/** The statements of one month. */
export interface ReconciliationBatch {
  /** Its key; it is only handed back. */
  period: string
  period_label: string
  status: BatchStatus | (string & {})
  /** It goes out by itself when nobody objects. */
  auto_send_armed: boolean
  prepared_at: string
  zevadev_meta: { invoices_scanned?: number }
  founder_annotation: string
  totals: Partial<ReconciliationTotals>
  items: ReconciliationItem[]
  /** The newest first. */
  audit_log: AuditEntry[]
  /** Counts who has stopped it or written about it: a decision says how much of that it knows. */
  stops?: number
}

export interface ReconciliationDashboard {
  batch?: Partial<ReconciliationBatch>
  next_schedule?: {
    prep_label: string
    days_until_prep: number
    target_period_label: string
    day1_send_label: string
    day2_auto_label: string
  }
  sender_email?: string
}

/** What the founder decides. */
export type ReconciliationAction =
  | { action: 'approve' }
  | { action: 'annotate' | 'hold'; annotation: string }
  | ({ action: 'update_item'; customer_id: string } & (
      { included: boolean } | { customer_email: string } | { customer_note: string }
    ))
