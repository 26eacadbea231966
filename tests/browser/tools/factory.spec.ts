/*
 * Walks through the software factory window in the browser, from starting a task to approving it
 * and previewing a document. Each test enters the app afresh and opens the window from the profile
 * menu through openFactory, then goes on by the Turkish labels a user would read. Steps back are
 * taken either through goBack, which calls the hook the page keeps for a native back key, or
 * through the browser's own history. The text "YARATIM ALANI" serves as the sign that the window
 * is open, so its absence shows that the window has closed.
 */
import type { Page } from '@playwright/test'
import { enter, expect, prompt, test } from '../../support/browser.ts'
import { comeToRest, press, slowDoubleClick } from '../../support/comeToRest.ts'

// Holds for every test here; the one that needs a wide page sets its own size before it enters.
test.use({ settings: { seed: true }, viewport: { width: 390, height: 844 } })

async function openFactory(page: Page) {
  await page.getByRole('button', { name: /Profil/ }).click()
  await page.getByRole('button', { name: /Yazılım Fabrikası/ }).click()
}
/**
 * Where the page has set no handler, the optional call does nothing and raises no error, so only
 * the expectation after it can tell that no step was taken.
 */
const goBack = (page: Page) => page.evaluate(() => window.onNativeBackPressed?.())

test('starts a task in the chat, and ticks it when its answer is there', async ({ page }) => {
  await enter(page)
  await openFactory(page)
  await page.getByRole('button', { name: /Keşif, Kapsam/ }).click()
  await page.getByRole('button', { name: 'Başlat' }).first().click()
  await page.getByLabel(/Özel Talimatınız/).fill('Kısa yaz.')
  await page.getByRole('button', { name: /Sohbete İlet/ }).click()
  // Sending has to close the window by itself, or the card in the chat would lie behind it.
  await expect(page.getByText('YARATIM ALANI')).toBeHidden()
  const card = page.getByText('[1.1] Fikir Doğrulama')
  await expect(card).toBeVisible()
  await expect(page.getByText('Kısa yaz.')).toBeVisible()

  await openFactory(page)
  // A locator looks nothing up until it is used, so it can be made before the section that holds
  // the task is unfolded.
  const first = page.locator('#task-code-1-1')
  await page.getByRole('button', { name: /Keşif, Kapsam/ }).click()
  await expect(first.getByText('Bitti')).toBeVisible()
  // The neighbouring task must still offer its start button: the answer ticks the task it belongs
  // to and no other.
  await expect(page.locator('#task-code-1-2').getByRole('button', { name: 'Başlat' })).toBeVisible()
})

test('shows a task that was sent to whoever had read further up in its conversation', async ({ page }) => {
  await enter(page)
  await prompt(page, 'uzun bir yanıt yaz')
  await expect(page.getByText('Belleği gözle')).toBeAttached()
  // The wheel acts on whatever lies under the pointer, so the pointer has to be over the messages
  // first.
  await page.locator('#chat-messages-container').hover()
  // One turn of the wheel may not be enough to bring up the button that leads down. Turn and check
  // are repeated together, and the short limit of 500 ms leaves time for further turns.
  await expect(async () => {
    await page.mouse.wheel(0, -600)
    await expect(page.getByRole('button', { name: 'En alta in' })).toBeVisible({ timeout: 500 })
  }).toPass()
  await page.waitForTimeout(1000)
  await openFactory(page)
  await page.getByRole('button', { name: /Keşif, Kapsam/ }).click()
  await page.getByRole('button', { name: 'Başlat' }).first().click()
  await page.getByRole('button', { name: /Sohbete İlet/ }).click()
  // Being visible would not be enough here, since an element that is scrolled out of sight still
  // counts as visible.
  await expect(page.getByText('[1.1] Fikir Doğrulama')).toBeInViewport()
})

test('goes back one thing at a time, and keeps what was typed', async ({ page }) => {
  await enter(page)
  await openFactory(page)
  await page.getByRole('button', { name: /Keşif, Kapsam/ }).click()
  await page.getByRole('button', { name: 'Başlat' }).first().click()
  const words = page.getByLabel(/Özel Talimatınız/)
  await words.fill('Yarım kalan')
  // The first step back may close only the form. The section below it stays open, which is why the
  // start button can be pressed again at once.
  await goBack(page)
  await expect(words).toBeHidden()
  await page.getByRole('button', { name: 'Başlat' }).first().click()
  await expect(words).toHaveValue('Yarım kalan')
  // Three steps lead out from here: the first closes the form, the second leaves the section for
  // the overview with "8 Birim", and the third closes the window.
  await goBack(page)
  await goBack(page)
  await expect(page.getByText('8 Birim')).toBeVisible()
  await goBack(page)
  await expect(page.getByText('YARATIM ALANI')).toBeHidden()
})

test('goes back with the browser’s own step, and stays in Tovin', async ({ page }) => {
  await enter(page)
  await openFactory(page)
  await page.getByRole('button', { name: /Keşif, Kapsam/ }).click()
  await expect(page.getByRole('button', { name: /Görev Ağacı/ })).toBeVisible()
  // This goes through the browser's history, so each opened layer needs an entry of its own there.
  // Without one, the step would leave the app instead of closing the layer.
  await page.goBack()
  await expect(page.getByText('8 Birim')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('YARATIM ALANI')).toBeHidden()
  await expect(page.getByLabel('İstem', { exact: true })).toBeVisible()
})

test('ticks one task with a double tap, not the next one that moves under the finger', async ({ page }) => {
  await enter(page)
  await openFactory(page)
  await page.getByRole('button', { name: /Keşif, Kapsam/ }).click()
  await page.getByRole('button', { name: /Görev Ağacı/ }).click()
  // With this filter on, a ticked task drops out of the list and the next one takes its place,
  // right where the second tap lands.
  await page.getByRole('button', { name: '⏳ Bekleyen' }).click()
  const waiting = page.getByTitle('Bekliyor (Tamamlandı olarak işaretlemek için tıkla)').first()
  await comeToRest(waiting)
  await waiting.dblclick()
  // The count passes through 1/7 even if a second tick follows. Checked at once, the expectation
  // could succeed too early, so a wrong second tick gets half a second to show itself.
  await page.waitForTimeout(500)
  await expect(page.getByText('1/7 Görev Bitti')).toBeVisible()
})

test('a double click unfolds, opens a form to write in, and closes a window without pressing what lay below', async ({
  page,
}) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  await enter(page)
  await openFactory(page)
  const steps = page.getByRole('button', { name: /Alt İşlem/ }).first()
  // If both clicks counted, the second would fold the steps up again and aria-expanded would be
  // back at false.
  await steps.dblclick()
  await expect(steps).toHaveAttribute('aria-expanded', 'true')

  await page.getByRole('button', { name: /İş Akışları/ }).click()
  const opener = page.getByRole('button', { name: 'Yeni Özellik', exact: true })
  const title = page.getByLabel(/Özellik Başlığı/)
  await slowDoubleClick(opener, () => expect(title).toBeFocused())
  // Typed at the keyboard rather than into the locator, the word goes wherever the focus is. It
  // arrives in the title only if the second click did not take the focus away.
  await page.keyboard.type('Rapor')
  await expect(title).toHaveValue('Rapor')
  await goBack(page)
  await expect(title).toHaveCount(0)

  const cross = page.getByRole('button', { name: 'Kapat', exact: true })
  await slowDoubleClick(cross, () => expect(page.getByRole('dialog')).toHaveCount(0))
  // Once the window is gone, the second click can reach the page below. The profile menu still
  // being shut shows that it opened nothing there.
  await expect(page.getByRole('button', { name: /Profil/ })).toHaveAttribute('aria-expanded', 'false')
})

test('sends a finished task back through the chat, and approves it at the desk', async ({ page }) => {
  await enter(page)
  await openFactory(page)
  await page.getByRole('button', { name: /Keşif, Kapsam/ }).click()
  await page.getByRole('button', { name: /Görev Ağacı/ }).click()
  await page.getByTitle('Bekliyor (Tamamlandı olarak işaretlemek için tıkla)').first().click()
  await press(page.getByRole('button', { name: /Onaylandı/ }))
  await page.getByLabel('Revizyon veya Düzeltme Notu:').fill('Üçüncü maddeyi kısalt.')
  await page.getByRole('button', { name: 'Revizyon İste' }).click()
  await page.getByRole('button', { name: 'Onay Masasına Git' }).click()
  await expect(page.getByText('1 Bekleyen Onay')).toBeVisible()
  await expect(page.getByText('Revizyon notu: Üçüncü maddeyi kısalt.')).toBeVisible()
  await press(page.getByRole('button', { name: '✓ Kararı Onayla' }))
  await expect(page.getByText('Bekleyen Onay Bulunmuyor')).toBeVisible()
  await page.getByRole('button', { name: 'Kapat', exact: true }).click()
  // The quotation marks are part of the text looked for: they tell the note quoted in the chat
  // from the line "Revizyon notu:" seen at the desk.
  await expect(page.getByText('"Üçüncü maddeyi kısalt."').first()).toBeVisible()
})

test('shows the page of a document as a stranger’s, without the device pair', async ({ page }) => {
  await enter(page)
  await openFactory(page)
  await page.getByRole('button', { name: /Tüm Proje DMS/ }).click()
  await page.getByLabel('Belge ara').fill('floorplan')
  await page.getByRole('button', { name: /FLOORPLAN/ }).click()
  const plan = page.frameLocator('iframe[title="Proje Kat Planı Önizleme"]')
  // The browser may not yet lead a press into a frame that has only just been drawn.
  await expect(async () => {
    await plan.getByRole('button', { name: /Atölye/ }).click()
    await expect(plan.locator('output')).toContainText('çalışan ajanlar', { timeout: 1000 })
  }).toPass()
  // Evaluating a script needs the frame itself, which a frame locator does not give. It is found
  // by its address, once the press above has shown that it is loaded.
  const frame = page.frames().find((one) => one.url().includes('/preview/'))!
  // The three values are what a document could learn of its host: an empty query carries no pair,
  // the origin "null" is an opaque one that shares no storage with the app, and the empty referrer
  // does not tell the address it was opened from.
  expect(await frame.evaluate(() => [location.search, self.origin, document.referrer])).toEqual(['', 'null', ''])
})
