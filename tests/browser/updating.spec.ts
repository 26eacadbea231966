import { enter, expect, test } from '../support/browser.ts'

test('newer pages wait until the owner has finished, and are loaded once', async ({ page }) => {
  await enter(page)
  let loads = 0
  page.on('load', () => loads++)
  const newer = { version_code: 999, version_name: '9.9.9', html_mtime: 9_999_999_999, changelog: [] }
  await page.route('**/api/version*', (route) => route.fulfill({ json: newer }))
  const comeBack = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

  const field = page.getByLabel('İstem', { exact: true })
  await field.fill('yarım kalan')
  await comeBack()
  await page.waitForTimeout(1500)
  expect(loads).toBe(0)
  await expect(field).toHaveText('yarım kalan')

  await field.fill('')
  await field.blur()
  await comeBack()
  await expect.poll(() => loads).toBe(1)
  await page.locator('#main-workspace').waitFor()

  // The server still has the old pages.
  await page.waitForTimeout(1500)
  await comeBack()
  await page.waitForTimeout(1500)
  expect(loads).toBe(1)
})
