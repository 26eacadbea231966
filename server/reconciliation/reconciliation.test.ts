import { afterEach, beforeEach, expect, test } from 'vitest'
import type { ReconciliationBatch } from '../../src/wire/reconciliation.ts'
import { createDevice } from '../../tests/support/serverDevice.ts'
import { ownerPin, startServer, type TestServer } from '../../tests/support/startServer.ts'
import { nextSchedule } from './periods.ts'

let server: TestServer
let phone: ReturnType<typeof createDevice>
let batch: ReconciliationBatch
let founder: Record<string, string>

beforeEach(async () => {
  server = await startServer({ seed: true })
  phone = createDevice(server)
  await phone.register()
  const login = { username: 'orvel', pin: ownerPin, project_id: 'tovin' }
  founder = { 'x-user-token': (await phone.ask('POST', '/api/auth/user-login', login)).body.user_token }
  await read()
})
afterEach(() => server.close())

const address = '/api/pendro/reconciliations'
async function read() {
  batch = (await phone.ask('GET', address)).body.batch
  return batch
}
const decide = (action: object) => phone.ask('POST', `${address}/${batch.period}/action`, action, founder)
const change = (customer_id: unknown, facts: object) => decide({ action: 'update_item', customer_id, ...facts })
const send = () => phone.ask('POST', `${address}/${batch.period}/send`, { dry_run: false }, founder)
const control = (order: string, body?: unknown) => phone.ask(body ? 'POST' : 'GET', `/api/control/${order}`, body)
async function mails(): Promise<string[]> {
  const { letters } = (await control('outbox')).body
  return letters.flatMap(({ channel, to }: { channel: string; to: string }) => (channel === 'mail' ? [to] : []))
}

test('sends every statement once, also when the mail service breaks off and the button is pressed twice', async () => {
  const reachable = batch.items.filter(({ email }) => email)
  const [left, refused] = reachable as [(typeof reachable)[0], (typeof reachable)[0]]
  await change(left.customer_id, { included: false })
  await control('mail', { breaksAfter: 2, refuses: [refused.email] })
  expect(await send()).toMatchObject({ status: 502, body: { detail: 'Posta servisi yanıt vermiyor.' } })
  expect(await read()).toMatchObject({ status: 'pending_approval', totals: { sent_count: 2 } })

  await control('mail', { breaksAfter: null })
  const [first, second] = await Promise.all([send(), send()])
  expect(first.body.sent_now + second.body.sent_now).toBe(reachable.length - 4)
  expect((await read()).items.find(({ customer_id }) => customer_id === refused.customer_id)).toMatchObject({
    send_status: 'error',
    send_error: expect.stringContaining(refused.email!),
  })

  await control('mail', { refuses: [] })
  expect((await send()).body).toEqual({ sent_now: 1, errors: [] })
  expect(await read()).toMatchObject({ status: 'sent', auto_send_armed: false, totals: { ready_to_send: 0 } })
  const expected = reachable.slice(1).map(({ email }) => email)
  expect((await mails()).toSorted()).toEqual(expected.toSorted())

  await phone.ask('POST', `${address}/prepare`, { period: null, notify_telegram: false }, founder)
  expect((await send()).body.sent_now).toBe(0)
  expect((await decide({ action: 'hold', annotation: '' })).status).toBe(409)
})

test('lets an admitted device read, and change or mail nothing until somebody signs in who may', async () => {
  for (const headers of [undefined, { 'x-user-token': 'x' }])
    for (const [deed, body] of [
      [`${batch.period}/action`, { action: 'approve' }],
      [`${batch.period}/send`, { dry_run: false }],
      ['prepare', { period: null }],
    ] as const)
      expect((await phone.ask('POST', `${address}/${deed}`, body, headers)).status).toBe(403)
  expect([(await read()).status, await mails()]).toEqual(['pending_approval', []])
})

test('goes out by itself on the second day, unless somebody objects', async () => {
  await control('reconciliation', { moment: 'day1' })
  expect((await read()).status).toBe('awaiting_day2_auto_send')
  const [customer] = batch.items
  await change(customer!.customer_id, { customer_note: 'Dekont bekleniyor' })
  await control('reconciliation', { moment: 'day2' })
  expect(await read()).toMatchObject({ status: 'annotated', auto_send_armed: false })
  expect(await mails()).toEqual([])

  await decide({ action: 'approve' })
  await control('reconciliation', { moment: 'day1' })
  expect(await read()).toMatchObject({ status: 'sent', totals: { sent_count: 6 } })
})

test('lets no decision lift or overwrite a stop that its maker has not heard of', async () => {
  const late = (deed: string, body: object) =>
    phone.ask('POST', `${address}/${batch.period}/${deed}?stops=${batch.stops}`, body, founder)
  await decide({ action: 'hold', annotation: 'Dekont eksik' })
  expect((await late('action', { action: 'approve' })).status).toBe(409)
  expect((await late('send', { dry_run: false })).status).toBe(409)
  await late('action', { action: 'hold', annotation: '' })
  expect(await read()).toMatchObject({ status: 'held', founder_annotation: 'Dekont eksik' })
  expect((await late('action', { action: 'approve' })).status).toBe(200)
})

test('changes what would go out next when somebody has changed the month before and left at once', async () => {
  const old = batch.period
  await decide({ action: 'hold', annotation: 'Dekont eksik' })
  await control('reconciliation', { moment: 'next' })
  const leave = (action: object) => phone.ask('POST', `${address}/${old}/action?stops=1&left=true`, action, founder)
  const stop = (annotation: string) => leave({ action: 'hold', annotation })
  await stop('Dekont eksik')
  expect(await read()).toMatchObject({ status: 'held', founder_annotation: '' })
  expect(batch.period).not.toBe(old)
  await stop('Fatura yanlış')
  expect((await read()).founder_annotation).toBe('Fatura yanlış')
  const [{ customer_id }] = batch.items as [(typeof batch.items)[0]]
  await leave({ action: 'update_item', customer_id, customer_note: 'İade var' })
  expect((await read()).items[0]!.note).toBe('İade var')
})

test('sends unanswered statements automatically and reports it', async () => {
  await control('reconciliation', { moment: 'day1' })
  await control('reconciliation', { moment: 'day2' })
  expect((await read()).status).toBe('sent_auto_day2')
  expect((await control('outbox')).body.letters.at(-1)).toMatchObject({
    channel: 'telegram',
    body: expect.stringContaining('6 mutabakat'),
  })
})

test('keeps what the founder chose and wrote when the books are read again, and never takes it for markup', async () => {
  const id = batch.items.find(({ email }) => !email)!.customer_id
  await change(id, { customer_email: 'a@b.example' })
  await change(id, { customer_note: '<img src=x onerror=alert(1)>' })
  await phone.ask('POST', `${address}/prepare`, { period: batch.period, notify_telegram: false }, founder)
  const item = (await read()).items.find(({ customer_id }) => customer_id === id)!
  expect(item).toMatchObject({ email: 'a@b.example', note: '<img src=x onerror=alert(1)>' })
  expect(item.email_preview_html).toContain('&lt;img src=x')
  expect(item.email_preview_html).not.toContain('<img')
  expect((await change(id, { customer_email: 'a@b.example\r\nBcc: x@y.example' })).status).toBe(400)
  expect((await change('yok', { included: true })).status).toBe(404)
})

test('sends to an address that was put right from then on, whatever month was on show', async () => {
  // Its newest invoice is today's: on the first days of a month, others have none in it yet.
  const id = batch.items[0]!.customer_id
  const due = async () => (await read()).items.find(({ customer_id }) => customer_id === id)
  const old = batch.period
  await change(id, { customer_email: 'a@b.example' })
  await control('reconciliation', { moment: 'next' })
  expect(await due()).toMatchObject({ email: 'a@b.example', note: '' })

  const late = { action: 'update_item', customer_id: id, customer_email: 'c@d.example' }
  await phone.ask('POST', `${address}/${old}/action`, late, founder)
  await phone.ask('POST', `${address}/prepare`, { period: null, notify_telegram: false }, founder)
  expect((await due())!.email).toBe('c@d.example')
})

test.each([
  ['2026-12-23T12:00+02:00', 9, '1 Ocak 08:00', 'Aralık 2026'],
  ['2026-12-01T07:59+02:00', 0, '1 Aralık 08:00', 'Kasım 2026'],
  ['2026-12-01T08:01+02:00', 31, '1 Ocak 08:00', 'Aralık 2026'],
])('knows at %s that the next statements are %i days away', (time, days_until_prep, prep_label, target_period_label) =>
  expect(nextSchedule(Date.parse(time) / 1000)).toMatchObject({ days_until_prep, prep_label, target_period_label }),
)
