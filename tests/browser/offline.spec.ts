import { expect, stopClock, test } from '../support/browser.ts'

test('the offline page tries again when asked and when the network is back, one try at a time', async ({ page }) => {
  await stopClock(page)
  await page.addInitScript({
    content: `
      window.tries = 0
      window.TovinUpdater = { reloadLiveWeb: () => window.tries++ }
      Object.defineProperty(navigator, 'onLine', { get: () => window.isOnline === true })`,
  })
  const requests: string[] = []
  page.on('request', (request) => requests.push(request.url()))
  await page.goto('/offline')
  const tries = () => page.evaluate('window.tries')

  await page.clock.runFor(20_000)
  expect(await tries()).toBe(0)
  await page.locator('#retryBtn').click()
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  await page.clock.runFor(1000)
  expect(await tries()).toBe(1)
  await expect(page.locator('#retryBtn')).toBeDisabled()

  await page.clock.runFor(4000)
  await expect(page.locator('#retryBtn')).toBeEnabled()
  await page.evaluate('window.isOnline = true')
  await page.clock.runFor(6000)
  expect(await tries()).toBe(2)
  expect(requests).toHaveLength(1)
})
