import { expect, test } from '../../support/browser.ts'

test('on a page of its own, a step back closes what lies on top, and the next one leaves', async ({ page }) => {
  await page.goto('/offline.html')
  await page.goto('/radar_preview')
  const report = page.getByRole('dialog', { name: /Günlük Devreye Alma Raporu/ })
  const open = page.getByRole('button', { name: 'Raporu Oku & İcraat' })
  await open.click()
  await page.goBack()
  await expect(report).toBeHidden()

  // Closed by its own button, it leaves no step behind.
  await open.click()
  await page.getByRole('button', { name: '✕ Kapat & Akışa Dön' }).click()
  await expect(report).toBeHidden()
  await expect.poll(() => page.evaluate(() => history.state)).toBeNull()
  await page.goBack()
  await expect(page).toHaveURL(/offline/)
})
