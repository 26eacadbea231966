import { enter, expect, prompt, test } from '../../support/browser.ts'

test('a prompt written in a tunnel arrives when the train leaves it, once, also after a reload', async ({
  page,
  context,
  company,
}) => {
  const prompts = async () => {
    const { requests } = (await company.control('requests?path=/api/chat/send')) as { requests: { body: any }[] }
    return new Set(requests.map(({ body }) => body.item_id)).size
  }
  await enter(page)
  await prompt(page, 'merhaba')
  const answers = page.getByText('Buradayım ve hazırım.')
  await expect(answers).toHaveCount(1)
  // Two presses within a moment count as one.
  const pause = () => page.waitForTimeout(900)
  await pause()

  await context.setOffline(true)
  await company.control('line', { close: true })
  await prompt(page, 'selam')
  await expect(page.locator('article', { hasText: 'selam' })).toBeVisible()
  await context.setOffline(false)
  await expect(answers).toHaveCount(2)
  expect(await prompts()).toBe(1)
  await pause()

  await company.control('disturb', { path: '/api/chat/send', status: 503 })
  await company.control('line', { isDeaf: true })
  await prompt(page, 'günaydın')
  await expect(page.locator('article', { hasText: 'günaydın' })).toBeVisible()
  await page.reload()
  await company.control('reset', {})
  await expect(answers).toHaveCount(3)
  await page.reload()
  await expect(answers).toHaveCount(3)
})

test('what the page says without a line takes its form when the line is back', async ({ page, context, company }) => {
  await enter(page)
  await company.control('agent', { speed: 0 })
  await prompt(page, 'uzun iş')
  await page.getByRole('button', { name: 'Durdur' }).click()
  const confirm = page.getByRole('dialog').getByRole('button', { name: 'Durdur', exact: true })
  await expect(confirm).toBeVisible()
  await context.setOffline(true)
  await confirm.click()
  await expect(page.getByText('*(İşlem kullanıcı tarafından durduruldu)*')).toBeVisible()
  await context.setOffline(false)
  await expect(page.locator('em', { hasText: 'durduruldu' })).toBeVisible()
})
