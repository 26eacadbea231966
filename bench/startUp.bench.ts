/*
 * Yields the compressed size of the scripts and styles requested before the composer appears, then
 * compares the time until mounting with that of a minimal Vue page. downloaded comes first: it
 * asks for admission on the shared page, and the later visits to the same server build on that.
 * Observers put in by init scripts set performance marks, and the figures are worked out from
 * those marks. The minimal page is built into a temporary folder that must last as long as its
 * server.
 */
import type { Page } from '@playwright/test'
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { build } from 'vite'
import { START_LIMIT_KB } from '../scripts/build/startSize.ts'
import { inKb, inMs, median, openBrowser, openFolder, openServer, type Figure, type Often } from './measurement.ts'

const RUNS = 15

/** What must come over the network before a prompt can be written, and how long the page works until it stands. */
export default async function* startUp(often: Often): AsyncGenerator<Figure> {
  const browser = await openBrowser()
  const server = await openServer()
  const emptyPages = await buildEmptyPage()
  const emptyServer = await openServer({ pages: emptyPages })
  const page = await browser.newPage()

  const { script, style } = await downloaded(page, server.url)
  yield {
    what: 'script before a chat can be written in, compressed',
    figure: inKb(script),
    goal: `at most ${START_LIMIT_KB} KB`,
  }
  yield { what: 'styles, compressed', figure: inKb(style), goal: 'at most 25 KB' }

  const ours: number[] = []
  const empty: number[] = []
  // The two pages take turns, so that changes in the machine's speed fall on both.
  for (let run = 0; run < often(RUNS); run++) {
    ours.push(await workUntilMounted(page, server.url))
    empty.push(await workUntilMounted(page, emptyServer.url))
  }
  yield { what: "the page's own work until it is mounted", figure: inMs(median(ours)) }
  yield { what: 'the same for an empty page of the same framework', figure: inMs(median(empty)) }
  yield { what: 'ratio', figure: (median(ours) / median(empty)).toFixed(2) }
}

/** What an admitted device has asked for by the time its composer stands, without the screens that others make. */
async function downloaded(page: Page, url: string) {
  await page.goto(url)
  await page.getByLabel('Erişim Gerekçesi').fill('Ölçüm')
  await page.getByRole('button', { name: 'Giriş Yetkisi Talep Et' }).click()
  const composer = page.getByRole('textbox', { name: 'İstem', exact: true })
  await composer.waitFor()
  // Added after admission and before the reload, so the mark belongs to a start as an admitted
  // device.
  await page.addInitScript(() => {
    new MutationObserver((_, observer) => {
      if (!document.querySelector('#chat-input-wrapper [role=textbox]')) return
      performance.mark('writable')
      observer.disconnect()
    }).observe(document, { childList: true, subtree: true })
  })
  await page.reload()
  // Filling waits for the composer, so the entries are not read before it stands.
  await composer.fill('Merhaba')
  const files = await page.evaluate(() => {
    const [writable] = performance.getEntriesByName('writable')
    return (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ startTime }) => startTime < writable!.startTime)
      .map(({ name, encodedBodySize }) => ({ name, size: encodedBodySize }))
  })
  // encodedBodySize is the compressed body without headers, and it is reported for cached files
  // too. Two scripts of 61,440 and 20,480 bytes give 81,920, shown as 80.0 KB.
  const sizeOf = (ending: string) =>
    files
      .filter(({ name }) => name.includes('/assets/') && name.endsWith(ending))
      .reduce((sum, { size }) => sum + size, 0)
  return { script: sizeOf('.js'), style: sizeOf('.css') }
}

/** Script, style and layout time between the navigation and the first content of the application root. */
async function workUntilMounted(page: Page, url: string): Promise<number> {
  await page.addInitScript(() => {
    // Observes the document itself, because an init script can run before any element exists.
    new MutationObserver((_, observer) => {
      // An empty root does not count: the mark waits for its first child element.
      if (!document.getElementById('app')?.firstElementChild) return
      performance.mark('mounted')
      observer.disconnect()
    }).observe(document, { childList: true, subtree: true })
  })
  await page.goto(url)
  await page.waitForFunction(() => performance.getEntriesByName('mounted').length > 0)
  return page.evaluate(() => {
    const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
    // This is elapsed time from the end of the document's response, so loading the scripts is
    // included. A mark at 95 ms after a response that ended at 12 ms gives 83.
    return performance.getEntriesByName('mounted')[0]!.startTime - navigation!.responseEnd
  })
}

async function buildEmptyPage(): Promise<string> {
  const source = await openFolder()
  const script = `import { createApp, h } from 'vue'; createApp({ render: () => h('p', 'boş') }).mount('#app')`
  await writeFile(join(source, 'main.js'), script)
  await writeFile(join(source, 'index.html'), '<div id="app"></div><script type="module" src="./main.js"></script>')
  // The temporary folder has no node_modules above it to find Vue in, so the import is pointed at
  // this project's copy.
  const vue = join(import.meta.dirname, '../node_modules/vue')
  await build({ root: source, configFile: false, logLevel: 'silent', resolve: { alias: { vue } } })
  // Vite writes to `dist` under the root unless told otherwise.
  return join(source, 'dist')
}
