import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import type { ChatMessage } from '../../src/wire/conversations.ts'
import type { EfficiencyReport } from '../../src/wire/efficiency.ts'
import { createDevice } from '../../tests/support/serverDevice.ts'
import { ownerPin, startServer, type TestServer } from '../../tests/support/startServer.ts'
import { reportOn } from './efficiency.ts'
import type { Delivery } from './ledger.ts'
import { weeksOf } from './weeks.ts'
import { type Aim, aimOf, type Task, tasksIn, type Work } from './work.ts'

const noon = Date.parse('2026-12-16T12:00Z') / 1000
const day = 86_400
const task = (daysAgo: number, project_id: string, aim: Aim, facts: Partial<Task> = {}): Task => {
  const at = noon - daysAgo * day
  return { at, project_id, aim, topic: 'Fatura', seconds: 1800, tool_calls: 4, tokens: 100, ...facts }
}
const naming = (name: string) => ({ name, color: '#38bdf8' })
const report = (work: Work, deliveries: Delivery[] = []) =>
  reportOn(weeksOf(work, deliveries, noon), deliveries, naming)

test.each([
  ['Bu hâlâ olmadı, yine dene', 'redo'],
  ['Giriş ekranındaki hatayı bul', 'fix'],
  ['Faturalara bir sütun ekle', 'new'],
  ['Dün kaç sipariş vardı?', 'know'],
])('hears in "%s" what is asked for: %s', (prompt, aim) => expect(aimOf(prompt)).toBe(aim))

test('reads the finished answers of a conversation, each with its prompt', () => {
  const finished_at_iso = '2026-12-16T12:00:00Z'
  const messages: ChatMessage[] = [
    { id: 'p1', sender: 'user', text: 'Yine olmadı' },
    { id: 'a1', sender: 'tovin', text: '…', db_task_id: 'turn', finished_at_iso, duration: 20, tokens: { net: 50 } },
    { id: 'p2', sender: 'user', text: 'Rapor yaz' },
    { id: 'a2', sender: 'tovin', text: '', isStreaming: true },
  ]
  expect(tasksIn(messages, 'pendro', 'Fatura')).toEqual([
    {
      id: 'turn',
      at: noon,
      project_id: 'pendro',
      topic: 'Fatura',
      aim: 'redo',
      seconds: 20,
      tool_calls: 0,
      tokens: 50,
    },
  ])
})

test('counts the weeks from the first work to today, and compares both ends', () => {
  const tasks = [
    task(13, 'tovin', 'new', { tool_calls: 12 }),
    task(12, 'tovin', 'redo', { tool_calls: 12 }),
    task(1, 'pendro', 'new'),
    task(0, 'tovin', 'fix'),
  ]
  const commits = [{ at: noon, project_id: 'pendro', aim: 'new' as const, files: ['a/b.py'] }]
  const { summary, weekly_series, hotspots, totals, period } = report({ tasks, commits })
  expect(period).toMatchObject({ days_active: 14, start_date: '03.12.2026', latest_date: '16.12.2026' })
  expect(weekly_series).toMatchObject([
    { label: '3 Ara', tasks: 2, rework_pct: 50, first_pass_pct: 50, venture_share_pct: 0, tovin_rework: 1 },
    { label: '10 Ara', tasks: 2, rework_pct: 0, first_pass_pct: 100, venture_share_pct: 50, tasks_per_hour: 2 },
  ])
  expect(summary).toMatchObject({
    rework_rate: { early: 50, recent: 0, ratio: 50 },
    avg_tool_calls: { early: 12, recent: 4, ratio: 3 },
    feat_rate: { early: 50, recent: 50, delta_pp: 0 },
  })
  expect(hotspots).toEqual([
    { short_name: 'b.py', project_id: 'pendro', file: 'a/b.py', early_touches: 0, recent_touches: 1, delta: 1 },
  ])
  expect(totals).toMatchObject({ tasks: 4, net_hours: 2, commits: 1, repos_scanned: 1, active_projects: 2 })
})

test('adds up what it lists, row by row', () => {
  const delivery = { day: 20_000, tier: 'T1', reuse_multiplier: 1, live_status: 'live', est_market_eur: 0 }
  const deliveries = ['a', 'b', 'c'].map((id) => ({ ...delivery, id, monthly_hours_saved: 3.25 }) as Delivery)
  const { summary, value_matrix } = report({ tasks: [], commits: [] }, deliveries)
  expect(value_matrix!.ledger!.map((row) => row.effective_hours_saved)).toEqual([3.3, 3.3, 3.3])
  expect(summary.total_monthly_hours_saved).toBe(9.9)
})

test('has a whole report also where nothing was done yet', () => {
  const { summary, weekly_series, totals } = report({ tasks: [], commits: [] })
  expect(JSON.stringify([summary, totals])).not.toContain('null') // as which NaN would arrive
  expect(summary).toMatchObject({ rework_rate: { early: 0, recent: 0, ratio: 1 }, efficiency_multiplier: 1 })
  expect(weekly_series).toEqual([])
})

describe('the ledger', () => {
  let server: TestServer
  let phone: ReturnType<typeof createDevice>
  const entry = {
    title: 'Fatura hattı',
    project_id: 'pendro',
    tier: 'T4',
    reuse_multiplier: 2,
    live_status: 'live',
    monthly_hours_saved: 80,
    est_market_eur: 3000,
    evidence: '',
  }
  beforeEach(async () => {
    server = await startServer()
    phone = createDevice(server)
    await phone.register()
  })
  afterEach(() => server.close())

  test('is read by every admitted device, and changed or sent only by an administrator', async () => {
    const changes = [
      ['POST', 'value-ledger', entry],
      ['PATCH', 'value-ledger/a', { live_status: 'draft' }],
      ['POST', 'weekly-report/send', { include_archive: false }],
    ] as const
    for (const [method, path, body] of changes)
      expect((await phone.ask(method, `/api/telemetry/${path}`, body)).status).toBe(403)
    expect((await read()).value_matrix!.ledger).toEqual([])
    expect((await phone.ask('GET', '/api/control/outbox')).body).toEqual({ letters: [] })
  })

  const read = async (): Promise<EfficiencyReport> => (await phone.ask('GET', '/api/telemetry/efficiency')).body

  test('weighs a delivery by its reach and by how far it is live, in both places that tell of it', async () => {
    const login = { username: 'orvel', pin: ownerPin, project_id: 'tovin' }
    const { user_token } = (await phone.ask('POST', '/api/auth/user-login', login)).body
    const owner = { 'x-user-token': user_token }
    const add = (change: object) => phone.ask('POST', '/api/telemetry/value-ledger', { ...entry, ...change }, owner)
    expect((await add({ title: '  ' })).status).toBe(400)
    expect((await add({ reuse_multiplier: 9 })).status).toBe(400)
    expect((await add({})).status).toBe(200)
    const [listed] = (await read()).value_matrix!.ledger!
    expect(listed).toMatchObject({ effective_points: 100, effective_hours_saved: 160, effective_market_eur: 6000 })

    const change = (id: string) =>
      phone.ask('PATCH', `/api/telemetry/value-ledger/${id}`, { live_status: 'staging' }, owner)
    expect((await change('yok')).status).toBe(404)
    expect((await change(listed!.id)).status).toBe(200)
    const { summary, value_matrix } = await read()
    const figures = { total_effective_points: 40, total_monthly_hours_saved: 64, fte_equivalent: 0.4 }
    expect(summary).toMatchObject(figures)
    expect(value_matrix!.summary).toMatchObject({ ...figures, tier_counts: { T4: 1 }, status_counts: { live: 0 } })
  })
})
