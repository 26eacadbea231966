/*
 * Measures the processor time of sending a prompt among few conversations and among thousands, and
 * yields both with their ratio. For each size workToSend opens a browser and a server of its own,
 * stores the conversations through the API with fill, reloads the page and sends prompts one after
 * another. The script in send settles when a run counts as drawn.
 */
import type { Page } from '@playwright/test'
import { enter } from '../tests/support/browser.ts'
import { inMs, median, openBrowser, openServer, type Figure, type Often } from './measurement.ts'

const RUNS = 9
const PHONE = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true }

/** Whether a prompt needs no more work after two years than on the first day. */
export default async function* archive(often: Often): AsyncGenerator<Figure> {
  const young = await workToSend(often(RUNS), 4, 0)
  yield { what: 'sending a prompt beside 4 conversations', figure: inMs(young) }
  const [open, closed] = [often(1000), often(2000)]
  const old = await workToSend(often(RUNS), open, closed)
  yield { what: `beside ${open} open and ${closed} closed ones`, figure: inMs(old) }
  yield { what: 'ratio', figure: (old / young).toFixed(2), goal: 'at most 1.5' }
}

/** The page's own work, in processor time, from the press until the prompt's card is drawn. */
async function workToSend(runs: number, open: number, closed: number): Promise<number> {
  const browser = await openBrowser()
  const server = await openServer()
  const page = await (await browser.newContext(PHONE)).newPage()
  await enter(page, server.url)
  await page.evaluate(fill(open, closed))
  await page.reload()
  // fill counts down, so `Sohbet 0` is made last and stays open. The exact match keeps `Sohbet 10`
  // from passing for it.
  await page.getByText(`Sohbet 0`, { exact: true }).first().waitFor({ state: 'attached' })
  const session = await page.context().newCDPSession(page)
  // With threadTicks the metrics count processor time, so waiting for the server or for a frame
  // adds nothing.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const workSoFar = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value
  }

  const work: number[] = []
  for (let run = 0; run < runs; run++) {
    await page.getByLabel('İstem', { exact: true }).fill(`Ölçüm ${run}`)
    await page.waitForTimeout(1000)
    // Read after the pause, so that the work of filling in the prompt stays out of the difference.
    const before = await workSoFar()
    await send(page, `Ölçüm ${run}`)
    work.push((await workSoFar()) - before)
    await page.getByRole('button', { name: 'Durdur' }).first().waitFor({ state: 'detached' })
    await page.waitForTimeout(1000)
  }
  return median(work)
}

/**
 * The words land between single quotes in the script, so they must contain none. Each run's number
 * is new, so an earlier card cannot end the loop.
 */
const send = (page: Page, words: string) =>
  page.evaluate(`(async () => {
    document.querySelector('button[title*="Gönder"], button[aria-label*="Gönder"]').click()
    const frame = () => new Promise((drawn) => requestAnimationFrame(drawn))
    while (!document.getElementById('chat-messages-container').textContent.includes('${words}')) await frame()
    await frame()
  })()`)

/**
 * With 1000 open and 2000 closed, the count runs from c2999 to c0 and closes those down to c1000.
 */
const fill = (open: number, closed: number) => `(async () => {
  const headers = {
    'content-type': 'application/json',
    'x-device-id': localStorage.getItem('tovin_device_id'),
    'x-device-token': localStorage.getItem('tovin_device_token'),
  }
  const ask = (method, path, body) => fetch('/api/conversations' + path, { method, headers, body: JSON.stringify(body) })
  for (let number = ${open + closed}; number--; ) {
    await ask('POST', '', { conversation_id: 'c' + number, title: 'Sohbet ' + number, project_id: 'tovin' })
    if (number >= ${open}) await ask('PATCH', '/c' + number, { is_closed: true })
  }
})()`
