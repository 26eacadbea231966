import type { Page } from '@playwright/test'
import { enter, expect, test } from '../support/browser.ts'
import { call } from '../support/workspace.ts'

const phone = { width: 390, height: 844 }
test.use({ viewport: phone, hasTouch: true })

/** Where the application ends, and whether the page takes the keyboard for open. */
const layout = (page: Page) =>
  page.evaluate(() => ({
    bottom: Math.round(document.getElementById('app')!.getBoundingClientRect().bottom),
    isOpen: document.documentElement.classList.contains('keyboard-open'),
  }))

const field = (page: Page) => page.getByLabel('İstem', { exact: true })

test('what is written stays above the keyboard', async ({ page }) => {
  await enter(page)
  await field(page).focus()
  await page.setViewportSize({ ...phone, height: 500 })
  await expect.poll(() => layout(page)).toEqual({ bottom: 500, isOpen: true })
  await expect(field(page)).toBeInViewport({ ratio: 1 })
  await page.setViewportSize(phone)
  await expect.poll(() => layout(page)).toEqual({ bottom: 844, isOpen: false })
})

test('the Android shell tells of its bars, and of a keyboard that covers the page', async ({ page }) => {
  await page.addInitScript({
    content: `window.TovinUpdater = { getSafeInsets: () => '{"top":20,"bottom":60,"left":"x"}' }`,
  })
  await enter(page)
  expect(await layout(page)).toEqual({ bottom: 844 - 60, isOpen: false })
  const keyboard = (height: string) =>
    page.evaluate((value) => {
      document.documentElement.style.setProperty('--native-keyboard-height', value)
      window.dispatchEvent(new Event('resize'))
    }, height)

  await keyboard('300px')
  expect(await layout(page)).toEqual({ bottom: 844 - 300, isOpen: true })
  await expect(field(page)).toBeInViewport({ ratio: 1 })
  await keyboard('0px')
  expect(await layout(page)).toEqual({ bottom: 844 - 60, isOpen: false })
})

test('the frames of the page never stay scrolled, a form that is too long does', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 320 })
  await page.goto('/')
  const form = page.locator('main')
  await page.getByRole('button', { name: 'Giriş Yetkisi Talep Et' }).scrollIntoViewIfNeeded()
  expect(await form.evaluate((element) => element.scrollTop)).toBeGreaterThan(0)

  await page.setViewportSize(phone)
  await enter(page)
  await page.locator('#main-workspace').evaluate((frame) => {
    frame.style.overflow = 'hidden'
    frame.append(Object.assign(document.createElement('div'), { style: 'height:2000px;flex:none' }))
    frame.scrollTop = 300
  })
  await expect.poll(() => page.locator('#main-workspace').evaluate((frame) => frame.scrollTop)).toBe(0)
})

test('a button further down is pressed also while the keyboard underlines the last word', async ({ page, context }) => {
  await enter(page)
  await call(page, 'menus', 'openSettingsModalFromMenu', 'users')
  await page.getByRole('button', { name: 'Yeni Kullanıcı Ekle' }).tap()
  const name = page.getByLabel('Görünen Ad & Unvan')
  await name.tap()
  await page.setViewportSize({ ...phone, height: 500 })
  const device = await context.newCDPSession(page)
  await device.send('Input.imeSetComposition', { text: 'Ece', selectionStart: 3, selectionEnd: 3 })
  await page.getByRole('button', { name: 'Vazgeç' }).tap()
  await expect(name).toBeHidden()
})
