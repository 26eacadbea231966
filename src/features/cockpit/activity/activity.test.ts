import { expect, it, vi } from 'vitest'
import type { CockpitDay, CockpitHour } from '@/wire/cockpit'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { createActivity } from './createActivity'
import { getHeatmapColorClass } from './heat'
import { formatCompactNumber } from './numbers'

it.each([
  [73_383_363, '73,4M'],
  [984_194_401, '984,2M'],
  [999_950, '1000,0k'],
  [1e9, '1,0B'],
  [1000, '1,0k'],
  [999, '999'],
  ['çok', '0'],
  [undefined, '0'],
])('writes %s as %s', (value, text) => expect(formatCompactNumber(value)).toBe(text))

it.each([
  [1, 0, 'silent'],
  [0.24, 3, 'low'],
  [0.25, 3, 'medium'],
  [0.55, 3, 'high'],
  [0.85, 3, 'peak'],
])('shows an hour of intensity %s with %s prompts as %s', (intensity, count, heat) =>
  expect(getHeatmapColorClass(intensity, count)).toBe(heat),
)

const day = (date: string, duration_sec?: number): CockpitDay => {
  return { date, label: `${date} Ara`, day_name: 'Salı', duration_sec, duration_formatted: '' }
}
const hour = (at: number, prompt_count: number): CockpitHour => {
  return { hour: at, label: `${at}:00`, prompt_count, intensity: 0, duration_formatted: '0 dk' }
}

function page(body: unknown) {
  const net = fakeNetwork({ 'GET /api/telemetry/cockpit': () => body })
  return { ...net, ...createWorkspace(net.network).insideOf(createActivity) }
}

it('finds the greatest day and hour, the first among equals', async () => {
  const activity = page({
    daily_series: [day('1'), day('2', 90), day('3', 90)],
    heatmap_today: [hour(0, 0), hour(1, 0)],
    heatmap_all: [hour(0, 2), hour(1, 5), hour(2, 5)],
  })
  await activity.readActivity()
  expect([activity.peakDurationDay.value!.date, activity.maxDailyDurationSec.value]).toEqual(['2', 90])
  expect(activity.maxDailyPrompts.value).toBe(1)
  expect(activity.activeHeatmapPeak.value!.hour).toBe(0)
  activity.activeHeatmapMode.value = 'all'
  expect([activity.activeHeatmapPeak.value!.hour, activity.activeHeatmapTotalPrompts.value]).toEqual([1, 12])
})

it('shows no figure that the server has not told, and keeps what it shows when an answer is no telemetry', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const activity = page({ kpis: { total_prompts: 1 } })
  await activity.readActivity()
  expect([activity.kpis.value, activity.dailySeries.value, activity.told(2040)]).toEqual([{}, [], '—'])

  activity.routes['GET /api/telemetry/cockpit'] = { daily_series: [day('1', 5)] }
  await activity.readActivity()
  expect([activity.kpis.value, activity.told(2040)]).toEqual([{}, '2.040'])
  activity.routes['GET /api/telemetry/cockpit'] = { status: 500, body: { daily_series: [] } }
  await activity.readActivity()
  expect(activity.dailySeries.value).toHaveLength(1)
})
