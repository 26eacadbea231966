/*
 * The tests open the cockpit screen and check its reminders, its report in a frame, its jobs and
 * its figures, partly with a server that fails on purpose. Where time matters, Playwright's clock
 * is installed before the page loads, so that the page's timers can be stopped or moved on.
 * Several tests change something in one place, such as the report or the server, and expect the
 * open cockpit to show it.
 */
import type { Page } from '@playwright/test'
import { askServer } from '../../support/askServer.ts'
import { enter, expect, signInOwner, stopClock, test } from '../../support/browser.ts'
import { comeToRest, press } from '../../support/comeToRest.ts'
import { call } from '../../support/workspace.ts'

async function openCockpit(page: Page) {
  await enter(page)
  await call(page, 'screens', 'switchMainScreen', 'cockpit')
  await page.getByRole('heading', { name: 'TOVIN YÖNETİCİ KOKPİTİ' }).waitFor()
}

test('a reminder is written down, paid and removed', async ({ page, company }) => {
  // The clock has to be in place before the page sets its first timers; otherwise stopping it
  // later would not hold them.
  await page.clock.install()
  await openCockpit(page)
  await expect(page.getByText('Aktif hatırlatma yok')).toBeVisible()
  await page.getByRole('button', { name: 'Yeni Hatırlatma' }).click()
  await page.getByLabel('Başlık').fill('Kira')
  // The amount is typed with a point for thousands and a comma for decimals, so it means 1250.50,
  // and the total below must show it in the same form.
  await page.getByLabel('Tutar').fill('1.250,50')
  // A date field is filled in the form year-month-day, while the list shows 31/01/2020. The day
  // lies in the past, which is what makes the reminder overdue.
  await page.getByLabel('Son Tarih').fill('2020-01-31')

  // Only the first attempt to save fails. The form must then be usable again and still hold its
  // text, because the second attempt is made without typing anything anew.
  await company.control('disturb', { path: '/api/cockpit/reminders', method: 'POST', status: 500, times: 1 })
  await page.getByRole('button', { name: 'Hatırlatmayı Kaydet' }).click()
  await expect(page.getByLabel('Başlık')).toBeEnabled()
  await expect(page.getByLabel('Başlık')).toHaveValue('Kira')
  await expect(page.getByText('Hatırlatma kaydedilemedi')).toBeVisible()

  await page.getByRole('button', { name: 'Hatırlatmayı Kaydet' }).click()
  const rent = page.getByRole('listitem').filter({ has: page.getByRole('heading', { name: 'Kira' }) })
  await expect(rent).toContainText('31/01/2020')
  await expect(rent).toContainText('gün gecikti')
  await expect(page.getByText('Açık Tutar: 1.250,50 €')).toBeVisible()

  await page.getByRole('button', { name: 'Yeni Hatırlatma' }).click()
  await page.getByLabel('Başlık').fill('Elektrik')
  await page.getByRole('button', { name: 'Hatırlatmayı Kaydet' }).click()
  const light = page.getByRole('listitem').filter({ has: page.getByRole('heading', { name: 'Elektrik' }) })
  await comeToRest(light)
  // The locator is looked up afresh at each click. Once the upper reminder has gone, the same name
  // means the button of the one that moved up.
  const top = page.getByRole('button', { name: 'Ödendi / Tamamlandı işaretle' }).first()
  // The other one moves up under the second tap, which follows at once, however long the machine takes.
  await stopClock(page)
  await top.click()
  await expect(page.getByRole('tab', { name: 'Tamamlanan (1)' })).toBeVisible()
  // The page's clock stands still, so for the page no time has passed since the first tap. This
  // one must count as the rest of a double tap and not pay the second reminder.
  await top.click()
  await page.clock.resume()
  await comeToRest(top)
  // One reminder is still active, so the tap in between did nothing. The next tap comes after the
  // clock runs again and the list has come to rest, and it does count.
  await expect(page.getByText('1 Aktif')).toBeVisible()

  await top.click()
  await page.getByRole('tab', { name: 'Tamamlanan (2)' }).click()
  await press(rent.getByRole('button', { name: 'Hatırlatmayı kaldır' }))
  await expect(rent).toBeHidden()
  await press(light.getByRole('button', { name: 'Hatırlatmayı kaldır' }))
  await expect(page.getByText('Tamamlanan hatırlatma bulunmuyor')).toBeVisible()
})

test('a half-written reminder outlives the phone’s app, which the system ends in the background', async ({
  context,
}) => {
  // The script runs before the page's own code in every page of this context, so the page finds
  // the object from its first moment on.
  await context.addInitScript('window.TovinUpdater = {}')
  const begun = await context.newPage()
  await openCockpit(begun)
  await begun.getByRole('button', { name: 'Yeni Hatırlatma' }).click()
  await begun.getByLabel('Başlık').fill('Kira')
  // Closing the page ends its session storage, while local storage stays with the context. A draft
  // held only in the page or its session would be gone in the next one.
  await begun.close()

  const again = await context.newPage()
  await again.goto('/')
  // No step leads to the cockpit here, so the new page must also open on the screen that was left.
  await again.getByRole('button', { name: 'Yeni Hatırlatma' }).click()
  await expect(again.getByLabel('Başlık')).toHaveValue('Kira')
})

test('an open cockpit hears of what was paid on the phone, and of what the report has changed', async ({ page }) => {
  await page.clock.install()
  await openCockpit(page)
  await signInOwner(page)
  await expect(page.getByText('Aktif hatırlatma yok')).toBeVisible()
  await page.getByRole('button', { name: 'Detaylı Grafikleri Aç' }).click()
  const report = page.frameLocator('iframe[title^="Tovin Üretim"]')
  await report.getByRole('button', { name: '+ Teslimat Ekle' }).click()
  await report.getByLabel('Teslimat / Sistem Adı').fill('Fatura hattı')
  await report.getByRole('button', { name: 'Kütüğe Kaydet' }).click()
  await expect(report.getByLabel('Teslimat / Sistem Adı')).toBeHidden()
  await report.getByRole('button', { name: 'Kapat' }).click()
  // This figure is read from the cockpit and not from the frame, so the delivery entered in the
  // report must have reached the page around it.
  await expect(page.getByText('37,5 sa/ay')).toBeVisible()

  await page.getByRole('button', { name: 'Yeni Hatırlatma' }).click()
  await page.getByLabel('Başlık').fill('Kira')
  await page.getByRole('button', { name: 'Hatırlatmayı Kaydet' }).click()
  await expect(page.getByRole('heading', { name: 'Kira' })).toBeVisible()
  const { reminders } = await askServer(page, 'GET', '/api/cockpit/reminders')
  // The change goes straight to the server, past the form of the open page, as it would from
  // another device. The list was empty before, so the first entry is the reminder just written.
  await askServer(page, 'PATCH', `/api/cockpit/reminders/${reminders[0].id}`, { status: 'completed' })
  // The clock jumps ahead 61 seconds and fires the timers due by then, so the test need not wait a
  // minute for the page to notice the change.
  await page.clock.fastForward(61_000)
  await expect(page.getByText('Aktif hatırlatma yok')).toBeVisible()
})

test('the report closes itself, and can be left when it did not come', async ({ page }) => {
  await openCockpit(page)
  const open = page.getByRole('button', { name: 'Detaylı Grafikleri Aç' })
  const report = page.getByRole('dialog', { name: 'Verimlilik Raporu' })
  await open.click()
  const inside = page.frameLocator('iframe[title^="Tovin Üretim"]')
  // Nobody is signed in. A step back closes the question for it, and leaves the report.
  for (const back of [() => page.goBack(), () => page.keyboard.press('Escape')]) {
    // The question is opened once for each way back, the browser's and the Escape key. The send
    // button must be enabled again after the first round, or the second could not begin.
    await inside.locator('#sendTgBtn').click()
    await expect(inside.getByRole('dialog', { name: /giriş yapın/ })).toBeVisible()
    await back()
    await expect(inside.getByRole('dialog', { name: /giriş yapın/ })).toBeHidden()
    await expect(inside.locator('#sendTgBtn')).toBeEnabled()
  }
  await inside.getByRole('button', { name: 'Kapat' }).click()
  await expect(report).toBeHidden()

  // With the request aborted, the report's own close button never arrives. The one pressed below
  // is sought in the dialog around the frame, which must therefore offer a way out itself.
  await page.route('**/efficiency-report?embed=1', (route) => route.abort())
  await open.click()
  await report.getByRole('button', { name: 'Kapat' }).click()
  await expect(report).toBeHidden()

  const page502 = { status: 502, contentType: 'text/html', body: '<h1>Bad Gateway</h1>' }
  // The route added last is asked first, and this one serves a single request. So opening the
  // report gets the 502 page, and the retry falls back to the aborting route above, after which
  // the message about the failed report must be shown.
  await page.route('**/efficiency-report?embed=1', (route) => route.fulfill(page502), { times: 1 })
  await open.click()
  await report.getByRole('button', { name: 'Yeniden dene' }).click()
  await expect(report.getByText('Rapor yüklenemedi')).toBeVisible()
})

test('a find of the radar becomes a job that one can look into, and waits for the founder', async ({ page }) => {
  await enter(page)
  // The find is handed to the page's own code before the cockpit is shown, so the screen must pick
  // up what was added while it was not open.
  await call(page, 'cockpit', 'addInsight', {
    id: 'ins_1',
    deck: 'ads',
    title: 'Yorumdan iletiye',
    source: 'Reels',
    sourceIcon: '🎬',
    category: 'Büyüme',
    projectTag: 'Pendro',
    tagClass: 'green',
    confidence: 90,
    timeAgo: 'Dün',
    summary: 'Yorum yazana rehber gönder',
    fullAnalysis: '',
    impact: 'Daha çok sipariş',
    agent: 'Ulaş',
  })
  await call(page, 'screens', 'switchMainScreen', 'cockpit')
  await expect(page.getByText('15 Aktif Job Dosyası')).toBeVisible()
  const job = page.getByRole('listitem').filter({ hasText: 'v1.0 (Yeni Sentez)' })
  await job.getByRole('button', { name: 'Yorumdan iletiye' }).click()
  // The second half of a double tap meets the sheet, or the ground beside it.
  await job.getByRole('button', { name: 'Job İncele' }).dblclick()
  const sheet = page.getByRole('dialog', { name: 'Job Dosyası' })
  // The file name carries the id of the find: ins_1 becomes auto-ins_1.md. That the sheet is still
  // there also shows that the second click has not closed it.
  await expect(sheet).toContainText('departments/growth/auto-ins_1.md')
  // A step back has to close the sheet and leave the cockpit where it is, since the same job is
  // opened again right after it.
  await page.goBack()
  await expect(sheet).toBeHidden()
  await job.getByRole('button', { name: 'Job İncele' }).click()
  await sheet.getByRole('button', { name: 'Şimdi Manuel Çalıştır' }).click()
  await expect(job).toContainText('Yalnızca burada not edildi, çalıştırma bağlı değil')

  const approve = page.getByRole('button', { name: '✓ Onayla & Dış Dünyaya Sevk Et (Act)' }).first()
  const question = page.getByRole('dialog', { name: 'Dış dünyaya sevk edilsin mi?' })
  // Declining must leave both approvals waiting, and only the confirmed answer may bring the count
  // from 2 to 1. The last check ties the one dispatched to the job that was made from the find.
  await approve.click()
  await question.getByRole('button', { name: 'Vazgeç' }).click()
  await expect(page.getByText('2 Bekleyen Onay')).toBeVisible()
  await approve.click()
  await question.getByRole('button', { name: 'Onayla' }).click()
  await expect(page.getByText('1 Bekleyen Onay')).toBeVisible()
  await expect(page.getByText(/Yorumdan iletiye · Yalnızca burada not edildi, gönderim bağlı değil/)).toBeVisible()
})

test('shows no figure that the server has not told', async ({ page }) => {
  // The route is set before the page is entered, so no real figure can arrive first. Where a
  // number is unknown a dash must stand, because a zero would read as a measured value.
  await page.route('**/api/telemetry/**', (route) => route.fulfill({ status: 503, json: {} }))
  await openCockpit(page)
  await expect(page.getByText('Telemetri okunamadı.')).toBeVisible()
  await expect(page.getByText('Sunucu Aktif: —')).toBeVisible()
  await expect(page.getByRole('region', { name: 'İŞ HACMİ & SÜRE' })).toContainText('— İstem')
})
