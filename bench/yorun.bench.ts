import type { CDPSession } from '@playwright/test'
import { resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { frameFigures, framesWhile } from './frames.ts'
import { inMs, median, openBrowser, type Figure, type Often } from './measurement.ts'

const SLOWDOWN = 4
const STARTS = 5

async function workOf(session: CDPSession) {
  const { metrics } = await session.send('Performance.getMetrics')
  return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value
}

/** How soon the learning app can be read on a slow tablet, and whether its cards follow the finger. */
export default async function* yorun(often: Often): AsyncGenerator<Figure> {
  const browser = await openBrowser()
  const context = await browser.newContext({ viewport: { width: 1180, height: 820 }, hasTouch: true, offline: true })
  await context.addInitScript(() => {
    localStorage.setItem('tovin_device_id', 'dev_a')
    localStorage.setItem('tovin_device_token', 'secret')
    localStorage.setItem('tovin_device_approved_cache', '1')
    sessionStorage.setItem('tovin_yorun_session_unlocked', '1')
    sessionStorage.setItem('tovin_yorun_session_user', JSON.stringify({ username: 'lomi', role: 'student' }))
  })
  const page = await context.newPage()
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })

  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const starts: number[] = []
  const works: number[] = []
  for (let start = 0; start < often(STARTS); start++) {
    await page.goto(pathToFileURL(resolve('dist/yorun.html')).href)
    await page.locator('.story-text').first().waitFor()
    works.push(await workOf(session)) // counted anew for each page
    const painted = await page.evaluate(() => {
      const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
      return performance.getEntriesByName('first-contentful-paint')[0]!.startTime - navigation!.responseEnd
    })
    starts.push(painted)
  }
  const what = `from the file to the first card, ${SLOWDOWN}× slowed`
  yield { what, figure: inMs(median(starts)), goal: 'below 1000 ms' }
  // A busy machine lets the page wait, but gives it no more to do.
  yield { what: `${what}: the page's own work`, figure: inMs(median(works)), goal: 'below 1000 ms' }

  await page.getByRole('button', { name: '✕ Kapat' }).click()
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  const swiped = await framesWhile(page, session, async () => {
    for (let card = 0; card < often(6); card++) {
      await touch('touchStart', { x: 800, y: 600 })
      for (let step = 1; step <= 25; step++) {
        await touch('touchMove', { x: 800 - 14 * step, y: 600 })
        await page.waitForTimeout(8)
      }
      await touch('touchEnd')
      await page.waitForTimeout(400)
    }
  })
  yield* frameFigures(`swiping cards, ${SLOWDOWN}× slowed`, swiped)
}
