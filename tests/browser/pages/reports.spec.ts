import type { Page } from '@playwright/test'
import { enter as enterOnly, expect, holdBack, signInOwner, test } from '../../support/browser.ts'
import { comeToRest } from '../../support/comeToRest.ts'
import { ownerPin } from '../../support/startServer.ts'

test.use({ settings: { seed: true } })

async function enter(page: Page) {
  await enterOnly(page)
  await signInOwner(page)
}

test('the report counts a new delivery, and what a status changes, at once', async ({ page, company }) => {
  await enter(page)
  await page.goto('/efficiency-report')
  const points = page.getByRole('heading', { name: 'KÜMÜLATİF SİSTEM SERMAYESİ', exact: true }).locator('+ p')
  const before = Number((await points.innerText()).replace('.', '').replace(',', '.').replace(' puan', ''))
  expect(await page.evaluate('document.documentElement.scrollWidth <= innerWidth')).toBe(true)

  await page.getByRole('button', { name: '+ Teslimat Ekle' }).click()
  await page.getByLabel('Teslimat / Sistem Adı').fill('<b>Fatura</b> hattı')
  await page.getByLabel('Kademe (Tier)').selectOption('T4')
  await page.getByLabel('Tekrar Kullanım (Reuse)').selectOption('2')
  await page.getByLabel('Piyasa Eşdeğeri (€)').fill('100.000')
  await company.control('disturb', { path: '/api/telemetry/value-ledger', method: 'POST', status: 500, times: 1 })
  await page.getByRole('button', { name: 'Kütüğe Kaydet' }).click()
  const failure = page.getByText('Teslimat kaydedilemedi')
  await expect(failure).toBeInViewport()
  await page.goto('/efficiency-report')
  await comeToRest(failure)
  await expect(failure, 'the page opens at its head').not.toBeInViewport()
  await page.getByRole('button', { name: 'Kütüğe Kaydet' }).click()
  await expect(points).toContainText((before + 100).toLocaleString('tr'))
  await expect(page.getByLabel('Teslimat / Sistem Adı')).toBeHidden()

  const row = page.getByRole('row').filter({ hasText: '<b>Fatura</b> hattı' })
  await expect(row).toContainText('€200.000')
  await row.getByLabel('Canlılık durumu').selectOption('staging')
  await expect(points).toContainText((before + 40).toLocaleString('tr'))
  await expect(row.getByLabel('Canlılık durumu')).toBeEnabled()
})

test('a status that was not saved does not stay, and what is typed does', async ({ page, company }) => {
  await enter(page)
  await page.goto('/efficiency-report')
  const status = page.getByLabel('Canlılık durumu').first()
  await page.getByRole('button', { name: '+ Teslimat Ekle' }).click()
  await page.getByLabel('Teslimat / Sistem Adı').fill('Yarım kalan')

  await page.route('**/api/telemetry/value-ledger/*', (route) => route.abort(), { times: 1 })
  await status.selectOption('draft')
  await expect(status).toHaveValue('live')
  await expect(status).toBeEnabled()
  await company.control('disturb', { path: '/api/telemetry/value-ledger/*', status: 409, times: 1 })
  const letGo = await holdBack(page, '**/api/telemetry/value-ledger/*')
  await status.selectOption('draft')
  await expect(status).toBeDisabled()
  await expect(status).toHaveValue('draft')
  letGo()
  await expect(status).toHaveValue('live')
  await expect(status).toBeDisabled()

  await company.control('disturb', { path: '/api/telemetry/efficiency', status: 500, times: 1 })
  await page.getByRole('button', { name: 'Yeniden hesapla' }).click()
  await expect(page.getByRole('alert')).toContainText('Verimlilik verisi yüklenemedi: HTTP 500')
  await page.getByRole('button', { name: 'Yeniden hesapla' }).click()
  await expect(status).toBeEnabled()
  await expect(page.getByLabel('Teslimat / Sistem Adı')).toHaveValue('Yarım kalan')
})

test('whoever goes back through the deliveries with the keyboard sees where he is, and stays there', async ({
  page,
}) => {
  await enter(page)
  await page.goto('/efficiency-report')
  await page.getByLabel('Canlılık durumu').last().focus()
  const isCovered = () => {
    const { left, top, width, height } = document.activeElement!.getBoundingClientRect()
    return document.elementFromPoint(left + width / 2, top + height / 2) !== document.activeElement
  }
  for (let step = 0; step < 20; step++) {
    await page.keyboard.press('Shift+Tab')
    expect(await page.evaluate(isCovered), `after ${step + 1} steps`).toBe(false)
  }
  const status = page.getByLabel('Canlılık durumu').first()
  const letGo = await holdBack(page, '**/api/telemetry/value-ledger/*')
  await status.focus()
  await status.selectOption('staging')
  await expect(status).not.toBeFocused()
  letGo()
  await expect(status, 'the arrow keys go on choosing').toBeFocused()

  const place = await page.evaluate('scrollY')
  await page.getByRole('button', { name: 'Yeniden hesapla' }).focus()
  expect(await page.evaluate('scrollY'), 'the head is in sight').toBe(place)
})

test('inside the workspace it asks to be closed, and a chart tells about the week under a finger', async ({ page }) => {
  await enter(page)
  const body = `<script>window.heard = []; addEventListener('message', ({ data }) => heard.push(data))</script>
    <iframe src="/efficiency-report?embed=1" style="position:fixed;inset:0;width:100%;height:100%;border:0"></iframe>`
  await page.route('**/host', (route) => route.fulfill({ contentType: 'text/html', body }))
  await page.goto('/host')
  const inside = page.frameLocator('iframe')
  const chart = inside.getByLabel('Verimlilik makası')
  await chart.click({ position: { x: 40, y: 60 } })
  await expect(chart.getByRole('status')).toContainText(/Haftası \(\d+ görev\).*Yeni Değer \(feat\)/s)
  await inside.getByRole('button', { name: 'Kapat' }).click()
  await expect.poll(() => page.evaluate('window.heard')).toEqual([{ type: 'tovin:close-efficiency-report' }])
})

test('the weekly report goes out once for each press, and the button says what became of it', async ({
  page,
  company,
}) => {
  await enter(page)
  await page.goto('/efficiency-report')
  const send = page.locator('#sendTgBtn')
  await send.click()
  await expect(send).toHaveText("Telegram'a İletildi ✓")
  await expect(send).toBeDisabled()
  const { letters } = (await company.control('outbox')) as { letters: object[] }
  expect(letters).toEqual([expect.objectContaining({ channel: 'telegram', body: expect.stringContaining('görev') })])

  const address = '/api/telemetry/weekly-report/send'
  await company.control('disturb', { path: address, text: '<h1>Otel ağı</h1>', times: 1 })
  await send.click()
  await expect(send).toHaveText('Gitmiş olabilir')
  await company.control('disturb', { path: address, status: 503, times: 1 })
  await send.click()
  await expect(send).toHaveText('Gönderim Hatası')
  await expect(send).toHaveText("Telegram'a Gönder")

  await company.control('disturb', { path: address, hang: true, times: 1 })
  await send.click()
  await expect(send).toHaveText('Gönderiliyor...')
  await page.reload()
  await expect(send).toHaveText('Gitmiş olabilir')
  await expect(send).toHaveText("Telegram'a Gönder")

  // The server wants an administrator for it, and none signs in.
  await company.control('disturb', { path: address, status: 403, detail: 'Yönetici gerekir.', times: 1 })
  await send.click()
  await page
    .getByRole('dialog', { name: /giriş yapın/ })
    .getByRole('button', { name: 'Vazgeç' })
    .click()
  await expect(send).toBeEnabled()
  await expect(send).toHaveText("Telegram'a Gönder")
})

test('behind the lock, everybody reads the report, and only who signs in sends it', async ({ page, company }) => {
  await enterOnly(page)
  await page.evaluate(() => localStorage.setItem('tovin_app_lock_required', '1'))
  await page.goto('/efficiency-report')
  const signIn = page.getByRole('dialog', { name: /giriş yapın/ })
  const send = page.locator('#sendTgBtn')
  await send.click()
  await signIn.getByRole('button', { name: 'Vazgeç' }).click()
  await expect(signIn).toBeHidden()
  expect(await company.control('outbox')).toEqual({ letters: [] })
  await send.click()
  await signIn.getByLabel(/Şifre/).first().fill(ownerPin)
  await page.keyboard.press('Enter')
  await expect(send).toHaveText("Telegram'a İletildi ✓")
})
