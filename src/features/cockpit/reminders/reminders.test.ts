// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import type { CockpitReminder } from '@/wire/cockpit'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { formatReminderAmount } from './amount'
import { createReminders } from './createReminders'
import { formatReminderDate, getReminderCountdown } from './due'

it.each([
  [1234.5, 'usd', '$1.234,50'],
  [1234.5, undefined, '1.234,50 €'],
  [5, 'GBP', '5,00 GBP'],
  [0, 'TRY', '0,00 ₺'],
  ['beş', 'EUR', ''],
  [null, 'EUR', ''],
])('writes %s %s as %s', (amount, currency, text) => expect(formatReminderAmount(amount, currency)).toBe(text))

const now = new Date('2026-03-27T23:30')

// The clocks change on the 29th.
it.each([
  ['2026-03-26', '26/03/2026', '1 gün gecikti', 'rose'],
  ['2026-03-27', '27/03/2026', 'Bugün son gün', 'orange'],
  ['2026-04-01', '01/04/2026', '5 gün kaldı', 'amber'],
  ['2026-04-02T01:00', '02/04/2026', '6 gün kaldı', 'green'],
  ['ay sonu', 'ay sonu', '', 'grey'],
  ['', '-', '', 'grey'],
])('tells of "%s": %s, %s', (due, date, text, tone) => {
  expect(formatReminderDate(due)).toBe(date)
  expect(getReminderCountdown(due, now)).toEqual({ text, tone })
})

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

const GET = 'GET /api/cockpit/reminders'
const POST = 'POST /api/cockpit/reminders'
const reminder = (id: number, facts: Partial<CockpitReminder> = {}) => ({ id, title: 'x', status: 'active', ...facts })

function page(routes: Record<string, unknown>) {
  const net = fakeNetwork(routes)
  const workspace = createWorkspace(net.network)
  return { ...net, reminders: workspace.insideOf(createReminders), told: workspace.toast.updateGuideToast }
}

it('adds up what is open in euros', async () => {
  const { reminders } = page({
    [GET]: {
      reminders: [
        reminder(1, { amount: 100 }),
        reminder(2, { amount: 50, currency: 'eur', status: 'beklemede' }),
        reminder(3, { amount: 30, currency: 'USD' }),
        reminder(4, { amount: 70, currency: 'EUR', status: 'completed' }),
      ],
    },
  })
  await reminders.fetchCockpitReminders()
  expect([reminders.totalActiveRemindersEur.value, reminders.activeCockpitRemindersCount.value]).toEqual([150, 3])
  reminders.cockpitReminderFilter.value = 'completed'
  expect(reminders.filteredCockpitReminders.value.map(({ id }) => id)).toEqual([4])
})

it('says that nobody knows of any, while the list has never been read', async () => {
  const { reminders, routes } = page({ [GET]: { status: 500 } })
  await reminders.fetchCockpitReminders()
  expect(reminders.hasMissedReminders.value).toBe(true)
  routes[GET] = { reminders: [] }
  await reminders.fetchCockpitReminders()
  expect(reminders.hasMissedReminders.value).toBe(false)
})

it('keeps what was typed until it is saved, and saves it once', async () => {
  const { reminders, routes, sent, told } = page({ [GET]: { reminders: [reminder(1)] }, [POST]: { status: 500 } })
  reminders.showNewReminderForm.value = true
  await reminders.createCockpitReminder()
  expect(sent(POST)).toEqual([])

  Object.assign(reminders.newCockpitReminder.value, { title: ' Kira ', reference_code: ' RF1 ' })
  await reminders.createCockpitReminder()
  expect([reminders.showNewReminderForm.value, reminders.newCockpitReminder.value.title]).toEqual([true, ' Kira '])
  expect(told.value).toContain('Hatırlatma kaydedilemedi')

  routes[POST] = {}
  await Promise.all([reminders.createCockpitReminder(), reminders.createCockpitReminder()])
  expect(sent(POST)).toHaveLength(2)
  expect(sent(POST)[1]!.body).toEqual({
    title: 'Kira',
    category: 'bill',
    priority: 'high',
    due_at: null,
    amount: null,
    currency: 'EUR',
    reference_code: 'RF1',
    details: '',
    project_id: 'tovin',
    source: 'manual',
  })
  expect([reminders.showNewReminderForm.value, reminders.newCockpitReminder.value.title]).toEqual([false, ''])
  expect(reminders.cockpitReminders.value).toHaveLength(1)
})

it('says that a change may be made already when only a gateway has answered', async () => {
  const lost = { status: 502, text: '<h1>Bad Gateway' }
  const rent = 'cockpit/reminders/1'
  const { reminders, sent, told } = page({
    [GET]: { reminders: [] },
    [POST]: lost,
    [`PATCH /api/${rent}`]: lost,
    [`DELETE /api/${rent}`]: lost,
  })
  reminders.newCockpitReminder.value.title = 'Kira'
  const { createCockpitReminder, toggleCockpitReminderStatus, deleteCockpitReminder } = reminders
  for (const change of [createCockpitReminder, toggleCockpitReminderStatus, deleteCockpitReminder]) {
    told.value = ''
    await change(reminder(1) as CockpitReminder)
    expect(told.value).toMatch(/^Hatırlatma: .*yine de yapılmış olabilir/)
  }
  expect(sent(GET)).toHaveLength(3)
})

it('marks and removes by what the server says', async () => {
  const { reminders, routes, sent } = page({ [GET]: { reminders: [] }, 'PATCH /api/cockpit/reminders/a%2Fb': {} })
  const paid = { ...reminder(1), id: 'a/b', status: 'completed' } as CockpitReminder
  await reminders.toggleCockpitReminderStatus(paid)
  expect(sent('PATCH /api/cockpit/reminders/a%2Fb')[0]!.body).toEqual({ status: 'active' })
  expect(sent(GET)).toHaveLength(1)

  // It was removed on another device.
  routes['DELETE /api/cockpit/reminders/a%2Fb'] = { status: 404 }
  await reminders.deleteCockpitReminder(paid)
  expect(sent(GET)).toHaveLength(2)
})

it('removes once, and at once what has just been marked as paid', async () => {
  const { reminders, routes, sent } = page({
    'PATCH /api/cockpit/reminders/*': {},
    'DELETE /api/cockpit/reminders/*': {},
  })
  routes[GET] = { reminders: [reminder(1)] }
  await reminders.fetchCockpitReminders()
  const [rent] = reminders.cockpitReminders.value as [CockpitReminder]
  const { toggleCockpitReminderStatus, deleteCockpitReminder } = reminders
  await Promise.all([toggleCockpitReminderStatus(rent), deleteCockpitReminder(rent), deleteCockpitReminder(rent)])
  expect(sent('DELETE /api/cockpit/reminders/1')).toHaveLength(1)
})
