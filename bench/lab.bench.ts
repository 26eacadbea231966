/*
 * Drags the map with a synthetic finger while frames are recorded, once with 60 entries and once
 * with 600. The route handler multiplies the server's real catalog to the current count, and a
 * reload before each round makes the page start with it. framesWhile records the drag and
 * frameFigures turns the record into figures.
 */
import type { DuviVozCatalog } from '../src/wire/lab.ts'
import { enter } from '../tests/support/browser.ts'
import { frameFigures, framesWhile } from './frames.ts'
import { openBrowser, openServer, type Figure, type Often } from './measurement.ts'

const SLOWDOWN = 4

/** How smoothly the lab's map follows the finger on a slow phone, with all its leaves. */
export default async function* lab(often: Often): AsyncGenerator<Figure> {
  const browser = await openBrowser()
  const server = await openServer()
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })
  const page = await context.newPage()
  let count = 0
  await page.route('**/api/repo-lab', async (route) => {
    const reply = await route.fetch()
    const catalog: DuviVozCatalog = await reply.json()
    // Goes round the catalog until count is reached, and the index keeps the ids distinct. With 25
    // repos, index 27 is the third repo again, its id ending in `-27`. The catalog needs at least
    // one.
    const repos = Array.from({ length: count }, (_, index) => {
      const item = catalog.repos[index % catalog.repos.length]!
      return { ...item, id: `${item.id}-${index}` }
    })
    await route.fulfill({ response: reply, json: { ...catalog, repos } })
  })
  await enter(page, server.url)
  const session = await context.newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })

  // The loop assigns the outer count, which the route handler reads at each request.
  for (count of [60, 600].slice(0, often(2))) {
    // Loading and finding the map run at full speed; the slowdown returns just before the drag.
    await session.send('Emulation.setCPUThrottlingRate', { rate: 1 })
    await page.reload()
    await page.getByRole('button', { name: /Profil/ }).click()
    await page.getByRole('button', { name: /Repo Laboratuvarı/ }).click()
    await page.getByRole('button', { name: /Tüm Yapraklar/ }).click()
    const map = page.getByRole('group', { name: 'Zihin haritası' })
    await map.evaluate((element) => element.scrollIntoView({ block: 'end' }))
    const { x, y, height } = (await map.boundingBox())!
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
    await page.waitForTimeout(1000)
    // Beside the root, where nothing can be pressed.
    const from = { x: Math.round(x + 60), y: Math.round(y + height / 2 + 110) }
    const dragged = await framesWhile(page, session, async () => {
      // The distances add up to -250, 250, -250 and 250, so the map swings evenly about its start.
      for (const yDistance of [-250, 500, -500, 500].slice(0, often(4)))
        await session.send('Input.synthesizeScrollGesture', {
          ...from,
          yDistance,
          speed: 600,
          gestureSourceType: 'touch',
        })
    })
    yield* frameFigures(`dragging ${count} finds, ${SLOWDOWN}× slowed`, dragged)
  }
}
