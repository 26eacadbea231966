import type { Page } from '@playwright/test'
import { build } from 'esbuild'
import path from 'node:path'
import { expect, test } from '../support/browser.ts'

/*
 * The register of layers on the real history of a browser, which tells of a step only after it was taken. The layers
 * are switches of our own: the entries of `viewer`, `zip` and `lightbox` in the history have names, that of `sheet` has a
 * number.
 */

type Name = 'viewer' | 'zip' | 'lightbox' | 'sheet'
declare const layers: Record<Name, boolean>

const source = path.join(import.meta.dirname, '../../src')
const script = `
  import { reactive } from 'vue'
  import { createTovinOverlaysModule } from '@/features/overlays/overlays'
  const marks = { viewer: 'md-viewer', zip: 'zip-preview', lightbox: 'lightbox', sheet: undefined }
  const layers = (window.layers = reactive({}))
  const overlays = createTovinOverlaysModule()
  overlays.startBackNavigation([])
  for (const [name, historyMark] of Object.entries(marks))
    overlays.addLayer({ isOpen: () => layers[name] === true, close: () => (layers[name] = false), level: 100, historyMark })`

async function openPage(page: Page, address = '/offline') {
  // The page's own script would navigate away.
  await page.route('**/offline*', (route) => route.fulfill({ body: '<title>x</title>', contentType: 'text/html' }))
  await page.goto(address)
  await begin(page)
}

async function begin(page: Page) {
  const { outputFiles } = await build({
    stdin: { contents: script, resolveDir: source },
    alias: { '@': source },
    define: { 'process.env.NODE_ENV': '"production"', __VUE_PROD_DEVTOOLS__: 'false' },
    bundle: true,
    write: false,
  })
  await page.addScriptTag({ content: outputFiles[0]!.text })
}

/** Changes several at once, and waits until the history has come to rest. */
async function set(page: Page, changes: Partial<Record<Name, boolean>>) {
  await page.evaluate((all) => Object.assign(layers, all), changes)
  await page.waitForTimeout(100)
}

async function go(page: Page, steps: number) {
  await page.evaluate((by) => history.go(by), steps)
  await page.waitForTimeout(100)
}

const state = (page: Page) =>
  page.evaluate(() => {
    const open = Object.entries(layers).filter(([, isOpen]) => isOpen)
    return [...open.map(([name]) => name), location.hash].join(' ').trim()
  })

test('a step back in the browser closes one layer', async ({ page }) => {
  await openPage(page)
  await set(page, { viewer: true })
  await set(page, { lightbox: true })
  await expect.poll(() => state(page)).toBe('viewer lightbox #lightbox')
  await go(page, -1)
  await expect.poll(() => state(page)).toBe('viewer #md-viewer')
  await go(page, -1)
  await expect.poll(() => state(page)).toBe('')

  // There is nothing to come back to.
  await go(page, 1)
  await expect.poll(() => state(page)).toBe('')
})

test('a layer that closes takes its entry along and nothing else', async ({ page }) => {
  await openPage(page)
  await set(page, { sheet: true })
  await set(page, { viewer: true })
  await page.evaluate(() => window.onNativeBackPressed!())
  await page.waitForTimeout(100)
  await expect.poll(() => state(page)).toBe('sheet #layer-1')
})

test('a layer takes its own entry along, also when links were followed in a framed page', async ({ page }) => {
  await openPage(page)
  await set(page, { viewer: true })
  await page.evaluate(
    () => (document.body.innerHTML = `<iframe src="data:text/html,<a href='%23end'>Son</a>"></iframe>`),
  )
  await page.frameLocator('iframe').getByRole('link').click()
  await set(page, { viewer: false })
  await expect.poll(() => state(page)).toBe('')
})

test('layers may close in any order, and one may open in place of another', async ({ page }) => {
  await openPage(page)
  await set(page, { viewer: true })
  await set(page, { lightbox: true })
  await set(page, { viewer: false })
  await expect.poll(() => state(page)).toBe('lightbox #lightbox')
  await set(page, { lightbox: false, zip: true })
  await expect.poll(() => state(page)).toBe('zip #zip-preview')
  await go(page, -1)
  await expect.poll(() => state(page)).toBe('')
})

test('a page that is on its way comes, though a layer closes', async ({ page }) => {
  await openPage(page)
  await set(page, { sheet: true })
  await page.evaluate(() => {
    location.replace('/offline?next')
    layers.sheet = false
  })
  await page.waitForURL('**/offline?next')
})

test('an entry that a reload has left is used again, and left where it is', async ({ page }) => {
  await openPage(page, '/offline#zip-preview')
  const length = await page.evaluate(() => history.length)
  await set(page, { zip: true })
  await set(page, { zip: false })
  await expect.poll(() => state(page)).toBe('#zip-preview')
  expect(await page.evaluate(() => history.length)).toBe(length)
})

test('what is opened after a reload closes with the first step back', async ({ page }) => {
  await openPage(page)
  await set(page, { viewer: true })
  await page.reload()
  await begin(page)
  await set(page, { viewer: true })
  await set(page, { sheet: true })
  await go(page, -1)
  await expect.poll(() => state(page)).toBe('viewer #md-viewer')
  await go(page, -1)
  await expect.poll(() => state(page)).toBe('')
})
