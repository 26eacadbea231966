import { nextTick } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { createServer } from '@/platform/server'
import { createQuestions } from '@/ui/layers/questions'
import type { ReconciliationItem } from '@/wire/reconciliation'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { boardOf } from './board'
import { createDesk } from './createDesk'
import { badgeOf, fmtEur, statusMeta } from './looks'

const customer: ReconciliationItem = { customer_id: 7, customer_name: 'Stella', email: 'a@b.example', invoice_count: 1 }

it.each<[Partial<ReconciliationItem>, string]>([
  [{ send_status: 'sent', email: '' }, 'Gönderildi ✓'],
  [{ send_status: 'error', email: 'adres yok' }, 'E-posta Eksik'],
  [{ send_status: 'error' }, 'Hata'],
  [{}, 'Hazır'],
])('marks a customer with %o as "%s"', (facts, label) => expect(badgeOf({ ...customer, ...facts }).label).toBe(label))

it('writes euros, and draws what the server left out as empty', () => {
  expect([undefined, 20000, -3, 0.005].map(fmtEur)).toEqual(['€0,00', '€20.000,00', '€-3,00', '€0,01'])
  expect(boardOf({}).batch).toMatchObject({ status: 'pending_approval', items: [], totals: {} })
  expect(statusMeta('constructor')).toMatchObject({ label: 'constructor', tone: 'grey' })
})

const address = '/api/pendro/reconciliations'
const batch = {
  period: '2026-11',
  period_label: 'Kasım 2026',
  founder_annotation: 'eski',
  totals: { ready_to_send: 3 },
  items: [customer],
}

let net: ReturnType<typeof fakeNetwork>
let desk: ReturnType<typeof createDesk>
beforeEach(async () => {
  net = fakeNetwork({
    [`GET ${address}`]: { batch, sender_email: 'm@s.example' },
    [`POST ${address}/2026-11/action`]: {},
  })
  desk = createDesk(
    createServer(net.network, () => ({ id: '', token: '' })),
    createQuestions(),
  )
  await desk.loadDashboard()
})
const loads = () => net.sent(`GET ${address}`).length

it('keeps what is typed over every redraw until it was saved itself', async () => {
  const { drafts } = desk
  const field = 'address of 7'
  drafts.write('annotation', 'yeni şerh', 'eski')
  drafts.write(field, 'c@d.example', customer.email)
  await desk.approve()
  expect([drafts.textOf('annotation', 'eski'), drafts.isUnsaved(field)]).toEqual(['yeni şerh', true])

  net.routes[`POST ${address}/2026-11/action`] = { status: 400, body: { detail: 'Adres geçersiz.' } }
  await desk.saveAddress(customer, field)
  expect([desk.notice.value.text, drafts.isUnsaved(field)]).toEqual(['Hata: Adres geçersiz.', true])

  net.routes[`POST ${address}/2026-11/action`] = {}
  await desk.saveAddress(customer, field)
  expect(net.requests.at(-2)!.body).toEqual({ action: 'update_item', customer_id: '7', customer_email: 'c@d.example' })
  expect([drafts.textOf(field, 'server'), drafts.textOf('annotation', 'eski')]).toEqual(['server', 'yeni şerh'])
})

it("keeps a customer's half written note when the preview is closed or a save is refused", async () => {
  const { drafts, noteFieldOf, previewed } = desk
  const field = noteFieldOf(customer)
  previewed.value = customer
  drafts.write(field, ' #1245 bekliyor ', '')
  net.routes[`POST ${address}/2026-11/action`] = { status: 500, body: {} }
  await desk.saveNote()
  previewed.value = null
  await desk.loadDashboard()
  expect(drafts.textOf(field)).toBe(' #1245 bekliyor ')
  previewed.value = customer
  net.routes[`POST ${address}/2026-11/action`] = {}
  await desk.saveNote()
  expect(net.requests.at(-2)!.body).toEqual({
    action: 'update_item',
    customer_id: '7',
    customer_note: '#1245 bekliyor',
  })
  expect([previewed.value, drafts.textOf(field, 'kayıtlı')]).toEqual([null, 'kayıtlı'])
})

it('does not send an empty annotation, but holds the month without one', async () => {
  desk.drafts.write('annotation', '  ', 'eski')
  desk.annotate()
  expect(desk.notice.value.text).toBe('Lütfen önce şerh metni yazın.')
  desk.hold()
  await vi.waitFor(() => expect(loads()).toBe(2))
  expect(net.sent(`POST ${address}/2026-11/action`).map(({ body }) => body)).toEqual([
    { action: 'hold', annotation: '' },
  ])
})

it('lets one decision about the month arrive before the next is made', async () => {
  const approval = desk.approve()
  desk.hold()
  await approval
  expect(net.sent(`POST ${address}/2026-11/action`).map(({ body }) => body)).toEqual([{ action: 'approve' }])
  desk.hold()
  expect(net.sent(`POST ${address}/2026-11/action`)).toHaveLength(2)
})

it('says so when nobody has heard that the month is to be stopped', async () => {
  delete net.routes[`POST ${address}/2026-11/action`]
  desk.hold()
  await vi.waitFor(() => expect(desk.notice.value).toEqual({ text: 'Hata: Sunucuya ulaşılamadı.', isFailure: true }))
})

it.each([
  ['what went out', { sent_now: 3, errors: [1, 2] }, 'Gönderim tamamlandı: 3 gönderildi, 2 hata.'],
  ['a refusal', { status: 502, body: { detail: 'Posta yok.' } }, 'Hata: Posta yok.'],
  ['that no answer came', undefined, 'Hata: Sunucuya ulaşılamadı.'],
])('tells %s after sending, and always looks what the server holds now', async (_, answer, text) => {
  net.routes[`POST ${address}/2026-11/send`] = answer
  const sending = Promise.all([desk.send(), desk.send()])
  await vi.waitFor(() => expect(desk.question.value).not.toBeNull())
  expect(desk.question.value!.title).toBe(
    'Kasım 2026 dönemi için 3 cariye m@s.example üzerinden Zoho Mail mutabakatı gönderilsin mi?',
  )
  desk.answer(true)
  await nextTick()
  void desk.send()
  await sending
  expect([desk.notice.value.text, loads(), desk.isSending.value]).toEqual([text, 2, false])
  expect(net.sent(`POST ${address}/2026-11/send`)).toHaveLength(1)
})

it('finds the way out of a failure by reading the books again', async () => {
  net.routes[`GET ${address}`] = { status: 500, body: {} }
  await desk.loadDashboard()
  expect(desk.failure.value).toBe('Veri yüklenemedi: HTTP 500')
  net.routes[`GET ${address}`] = { batch }
  net.routes[`POST ${address}/prepare`] = { status: 503, body: {} }
  await desk.refresh()
  expect([desk.failure.value, desk.notice.value.text]).toEqual(['', 'Hata: 503'])
  expect(net.sent(`POST ${address}/prepare`)[0]!.body).toEqual({ period: '2026-11', notify_telegram: false })
})
