import type { Page } from '@playwright/test'
import { enter, expect, stopClock, test } from '../../support/browser.ts'
import { fingersOn } from '../../support/touch.ts'
import { call } from '../../support/workspace.ts'

/** A click closes only after a second one has not come. */
const DOUBLE_CLICK_MS = 320

async function openPicture(page: Page) {
  await enter(page)
  const pixel = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  const picture = (name: string) => ({ name, mimeType: 'image/png', buffer: Buffer.from(pixel, 'base64') })
  await page.setInputFiles('#tovin-native-image-input', [picture('bir.png'), picture('iki.png')])
  await page.getByTitle('Büyütmek için tıkla').first().click()
  await page.getByRole('heading', { name: 'bir.png' }).waitFor()
}

const lightbox = (page: Page) => page.getByRole('dialog', { name: 'Görsel İnceleyici' })
const zoom = (page: Page) => page.getByTitle('1x / 2.5x Değiştir').innerText()
const transform = (page: Page) =>
  lightbox(page)
    .locator('img')
    .evaluate((image) => image.style.transform)

test.describe('with a mouse', () => {
  test.use({ viewport: { width: 1000, height: 800 } })

  test('a click closes, a double click zooms, a drag moves', async ({ page }) => {
    await openPicture(page)
    await page.mouse.dblclick(600, 300)
    expect(await transform(page)).toBe('translate3d(-150px, 150px, 0px) scale(2.5)')

    await page.mouse.move(500, 400)
    await page.mouse.down()
    await page.mouse.move(540, 380)
    await page.mouse.up()
    expect(await transform(page)).toBe('translate3d(-110px, 130px, 0px) scale(2.5)')
    await page.waitForTimeout(DOUBLE_CLICK_MS + 80)
    await expect(lightbox(page)).toBeVisible()

    await page.mouse.wheel(0, 100)
    await expect.poll(() => zoom(page)).toBe('225%')
    await page.mouse.click(500, 400)
    await expect(lightbox(page)).toBeHidden()
    await expect(page).not.toHaveURL(/#/)
  })

  test('keys turn, zoom and close', async ({ page }) => {
    await openPicture(page)
    await page.keyboard.press('ArrowLeft')
    await expect(page.getByText('2 / 2')).toBeVisible()
    await page.keyboard.press('+')
    expect(await zoom(page)).toBe('130%')
    await page.keyboard.press('ArrowRight')
    expect(await zoom(page)).toBe('100%')
    await page.keyboard.press('Escape')
    await expect(lightbox(page)).toBeHidden()
  })
})

test('a picture is saved with its ending, also where its description holds a dot', async ({ page }) => {
  await enter(page)
  await call(page, 'lightbox', 'openLightbox', new URL('/project-icons/pendro.png', page.url()).href, 'Rapor 3.5 eki')
  const saving = page.waitForEvent('download')
  await lightbox(page).getByLabel('İndir').click()
  expect((await saving).suggestedFilename()).toBe('Rapor 3_5 eki.png')
})

test.describe('with fingers', () => {
  test.use({ viewport: { width: 400, height: 800 }, hasTouch: true })

  test('a double tap zooms once, and a tap closes', async ({ page }) => {
    await openPicture(page)
    const { tap } = await fingersOn(page)
    await stopClock(page)
    await tap([300, 200])
    await tap([300, 200])
    expect(await transform(page)).toBe('translate3d(-150px, 300px, 0px) scale(2.5)')
    await page.clock.runFor(2 * DOUBLE_CLICK_MS)
    expect(await zoom(page)).toBe('250%')
    await page.clock.resume()
    await tap([200, 300])
    await expect(lightbox(page)).toBeHidden()
  })

  test('two fingers pinch, one drags, and neither closes', async ({ page }) => {
    await openPicture(page)
    const { press, move, lift } = await fingersOn(page)
    await press([150, 400])
    await press([150, 400], [250, 400])
    await move([100, 400], [300, 400])
    await lift([100, 400])
    await move([150, 450])
    await lift()
    expect(await transform(page)).toBe('translate3d(0px, 0px, 0px) scale(2)')

    await page.waitForTimeout(DOUBLE_CLICK_MS)
    await press([200, 400])
    await move([230, 420])
    await move([260, 440])
    await lift()
    expect(await transform(page)).toBe('translate3d(60px, 40px, 0px) scale(2)')
    await page.waitForTimeout(DOUBLE_CLICK_MS + 80)
    await expect(lightbox(page)).toBeVisible()
  })

  test('quick taps on a button stay with the button', async ({ page }) => {
    await openPicture(page)
    await page.getByTitle('Yakınlaştır (+)').tap()
    await page.getByTitle('Yakınlaştır (+)').tap()
    expect(await zoom(page)).toBe('160%')
  })

  test('a tap on the cross of a chip takes away that chip and opens nothing', async ({ page }) => {
    await openPicture(page)
    await page.keyboard.press('Escape')
    await page.getByLabel('Kaldır: bir.png').tap()
    await expect(page.getByLabel('Kaldır: iki.png')).toBeVisible()
    await page.waitForTimeout(400)
    await expect(page.getByLabel('Kaldır: iki.png')).toBeVisible()
    await expect(lightbox(page)).toBeHidden()
  })
})
