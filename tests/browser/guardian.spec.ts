import type { Page, Route } from '@playwright/test'
import { expect, stopClock, test } from '../support/browser.ts'

/*
 * The application cannot start here, and the page's clock is ours: `pass` lets its timers run.
 */

const overlay = '#tovin-emergency-overlay'
const healed = { json: { healed: true, reload: true } }

type Answer = Parameters<Route['fulfill']>[0] | 'no network' | 'no answer'

async function answerWith(route: Route, answer: Answer) {
  if (answer === 'no network') await route.abort()
  else if (answer !== 'no answer') await route.fulfill(answer)
}

/** Opens the page with a broken application. Each crash report gets the answer, and is kept. */
async function openBrokenPage(page: Page, verdict: Answer, script?: string) {
  const reports: Record<string, unknown>[] = []
  await stopClock(page)
  await page.route('**/api/**', (route) => route.fulfill({ json: {} }))
  await page.route('**/assets/*.js', (route) =>
    script ? route.fulfill({ body: script, contentType: 'text/javascript' }) : route.abort(),
  )
  await page.route('**/api/recovery/client-crash', (route) => {
    reports.push(route.request().postDataJSON())
    return answerWith(route, verdict)
  })
  await page.goto('/')
  return reports
}

const pass = (page: Page, seconds: number) => page.clock.runFor(seconds * 1000)
const inTab = (page: Page, key: string) => page.evaluate((name) => sessionStorage.getItem(name), key)

test('a script that cannot be loaded ends in the overlay', async ({ page }) => {
  const reports = await openBrokenPage(page, { json: { healed: false, reload: false } })
  await pass(page, 2.5)
  expect(reports).toEqual([])
  await pass(page, 1)
  await expect(page.locator(overlay)).toBeVisible()
  expect(reports).toEqual([
    {
      reason: 'boot_watchdog_timeout_blank_screen',
      stack: 'boot_empty_dom_detected',
      version_code: expect.any(Number),
      url: page.url(),
      user_agent: expect.stringContaining('Chrome'),
    },
  ])
})

test('errors of the application are reported once, harmless ones not at all', async ({ page }) => {
  const script = `
    Promise.reject(new TypeError('Failed to fetch'))
    Promise.reject(new DOMException('Kullanıcı vazgeçti', 'AbortError'))
    queueMicrotask(() => { throw new Error('ResizeObserver loop limit exceeded') })
    queueMicrotask(() => { throw new Error('<b>ilk</b>') })
    throw new Error('ikinci')`
  const reports = await openBrokenPage(page, { status: 500, json: { detail: 'kapalı' } }, script)
  await pass(page, 5)
  await expect(page.locator(overlay)).toBeVisible()
  expect(reports).toHaveLength(1)
  expect(reports[0]).toMatchObject({ reason: 'Uncaught Error: <b>ilk</b>', stack: expect.stringContaining('/assets/') })
  expect(await page.evaluate(() => window.__TOVIN_BOOT_ERRORS__)).toEqual([
    'Uncaught Error: <b>ilk</b>',
    'Uncaught Error: ikinci',
  ])
})

const useless: [string, Answer][] = [
  ['fails', { status: 500, body: 'Internal Server Error' }],
  ['cannot be reached', 'no network'],
  ['never answers', 'no answer'],
  ['healed nothing', { json: { healed: false, reload: true } }],
]
for (const [what, verdict] of useless) {
  test(`the overlay covers the page when the server ${what}`, async ({ page }) => {
    const reports = await openBrokenPage(page, verdict)
    await pass(page, 4)
    await expect.poll(() => reports).toHaveLength(1)
    await pass(page, 10)
    await expect(page.locator(overlay)).toBeVisible()
    expect(new URL(page.url()).search).toBe('')
  })
}

test('the server heals the page by one reload in 15 seconds', async ({ page }) => {
  const reports = await openBrokenPage(page, healed)
  await pass(page, 4)
  await page.waitForURL(/\/\?_recover=\d+$/)
  await pass(page, 4)
  await expect(page.locator(overlay)).toBeVisible()
  expect(reports).toHaveLength(2)

  await pass(page, 15)
  await page.goto('/')
  await pass(page, 4)
  await page.waitForURL(/_recover=/)
})

test('a page that starts again and again no longer reloads by itself', async ({ page }) => {
  const reports = await openBrokenPage(page, healed)
  for (const _ of [2, 3]) await page.reload()
  expect(reports).toEqual([])
  await page.reload()
  await expect.poll(() => reports).toMatchObject([{ reason: 'infinite_reload_loop_detected' }])
  expect(reports[0]!.stack).toMatch(/^Reloads: 4 in \ds$/)
  expect(Number(await inTab(page, 'tovin_ota_circuit_breaker_until'))).toBeGreaterThan(Date.now() + 500_000)

  await pass(page, 4)
  await expect(page.locator(overlay)).toBeVisible()

  // The server is starting anew: what its gateway says does not take the overlay's place.
  const heal = page.locator('#tovin-emerg-heal')
  await page.route('/', (route) => route.fulfill({ status: 502, body: 'Bad Gateway' }), { times: 1 })
  await heal.click()
  await expect(page.locator('#tovin-emerg-status')).toHaveText(/^Sunucu şu anda yanıt vermiyor/)
  await heal.click()
  await page.waitForURL(/\/\?_healed=\d+$/)
  expect(await inTab(page, 'tovin_reload_timestamps')).toBeNull()
  expect(await inTab(page, 'tovin_ota_circuit_breaker_until')).toBeNull()
})

test.describe('the emergency prompt', () => {
  const field = '#tovin-emerg-prompt'
  const status = '#tovin-emerg-status'

  async function openPromptBox(page: Page, answer: () => Answer) {
    const prompts: unknown[] = []
    const presses: string[] = []
    await openBrokenPage(page, 'no network')
    await page.route('**/api/chat/send', async (route) => {
      const headers = await route.request().allHeaders()
      const { 'x-device-id': device, 'x-device-token': token, 'idempotency-key': press } = headers
      const { item_id, ...prompt } = route.request().postDataJSON()
      expect(item_id).toBe(press)
      prompts.push({ ...prompt, device, token })
      presses.push(press!)
      await answerWith(route, answer())
    })
    await pass(page, 4)
    await expect(page.locator(field)).toBeVisible()
    return { prompts, presses }
  }

  test('keeps its text until the server has taken it', async ({ page }) => {
    let answer: Answer = { status: 403, json: { detail: 'Cihaz <i>onaylı</i> değil' } }
    const { prompts, presses } = await openPromptBox(page, () => answer)
    await page.fill(field, '  sunucuyu yeniden başlat ')
    await page.press(field, 'Enter')
    await expect(page.locator(status)).toHaveText('Hata: Cihaz <i>onaylı</i> değil')

    answer = { status: 502, json: { message: 'Bad gateway' } }
    await page.click('#tovin-emerg-send')
    await expect(page.locator(status)).toHaveText('Hata: 502')

    answer = 'no network'
    await page.click('#tovin-emerg-send')
    await expect(page.locator(status)).toHaveText('Hata: Failed to fetch')
    await pass(page, 2)
    await expect(page.locator(field)).toHaveValue('  sunucuyu yeniden başlat ')
    expect(new URL(page.url()).search).toBe('')

    answer = { json: { conversation_id: 'c1' } }
    await page.evaluate(() => {
      localStorage.setItem('tovin_device_id', 'd1')
      localStorage.setItem('tovin_device_token', 't1')
      localStorage.setItem('tovin_active_conv_id', 'c1')
    })
    await page.route('/', (route) => route.fulfill({ status: 502, body: 'Bad Gateway' }), { times: 1 })
    await page.click('#tovin-emerg-send')
    await expect(page.locator(status)).toHaveText('✅ İstem arka planda çalıştırıldı! Sayfa yenileniyor...')
    await expect(page.locator(field)).toHaveValue('')
    const isLookedFor = page.waitForResponse((reply) => reply.status() === 502)
    await pass(page, 2)
    await isLookedFor
    await page.clock.resume()
    await page.waitForURL(/\/\?_sent=\d+$/)

    const prompt = 'sunucuyu yeniden başlat'
    expect(prompts[0]).toEqual({ prompt, conversation_id: null, device: '', token: '' })
    expect(prompts[3]).toEqual({ prompt, conversation_id: 'c1', device: 'd1', token: 't1' })
    // Only the first was refused. The others may have arrived, though no word of the chat came back.
    expect(new Set(presses.slice(1)).size).toBe(1)
    expect(presses[1]).not.toBe(presses[0])
  })

  test('is sent once, however often the button is pressed, and never empty', async ({ page }) => {
    const { presses } = await openPromptBox(page, () => 'no answer')
    await page.fill(field, '   ')
    await page.press(field, 'Enter')
    await expect(page.locator(status)).toBeEmpty()
    await page.fill(field, 'durum nedir?')
    await page.press(field, 'Enter')
    await page.press(field, 'Enter')
    await page.click('#tovin-emerg-send', { force: true })
    await expect(page.locator(status)).toHaveText('İstem çekirdeğe iletiliyor...')
    expect(presses).toHaveLength(1)

    await pass(page, 30)
    await expect(page.locator(status)).toHaveText('Hata: Sunucudan yanıt gelmedi.')
    await page.click('#tovin-emerg-send')
    await expect.poll(() => presses).toEqual([presses[0], presses[0]])
  })
})

test('an application that mounts late takes the overlay away and nothing reloads', async ({ page }) => {
  await openBrokenPage(page, 'no network')
  await pass(page, 4)
  await expect(page.locator(overlay)).toBeVisible()
  await page.fill('#tovin-emerg-prompt', 'selam')
  await page.click('#tovin-emerg-send')
  await expect(page.locator('#tovin-emerg-status')).toContainText('✅')
  await page.evaluate(() => (document.getElementById('app')!.innerHTML = '<main>Buradayım</main>'))
  await pass(page, 5)
  expect(new URL(page.url()).search).toBe('')
})

test('a start that succeeds forgets the failed ones and reports nothing', async ({ page }) => {
  const reports = await openBrokenPage(page, healed)
  expect(await inTab(page, 'tovin_reload_timestamps')).toMatch(/^\[\d+\]$/)
  await page.unroute('**/assets/*.js')
  await page.reload()
  await expect.poll(() => inTab(page, 'tovin_reload_timestamps')).toBeNull()
  await pass(page, 5)
  expect(await page.evaluate(() => window.isAppActuallyRendered?.())).toBe(true)
  expect(reports).toEqual([])
  await expect(page.locator(overlay)).toHaveCount(0)
})
