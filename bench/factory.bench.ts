import { startServer } from '../tests/support/startServer.ts'
import { inMs, median, openBrowser, type Figure } from './measurement.ts'

const SLOWDOWN = 4
const GOAL_MS = 200
const OPENINGS = 9

/** How soon the factory shows its first screen when it is opened again, on a slow phone. */
export default async function* factory(): AsyncGenerator<Figure> {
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

  const times: number[] = []
  for (let opening = 0; opening <= OPENINGS; opening++) {
    await page.getByRole('button', { name: /Profil/ }).click()
    const entry = page.getByRole('button', { name: /Yazılım Fabrikası/ })
    await entry.waitFor()
    const took = await entry.evaluate(async (button: HTMLElement) => {
      const begun = performance.now()
      button.click()
      while (!document.body.textContent?.includes('7 Birim')) await new Promise(requestAnimationFrame)
      await new Promise(requestAnimationFrame)
      return performance.now() - begun
    })
    times.push(took)
    await page.getByRole('dialog', { name: 'Yazılım Fabrikası' }).getByRole('button', { name: 'Kapat' }).click()
    await page.waitForTimeout(600)
  }
  const [first, ...again] = times
  yield { what: `first opening, ${SLOWDOWN}× slowed`, figure: inMs(first!) }
  yield { what: `opening again, ${SLOWDOWN}× slowed`, figure: inMs(median(again)), goal: `under ${GOAL_MS} ms` }

  await browser.close()
  await server.close()
}
