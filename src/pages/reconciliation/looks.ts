import type { Tone } from '@/ui/tones'
import type { ReconciliationBatch, ReconciliationItem } from '@/wire/reconciliation'
import type { Board } from './board'

interface Badge {
  label: string
  tone: Tone
}

/** How a step of the month stands: not yet reached, to be done, over, or kept from happening. */
export type StageLook = 'plain' | 'active' | 'done' | 'blocked'
/** The founder's gate, the approved sending, the automatic one. */
type Stages = [StageLook, StageLook, StageLook]

const waiting: Stages = ['active', 'plain', 'plain']
const locked: Stages = ['blocked', 'plain', 'blocked']

const statuses: Record<string, Badge & { stages: Stages }> = {
  pending_approval: { label: 'Onay / Şerh Bekliyor', tone: 'amber', stages: waiting },
  awaiting_day2_auto_send: {
    label: "Ayın 2'si 10:00 Oto-Gönderim Kuyruğunda",
    tone: 'sky',
    stages: ['active', 'plain', 'active'],
  },
  approved: { label: 'Kurucu Onayladı (Gönderime Hazır)', tone: 'green', stages: ['done', 'active', 'plain'] },
  annotated: { label: 'Şerh Eklendi — Otomatik Gönderim Kilitli', tone: 'rose', stages: locked },
  held: { label: 'Beklemeye Alındı — Durduruldu', tone: 'rose', stages: locked },
  sent: { label: 'Gönderildi (Onaylı)', tone: 'green', stages: ['done', 'done', 'plain'] },
  sent_auto_day2: { label: "Gönderildi (Ayın 2'si 10:00 Oto)", tone: 'green', stages: ['done', 'plain', 'done'] },
}

/** A status that the server has learned since shows its own word. */
export const statusMeta = (status: string) =>
  Object.hasOwn(statuses, status) ? statuses[status]! : { label: status, tone: 'grey' as const, stages: waiting }

/** Which month has come, where a page stayed open over the end of one. */
export const monthText = (board: Board | null) =>
  board?.batch.period ? `${board.batch.period_label} dönemi hazırlandı.` : 'Yeni dönem henüz hazırlanmadı.'

/** What was written about a month keeps its letters back, unless they have gone out meanwhile. */
export const lockedBy =
  (saved: string) =>
  ({ status }: ReconciliationBatch) =>
    status === 'sent' || status === 'sent_auto_day2'
      ? `${saved}, ama bu dönemin mutabakatları gönderilmişti.`
      : `${saved} — otomatik gönderim kilitlendi 🔒`

/** Why nothing of a month may go out by itself, in the words that were written about it. Empty where it may. */
export function lockText({ status, founder_annotation, items }: ReconciliationBatch): string {
  if (statusMeta(status).stages !== locked) return ''
  const notes = items.flatMap(({ customer_name, note }) => (note ? `${customer_name}: ${note}` : []))
  return [`${statusMeta(status).label}.`, founder_annotation, ...notes].filter(Boolean).join('\n')
}

export const hasAddress = ({ email }: ReconciliationItem) => Boolean(email?.includes('@'))
export const isSent = ({ send_status }: ReconciliationItem) => send_status === 'sent'

export function badgeOf(item: ReconciliationItem): Badge & { title?: string } {
  if (isSent(item)) return { label: 'Gönderildi ✓', tone: 'green' }
  if (!hasAddress(item)) return { label: 'E-posta Eksik', tone: 'amber' }
  if (item.send_status === 'error') return { label: 'Hata', tone: 'rose', title: item.send_error }
  return { label: 'Hazır', tone: 'sky' }
}

const cents = new Intl.NumberFormat('tr', { minimumFractionDigits: 2, maximumFractionDigits: 2 })
/** 20000 is "€20.000,00". */
export const fmtEur = (amount: number | undefined) => `€${cents.format(amount ?? 0)}`
