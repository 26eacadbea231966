import type { NewReminder } from '../../../src/wire/cockpit.ts'
import { dateOf, dayOf } from '../../calendar.ts'
import type { Company } from '../../company.ts'

type Note = Pick<NewReminder, 'title' | 'category' | 'priority'> &
  Partial<NewReminder> & {
    /** Days from today; without it, there is no date. */
    due?: number
    isDone?: boolean
  }

const notes: Note[] = [
  {
    title: 'Vodafone Fatura Ödemesi',
    category: 'bill',
    priority: 'urgent',
    due: 0,
    amount: 64.9,
    reference_code: 'RF47900012345678901234567',
    details: 'Abone 2310-448812, Kasım dönemi',
  },
  {
    title: 'Elektrik faturası (üretim atölyesi ve soğuk hava deposu, iki sayaç birlikte)',
    category: 'bill',
    priority: 'high',
    due: -2,
    amount: 1284.5,
    reference_code: 'RF18902200098765432100011',
    details: 'Sayaç okuma farkı için itiraz edilmişti; yeni tutar budur.',
  },
  {
    title: 'KDV beyannamesi',
    category: 'tax',
    priority: 'high',
    due: 4,
    amount: 2310,
    details: 'Muhasebeci onayladıktan sonra ödenecek',
  },
  { title: 'Un tedarikçisi, ikinci taksit', category: 'payment', priority: 'normal', due: 11, amount: 3400 },
  { title: 'İstanbul ofis kirası', category: 'payment', priority: 'normal', due: 9, amount: 42500, currency: 'TRY' },
  { title: 'Alan adı yenileme', category: 'ops', priority: 'low', due: 26, amount: 38.4, currency: 'USD' },
  { title: 'Banka ile kredi limiti görüşmesi', category: 'meeting', priority: 'normal', due: 6 },
  { title: 'Depo anahtarının yedeğini yaptır', category: 'general', priority: 'low' },
  { title: 'İnternet faturası', category: 'bill', priority: 'high', due: -9, amount: 39.9, isDone: true },
]

/** The owner's notes, due around today. */
export function plantReminders({ reminders }: Pick<Company, 'reminders'>) {
  const today = dayOf(Date.now() / 1000)
  for (const { due, isDone, ...note } of notes) {
    const due_at =
      due === undefined
        ? null
        : dateOf(today + due)
            .toISOString()
            .slice(0, 10)
    const unsaid = { amount: null, currency: 'EUR', reference_code: '', details: '' }
    const reminder = { ...unsaid, ...note, due_at, project_id: 'tovin', source: 'manual' }
    reminders.make(reminder, isDone ? 'completed' : 'active')
  }
}
