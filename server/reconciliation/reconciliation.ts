import { randomUUID } from 'node:crypto'
import type { ReconciliationAction, ReconciliationDashboard } from '../../src/wire/reconciliation.ts'
import { Refusal } from '../api.ts'
import { bothNotes } from '../../src/text/bothNotes.ts'
import { momentText } from '../calendar.ts'
import type { Company } from '../company.ts'
import { isOver, isReady, isSent, type KeptBatch, type KeptItem, stopsOf, totalsOf } from './batch.ts'
import { createBooks } from './books.ts'
import { letterFor, sender } from './letter.ts'
import { duePeriod, labelOf, nextPreparation, nextSchedule } from './periods.ts'

type Stop = Extract<ReconciliationAction, { annotation: string }>
type ItemChange = Extract<ReconciliationAction, { action: 'update_item' }>

const founder = 'Kurucu'
const calendar = 'Otomatik Takvim'

/** Each month's customer statements, from the books to the mailboxes. Nothing is done by the clock: see `passTime`. */
export function createReconciliation({ records, outbox }: Pick<Company, 'records' | 'outbox'>) {
  const batches = records.shelf<KeptBatch>('reconciliations')
  const books = createBooks({ records })
  /** By how many seconds the calendar is ahead of the real one: tests change it. */
  const clock = { ahead: 0 }
  const now = () => Date.now() / 1000 + clock.ahead
  const keyOf = (period: string, { customer_id }: KeptItem) => `${period}/${customer_id}`

  function need(period: string) {
    const batch = batches.get(period)
    if (!batch) throw new Refusal(404, 'Bu dönem için hazırlanmış mutabakat yok.')
    return batch
  }

  /** Keeps what has become of a batch, and who did it. */
  function keep(batch: KeptBatch, actor?: string, detail = '') {
    if (actor) batch.audit_log.unshift({ ts: momentText(now()), actor, detail })
    batches.put(batch.period, batch)
  }

  const announce = (period: string, body: string) =>
    outbox.send(randomUUID(), { channel: 'telegram', to: founder, subject: `Mutabakat · ${labelOf(period)}`, body })

  /** Draws the month from the books again. What the founder chose, wrote and sent stays. */
  function prepare(period = duePeriod(now()), notify = false) {
    const before = batches.get(period)
    const accounts = books.accountsOf(period)
    const items = accounts.map(({ customer, invoices, open }): KeptItem => {
      const known = before?.items.find(({ customer_id }) => customer_id === customer.id)
      const sum = (of: 'total' | 'paid') => invoices.reduce((all, invoice) => all + invoice[of], 0)
      return {
        email: customer.email,
        note: '',
        included: true,
        send_status: '',
        send_error: '',
        ...known,
        customer_id: customer.id,
        customer_name: customer.name,
        invoices,
        invoice_count: invoices.length,
        invoiced_eur: sum('total'),
        paid_eur: sum('paid'),
        open_balance_eur: open,
      }
    })
    const invoices_scanned = items.reduce((all, { invoices }) => all + invoices.length, 0)
    const fresh = { status: 'pending_approval' as const, auto_send_armed: true, founder_annotation: '', audit_log: [] }
    const batch = { ...fresh, ...before, period, items, invoices_scanned, prepared_at: momentText(now()) }
    keep(batch, 'Zevadev + CRM', `${invoices_scanned} fatura çekildi, ${items.length} cari hazırlandı.`)
    if (notify) announce(period, `${items.length} cari onayınızı bekliyor.`)
  }

  function changeItem(batch: KeptBatch, action: ItemChange, isAnother: boolean) {
    const item = batch.items.find(({ customer_id }) => customer_id === action.customer_id)
    if (!item) throw new Refusal(404, 'Bu dönemde böyle bir cari yok.')
    const name = item.customer_name
    if ('included' in action) {
      item.included = action.included
      keep(batch, founder, `${name}: ${action.included ? 'gönderime dahil edildi' : 'gönderimden çıkarıldı'}.`)
    } else if ('customer_email' in action) {
      item.email = action.customer_email
      keep(batch, founder, `${name}: e-posta adresi ${item.email || 'silindi'}.`)
      readdress(item)
    } else {
      item.note = isAnother ? bothNotes(item.note, action.customer_note) : action.customer_note
      lock(batch, 'annotated')
      keep(batch, founder, item.note ? `${name}: "${item.note}"` : `${name}: şerh silindi.`)
    }
  }

  /** An address is its customer's, not a month's: whatever has not gone yet goes there, too. */
  function readdress({ customer_id, email }: KeptItem) {
    books.readdress(customer_id, email)
    for (const batch of batches.list()) {
      const item = batch.items.find((one) => one.customer_id === customer_id)
      if (!item || isSent(item)) continue
      item.email = email
      keep(batch)
    }
  }

  /** Nothing goes out by itself any more. */
  function lock(batch: KeptBatch, status: 'annotated' | 'held') {
    if (!isOver(batch)) batch.status = status
    batch.auto_send_armed = false
    batch.stops = stopsOf(batch) + 1
  }

  /** Who decides may not have heard of the newest stop, or his order was overtaken by it on the way. */
  const isNews = (batch: KeptBatch, seen?: string) => seen !== undefined && seen !== String(stopsOf(batch))

  function refuseNews(batch: KeptBatch, seen?: string) {
    if (isNews(batch, seen)) throw new Refusal(409, 'Bu ay bu arada kilitlendi.')
  }

  function refuseOver(batch: KeptBatch) {
    if (isOver(batch)) throw new Refusal(409, 'Bu dönemin mutabakatları gönderildi.')
  }

  function act(period: string, action: ReconciliationAction, seen?: string, isLeft = false) {
    const onShow = need(period)
    if (action.action === 'approve') return approve(onShow, seen)
    // Whoever leaves at once means what would go out next, also where his page still showed the last month.
    const batch = (isLeft && batches.get(duePeriod(now()))) || onShow
    if (action.action === 'update_item') changeItem(batch, action, batch.period !== period)
    else stop(batch, action, onShow, seen)
  }

  function approve(batch: KeptBatch, seen?: string) {
    refuseOver(batch)
    refuseNews(batch, seen)
    Object.assign(batch, { status: 'approved', auto_send_armed: true })
    keep(batch, founder, 'Gönderim onaylandı.')
  }

  function stop(batch: KeptBatch, { action, annotation }: Stop, onShow: KeptBatch, seen?: string) {
    if (action === 'hold') refuseOver(batch)
    const isAnother = batch.period !== onShow.period
    const written = isAnother && annotation === onShow.founder_annotation ? '' : annotation
    const known = batch.founder_annotation
    batch.founder_annotation = isAnother || isNews(batch, seen) ? bothNotes(known, written) : written
    lock(batch, action === 'hold' ? 'held' : 'annotated')
    const deed = action === 'hold' ? 'Paket beklemeye alındı' : 'Şerh düşüldü'
    keep(batch, founder, batch.founder_annotation ? `${deed}: "${batch.founder_annotation}"` : `${deed}.`)
  }

  /**
   * Sends what is ready, each statement once: with the letter it is written down that it went. Where the mail service
   * breaks off, the next press goes on with the rest.
   */
  function send(period: string, seen?: string, actor = founder) {
    const batch = need(period)
    refuseNews(batch, seen)
    const errors: { customer_id: string; error: string }[] = []
    let sent_now = 0
    for (const item of batch.items.filter(isReady)) {
      const { subject, body } = letterFor(item, period)
      try {
        records.together(() => {
          outbox.send(keyOf(period, item), { channel: 'mail', to: item.email, subject, body })
          Object.assign(item, { send_status: 'sent', send_error: '' })
          keep(batch)
        })
        sent_now++
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        Object.assign(item, { send_status: 'error', send_error: error.message })
        errors.push({ customer_id: item.customer_id, error: error.message })
        if (error.statusCode !== 502) continue
        keep(batch, actor, `${sent_now} mutabakat gönderildi, sonra posta servisi kesildi.`)
        throw error
      }
    }
    if (batch.items.some(isSent) && !batch.items.some(isReady))
      Object.assign(batch, { status: actor === calendar ? 'sent_auto_day2' : 'sent', auto_send_armed: false })
    if (sent_now || errors.length) keep(batch, actor, `${sent_now} mutabakat gönderildi, ${errors.length} hata.`)
    return { sent_now, errors }
  }

  /** The running month ends, and on the next one's first day its statements are prepared. */
  function endMonth() {
    clock.ahead += nextPreparation(now()) - now()
    prepare()
  }

  /** What the calendar does on the first and on the second of a month at ten, when somebody says that it is time. */
  function passTime(moment: 'day1' | 'day2', period = duePeriod(now())) {
    const batch = need(period)
    if (batch.status === 'approved') send(period)
    else if (moment === 'day1' && batch.status === 'pending_approval') {
      batch.status = 'awaiting_day2_auto_send'
      keep(batch, calendar, 'Yanıt gelmedi: yarın 10:00 gönderimine alındı.')
    } else if (moment === 'day2' && batch.status === 'awaiting_day2_auto_send') {
      const { sent_now } = send(period, undefined, calendar)
      announce(period, `Yanıt gelmediği için ${sent_now} mutabakat gönderildi.`)
    }
  }

  function dashboard(period = duePeriod(now())): ReconciliationDashboard {
    const batch = batches.get(period)
    return {
      batch: batch && shown(batch),
      next_schedule: nextSchedule(now()),
      sender_email: sender,
    }
  }

  function shown({ invoices_scanned, ...batch }: KeptBatch): ReconciliationDashboard['batch'] {
    const { period, items } = batch
    return {
      ...batch,
      period_label: labelOf(period),
      stops: stopsOf(batch),
      zevadev_meta: { invoices_scanned },
      totals: totalsOf(items),
      items: items.map(({ invoices, ...item }) => {
        // Once it has gone, what the customer got counts, and not what would be written now.
        const { subject, body } =
          outbox.get(keyOf(period, { ...item, invoices })) ?? letterFor({ ...item, invoices }, period)
        return { ...item, email_subject: subject, email_preview_html: body }
      }),
    }
  }

  return { enterCustomer: books.enter, clock, prepare, act, send, endMonth, passTime, dashboard }
}

export type Reconciliation = ReturnType<typeof createReconciliation>
