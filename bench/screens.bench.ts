import type { CDPSession, Page } from '@playwright/test'
import { startServer } from '../server/testing/startServer.ts'
import { inMs, openBrowser, type Figure } from './measurement.ts'

const SLOWDOWN = 4
const FRAME_MS = 1000 / 60

/** Whether the strip and the screens follow without a stutter on a slow phone. */
export default async function* screens(): AsyncGenerator<Figure> {
  const browser = await openBrowser()
  const server = await startServer({ seed: true })
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
  const page = await context.newPage()
  await page.goto(server.url)
  await page.getByLabel('Erişim Gerekçesi').fill('Ölçüm')
  await page.getByRole('button', { name: 'Giriş Yetkisi Talep Et' }).click()
  await page.locator('#main-workspace').waitFor()
  await page.waitForLoadState('networkidle')
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })

  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const dragged = await framesWhile(page, session, async () => {
    await touch('touchStart', { x: 250, y: 26 })
    for (let step = 0; step < 180; step++) {
      await touch('touchMove', { x: 200 + 50 * Math.cos(step / 12), y: 26 })
      await page.waitForTimeout(8)
    }
    await touch('touchEnd')
  })
  yield* figures('dragging the strip', dragged)

  const changed = await framesWhile(page, session, async () => {
    for (const id of ['crm', 'tasks', 'radar', 'cockpit', 'chat', 'crm', 'chat']) {
      await page.evaluate((screen) => window.switchMainScreen?.(screen), id)
      await page.waitForTimeout(400)
    }
  })
  yield* figures('changing screens', changed)

  await browser.close()
  await server.close()
}

/** The time between every two frames while something goes on, and the page's own work in all of them. */
async function framesWhile(page: Page, session: CDPSession, action: () => Promise<void>) {
  const work = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const frames = await page.evaluateHandle<number[]>(`{
    const times = []
    requestAnimationFrame(function note(time) {
      times.push(time)
      requestAnimationFrame(note)
    })
    times
  }`)
  const before = await work()
  await action()
  const worked = (await work()) - before
  const times = await frames.evaluate((list) => [...list])
  return { worked, frames: times.slice(1).map((time, index) => time - times[index]!) }
}

function* figures(what: string, { frames, worked }: Awaited<ReturnType<typeof framesWhile>>): Generator<Figure> {
  const total = frames.reduce((sum, frame) => sum + frame, 0)
  const rate = ((1000 * frames.length) / total).toFixed(1)
  const late = frames.filter((frame) => frame > 1.5 * FRAME_MS).length
  yield { what: `${what}, ${SLOWDOWN}× slowed: frames a second`, figure: rate, goal: 'at least 59' }
  yield { what: `${what}: frames that came late`, figure: `${late} of ${frames.length}` }
  // A busy machine makes frames late, but not longer: this figure holds on any.
  yield { what: `${what}: the page's own work in a frame`, figure: inMs(worked / frames.length), goal: 'below 16.7 ms' }
}
