/*
 * Tests the radar, both the hand of cards in the cockpit and the feed that opens from the profile
 * menu, along with the report and its separate preview page. The feed is opened through openFeed,
 * which hands back its dialog so that later queries stay inside it. Finds are followed to where
 * they end up: a job in the cockpit, a prompt in the chat or a report put to work. Gestures are
 * made with raw touch points, and layouts are measured from element boxes.
 */
import type { Page } from '@playwright/test'
import { enter, expect, prompt, test } from '../../support/browser.ts'
import { comeToRest } from '../../support/comeToRest.ts'
import { fingersOn } from '../../support/touch.ts'

// The cards of the hand float without end, which no click waits for.
test.use({ settings: { seed: true }, hasTouch: true, contextOptions: { reducedMotion: 'reduce' } })

async function openFeed(page: Page) {
  await page.getByRole('button', { name: /Profil/ }).click()
  await page.getByRole('button', { name: /İstihbarat Akışı/ }).click()
  return page.getByRole('dialog', { name: 'Tovin Radar' })
}

test('sorts the hand by a swipe, and makes a find a job of the cockpit', async ({ page }) => {
  await enter(page)
  await page.getByRole('button', { name: 'Radar', exact: true }).click()
  const hand = page.getByRole('region', { name: /DESTEDEN SÜZÜLEN/ }).getByRole('heading', { level: 3 })
  await hand.first().scrollIntoViewIfNeeded()
  const before = await hand.allTextContents()
  const box = (await hand.first().boundingBox())!
  const fingers = await fingersOn(page)
  // The finger goes 100 pixels sideways and only 2 down, in two moves, so the gesture is a
  // sideways swipe and neither a tap nor a scroll.
  await fingers.press([box.x + 40, box.y + 10])
  await fingers.move([box.x + 90, box.y + 12])
  await fingers.move([box.x + 140, box.y + 12])
  await fingers.lift()
  // The swiped card changes places with the one behind it, and the others keep theirs: a, b, c
  // becomes b, a, c.
  await expect.poll(() => hand.allTextContents()).toEqual([before[1], before[0], ...before.slice(2)])
  // The end of the swipe must not count as a tap, which would open the card's detail.
  await expect(page.getByRole('dialog')).toBeHidden()

  await hand.first().tap()
  const detail = page.getByRole('dialog', { name: 'Radar Keşfi' })
  // After the swipe the first card is the one that was second before, hence the index 1.
  await expect(detail.getByRole('heading', { name: before[1] })).toBeVisible()
  await detail.getByRole('button', { name: /İş Akışına Entegre Et/ }).click()
  await expect(detail).toBeHidden()
  await expect(page.getByText(`Yeni Job Sentezi Onayı: ${before[1]}`).first()).toBeVisible()
})

test('hands a prompt about a card over in the chat of its group, below what is half written', async ({ page }) => {
  await enter(page)
  const field = page.getByLabel('İstem', { exact: true })
  await field.fill('Yarım cümle')
  const feed = await openFeed(page)
  await feed.getByRole('button', { name: 'Sesli İstem' }).first().click()
  await page.getByLabel(/İstem Metni/).fill('Bunu kur.')
  await page.getByRole('button', { name: /Sohbete Gönder/ }).click()
  await expect(feed).toBeHidden()
  // The handed-over prompt is added after the unfinished sentence, with at least some white space
  // between, and must not replace it.
  await expect(field).toHaveText(/^Yarım cümle\s+Bunu kur\.$/)
  const title = page.getByText('Radar - YouTube', { exact: true })
  await expect(title.first()).toBeVisible()

  await prompt(page, 'Bunu kur.')
  await expect(page.getByText('Bunu kur.').first()).toBeVisible()
  // The feed was closed by the handover, so it is opened anew; only after the prompt has been sent
  // is the card expected to carry its seal.
  await (await openFeed(page)).getByText('Kurulum Yapıldı & Mühürlendi').first().waitFor()
})

test('leaves the feed with one step back, and the film in it ends', async ({ page }) => {
  await enter(page)
  const feed = await openFeed(page)
  await feed
    .getByRole('button', { name: /İzlemek için dokun/ })
    .nth(1)
    .click()
  const film = page.locator('video')
  // A time above zero shows that the film really plays, not just that its element is there.
  await expect.poll(() => film.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)
  await page.goBack()
  await expect(feed).toBeHidden()
  // The element itself has to be gone, since a video that is merely hidden could go on playing.
  await expect(film).toHaveCount(0)
  await expect(page.locator('#main-workspace')).toBeVisible()
})

test('its report keeps clear of the phone’s bars, and no further', async ({ page, context }) => {
  const device = await context.newCDPSession(page)
  // The insets stand in for a phone's bars, 47 pixels above and 34 below. They are set before the
  // app is entered, so its first layout already reckons with them.
  await device.send('Emulation.setSafeAreaInsetsOverride', { insets: { top: 47, bottom: 34 } })
  await enter(page)
  const feed = await openFeed(page)
  await feed.getByRole('button', { name: 'Rapor' }).first().click()
  const begin = page.getByRole('button', { name: 'İcraatı Başlat & Versiyonla' })
  await comeToRest(begin)
  const { y, height } = (await begin.boundingBox())!
  // What is measured is the gap between the button and the lower bar on a page 844 high. A button
  // at 742 that is 50 high leaves 844 - 34 - 742 - 50 = 18, which passes.
  expect(844 - 34 - y - height).toBeLessThan(20)
})

test('the preview keeps the draft over a reload, until the report is put to work', async ({ page, company }) => {
  await page.goto(`${company.url}/radar_preview`)
  await page.getByRole('button', { name: 'Raporu Oku & İcraat' }).click()
  const words = page.getByLabel(/İcraata Başla Talimatı/)
  await words.fill('Önce teste al')
  await page.reload()
  // The field is found without pressing the report's button again, so the open report has to
  // survive the reload along with its draft.
  await expect(words).toHaveValue('Önce teste al')
  await page.getByRole('button', { name: 'İcraatı Başlat & Versiyonla' }).click()
  await expect(page.getByText(/^DMS\/devreye_alma_\d{4}-\d\d-\d\d_vFinal\.md$/)).toBeVisible()
  await page.reload()
  // Putting the report to work clears the draft but leaves the report open, so the field is there
  // and empty.
  await expect(words).toHaveValue('')
  await page.getByRole('button', { name: 'Kapat & Akışa Dön' }).click()
  await page.reload()
  await expect(page.getByRole('button', { name: 'Raporu Oku & İcraat' })).toBeVisible()
  // Closing is remembered as well: after this reload the report stays shut.
  await expect(words).toBeHidden()
})
