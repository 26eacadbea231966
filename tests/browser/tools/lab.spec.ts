/*
 * Exercises the repo laboratory: taking in finds, noting and deciding about them, handing them to
 * the chat, and moving around and saving the map. Tests enter the app and open the window through
 * openLab, which returns only when the catalogue's count is on its tab. The numbers on the tabs
 * then serve as the measure of what an action changed, with the inbox starting at 7. Several tests
 * press twice or hold a key, to show that one gesture makes one decision. The last one runs two
 * browser contexts against the same data.
 */
import type { Page } from '@playwright/test'
import { readFile } from 'node:fs/promises'
import { enter, expect, stopClock, test } from '../../support/browser.ts'
import { comeToRest, press } from '../../support/comeToRest.ts'

async function openLab(page: Page) {
  await page.getByRole('button', { name: /Profil/ }).click()
  await page.getByRole('button', { name: /Repo Laboratuvarı/ }).click()
  // The open bracket and the 6 match any count that begins with 6, such as 61, so this still holds
  // after a find has been added.
  await expect(page.getByRole('tab', { name: /Kart Görünümü \(6/ })).toBeVisible()
}

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true })

  test('takes in a find, keeps the note that was being typed, and hands it to the chat', async ({ page }) => {
    await enter(page)
    await openLab(page)
    await page.getByRole('button', { name: /Repo \/ Reels/ }).click()
    await page.getByLabel(/Repo Linki/).fill('orsa/video-kesici')
    await page.getByRole('button', { name: /Analiz Et & DuviVoz/ }).click()
    await expect(page.getByRole('heading', { name: 'orsa/video-kesici' })).toBeVisible()
    // The inbox starts with 7 finds, so 8 means that the new one has arrived.
    await page.getByRole('tab', { name: 'Gelen Kutusu (8)' }).click()
    const card = page.getByRole('article').filter({ hasText: 'orsa/video-kesici' })
    await card.getByLabel('Yorumun').fill('Drevmark için')
    // The back key takes the window away without leaving the field.
    await page.evaluate(() => window.onNativeBackPressed?.())
    await expect(page.getByRole('tab', { name: /Gelen/ })).toBeHidden()
    // Reloading drops all that the page held in memory. The note can come back only if it was
    // stored although its field was never left.
    await page.reload()
    await openLab(page)
    await page.getByRole('tab', { name: 'Gelen Kutusu (8)' }).click()
    await card.getByRole('button', { name: 'Tovin ile Değerlendir' }).click()
    await expect(page.getByLabel('İstem', { exact: true })).toContainText('Notum / Yönlendirmem: Drevmark için')
  })

  test('goes back step by step, with all that was typed, and leaves the inbox without its filter', async ({ page }) => {
    await enter(page)
    await openLab(page)
    await page.getByRole('tab', { name: /Gelen Kutusu/ }).click()
    await page.getByRole('tab', { name: /Zihin Haritası/ }).click()
    // The inbox shows its own part of the finds; a full count here tells that its filter did not
    // stay on after the change of tab.
    await expect(page.getByRole('tab', { name: 'Kart Görünümü (61)' })).toBeAttached()
    const strip = page.getByRole('group', { name: 'Odak Modu' })
    await strip.getByRole('button', { name: /Araştırma/ }).click()
    await page.getByRole('button', { name: /Repo \/ Reels/ }).click()
    const link = page.getByLabel(/Repo Linki/)
    await link.fill('orsa/video-kesici')
    await page.goBack()
    await expect(link).toBeHidden()
    // The query includes the pressed state, so "hidden" means that the button is not pressed, not
    // that it is missing from the strip.
    const isWhole = strip.getByRole('button', { name: 'Tüm Harita', pressed: true })
    await expect(isWhole).toBeHidden()
    // The steps undo things in reverse order: the form for a new link went first, this one lifts
    // the focus on research, and the next closes the laboratory.
    await page.goBack()
    await expect(isWhole).toBeVisible()
    await page.goBack()
    await expect(strip).toBeHidden()
    await openLab(page)
    await page.getByRole('button', { name: /Repo \/ Reels/ }).click()
    await expect(link).toHaveValue('orsa/video-kesici')
  })

  test('decides about one hand-off with a double tap, and does not send it back', async ({ page }) => {
    const decisions: unknown[] = []
    // Listening starts before the app is entered, so every decision that is sent gets recorded, in
    // the order of sending.
    page.on('request', (request) => {
      if (request.url().endsWith('/handoffs/decision')) decisions.push(request.postDataJSON().decision)
    })
    await enter(page)
    await openLab(page)
    const handOff = page.getByRole('listitem').filter({ hasText: 'Toptan sipariş eşiği' })
    const approve = handOff.getByRole('button', { name: 'Onayla' })
    const sendBack = handOff.getByRole('button', { name: 'İade' })
    // A tap on the touchscreen takes bare coordinates and does not scroll, so the button must be
    // in view before its box is measured.
    await approve.scrollIntoViewIfNeeded()
    const box = (await approve.boundingBox())!
    const finger = [box.x + box.width / 2, box.y + box.height / 2] as const
    // With the page's clock held, the time a slow machine needs between the two taps does not
    // count in the page, and they remain one double tap.
    await stopClock(page)
    await page.touchscreen.tap(...finger)
    await expect(approve).toBeHidden()
    await page.touchscreen.tap(...finger)
    // The element at a point may be an icon or text inside the button, hence contains rather than
    // a comparison.
    const isUnderFinger = (button: Element, [x, y]: readonly number[]) =>
      button.contains(document.elementFromPoint(x!, y!))
    // Without this check the test would also pass if the second tap had hit empty ground.
    expect(await sendBack.evaluate(isUnderFinger, finger), 'the next decision lies there now').toBe(true)
    // Lets timers of the next 500 ms run, so that a decision that was only delayed would be in the
    // list too.
    await page.clock.runFor(500)
    expect(decisions).toEqual(['approved'])
    // A later, separate tap has to count again: the second tap was ignored for coming too soon,
    // not because the button had gone dead.
    await sendBack.tap()
    await expect.poll(() => decisions).toEqual(['approved', 'returned_to_dev'])
  })

  test('brings the detail of what was pressed on the map into view', async ({ page }) => {
    await enter(page)
    await openLab(page)
    const map = page.getByRole('group', { name: 'Zihin haritası' })
    await map.scrollIntoViewIfNeeded()
    const find = map.getByRole('button', { name: /lodos\/sayfa-gezgini/ })
    const [window, place] = [(await map.boundingBox())!, (await find.boundingBox())!]
    await page.mouse.move(window.x + 100, window.y + 300)
    // Scrolls the map by the distance that leaves the find 50 pixels from its left edge and 200
    // from its top. With the map at x = 10 and the find at x = 900 that is 840, which brings the
    // find to x = 60.
    await page.mouse.wheel(place.x - window.x - 50, place.y - window.y - 200)
    await find.tap()
    await expect(page.getByRole('heading', { name: 'lodos/sayfa-gezgini' })).toBeInViewport()
    await page.getByRole('button', { name: /Repo \/ Reels/ }).click()
    await expect(page.getByLabel(/Repo Linki/)).toBeInViewport()
  })
})

test('shows what was pressed on the map from its beginning, however far the column beside it was scrolled', async ({
  page,
}) => {
  await page.setViewportSize({ width: 1440, height: 900 })
  await enter(page)
  await openLab(page)
  await page.getByRole('heading', { name: /Harici/ }).scrollIntoViewIfNeeded()
  const find = page.getByRole('group', { name: 'Zihin haritası' }).getByRole('button', { name: /lodos\/sayfa-gezgini/ })
  // A dispatched event needs neither a pointer nor the button in view. A real click would scroll
  // to the button first and could disturb the position just set.
  await find.dispatchEvent('click')
  await expect(page.getByRole('heading', { name: 'lodos/sayfa-gezgini' })).toBeInViewport()
})

test('decides once while a key is held, and about one find with a double click', async ({ page }) => {
  await page.setViewportSize({ width: 1440, height: 900 })
  await enter(page)
  await openLab(page)
  await page.getByRole('tab', { name: 'Gelen Kutusu (7)' }).click()
  const finds = page.getByRole('article')
  // The cards are opened from the third up to the first, so that one unfolding does not push down
  // those still to be pressed.
  for (const find of (await finds.all()).slice(0, 3).toReversed()) await find.getByRole('button').click()
  const waits = finds.first().getByRole('button', { name: 'Uygulanmayı Bekliyor' })
  await comeToRest(waits)
  await waits.focus()
  // Calling down again without an up in between sends repeats of the same key, as a held key does:
  // one press and three repeats.
  for (let times = 0; times < 4; times++) await page.keyboard.down('Enter')
  await page.keyboard.up('Enter')
  await expect(finds.first().getByRole('button', { name: 'Uygulandı' })).toBeVisible()
  // The approved find leaves the list and the next moves up to the same place. Had the second
  // click counted as well, the inbox would show 5 instead of 6.
  await page.getByRole('button', { name: 'Hemen Onayla' }).first().dblclick()
  await expect(page.getByRole('tab', { name: 'Gelen Kutusu (6)' })).toBeVisible()
  await press(page.getByRole('button', { name: 'Hemen Onayla' }).first())
  await expect(page.getByRole('tab', { name: 'Gelen Kutusu (5)' })).toBeVisible()
})

test('saves the map as pictures that need nothing from the page', async ({ page, context }) => {
  // No file of this kind may hold such characters.
  await page.route('**/api/repo-lab', async (route) => {
    // The real reply is fetched and only one name in it is changed, so the rest of the map is
    // drawn from ordinary data. The route is set before entering, to catch the first request for
    // the catalogue.
    const reply = await route.fetch()
    const catalog = await reply.json()
    catalog.repos[0].name = 'a\u0001b\uffff\ud800'
    await route.fulfill({ json: catalog })
  })
  await enter(page)
  await openLab(page)
  const save = async (name: RegExp) => {
    // The wait has to begin before the click and is not awaited here, or a quick download could
    // start before anyone listens.
    const download = page.waitForEvent('download')
    await page.getByRole('button', { name }).click()
    return download
  }
  const svg = await save(/SVG/)
  expect(svg.suggestedFilename()).toMatch(/^tovin-zihin-haritasi-departments-\d+\.svg$/)
  const text = await readFile(await svg.path(), 'utf8')
  // These are the ways in which an SVG would embed HTML or point to something outside itself.
  expect(text).not.toMatch(/foreignObject|<image|href=/)
  const alone = await context.newPage()
  await alone.setContent(text)
  const root = alone.getByText('TOVIN VENTURE OS')
  // On an empty page no style sheet of the app applies, so the white fill must come from the file.
  await expect(root).toHaveCSS('fill', 'rgb(255, 255, 255)')
  const png = await readFile(await (await save(/PNG/)).path())
  // A PNG begins with 8 bytes of signature, then 4 of length and 4 of type for its header chunk,
  // so the width in pixels stands at byte 16, highest byte first.
  expect(png.readUInt32BE(16)).toBe(3360)
})

test('keeps what two devices write and decide about one find', async ({ page, context, browser, baseURL }) => {
  await enter(page)
  // The second context starts with a copy of the stored state, which makes it a device of the same
  // user. From then on, the two share only what passes through the server.
  const other = await browser.newContext({ baseURL, storageState: await context.storageState() })
  const phone = await other.newPage()
  await phone.goto('/')
  const find = (device: Page) => device.getByRole('article').filter({ hasText: 'lodos/sayfa-gezgini' })
  const note = (device: Page) => find(device).getByLabel('Yorumun')
  const shut = (device: Page) =>
    device.getByRole('dialog', { name: 'Repo Lab' }).getByRole('button', { name: 'Kapat' }).click()
  async function look(device: Page) {
    await openLab(device)
    await device.getByRole('tab', { name: /Kart Görünümü/ }).click()
    await find(device).waitFor()
    // Asking whether something is visible does not wait, so the find must be there already. The
    // click is left out for an unfolded card.
    if (!(await note(device).isVisible())) await find(device).getByRole('button', { expanded: false }).first().click()
  }
  async function write(device: Page, text: string) {
    // The text is added at the end by key presses; filling the field would replace what the other
    // device wrote.
    await note(device).press('End')
    await note(device).pressSequentially(text)
    await note(device).blur()
  }
  // Both devices open the find before either writes, so the desk works from a note that does not
  // yet hold the phone's line.
  await look(page)
  await look(phone)
  await write(phone, ' Telefonda yazıldı.')
  await shut(phone)
  await write(page, ' Masada yazıldı.')
  await expect(note(page)).toHaveValue(/Telefonda yazıldı\..*Masada yazıldı\./)
  await look(phone)
  await expect(note(phone)).toHaveValue(/Telefonda yazıldı\..*Masada yazıldı\./)

  // Decided without a line, and decided otherwise later.
  await other.setOffline(true)
  // The phone decides first but cannot send it, and the desk decides afterwards. When the phone is
  // back online, its older decision must not replace the newer one.
  await find(phone).getByLabel('Karar').selectOption('deferred')
  await find(page).getByLabel('Karar').selectOption('rejected')
  await phone.waitForTimeout(500)
  await other.setOffline(false)
  await phone.goto('/')
  await look(phone)
  await expect(find(phone).getByLabel('Karar')).toHaveValue('rejected')
  // Leaves time for a late sending from the phone before the desk looks again.
  await phone.waitForTimeout(1000)
  await shut(page)
  await look(page)
  await expect(find(page).getByLabel('Karar')).toHaveValue('rejected')
})
