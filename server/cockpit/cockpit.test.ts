import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import type { CockpitReminder, CockpitTelemetry } from '../../src/wire/cockpit.ts'
import { createDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'
import { calendarOf } from '../calendar.ts'
import type { Task } from '../reports/work.ts'
import { telemetryOf, uptimeText, workTimeText } from './activity.ts'

const task = (at: string, seconds: number, tokens = 100): Task => {
  const facts = { project_id: 'tovin', topic: '', aim: 'new' as const, tool_calls: 0 }
  return { at: Date.parse(at) / 1000, seconds, tokens, ...facts }
}
const count = (tasks: Task[], timezone = 'Europe/Athens') => {
  const calendar = calendarOf({ timezone })
  return telemetryOf(tasks, {
    now: Date.parse('2026-12-16T10:00Z') / 1000,
    days: 3,
    calendar,
    uptime: 90_000,
    agents: 1,
  })
}

test.each([
  [0, '0 dk'],
  [20, '1 dk'],
  [3590, '1s 0d'],
  [8268, '2s 18d'],
])('writes %s seconds of work as %s', (seconds, text) => expect(workTimeText(seconds)).toBe(text))

test.each([
  [2_707_300, '31 gün 8 saat'],
  [3 * 3600 + 300, '3 saat 5 dk'],
  [59, '0 dk'],
])('writes %s seconds of running as %s', (seconds, text) => expect(uptimeText(seconds)).toBe(text))

test('counts work by the days and hours that the asking device shows, not by those of the machine', () => {
  // The first was answered after midnight in Athens.
  const done = [
    task('2026-12-15T22:30Z', 60),
    task('2026-12-16T07:10Z', 120),
    task('2026-12-16T07:50Z', 120),
    task('2026-12-14T07:00Z', 600),
    task('2026-11-01T07:00Z', 300),
  ]
  const { daily_series, heatmap_today, heatmap_all, kpis } = count(done)
  expect(daily_series.map(({ date, prompts_count, duration_sec }) => [date, prompts_count, duration_sec])).toEqual([
    ['2026-12-14', 1, 600],
    ['2026-12-15', 0, 0],
    ['2026-12-16', 3, 300],
  ])
  expect(daily_series[2]).toMatchObject({ label: '16 Ara', day_name: 'Çarşamba', is_today: true })
  expect(heatmap_today![0]).toMatchObject({ prompt_count: 1, intensity: 0.5, is_peak: false })
  expect(heatmap_today![9]).toMatchObject({
    label: '09:00',
    prompt_count: 2,
    is_peak: true,
    duration_formatted: '4 dk',
  })
  expect(heatmap_all![9]!.prompt_count).toBe(4)
  expect(kpis).toMatchObject({ total_prompts: 5, avg_duration_sec: 240, today_prompts: 3, today_tokens: 300 })

  const inBerlin = count(done, 'Europe/Berlin')
  expect(inBerlin.heatmap_today![8]!.prompt_count).toBe(2)
  expect(inBerlin.daily_series.map(({ prompts_count }) => prompts_count)).toEqual([1, 1, 2])
  expect(count(done, 'bilinmiyor')).toEqual(count(done))
})

test('has a whole record where nothing was done', () => {
  const { daily_series, heatmap_today, kpis } = count([])
  expect([daily_series.length, heatmap_today!.some(({ is_peak }) => is_peak), kpis!.avg_duration_sec]).toEqual([
    3,
    false,
    0,
  ])
})

describe('on the server', () => {
  let server: TestServer
  let phone: ReturnType<typeof createDevice>
  beforeEach(async () => {
    server = await startServer()
    phone = createDevice(server)
    await phone.register()
  })
  afterEach(() => server.close())

  const path = '/api/cockpit/reminders'
  const bill = {
    title: 'Elektrik',
    category: 'bill',
    priority: 'high',
    due_at: '2026-12-20',
    amount: 40.5,
    currency: 'EUR',
    reference_code: '',
    details: '',
    project_id: 'tovin',
    source: 'manual',
  }
  const read = async (): Promise<CockpitReminder[]> =>
    (await phone.ask('GET', `${path}?project_id=tovin&status=all`)).body.reminders

  test('keeps reminders, the most pressing first and what is done last', async () => {
    for (const change of [{ title: 'Bir gün', due_at: null }, {}, { title: 'Kira', due_at: '2026-12-18' }])
      expect((await phone.ask('POST', path, { ...bill, ...change })).status).toBe(200)
    expect((await read()).map(({ title }) => title)).toEqual(['Kira', 'Elektrik', 'Bir gün'])

    const rent = `${path}/${(await read())[0]!.id}`
    await phone.ask('PATCH', rent, { status: 'completed' })
    await server.restart()
    expect((await read()).map(({ title, status }) => `${title} ${status}`)).toEqual([
      'Elektrik active',
      'Bir gün active',
      'Kira completed',
    ])
    expect((await phone.ask('DELETE', rent)).status).toBe(200)
    expect((await phone.ask('DELETE', rent)).status).toBe(404)
    expect(await read()).toHaveLength(2)
  })

  test('refuses what is no reminder, and whoever was not admitted', async () => {
    for (const change of [{ title: ' ' }, { amount: -1 }, { category: 'x' }, { due_at: 'yarın' }])
      expect((await phone.ask('POST', path, { ...bill, ...change })).status).toBe(400)
    phone.token = ''
    for (const closed of [path, '/api/telemetry/cockpit', '/api/telemetry/system'])
      expect((await phone.ask('GET', closed)).status).toBe(401)
  })

  test('counts the turns that its own agent has finished', async () => {
    await phone.open()
    phone.say({ action: 'send', conversation_id: 'c1', prompt: 'Merhaba', project_id: 'tovin' })
    await phone.hear('done')
    const { kpis, daily_series }: CockpitTelemetry = (await phone.ask('GET', '/api/telemetry/cockpit?days=14')).body
    expect([kpis!.today_prompts, daily_series.length, daily_series.at(-1)!.prompts_count]).toEqual([1, 14, 1])
    expect((await phone.ask('GET', '/api/telemetry/system')).body.active_devices).toBe(1)
    phone.close()
  })
})
