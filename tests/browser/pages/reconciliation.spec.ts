import type { FrameLocator, Page } from '@playwright/test'
import { enter as enterOnly, expect, holdBack, signInOwner, test } from '../../support/browser.ts'
import { press } from '../../support/comeToRest.ts'
import { ownerPin } from '../../support/startServer.ts'

test.use({ settings: { seed: true }, viewport: { width: 1280, height: 900 } })

async function enter(page: Page) {
  await enterOnly(page)
  await signInOwner(page)
}

const customer = (desk: FrameLocator, name: string) => desk.getByRole('row').filter({ hasText: name })

test('the founder checks the month in the workspace and sends every statement once', async ({ page, company }) => {
  await enter(page)
  await page.locator('#project-dropdown-container > button').click()
  await page.getByRole('button', { name: 'Pendro', exact: true }).click()
  await page.getByRole('navigation', { name: 'Ana ekranlar' }).getByRole('button', { name: 'Yaratım Alanı' }).click()
  const desk = page.frameLocator('#screen-floorplan iframe')
  const send = desk.getByRole('button', { name: /Şimdi Zoho Mail ile Gönder/ })
  await expect(send).toContainText('(6)')

  // What is half written outlives the redraws that other decisions bring.
  const annotation = desk.getByLabel('Kurucu Şerhi / Revizyon Notu')
  await annotation.fill('Dekontu bekle')
  const missing = customer(desk, 'Fournos Rethymno')
  await missing.getByLabel(/e-posta/).fill('fournos@example.com')
  await expect(missing).toContainText('Kaydedilmedi')
  await missing.getByLabel(/e-posta/).press('Enter')
  await expect(send).toContainText('(7)')
  await expect(missing).not.toContainText('Kaydedilmedi')
  await expect(annotation).toHaveValue('Dekontu bekle')

  // Nor is it lost when the workspace shows something else in between.
  const screens = page.getByRole('navigation', { name: 'Ana ekranlar' })
  await screens.getByRole('button', { name: 'Sohbet' }).click()
  await expect(page.locator('#screen-floorplan iframe')).toHaveCount(0)
  await screens.getByRole('button', { name: 'Yaratım Alanı' }).click()
  await expect(annotation).toHaveValue('Dekontu bekle')

  // A step back closes the statement that lies over the desk, and only the next one leaves it.
  const preview = desk.getByRole('dialog')
  for (const back of [() => page.goBack(), () => page.evaluate(() => window.onNativeBackPressed!())]) {
    await press(customer(desk, 'Taverna Stella').getByRole('button', { name: 'Önizle / Şerh' }))
    await expect(preview).toBeVisible()
    await back()
    await expect(preview).toBeHidden()
  }
  await expect(send).toBeVisible()

  // A refused choice does not stay.
  const included = customer(desk, 'Taverna Stella').getByRole('checkbox')
  await company.control('disturb', { path: '/api/pendro/reconciliations/*', status: 409, detail: 'Kilitli.', times: 1 })
  await press(included)
  await expect(desk.getByRole('status').filter({ hasText: 'Hata: Kilitli.' })).toBeVisible()
  await expect(included).toBeChecked()

  await company.control('mail', { breaksAfter: 3 })
  await press(send)
  await desk.getByRole('button', { name: 'Gönder', exact: true }).click()
  await expect(desk.getByText('Hata: Posta servisi yanıt vermiyor.')).toBeVisible()
  await expect(send).toContainText('(4)')
  await company.control('mail', { breaksAfter: null })
  await press(send)
  await desk.getByRole('button', { name: 'Gönder', exact: true }).click()
  await expect(desk.getByText('Gönderim tamamlandı: 4 gönderildi, 0 hata.')).toBeVisible()
  await expect(desk.getByText('Gönderildi (Onaylı)')).toBeVisible()
  const { letters } = (await company.control('outbox')) as { letters: { to: string }[] }
  expect(new Set(letters.map(({ to }) => to)).size).toBe(7)
  expect(letters).toHaveLength(7)
})

test("a customer's note stands in the preview as it was written, and nothing in a letter runs", async ({ page }) => {
  await enter(page)
  let isHostile = false
  await page.route('**/api/pendro/reconciliations', async (route) => {
    const reply = await route.fetch()
    const json = await reply.json()
    const markup = '<img src="x" onerror="parent.document.title = 1"><script>parent.document.title = 2</script>'
    if (isHostile) json.batch.items[0].email_preview_html += `${markup}<a href="/company-map">Harita</a>`
    await route.fulfill({ json })
  })
  await page.goto('/pendro-creation-space')
  const open = () => press(page.getByRole('button', { name: 'Önizle / Şerh' }).first())
  const letter = page.frameLocator('iframe[title="E-Posta Önizleme"]')
  await open()
  await page.getByLabel(/Bu Cariye Özel Şerh/).fill('<b>Fatura</b> #1245')
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Cari Şerhini Kaydet' }).click()
  await expect(page.getByText('Şerh Eklendi — Otomatik Gönderim Kilitli')).toBeVisible()
  await expect(page.getByText('📝 Şerh: <b>Fatura</b> #1245')).toBeVisible()
  await open()
  await expect(letter.getByText('<b>Fatura</b> #1245')).toBeVisible()
  const sheet = page.locator('iframe[title="E-Posta Önizleme"]')
  expect((await sheet.boundingBox())!.height).toBeGreaterThan(250)

  isHostile = true
  await page.reload()
  await open()
  await letter.getByRole('link', { name: 'Harita' }).click()
  await expect(letter.getByText('Sunaxo E.E.', { exact: true })).toBeVisible()
  await expect(page).toHaveTitle('Pendro Yaratım Alanı — SUNAXO Aylık Mutabakat Otomasyonu')
})

test('a double tap approves the month once', async ({ page }) => {
  await enter(page)
  await page.goto('/pendro-creation-space')
  await page.getByRole('button', { name: /Onayla/ }).dblclick()
  await page.waitForTimeout(1000)
  await expect(page.getByText('Gönderim onaylandı.')).toHaveCount(1)
})

test.describe('in a low window', () => {
  test.use({ viewport: { width: 1366, height: 650 } })

  test('the notice of an approval leaves the next decision free', async ({ page }) => {
    await enter(page)
    await page.goto('/pendro-creation-space')
    const send = page.getByRole('button', { name: /Şimdi Zoho Mail ile Gönder/ })
    await send.evaluate((button) => scrollTo(0, button.getBoundingClientRect().bottom + 20 - innerHeight))
    await press(page.getByRole('button', { name: /Onayla/ }))
    const notice = page.getByRole('status').filter({ hasText: 'Onaylandı' })
    await expect(notice).toBeVisible()
    const foot = async () => (await notice.boundingBox().then((box) => box!.y + box!.height)) ?? 0
    await expect.poll(foot).toBeLessThan((await send.boundingBox())!.y)
  })
})

test('no letter leaves that somebody was told is stopped', async ({ page, company }) => {
  const passTime = async () => {
    for (const moment of ['day1', 'day2']) await company.control('reconciliation', { moment })
    const { letters } = (await company.control('outbox')) as { letters: { channel: string }[] }
    return letters.filter(({ channel }) => channel === 'mail').length
  }
  await enter(page)
  await page.goto('/pendro-creation-space')
  const month = page.getByRole('heading', { name: /KURUCU ONAY/ })
  const annotation = page.getByLabel('Kurucu Şerhi / Revizyon Notu')
  const said = page.getByRole('status')
  const decide = (name: RegExp, desk = page) => press(desk.getByRole('button', { name }))

  // An approval is held up on its way, and meanwhile another device stops the month.
  const letGo = await holdBack(page, '**/action?*')
  const isOnItsWay = page.waitForRequest('**/action?*')
  await decide(/Onayla/)
  await isOnItsWay
  const phone = await page.context().newPage()
  await phone.goto('/pendro-creation-space')
  await decide(/Bu Ayı Durdur/, phone)
  await expect(phone.getByRole('status')).toContainText('otomatik gönderim durduruldu')
  letGo()
  await expect(said).toContainText('Hata: Bu ay bu arada kilitlendi.')
  await expect(page.getByText('Beklemeye Alındı — Durduruldu')).toBeVisible()
  expect(await passTime()).toBe(0)

  // The month ends while the desk is open.
  const old = await month.innerText()
  await annotation.fill('Dekontu bekle')
  await company.control('reconciliation', { moment: 'next' })
  await decide(/Şerh Düş/)
  await expect(said).toContainText('Kararınız kaydedilmedi.')
  await expect(month).not.toHaveText(old)
  await expect(annotation).toHaveValue('Dekontu bekle')
  await decide(/Şerh Düş/)
  await expect(said).toContainText('otomatik gönderim kilitlendi')
  expect(await passTime()).toBe(0)

  // The answer to an approval is lost: it may have been taken, and the page shows that it was.
  await page.route('**/action?*', async (route) => {
    await route.fetch()
    await route.abort()
  })
  await decide(/Onayla/)
  await expect(said).toContainText('Kararınız kaydedilmiş olabilir.')
  await expect(page.getByText('Kurucu Onayladı (Gönderime Hazır)')).toBeVisible()
  const sent = await passTime()
  expect(sent).toBeGreaterThan(0)

  // Another month ends, and who stops the letters is gone before the desk could look which are due.
  await page.unroute('**/action?*')
  await company.control('reconciliation', { moment: 'next' })
  await company.control('disturb', { path: '/api/pendro/reconciliations', method: 'GET', delay: 3000, times: 1 })
  await decide(/Bu Ayı Durdur/)
  await page.goto('about:blank')
  const stops = async () => JSON.stringify(await company.control('requests')).match(/"action":"hold"/g)
  await expect.poll(stops).toHaveLength(2)
  expect(await passTime()).toBe(sent)
})

test('an Enter that is held or pressed twice mails nobody, and passing through a field saves nothing', async ({
  page,
  company,
}) => {
  await enter(page)
  await page.goto('/pendro-creation-space')
  const send = page.getByRole('button', { name: /Şimdi Zoho Mail ile Gönder/ })
  await send.focus()
  for (let time = 0; time < 5; time++) await page.keyboard.down('Enter')
  await page.keyboard.up('Enter')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Enter')
  await page.waitForTimeout(500)
  const { letters } = (await company.control('outbox')) as { letters: unknown[] }
  expect(letters).toEqual([])

  // An address that was refused is kept, and is not what a later visit to the field brings over a newer one.
  await page.reload()
  const address = page.getByLabel('Taverna Stella: e-posta')
  await company.control('disturb', { path: '/api/pendro/reconciliations/*', status: 503, times: 1 })
  await address.fill('old@example.com')
  await address.blur()
  await expect(page.getByText(/Kaydedilmedi: posta .+ adresine gider/)).toBeVisible()
  await page.reload()
  await expect(address).toHaveValue('old@example.com')
  let changes = 0
  page.on('request', (request) => (changes += Number(request.method() === 'POST')))
  await address.focus()
  await address.blur()
  await page.waitForTimeout(300)
  expect(changes).toBe(0)
  await address.press('Enter')
  await expect(page.getByText('Cari e-posta adresi kaydedildi ✓')).toBeVisible()

  // Nor is half of a new one saved while the rest is looked up in another app.
  await address.fill('new@')
  changes = 0
  await page.evaluate(() => (document.hasFocus = () => false))
  await address.blur()
  await page.waitForTimeout(300)
  expect(changes).toBe(0)
  await page.evaluate(() => (document.hasFocus = () => true))
  await address.pressSequentially('example.com')
  await address.blur()
  await expect.poll(() => changes).toBe(1)
})

test('half an address is not saved when the network comes back, and a new month moves its row', async ({
  page,
  company,
  context,
}) => {
  await enter(page)
  await page.goto('/pendro-creation-space')
  const address = page.getByLabel('Taverna Stella: e-posta')
  await address.fill('muhasebe@stel')
  await context.setOffline(true)
  await company.control('reconciliation', { moment: 'next' })
  await page.route('**/api/pendro/reconciliations', async (route) => {
    const response = await route.fetch()
    const { batch, ...rest } = await response.json()
    await route.fulfill({ response, json: { ...rest, batch: { ...batch, items: batch.items.toReversed() } } })
  })
  let changes = 0
  page.on('request', (request) => (changes += Number(request.method() === 'POST')))
  await context.setOffline(false)
  await expect(page.getByRole('row').nth(1)).not.toContainText('Pelisto Chania')
  await page.waitForTimeout(300)
  expect([await address.inputValue(), changes]).toEqual(['muhasebe@stel', 0])
  await page.unrouteAll({ behavior: 'wait' })
  await address.pressSequentially('la.example')
  await address.blur()
  await expect(page.getByText('Cari e-posta adresi kaydedildi ✓')).toBeVisible()
})

test('behind the lock, the desk is read by everybody and mails nobody without a PIN', async ({ page, company }) => {
  await enterOnly(page)
  await page.evaluate(() => localStorage.setItem('tovin_app_lock_required', '1'))
  await page.goto('/pendro-creation-space')
  const send = page.getByRole('button', { name: /Şimdi Zoho Mail ile Gönder/ })
  await send.click()
  const signIn = page.getByRole('dialog', { name: /giriş yapın/ })
  await signIn.getByLabel(/Şifre/).first().fill('0000')
  await page.keyboard.press('Enter')
  await expect(signIn.getByRole('alert')).toBeVisible()
  await signIn.getByLabel(/Şifre/).first().fill(ownerPin)
  await page.keyboard.press('Enter')
  await page
    .getByRole('dialog', { name: /gönderilsin mi/ })
    .getByRole('button', { name: 'Vazgeç' })
    .click()

  // Stopped elsewhere meanwhile: a page that was opened before says so.
  const phone = await page.context().newPage()
  await phone.goto('/pendro-creation-space')
  await phone.getByLabel('Kurucu Şerhi / Revizyon Notu').fill('Dekont eksik')
  await phone.getByRole('button', { name: /Bu Ayı Durdur/ }).click()
  await phone.getByLabel(/Kullanıcı Şifresi/).fill(ownerPin)
  await phone.keyboard.press('Enter')
  await expect(phone.getByText('Beklemeye Alındı — Durduruldu')).toBeVisible()
  await press(send)
  await expect(page.getByRole('dialog', { name: /gönderilsin mi/ })).toContainText(/Durduruldu.\s+Dekont eksik/)
  expect(await company.control('outbox')).toEqual({ letters: [] })
})

test.describe('behind the lock and with a PIN', () => {
  test.use({ isLocked: true })

  test('the workspace asks for nothing more, and a stop arrives though the desk is left at once', async ({
    page,
    company,
  }) => {
    await page.goto('/')
    await page.getByLabel('Erişim Gerekçesi').fill('Deneme')
    await page.getByRole('button', { name: 'Giriş Yetkisi Talep Et' }).click()
    await page.getByLabel('Kullanıcı Şifresi / Parola').fill(ownerPin)
    await page.keyboard.press('Enter')
    // The greeting would lie over the desk's buttons.
    await page.getByRole('status').filter({ hasText: 'Hoş geldiniz' }).getByTitle('Kapat').click()
    await page.locator('#project-dropdown-container > button').click()
    await page.getByRole('button', { name: 'Pendro', exact: true }).click()
    const screens = page.getByRole('navigation', { name: 'Ana ekranlar' })
    await screens.getByRole('button', { name: 'Yaratım Alanı' }).click()
    const desk = page.frameLocator('#screen-floorplan iframe')
    const approve = desk.getByRole('button', { name: /Onayla/ })
    await approve.click()
    await expect(desk.getByText('Kurucu Onayladı (Gönderime Hazır)')).toBeVisible()

    // It reads the month first, and that takes longer than its frame is there.
    await company.control('disturb', { path: '/api/pendro/reconciliations', method: 'GET', delay: 1500, times: 1 })
    await press(desk.getByRole('button', { name: /Bu Ayı Durdur/ }))
    await screens.getByRole('button', { name: 'Sohbet' }).click()
    await expect(page.locator('#screen-floorplan iframe')).toHaveCount(0)
    await expect.poll(async () => JSON.stringify(await company.control('requests'))).toContain('"action":"hold"')
    await screens.getByRole('button', { name: 'Yaratım Alanı' }).click()
    await expect(desk.getByText('Beklemeye Alındı — Durduruldu')).toBeVisible()

    // Locked again, the desk alone wants the PIN before a change.
    await page.evaluate(() => sessionStorage.removeItem('tovin_session_unlocked'))
    await page.goto('/pendro-creation-space')
    await page.getByRole('button', { name: /Onayla/ }).click()
    await expect(page.getByRole('dialog', { name: /giriş yapın/ })).toBeVisible()
  })
})
