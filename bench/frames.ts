import type { CDPSession, Page } from '@playwright/test'
import { inMs, type Figure } from './measurement.ts'

const FRAME_MS = 1000 / 60

/** The time between every two frames while something goes on, and the page's own work in all of them. */
export async function framesWhile(page: Page, session: CDPSession, action: () => Promise<void>) {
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

export function* frameFigures(
  what: string,
  { frames, worked }: Awaited<ReturnType<typeof framesWhile>>,
): Generator<Figure> {
  const total = frames.reduce((sum, frame) => sum + frame, 0)
  const rate = ((1000 * frames.length) / total).toFixed(1)
  const late = frames.filter((frame) => frame > 1.5 * FRAME_MS).length
  yield { what: `${what}: frames a second`, figure: rate, goal: 'at least 59' }
  yield { what: `${what}: frames that came late`, figure: `${late} of ${frames.length}` }
  // A busy machine makes frames late, but not longer: this figure holds on any.
  yield { what: `${what}: the page's own work in a frame`, figure: inMs(worked / frames.length), goal: 'below 16.7 ms' }
}
