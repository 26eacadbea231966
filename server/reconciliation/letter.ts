import { dayText } from '../calendar.ts'
import { escaped } from '../markup.ts'
import type { KeptItem } from './batch.ts'

export const sender = 'muhasebe@sunaxo.example'

const euros = new Intl.NumberFormat('el', { style: 'currency', currency: 'EUR' })
const month = (language: string, period: string) =>
  new Intl.DateTimeFormat(language, { timeZone: 'UTC', month: 'long', year: 'numeric' }).format(
    new Date(`${period}-01`),
  )

const cell = 'padding:6px 4px;border-bottom:1px solid #e2e8f0;white-space:nowrap;'
const row = (cells: string[], style = '') =>
  `<tr style="${style}">${cells.map((text, place) => `<td style="${cell}${place > 1 ? 'text-align:right' : ''}">${text}</td>`).join('')}</tr>`

/** The statement of a month, as the customer reads it. Names and notes are others' words: they never become markup. */
export function letterFor({ customer_name, invoices, open_balance_eur, note }: KeptItem, period: string) {
  const rows = invoices.map(({ number, day, total, paid }) =>
    row([escaped(number), dayText(day), euros.format(total), euros.format(paid)]),
  )
  const body = `<div style="font:14px/1.6 system-ui,sans-serif;color:#0f172a">
<h2 style="margin:0 0 4px;font-size:18px">Sunaxo E.E.</h2>
<p style="margin:0 0 16px;color:#64748b">${escaped(customer_name)}</p>
<p>Αγαπητέ συνεργάτη, παρακάτω θα βρείτε την κίνηση του λογαριασμού σας (${month('el', period)}). Ενημερώστε μας αν διαφέρει από τα βιβλία σας.</p>
<p>Dear partner, below is your account statement for ${month('en', period)}. Please let us know if your books say otherwise.</p>
<table style="width:100%;border-collapse:collapse;margin:16px 0;font-size:13px">
${row(['Τιμολόγιο<br>Invoice', 'Ημερομηνία<br>Date', 'Ποσό<br>Amount', 'Πληρωμή<br>Paid'], 'font-size:12px;color:#64748b')}
${rows.join('\n')}
</table>
<p><strong>Ανοιχτό υπόλοιπο / Open balance: ${euros.format(open_balance_eur)}</strong></p>
${note ? `<p style="padding:10px 12px;border-left:3px solid #f59e0b;background:#fffbeb">${escaped(note)}</p>` : ''}
<p><a href="mailto:${sender}">${sender}</a></p>
</div>`
  return { subject: `Sunaxo E.E. · Κίνηση λογαριασμού / Account statement · ${period}`, body }
}
