import type { Page } from '@playwright/test'
import { enter, expect, holdBack, prompt, test } from '../support/browser.ts'
import { call } from '../support/workspace.ts'

/** The server has newer pages from now on; counts how often the page is loaded. */
async function release(page: Page) {
  const seen = { loads: 0 }
  page.on('load', () => seen.loads++)
  const newer = { version_code: 999, version_name: '9.9.9', html_mtime: 9_999_999_999, changelog: [] }
  await page.route('**/api/version*', (route) => route.fulfill({ json: newer }))
  async function comeBack() {
    const isTold = page.waitForResponse('**/api/version*')
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await (await isTold).finished()
    // Nobody touches the page until it would be loaded anew.
    for (let second = 0; second < 11; second++) await page.clock.fastForward(1000)
  }
  return { seen, comeBack }
}

/** Until the page is loaded anew: what is missing is asked for again and again. */
async function loseOldFiles(page: Page) {
  let isOld = true
  page.on('request', (request) => (isOld &&= !request.isNavigationRequest()))
  await page.route('**/assets/**', (route) => (isOld ? route.fulfill({ status: 404 }) : route.fallback()))
}

test('newer pages wait until the owner has finished, and are loaded once', async ({ page }) => {
  await page.clock.install()
  await enter(page)
  const { seen, comeBack } = await release(page)

  const field = page.getByLabel('İstem', { exact: true })
  await field.click()
  await field.fill('yarım kalan')
  await comeBack()
  await page.waitForTimeout(1500)
  expect(seen.loads).toBe(0)
  await expect(field).toHaveText('yarım kalan')

  await field.fill('')
  await field.blur()
  await comeBack()
  await page.waitForTimeout(1500)
  expect(seen.loads).toBe(0)

  await page.clock.fastForward('01:00')
  await comeBack()
  await expect.poll(() => seen.loads).toBe(1)
  await page.locator('#main-workspace').waitFor()

  // The server still has the old pages.
  await page.waitForTimeout(1500)
  await comeBack()
  await page.waitForTimeout(1500)
  expect(seen.loads).toBe(1)
})

test('a release takes no file, no form and no question with it, and names itself where its old files are missing', async ({
  page,
}) => {
  await page.clock.install()
  await enter(page)
  const field = page.getByLabel('İstem', { exact: true })
  const { seen, comeBack } = await release(page)
  const staysAsItIs = async () => {
    await comeBack()
    await page.waitForTimeout(1500)
    expect(seen.loads).toBe(0)
  }

  const arrive = await holdBack(page, '**/api/chat/upload')
  await page
    .locator('input[type="file"]')
    .first()
    .setInputFiles({
      name: 'film.mp4',
      mimeType: 'video/mp4',
      buffer: Buffer.from('film'),
    })
  await prompt(page, 'Bu filme bak')
  await field.blur()
  await staysAsItIs()

  await page.getByTitle('Başlığı düzenlemek için tıkla').click()
  const title = page.getByRole('dialog').getByRole('textbox')
  await title.fill('Yarım kalan başlık')
  await title.blur()
  arrive()
  await expect(page.getByText('film.mp4').last()).toBeVisible()
  await expect(page.getByRole('button', { name: 'Durdur' })).toHaveCount(0)
  await staysAsItIs()
  await expect(title).toHaveValue('Yarım kalan başlık')
  await page.keyboard.press('Escape')

  const question = page.getByLabel('Doküman hakkında istem')
  const openDocument = () => call(page, 'documents', 'openMdViewerModal', '/root/projects/pendro/rapor.pdf')
  await openDocument()
  await question.fill('Bu tabloyu açıkla')
  await call(page, 'documents', 'closeMdViewerModal')
  await expect(question).toBeHidden()
  await staysAsItIs()

  await field.fill('yarım kalan')
  await loseOldFiles(page)
  await page.getByRole('button', { name: /^Profil/ }).click()
  await page.getByRole('button', { name: 'Ayarlar ve Güvenlik' }).click()
  await page.getByRole('button', { name: 'v9.9.9 Şimdi Güncelle' }).click()
  await expect.poll(() => seen.loads).toBe(1)
  await expect(field).toHaveText('yarım kalan')
  await openDocument()
  await expect(question).toHaveValue('Bu tabloyu açıkla')
})

test('a screen whose file went with a rebuild of the same version leads to the new pages', async ({ page }) => {
  await enter(page)
  const screen = (id: 'cockpit' | 'settings') => page.locator(`#screen-${id}`).getByRole('heading').first()
  await call(page, 'screens', 'switchMainScreen', 'cockpit')
  await expect(screen('cockpit')).toBeVisible()

  await page.route('**/api/version*', async (route) => {
    const known = await (await route.fetch()).json()
    await route.fulfill({ json: { ...known, html_mtime: known.html_mtime + 60 } })
  })
  await loseOldFiles(page)
  await call(page, 'screens', 'switchMainScreen', 'settings')
  await page.getByRole('button', { name: /^v[\d.]+ Şimdi Güncelle$/ }).click()
  await expect(screen('settings')).toBeVisible()
})

test('a release lets an answer be heard that is read aloud', async ({ page }) => {
  await page.clock.install()
  await enter(page)
  await prompt(page, 'uzun')
  await page.getByRole('button', { name: 'Dinle' }).last().click()
  await expect(page.getByRole('button', { name: 'Durdur' }).first()).toBeVisible()
  const { seen, comeBack } = await release(page)
  await page.clock.fastForward('01:00')
  await comeBack()
  await page.waitForTimeout(1500)
  expect(seen.loads).toBe(0)

  await page.getByRole('button', { name: 'Durdur' }).first().click()
  await page.clock.fastForward('01:00')
  await comeBack()
  await expect.poll(() => seen.loads).toBe(1)
})

test('a page whose other files went with a release right after its start begins anew', async ({ page }) => {
  await enter(page)
  const { seen } = await release(page)
  const areGone = () => seen.loads < 2
  await page.route('**/assets/inside-*', (route) =>
    areGone() ? route.fulfill({ status: 404, body: 'Not Found' }) : route.continue(),
  )
  await page.reload()
  await expect.poll(() => seen.loads).toBeGreaterThan(1)
})

test('a page can be locked after a release has taken its old files away', async ({ page }) => {
  const isFetched = page.waitForResponse('**/assets/LockScreen-*.js')
  await enter(page)
  await (await isFetched).finished()
  await page.route('**/assets/LockScreen-*', (route) => route.fulfill({ status: 404, body: 'Not Found' }))
  await call(page, 'users', 'lockAdminSession')
  await expect(page.getByRole('main', { name: 'Tovin Kullanıcı Girişi' })).toBeVisible()
})
