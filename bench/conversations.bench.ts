/*
 * Times the opening of a short and a long conversation in turn, then checks how much the heap
 * grows over many switches. The init script replaces fetch, so transcripts come from the page
 * itself while other requests still reach the server. Both parts open conversations through
 * openAll, which stops the measurement if one fails. All steps share one page, so what earlier
 * openings left in it is still there for later ones.
 */
import type { Page } from '@playwright/test'
import { enter } from '../tests/support/browser.ts'
import { inKb, inMs, median, openBrowser, openServer, type Figure, type Often } from './measurement.ts'

const RUNS = 15
const SWITCHES = 100

/** Whether long conversations open as quickly as short ones, and leave nothing behind. */
export default async function* conversations(often: Often): AsyncGenerator<Figure> {
  const browser = await openBrowser()
  const server = await openServer()
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  // An init script runs only in documents loaded after it was added, so this precedes enter. Its
  // pattern takes a single digit after the c: the ids c0 to c9 are told apart, but c10 would be
  // answered as c1. An address with a slash after the id gets an empty list of messages.
  await page.addInitScript(answerFromThePage)
  await enter(page, server.url)
  await page.waitForTimeout(1000)

  const short: number[] = []
  const long: number[] = []
  // Short and long take turns, so that a machine growing slower or faster touches both medians
  // alike.
  for (let run = 0; run < often(RUNS); run++) {
    short.push(await workToOpen(page, 'short'))
    long.push(await workToOpen(page, 'long'))
  }
  yield { what: 'opening a conversation of 120 messages', figure: inMs(median(short)) }
  yield { what: 'opening one of 2,000 messages', figure: inMs(median(long)) }
  yield { what: 'ratio', figure: (median(long) / median(short)).toFixed(2), goal: 'at most 1.5' }

  const switches = often(SWITCHES)
  // A hundred switches go through c0 to c9 ten times; a single one opens just c0.
  const ids = Array.from({ length: switches }, (_, index) => `c${index % 10}`)
  // This first pass fills whatever the page keeps once for each conversation. The second pass
  // repeats the same ids, so growth after it comes from the switching itself.
  await openAll(page, ids)
  const before = await heldMemory(page)
  await openAll(page, ids)
  const after = await heldMemory(page)
  yield { what: `memory held after ${switches} switches between ten conversations`, figure: inKb(after) }
  yield { what: 'more than before them', figure: inKb(after - before), goal: 'about nothing' }
}

/** Transcripts are made in the page: what the browser's own tools keep of each request would count as memory held. */
const answerFromThePage = `
  const { fetch } = window
  const messageOf = (id, index) => ({
    id: id + '_' + index,
    sender: index % 2 ? 'tovin' : 'user',
    text: index % 2 ? '**' + index + '.** yanıt\\n\\n- Plan hazır.\\n- Testler geçti.' : index + '. istem nedir?',
  })
  window.fetch = async (address, options) => {
    const [, id, action] = /conversations\\/(c\\d|short|long)(\\/)?/.exec(address) ?? []
    if (!id) return fetch(address, options)
    const length = id === 'long' ? 2000 : 120
    const messages = action ? [] : Array.from({ length }, (_, index) => messageOf(id, index))
    return Response.json({ id, title: id, project_id: 'tovin', messages })
  }`

async function openAll(page: Page, ids: string[]) {
  for (const id of ids) {
    const isOpen = await page.evaluate((next) => window.loadConversation!(next), id)
    if (!isOpen) throw new Error(`The conversation ${id} did not open.`)
  }
}

/** The page's own script, style and layout time from the call until the transcript stands. */
async function workToOpen(page: Page, id: string): Promise<number> {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable')
  const taskTime = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const before = await taskTime()
  await openAll(page, [id])
  // The timeout set inside the frame callback runs after that frame's style and layout, so their
  // time is in the second reading.
  await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => setTimeout(done))))
  const after = await taskTime()
  await session.detach()
  return after - before
}

async function heldMemory(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page)
  // Without this, garbage that merely awaits collection would count as held.
  await session.send('HeapProfiler.collectGarbage')
  const { usedSize } = await session.send('Runtime.getHeapUsage')
  await session.detach()
  return usedSize
}
