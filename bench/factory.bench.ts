/*
 * Opens and closes the same dialog repeatedly on one page with a slowed processor, and yields the
 * first opening apart from the median of the later ones. Each time is taken inside the page, from
 * the click until the text with the count is there and one more frame has begun.
 */
import { enter } from '../tests/support/browser.ts'
import { inMs, median, openBrowser, openServer, type Figure, type Often } from './measurement.ts'

const SLOWDOWN = 4
const GOAL_MS = 200
const OPENINGS = 9

/** How soon the factory shows its first screen when it is opened again, on a slow phone. */
export default async function* factory(often: Often): AsyncGenerator<Figure> {
  const browser = await openBrowser()
  const server = await openServer({ seed: true })
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
  const page = await context.newPage()
  await enter(page, server.url)
  await page.waitForLoadState('networkidle')
  const session = await context.newCDPSession(page)
  // Set after loading, so that just the openings are slowed.
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })

  const times: number[] = []
  // The `<=` makes one opening more than asked: ten for nine. Even when often answers 1 there are
  // two, so the median of the later ones has a value.
  for (let opening = 0; opening <= often(OPENINGS); opening++) {
    await page.getByRole('button', { name: /Profil/ }).click()
    const entry = page.getByRole('button', { name: /Yazılım Fabrikası/ })
    await entry.waitFor()
    // Both clock readings are taken in the page, so the round trip between test and browser is not
    // in the figure.
    const took = await entry.evaluate(async (button: HTMLElement) => {
      const begun = performance.now()
      button.click()
      while (!/\d Birim/.test(document.body.textContent)) {
        if (performance.now() - begun > 20_000) throw new Error('The factory showed no count of its departments.')
        await new Promise(requestAnimationFrame)
      }
      await new Promise(requestAnimationFrame)
      return performance.now() - begun
    })
    times.push(took)
    await page.getByRole('dialog', { name: 'Yazılım Fabrikası' }).getByRole('button', { name: 'Kapat' }).click()
    // The text of the last opening must be gone before the next click, or the loop that looks for
    // it would end at once.
    await page.waitForTimeout(600)
  }
  const [first, ...again] = times
  yield { what: `first opening, ${SLOWDOWN}× slowed`, figure: inMs(first!) }
  yield { what: `opening again, ${SLOWDOWN}× slowed`, figure: inMs(median(again)), goal: `under ${GOAL_MS} ms` }
}
