import { enter, expect, prompt, test } from '../../support/browser.ts'

test('a new owner comes in, asks and reads; it is all still there after a restart', async ({ page, company }) => {
  await enter(page)
  await prompt(page, 'merhaba')
  const answer = page.locator('article').last()
  await expect(answer).toContainText('Merhaba')
  await expect(answer).not.toHaveAttribute('aria-busy', 'true')
  const [words = ''] = (await answer.innerText()).split('\n')

  await company.restart()
  await page.goto(company.url)
  await expect(page.locator('article').first()).toContainText('merhaba')
  await expect(page.locator('article').last()).toContainText(words)
})

test('what was typed survives a reload', async ({ page }) => {
  await enter(page)
  await page.getByLabel('İstem', { exact: true }).fill('yarım kalan bir')
  await page.reload()
  await expect(page.getByLabel('İstem', { exact: true })).toHaveText('yarım kalan bir')
})
