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

for (const [address, button] of [
  ['/radar_preview', 'Kapat ve Sohbete Dön'],
  ['/efficiency-report', 'Geri'],
] as const)
  test(`${address} leads back to where one came from, or to the workspace`, async ({ page, context }) => {
    await page.goto('/offline.html')
    const opened = context.waitForEvent('page')
    await page.evaluate((own) => void window.open(own), address)
    const tab = await opened
    const leave = tab.getByRole('button', { name: button })
    await leave.waitFor()
    // As a layer does that was opened there and closed again.
    await tab.evaluate(() => (history.pushState(null, ''), history.back()))
    await tab.reload()
    await leave.click()
    await expect(tab).toHaveURL(/:\d+\/$/)

    await page.goto(address)
    await page.route('**/offline.html', async (route) => {
      await new Promise((goOn) => setTimeout(goOn, 600))
      await route.continue()
    })
    await page.getByRole('button', { name: button }).click()
    await expect(page).toHaveURL(/offline/)
  })
