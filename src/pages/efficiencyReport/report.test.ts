// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { createServer } from '@/platform/server'
import type { EfficiencyReport, ValueLedgerEntry } from '@/wire/efficiency'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { switchLockOff } from '../../../tests/support/switchLockOff'
import { createReport } from './createReport'
import { euros, fmtCompact, told, turkish } from './numbers'
import { viewOf } from './reportView'
import { inOrder, shortTitle } from './sections/focus'

const metric = { early: 1, recent: 2, ratio: 2, delta_pp: 1 }
const names = 'rework_rate fix_rate feat_rate venture_share avg_tool_calls tasks_per_hour code_churn first_pass_success'
const summary = {
  ...Object.fromEntries(names.split(' ').map((name) => [name, metric])),
  efficiency_multiplier: 2,
} as unknown as EfficiencyReport['summary']
const delivery = { id: 'a/b', title: 'Hat', tier: 'T4', reuse_multiplier: 2, live_status: 'live' } as ValueLedgerEntry
const report = { summary, value_matrix: { ledger: [delivery] } } as EfficiencyReport

it.each([
  [undefined, '0'],
  [999, '999'],
  [1000, '1,0k'],
  [999_999, '1000,0k'],
  [2_500_000, '2,5M'],
  [3_210_000_000, '3,21B'],
  [-5000, '-5.000'],
])('writes %s as %s', (value, text) => expect(fmtCompact(value)).toBe(text))

it('writes sums and titles as they are read here', () => {
  expect(told`%${0} → %${undefined} (${Number.NaN}), ${476.4} ${'sa'}`).toBe('%0 → %— (—), 476,4 sa')
  expect([turkish(1500.5), turkish(undefined), euros(3000)]).toEqual(['1.500,5', '0', '€3.000'])
  expect([44, 45].map((length) => shortTitle('x'.repeat(length)))).toEqual(['x'.repeat(44), `${'x'.repeat(42)}…`])
  expect(inOrder([1, 2, 3], 'desc')).toEqual([3, 2, 1])
})

it('shows a report that holds only what it must, and none that lacks some of it', () => {
  expect(viewOf({ summary })).toMatchObject({ worth: { value_velocity: { ratio: 1 } }, ledger: [], projects: [] })
  const broken = [
    {},
    { summary: { ...summary, code_churn: undefined } },
    { summary, projects_breakdown: [{ name: 'Pendro' }] },
    { summary, weekly_focus: [{ deliverables: [{ tier: 'T4' }] }] },
    { summary, value_matrix: { ledger: [{ id: 'a' }] } },
    { summary, hotspots: 'yok' },
  ]
  for (const one of broken) expect(() => viewOf(one as unknown as EfficiencyReport)).toThrow(/eksik|okunamıyor/)
})

beforeEach(switchLockOff)

function open(routes: Record<string, unknown> = {}) {
  const net = fakeNetwork({ 'GET /api/telemetry/efficiency': report, ...routes })
  const page = createReport(createServer(net.network, () => ({ id: 'dev_a', token: 'x' })))
  return { net, page, ledger: page.ledger }
}

it('puts a failure in the place of the report, and the report back when it comes', async () => {
  const { net, page } = open()
  await page.loadData()
  expect([page.period.value, page.failure.value]).toEqual(['0 Gün · İlk → Bugün', ''])
  net.routes['GET /api/telemetry/efficiency'] = { status: 500, body: {} }
  await page.loadData(true)
  expect([page.view.value, page.failure.value]).toEqual([null, 'Verimlilik verisi yüklenemedi: HTTP 500'])
  net.routes['GET /api/telemetry/efficiency'] = report
  await page.loadData()
  expect([page.view.value?.ledger.length, page.failure.value]).toEqual([1, ''])
})

it('gives a status back that was not saved, and lets its row rest until the next report where it was refused', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { net, page, ledger } = open()
  const stateOf = () => [ledger.picked.get('a/b'), ledger.refused.has('a/b')]
  const change = ledger.changeStatus('a/b', 'draft')
  expect(stateOf()).toEqual(['draft', false])
  await change
  expect(stateOf()).toEqual([undefined, false])
  net.routes['PATCH /api/telemetry/value-ledger/a%2Fb'] = { status: 502, text: '<h1>Bad Gateway</h1>' }
  await ledger.changeStatus('a/b', 'draft')
  expect(stateOf()).toEqual([undefined, false])
  net.routes['PATCH /api/telemetry/value-ledger/a%2Fb'] = { status: 409, body: {} }
  await ledger.changeStatus('a/b', 'draft')
  expect(stateOf()).toEqual([undefined, true])
  expect(ledger.statusFailure.value).toContain('Durum kaydedilemedi')
  await page.loadData()
  expect(stateOf()).toEqual([undefined, false])

  // Who may not change it can leave it to somebody else.
  net.routes['PATCH /api/telemetry/value-ledger/a%2Fb'] = { status: 403, body: {} }
  const forbidden = ledger.changeStatus('a/b', 'draft')
  await vi.waitFor(() => expect(page.orders.signIn.isSignInOpen.value).toBe(true))
  page.orders.signIn.endSignIn()
  await forbidden
  expect(stateOf()).toEqual([undefined, false])
})

it('shows a saved status until the report comes that holds it, also when another one overtakes', async () => {
  const { net, page, ledger } = open({
    'PATCH /api/telemetry/value-ledger/a': {},
    'PATCH /api/telemetry/value-ledger/b': {},
  })
  const answers: ((report: unknown) => void)[] = []
  net.routes['GET /api/telemetry/efficiency'] = () => new Promise((resolve) => answers.push(resolve))
  const [first, second] = [ledger.changeStatus('a', 'draft'), ledger.changeStatus('b', 'staging')]
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers[0]!(report)
  await new Promise((resolve) => setTimeout(resolve))
  expect([...ledger.picked.keys()]).toEqual(['a', 'b'])
  answers[1]!(report)
  await Promise.all([first, second])
  expect([ledger.picked.size, page.failure.value]).toEqual([0, ''])
})

it('changes nothing behind the lock until somebody has signed in', async () => {
  localStorage.clear()
  const { net, page, ledger } = open({
    'PATCH /api/telemetry/value-ledger/a': {},
    'POST /api/auth/user-login': { ok: true, user_token: 'gizli' },
  })
  const { signIn } = page.orders
  ledger.form.value.title = 'Fatura hattı'
  const changes = [ledger.changeStatus('a', 'draft'), ledger.save()]
  expect(ledger.form.value.failure).toBe('')
  signIn.endSignIn()
  await Promise.all(changes)
  expect([ledger.picked.size, net.requests]).toEqual([0, []])
  const again = ledger.changeStatus('a', 'draft')
  await signIn.signIn()
  await again
  expect(net.sent('PATCH /api/telemetry/value-ledger/a')).toMatchObject([{ headers: { 'x-user-token': 'gizli' } }])
})

it('keeps a half written delivery until it was saved, and saves it once', async () => {
  const { net, page, ledger } = open({ 'POST /api/telemetry/value-ledger': { status: 500, body: {} } })
  ledger.showAddForm.value = true
  Object.assign(ledger.form.value, { title: '  ', project_id: ' ', monthly_hours_saved: '', est_market_eur: 1999.9 })
  await ledger.save()
  expect(net.sent('POST /api/telemetry/value-ledger')).toHaveLength(0)
  ledger.form.value.title = ' Fatura hattı '
  await page.loadData()
  await ledger.save()
  expect([ledger.form.value.title, ledger.showAddForm.value]).toEqual([' Fatura hattı ', true])
  expect(ledger.form.value.failure).toContain('Teslimat kaydedilemedi')
  net.routes['POST /api/telemetry/value-ledger'] = {}
  await Promise.all([ledger.save(), ledger.save()])
  expect([ledger.form.value.title, ledger.showAddForm.value]).toEqual(['', false])
  const sent = net.sent('POST /api/telemetry/value-ledger')
  expect(sent).toHaveLength(2)
  const entry = { title: 'Fatura hattı', project_id: 'tovin', monthly_hours_saved: 0, est_market_eur: 1999 }
  expect(sent[1]!.body).toMatchObject(entry)
})

it('looks whether a delivery is there whose answer got lost, and keeps the report until one comes', async () => {
  const { net, page, ledger } = open({ 'POST /api/telemetry/value-ledger': { status: 502, text: '<h1>Bad Gateway' } })
  await page.loadData()
  ledger.form.value.title = 'Fatura hattı'
  net.routes['GET /api/telemetry/efficiency'] = {
    summary,
    value_matrix: { ledger: [delivery, { ...delivery, id: 'b' }] },
  }
  await ledger.save()
  await vi.waitFor(() => expect(page.view.value?.ledger).toHaveLength(2))
  vi.useFakeTimers()
  const looks = [{ status: 502, text: '<h1>Bad Gateway' }, report]
  net.routes['GET /api/telemetry/efficiency'] = () => looks.shift()
  await ledger.save()
  await vi.advanceTimersByTimeAsync(1000)
  expect([page.view.value?.ledger.length, page.failure.value]).toEqual([2, ''])
  await vi.advanceTimersByTimeAsync(5000)
  expect(page.view.value?.ledger).toHaveLength(1)
  vi.useRealTimers()
})

it('says of a delivery without an answer that it may be there, also after a reload', async () => {
  const { ledger } = open({ 'POST /api/telemetry/value-ledger': () => new Promise(() => {}) })
  const toldByNextPage = () => open().ledger.form.value.failure
  ledger.form.value.title = 'Fatura hattı'
  void ledger.save()
  expect(toldByNextPage()).toContain('kaydedilmiş olabilir')
  const next = open({ 'POST /api/telemetry/value-ledger': { status: 502, text: '<h1>Bad Gateway</h1>' } })
  await next.ledger.save()
  expect(toldByNextPage()).toContain('kaydedilmiş olabilir')
  next.net.routes['POST /api/telemetry/value-ledger'] = {}
  await next.ledger.save()
  expect([next.ledger.form.value.title, toldByNextPage()]).toEqual(['', ''])
})
