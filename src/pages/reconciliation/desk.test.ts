// @vitest-environment happy-dom
import { createApp, nextTick } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createServer } from '@/platform/server'
import { createQuestions } from '@/ui/layers/questions'
import type { ReconciliationItem } from '@/wire/reconciliation'
import { fakeNetwork, type SeenRequest } from '../../../tests/support/fakeNetwork'
import { switchLockOff } from '../../../tests/support/switchLockOff'
import { boardOf } from './board'
import { createDesk, deskKey } from './createDesk'
import { addressFieldOf, annotationField, noteFieldOf } from './fields'
import { badgeOf, fmtEur, statusMeta } from './looks'
import ReconciliationPage from './ReconciliationPage.vue'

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
  sessionStorage.clear()
  localStorage.clear()
  switchLockOff()
  desk = newDesk()
  await desk.loadDashboard()
})
const newDesk = () =>
  createDesk(
    createServer(net.network, () => ({ id: '', token: '' })),
    createQuestions(),
  )
const actions = () => net.sent(`POST ${address}/2026-11/action`).map(({ body }) => body)
const field = addressFieldOf(customer)

it.each([
  ['somebody comes back to it', () => document.dispatchEvent(new Event('visibilitychange'))],
  ['the network is back', () => window.dispatchEvent(new Event('online'))],
])('shows the month that is due when %s', async (_, comeBack) => {
  const app = createApp(ReconciliationPage).provide(deskKey, desk)
  app.mount(document.createElement('div'))
  net.routes[`GET ${address}`] = { batch: { ...batch, period: '2026-12' } }
  comeBack()
  await vi.waitFor(() => expect(desk.board.value?.batch.period).toBe('2026-12'))
  app.unmount()
})

/** The server with a customer's address, which answers to each change when it is told to. */
function slowServer() {
  let email = customer.email
  const answers: (() => void)[] = []
  net.routes[`GET ${address}`] = () => ({ batch: { ...batch, items: [{ ...customer, email }] }, sender_email: 'm@s' })
  net.routes[`POST ${address}/2026-11/action`] = ({ body }: { body: { customer_email: string } }) =>
    new Promise((resolve) =>
      answers.push(() => {
        email = body.customer_email
        resolve({})
      }),
    )
  return {
    email: () => email,
    answer: () => vi.waitFor(() => (answers.length ? answers.shift()!() : expect.fail('not asked yet'))),
  }
}

it('keeps what is typed over every redraw until it was saved itself', async () => {
  const { drafts } = desk
  drafts.write(annotationField, 'yeni şerh')
  drafts.write(field, 'c@d.example')
  await desk.approve()
  expect([drafts.textOf(annotationField), drafts.isUnsaved(field)]).toEqual(['yeni şerh', true])

  net.routes[`POST ${address}/2026-11/action`] = { status: 400, body: { detail: 'Adres geçersiz.' } }
  await desk.saveAddress(customer)
  expect([desk.notice.value.text, drafts.isUnsaved(field)]).toEqual(['Hata: Adres geçersiz.', true])

  net.routes[`POST ${address}/2026-11/action`] = {}
  await desk.saveAddress(customer)
  expect(actions().at(-1)).toEqual({ action: 'update_item', customer_id: '7', customer_email: 'c@d.example' })
  expect([drafts.isUnsaved(field), drafts.textOf(annotationField)]).toEqual([false, 'yeni şerh'])
})

it.each([
  ['corrected again', 'right@d.example'],
  ['put back', customer.email!],
])('asks about sending once an address that was %s has arrived as it was typed last', async (_, last) => {
  const server = slowServer()
  for (const text of ['wrong@d.example', last]) {
    desk.drafts.write(field, text)
    void desk.saveAddress(customer)
  }
  void desk.send()
  await server.answer()
  await vi.waitFor(() => expect(actions()).toHaveLength(2))
  expect(desk.question.value).toBeNull()
  await server.answer()
  await vi.waitFor(() => expect(desk.question.value).not.toBeNull())
  expect([server.email(), desk.drafts.isUnsaved(field)]).toEqual([last, false])
})

it('sends a correction that waits its turn when the page is left', () => {
  slowServer()
  for (const text of ['first@d.example', 'second@d.example']) {
    desk.drafts.write(field, text)
    void desk.saveAddress(customer)
  }
  expect(actions()).toHaveLength(1)
  dispatchEvent(new Event('pagehide'))
  expect(actions().at(-1)).toMatchObject({ customer_email: 'second@d.example' })
})

it('asks nothing when a customer who was to get no mail is still chosen', async () => {
  net.routes[`POST ${address}/2026-11/action`] = { status: 409, body: {} }
  void desk.include(customer, false)
  await desk.send()
  expect(desk.question.value).toBeNull()
  expect(desk.notice.value.text).toContain('gönderim başlatılmadı')
})

it('forgets a draft that has arrived after its page was left, and keeps another over a newer text', async () => {
  const reopened = async (email: string) => {
    net.routes[`GET ${address}`] = { batch: { ...batch, items: [{ ...customer, email }] } }
    await nextTick()
    const next = newDesk()
    await next.loadDashboard()
    return [next.drafts.textOf(field), next.drafts.isUnsaved(field)]
  }
  desk.drafts.write(field, 'c@d.example')
  expect(await reopened('newer@d.example')).toEqual(['c@d.example', true])
  expect(await reopened('c@d.example')).toEqual(['c@d.example', false])
  expect(await reopened('newer@d.example')).toEqual(['newer@d.example', false])
})

it("keeps a customer's half written note when the preview is closed or a save is refused", async () => {
  const { drafts, previewed } = desk
  const note = noteFieldOf(customer)
  previewed.value = customer
  drafts.write(note, ' #1245 bekliyor ')
  net.routes[`POST ${address}/2026-11/action`] = { status: 500, body: {} }
  await desk.saveNote()
  previewed.value = null
  await desk.loadDashboard()
  expect(drafts.textOf(note)).toBe(' #1245 bekliyor ')
  previewed.value = customer
  net.routes[`POST ${address}/2026-11/action`] = {}
  await Promise.all([desk.saveNote(), desk.saveNote()])
  expect(actions().slice(1)).toEqual([{ action: 'update_item', customer_id: '7', customer_note: '#1245 bekliyor' }])
  expect([previewed.value, drafts.isUnsaved(note)]).toEqual([null, false])
})

it('does not send an empty annotation, but holds the month without one', async () => {
  desk.drafts.write(annotationField, '  ')
  await desk.annotate()
  expect(desk.notice.value.text).toBe('Lütfen önce şerh metni yazın.')
  await desk.hold()
  expect(net.sent(`POST ${address}/2026-11/action`).map(({ body }) => body)).toEqual([
    { action: 'hold', annotation: '' },
  ])
})

it('lets one decision about the month arrive before the next is made', async () => {
  const approval = desk.approve()
  desk.hold()
  await approval
  expect(net.sent(`POST ${address}/2026-11/action`).map(({ body }) => body)).toEqual([{ action: 'approve' }])
  await desk.hold()
  expect(net.sent(`POST ${address}/2026-11/action`)).toHaveLength(2)
})

it('says that a decision may have been taken when no answer came, and looks what the server holds now', async () => {
  net.routes[`POST ${address}/2026-11/action`] = () => {
    meanwhile({ status: 'approved' })
    throw new TypeError('Failed to fetch')
  }
  await desk.approve()
  await vi.waitFor(() => expect(desk.board.value!.batch.status).toBe('approved'))
  expect(desk.notice.value).toEqual({ text: expect.stringContaining('kaydedilmiş olabilir'), isFailure: true })
})

it('does not call an address saved that was put back, while nobody knows whether the wrong one has arrived', async () => {
  net.routes[`POST ${address}/2026-11/action`] = { status: 502, text: '<h1>Bad Gateway</h1>' }
  desk.drafts.write(field, 'wrong@d.example')
  await desk.saveAddress(customer)
  desk.drafts.write(field, customer.email!)
  expect(desk.drafts.isUnsaved(field)).toBe(true)
  await desk.saveAddress(customer)
  expect(actions().at(-1)).toMatchObject({ customer_email: customer.email })
})

describe('a desk that stayed open over the end of the month', () => {
  const december = { ...batch, period: '2026-12', period_label: 'Aralık 2026', founder_annotation: '', stops: 0 }
  const newYear = () => {
    net.routes[`GET ${address}`] = { batch: december }
    net.routes[`POST ${address}/2026-12/action`] = {}
    vi.setSystemTime(Date.now() + 3_600_000)
  }
  beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
  afterEach(() => void vi.useRealTimers())

  it.each<[string, () => unknown]>([
    ['an approval', () => desk.approve()],
    ['a stop', () => desk.hold()],
    ['an annotation', () => desk.annotate()],
    ['a choice', () => desk.include(customer, false)],
    ['an address', () => desk.saveAddress(customer)],
    ['a note', () => desk.saveNote()],
  ])('takes %s for no month that was not on show, and keeps what was typed', async (_, decide) => {
    const typed = { [annotationField]: 'Dekontu bekle', [field]: 'c@d.example', [noteFieldOf(customer)]: '#1245' }
    for (const [name, text] of Object.entries(typed)) desk.drafts.write(name, text)
    desk.previewed.value = customer
    newYear()
    await decide()
    expect(net.requests.filter(({ method }) => method === 'POST')).toEqual([])
    expect(desk.notice.value).toEqual({
      text: 'Hata: Aralık 2026 dönemi hazırlandı. Kararınız kaydedilmedi.',
      isFailure: true,
    })
    expect(Object.keys(typed).map(desk.drafts.textOf)).toEqual(Object.values(typed))
    await decide()
    expect(net.sent(`POST ${address}/2026-12/action`)).toHaveLength(1)
  })

  it('draws the new month from the books, not the old one', async () => {
    newYear()
    net.routes[`POST ${address}/prepare`] = {}
    await desk.refresh()
    expect(net.sent(`POST ${address}/prepare`)[0]!.body).toMatchObject({ period: '2026-12' })
  })

  it('names the month that was stopped where nobody knows which one is due', async () => {
    delete net.routes[`GET ${address}`]
    await desk.hold()
    expect(desk.notice.value.text).toMatch(/^Kasım 2026: Paket beklemeye alındı/)
  })
})

it.each([
  ['stops the month', () => desk.hold(), 1],
  ['does not approve what it has not read', () => desk.approve(), 0],
])('%s when the page is left before the month was read again', (_, decide, sent) => {
  net.routes[`GET ${address}`] = () => new Promise(() => {})
  void decide()
  dispatchEvent(new Event('pagehide'))
  expect(actions()).toHaveLength(sent)
})

it.each([
  ['what went out', { sent_now: 3, errors: [1, 2] }, 'Gönderim tamamlandı: 3 gönderildi, 2 hata.'],
  ['a refusal', { status: 502, body: { detail: 'Posta yok.' } }, 'Hata: Posta yok.'],
  ['that nobody knows', undefined, 'Sunucudan yanıt alınamadı: mutabakatlar gönderilmiş olabilir.'],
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
  expect([desk.notice.value.text, net.requests.at(-1)!.method, desk.isSending.value]).toEqual([text, 'GET', false])
  expect(net.sent(`POST ${address}/2026-11/send`)).toHaveLength(1)
})

/** Another device decides about the month after it was drawn here. */
const meanwhile = (news: object) =>
  (net.routes[`GET ${address}`] = { batch: { ...batch, ...news }, sender_email: 'm@s.example' })
const asked = () => vi.waitFor(() => desk.question.value ?? expect.fail('nothing is asked'))

it('lifts no stop that was made elsewhere, unless the founder has read of it', async () => {
  meanwhile({ status: 'held', founder_annotation: 'Dekont eksik' })
  const approval = desk.approve()
  expect((await asked()).text).toBe('Beklemeye Alındı — Durduruldu.\nDekont eksik')
  meanwhile({ status: 'held', founder_annotation: 'Fatura yanlış' })
  await desk.lookAgain()
  desk.answer(true)
  expect((await asked()).text).toBe('Beklemeye Alındı — Durduruldu.\nFatura yanlış')
  desk.answer(false)
  await approval
  expect(actions()).toEqual([])
  await desk.approve()
  expect(actions()).toEqual([{ action: 'approve' }])

  net.routes[`GET ${address}`] = undefined
  await desk.approve()
  expect(actions()).toHaveLength(1)
  expect([desk.failure.value, desk.notice.value.text]).toEqual(['', expect.stringContaining('okunamadı')])
})

it.each([
  ['nothing was typed', undefined, 'eski, telefonda uzadı'],
  ['more was typed here', 'eski, masada da', 'eski, telefonda uzadı • masada da'],
])('keeps what another device has written when the month is stopped and %s', async (_, typed, annotation) => {
  if (typed) desk.drafts.write(annotationField, typed)
  meanwhile({ founder_annotation: 'eski, telefonda uzadı' })
  await desk.hold()
  expect(actions()).toEqual([{ action: 'hold', annotation }])
})

it.each([
  ['on its way', 'eski, masada da', 'eski, telefonda uzadı', 'eski, telefonda uzadı • masada da'],
  ['on its way back', 'eski, masada da, sonra', 'eski, masada da, telefonda', 'eski, masada da, telefonda • sonra'],
])('keeps what another device has written after a note from here got lost %s', async (_, typed, theirs, annotation) => {
  desk.drafts.write(annotationField, 'eski, masada da')
  net.routes[`POST ${address}/2026-11/action`] = undefined
  await desk.annotate()
  net.routes[`POST ${address}/2026-11/action`] = {}
  desk.drafts.write(annotationField, typed)
  meanwhile({ founder_annotation: theirs })
  await desk.annotate()
  expect(actions().at(-1)).toEqual({ action: 'annotate', annotation })
})

it('says of no letter that it is kept back once all have gone out', async () => {
  meanwhile({ status: 'sent_auto_day2' })
  await desk.annotate()
  expect(desk.notice.value.text).toBe('Şerh kaydedildi, ama bu dönemin mutabakatları gönderilmişti.')
})

it('says before it sends that the month was stopped, also when that happened while the question lay there', async () => {
  net.routes[`POST ${address}/2026-11/send`] = { sent_now: 3 }
  const sending = desk.send()
  expect((await asked()).text).toBe('')
  const note = { ...customer, note: 'Fatura yanlış' }
  meanwhile({ status: 'annotated', founder_annotation: '', items: [note] })
  desk.answer(true)
  expect((await asked()).text).toBe('Şerh Eklendi — Otomatik Gönderim Kilitli.\nStella: Fatura yanlış')
  expect(net.sent(`POST ${address}/2026-11/send`)).toEqual([])
  desk.answer(true)
  await sending
  expect(net.sent(`POST ${address}/2026-11/send`)).toHaveLength(1)
})

it('asks who is there before the first change behind the lock, and where the server wants somebody else', async () => {
  localStorage.clear()
  const { signIn } = desk
  const login = 'POST /api/auth/user-login'
  const stopped = desk.hold()
  expect(signIn.isSignInOpen.value).toBe(true)
  signIn.endSignIn()
  await stopped
  net.routes[login] = { status: 401, body: { detail: 'Hatalı.' } }
  const approval = desk.approve()
  await signIn.signIn()
  expect([signIn.signInFailure.value, actions()]).toEqual(['Hatalı.', []])
  net.routes[login] = { ok: true, user: { token: 'gizli' } }
  await signIn.signIn()
  await approval
  const changes = () => net.sent(`POST ${address}/2026-11/action`).map(({ headers }) => headers['x-user-token'])
  expect(changes()).toEqual(['gizli'])

  net.routes[`POST ${address}/2026-11/action`] = ({ headers }: SeenRequest) =>
    headers['x-user-token'] === 'yeni' ? {} : { status: 403, body: { detail: 'Yönetici gerekir.' } }
  const choice = desk.include(customer, false)
  await vi.waitFor(() => expect(signIn.signInFailure.value).toBe('Yönetici gerekir.'))
  net.routes[login] = { ok: true, user_token: 'yeni' }
  await signIn.signIn()
  await choice
  expect(changes()).toEqual(['gizli', 'gizli', 'yeni'])
})

it('finds the way out of a failure by reading the books again', async () => {
  net.routes[`GET ${address}`] = { status: 500, body: {} }
  await desk.loadDashboard()
  expect(desk.failure.value).toBe('Veri yüklenemedi: HTTP 500')
  net.routes[`GET ${address}`] = { batch }
  net.routes[`POST ${address}/prepare`] = { status: 500, body: {} }
  await desk.refresh()
  expect([desk.failure.value, desk.notice.value.text]).toEqual(['', 'Hata: 500'])
  expect(net.sent(`POST ${address}/prepare`)[0]!.body).toEqual({ period: '2026-11', notify_telegram: false })
})
