import type { ReconciliationBatch, ReconciliationDashboard } from '@/wire/reconciliation'

const emptyBatch: ReconciliationBatch = {
  period: '',
  period_label: '',
  status: 'pending_approval',
  auto_send_armed: false,
  prepared_at: '',
  zevadev_meta: {},
  founder_annotation: '',
  totals: {},
  items: [],
  audit_log: [],
}

const shownEntries = 12

/** A month's statements as the page shows them: what the server left out stands empty in its place. */
export function boardOf(dashboard: ReconciliationDashboard | null) {
  if (!dashboard || typeof dashboard !== 'object') throw new Error('yanıt okunamadı')
  const batch: ReconciliationBatch = { ...emptyBatch, ...dashboard.batch }
  if (!Array.isArray(batch.items) || !Array.isArray(batch.audit_log)) throw new Error('yanıt okunamadı')
  return {
    batch: { ...batch, audit_log: batch.audit_log.slice(0, shownEntries) },
    schedule: dashboard.next_schedule,
    sender: dashboard.sender_email ?? '',
  }
}

export type Board = ReturnType<typeof boardOf>
