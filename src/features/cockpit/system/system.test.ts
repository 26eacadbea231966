// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import { createWorkspace } from '@/main/createWorkspace'
import { provideWorkspace } from '@/workspace'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { cpuColor, healthTone, ringOffset } from './health'
import TovinTelemetryUi from './TovinTelemetryUi.vue'

it.each([
  [undefined, 'grey'],
  [90, 'green'],
  [89, 'amber'],
  [70, 'amber'],
  [69, 'rose'],
  [0, 'rose'],
])('shows a health of %s in %s', (score, tone) => expect(healthTone(score)).toBe(tone))

it.each([
  [49, '#10b981'],
  [50, '#f59e0b'],
  [80, '#f43f5e'],
])('shows a load of %s in %s', (load, color) => expect(cpuColor(load)).toBe(color))

it('fills a ring between nothing and all', () => {
  expect([-5, 0, 50, 100, 130].map((percent) => Math.round(ringOffset(percent)))).toEqual([251, 251, 126, 0, 0])
})

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const SYSTEM = 'GET /api/telemetry/system'

async function place(answer: unknown, props = {}) {
  const net = fakeNetwork({ [SYSTEM]: answer })
  const app = createApp({ render: () => h(TovinTelemetryUi, props) })
  provideWorkspace(app, createWorkspace(net.network))
  const root = document.createElement('div')
  app.mount(root)
  const pass = async (milliseconds: number) => {
    await vi.advanceTimersByTimeAsync(milliseconds)
    await nextTick()
    return root.textContent!
  }
  return { ...net, app, root, pass }
}

it('shows what it is told, keeps it when nothing is told, and asks no more when it is taken away', async () => {
  const { app, pass, routes, sent } = await place({ status: 503, body: { cpu: 61, memory: 70, health_score: 88 } })
  const shown = await pass(10)
  expect(shown).toContain('61%')
  expect(shown).toContain('88% Sağlık')
  expect(shown).toContain('— Ajan')

  routes[SYSTEM] = { detail: 'Olmadı' }
  expect(await pass(20_000)).toContain('61%')
  routes[SYSTEM] = { cpu: 5, active_devices: 3 }
  const changed = await pass(20_000)
  expect(changed).toContain('3 Ajan')
  expect(changed).toContain('—% Sağlık')
  expect(sent(SYSTEM)).toHaveLength(3)
  app.unmount()
  await pass(60_000)
  expect(sent(SYSTEM)).toHaveLength(3)
})

it('writes into the record that it was given, and asks at once when it is told to', async () => {
  const telemetryData = { activeAgents: 1, latencyMs: 5, tokenBurnRate: 7, events: [] }
  const onRefreshTelemetry = vi.fn()
  const { pass, root, sent } = await place(
    { cpu: 12, memory: 3, health_score: 99 },
    { telemetryData, onRefreshTelemetry },
  )
  await pass(10)
  expect(telemetryData).toMatchObject({ cpu: 12, healthScore: 99, activeAgents: 1 })
  root.querySelector<HTMLButtonElement>('[title="Yenile"]')!.click()
  expect([sent(SYSTEM).length, onRefreshTelemetry.mock.calls.length]).toEqual([2, 1])
})
