import { enter } from '../tests/support/browser.ts'
import { inMs, median, openBrowser, openServer, type Figure, type Often } from './measurement.ts'

const ROUNDS = 12
/** The last look of each round asks for the most. */
const LOOKS = 4
const SETTLE_MS = 150

/** What the look at the server costs that an open page takes every 15 seconds while nothing happens. */
export default async function* idlePoll(often: Often): AsyncGenerator<Figure> {
  const browser = await openBrowser()
  const server = await openServer({ seed: true })
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  await page.addInitScript({
    content: `
      const start = window.setInterval
      window.setInterval = (action, every) => {
        if (every === 15000) window.poll = action
        return start(action, every)
      }`,
  })
  await enter(page, server.url)
  await page.waitForTimeout(4000)

  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable')
  /** Milliseconds that the page's thread has worked. The browser does not count the replies' share as script. */
  const workTime = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
  }
  const costOf = async (action: string) => {
    const before = await workTime()
    await page.evaluate(action)
    await page.waitForTimeout(SETTLE_MS)
    return (await workTime()) - before
  }

  const idle: number[] = []
  const looks: number[] = []
  for (let look = 0; look < LOOKS * often(ROUNDS); look++) {
    idle.push(await costOf('setTimeout(() => {})'))
    looks.push(await costOf('setTimeout(poll)'))
  }
  const heaviest = looks.filter((_, look) => look % LOOKS === LOOKS - 1)
  const goal = 'under 5 ms'
  yield { what: 'work for one look, the idle page taken off', figure: inMs(median(looks) - median(idle)), goal }
  yield {
    what: 'the same for every fourth, which asks for the most',
    figure: inMs(median(heaviest) - median(idle)),
    goal,
  }
}
