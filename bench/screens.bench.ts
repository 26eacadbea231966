/*
 * Records frames in three stretches on one slowed page: a finger swinging over the strip, the
 * first visit to four screens, and later changes among them. The order matters, since a screen can
 * be visited for the first time just once. framesWhile needs the metrics that Performance.enable
 * switches on.
 */
import { enter } from '../tests/support/browser.ts'
import { frameFigures, framesWhile } from './frames.ts'
import { openBrowser, openServer, type Figure, type Often } from './measurement.ts'

const SLOWDOWN = 4

/** Whether the strip and the screens follow without a stutter on a slow phone. */
export default async function* screens(often: Often): AsyncGenerator<Figure> {
  const browser = await openBrowser()
  const server = await openServer({ seed: true })
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
  const page = await context.newPage()
  await enter(page, server.url)
  await page.waitForLoadState('networkidle')
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })

  // A touchEnd is sent without points, which tells the browser that no finger is left.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const dragged = await framesWhile(page, session, async () => {
    await touch('touchStart', { x: 250, y: 26 })
    for (let step = 0; step < 20 * often(9); step++) {
      // Starts at x = 250, where the finger was set down, so there is no jump. It then swings
      // between 150 and 250, once in about 75 steps, or some 2.4 times in 180.
      await touch('touchMove', { x: 200 + 50 * Math.cos(step / 12), y: 26 })
      await page.waitForTimeout(8)
    }
    await touch('touchEnd')
  })
  yield* frameFigures(`dragging the strip, ${SLOWDOWN}× slowed`, dragged)

  const visit = (...ids: string[]) =>
    framesWhile(page, session, async () => {
      for (const id of ids.slice(0, often(ids.length))) {
        await page.evaluate((screen) => window.switchMainScreen?.(screen), id)
        // The pause lies inside the recording, so the frames after a change count as well as the
        // change itself.
        await page.waitForTimeout(400)
      }
    })
  const others = ['crm', 'tasks', 'radar', 'cockpit']
  yield* frameFigures(`first visits to screens, ${SLOWDOWN}× slowed`, await visit(...others))
  const later = await visit('chat', ...others, 'chat', 'crm', 'chat')
  yield* frameFigures(`changing screens afterwards, ${SLOWDOWN}× slowed`, later)
}
