import { enter, expect, prompt, test } from '../../support/browser.ts'
import { comeToRest, press, slowDoubleClick } from '../../support/comeToRest.ts'

test.use({ hasTouch: true, viewport: { width: 390, height: 844 } })

const later = async (page: Parameters<typeof enter>[0], text: string) => {
  await page.getByLabel('İstem', { exact: true }).fill(text)
  await press(page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }))
  await page.getByRole('button', { name: 'Sıraya Ekle' }).click()
  await expect(page.locator('article', { hasText: 'Kuyrukta Sırasını Bekliyor' }).last()).toContainText(text)
}

test('prompts wait in their order; one press or two ask once, and a dialog’s last tap reaches nothing behind it', async ({
  page,
  company,
}) => {
  await enter(page)
  await company.control('agent', { speed: 0 })
  await prompt(page, 'uzun iş')
  await later(page, 'ilk')
  await later(page, 'devam et')
  await later(page, 'devam et')
  const bar = page.getByRole('region', { name: 'İstem Kuyruğu' })
  await expect(bar).toContainText('ilk')
  await expect(page.getByText('Sıra #3 / 3')).toBeVisible()

  const question = page.getByRole('dialog', { name: 'İstemi Sıradan Çıkar?' })
  await slowDoubleClick(bar.getByRole('button', { name: 'Sıradakini Çıkar' }), () =>
    expect(question).toContainText('ilk'),
  )
  // The taps follow at once, however long the machine takes from one to the next.
  await page.clock.setFixedTime(Date.now())
  await question.getByRole('button', { name: 'Vazgeç' }).tap()
  await bar.getByRole('button', { name: 'Sıradakini Çıkar' }).tap()
  await expect(question).toBeHidden()

  await page.clock.setSystemTime(Date.now() + 900)
  await bar.getByRole('button', { name: 'Sıradakini Çıkar' }).tap()
  await question.getByRole('button', { name: 'Sıradan Çıkar' }).tap()
  await expect(page.getByText('Sıra #2 / 2')).toBeVisible()

  await page.reload()
  await expect(bar).toContainText('Kuyrukta (1+2)')
})

test('the lines that are read stay when the queue shows above them, and an edit opens ready to be written', async ({
  page,
  company,
}) => {
  await enter(page)
  await company.control('agent', { speed: 0 })
  await prompt(page, Array.from({ length: 40 }, (_, line) => `satır ${line}`).join('\n'))
  const line = page.getByText('satır 20')
  const placeOf = async () => Math.round((await line.boundingBox())!.y)
  // With the wheel, as a reader does it: the page's own moves to its newest prompt end with it.
  await page.locator('#chat-messages-container').hover()
  await page.mouse.wheel(0, (await placeOf()) - 100)
  await comeToRest(page.locator('#chat-messages-container'))
  const before = await placeOf()
  await later(page, 'sonra')
  await expect(page.getByRole('region', { name: 'İstem Kuyruğu' })).toBeVisible()
  expect(await placeOf()).toBe(before)

  const waiting = page.locator('article', { hasText: 'sonra' })
  for (const name of ['Kopyala', 'Yanıtla', 'Düzenle', 'Sıradan Çıkar'])
    await expect(waiting.getByRole('button', { name })).toBeVisible()

  await page.getByTitle('Bu sıradaki istemi düzenle').tap()
  await expect(page.getByText('Sıradaki İstem Düzenleniyor #1:')).toBeVisible()
  await page.waitForTimeout(300)
  await expect(page.getByRole('textbox', { name: 'İstem' })).toBeFocused()
  await expect(waiting).toBeInViewport()
})
