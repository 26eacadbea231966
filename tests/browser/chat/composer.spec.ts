import type { Page } from '@playwright/test'
import { enter, expect, prompt, test } from '../../support/browser.ts'
import { call } from '../../support/workspace.ts'

const fieldOf = (page: Page) => page.getByRole('textbox', { name: 'İstem' })
const actionOf = (page: Page) =>
  page.getByRole('button', { name: /^(Gönder|Sıraya veya Mevcuta Ekle|Sesli İstem Oluştur)/ })
const choice = (page: Page) => page.getByRole('dialog', { name: 'Akış Devam Ediyor' })

interface Asked {
  path: string
  body?: { action?: string; prompt?: string }
}

/** The prompts that reached the server, each as often as it did. */
async function promptsAt(company: { control(order: string): Promise<unknown> }) {
  const { requests } = (await company.control('requests')) as { requests: Asked[] }
  return requests.filter(({ body }) => body?.action === 'send').map(({ body }) => body!.prompt)
}

test.beforeEach(({ page }) => enter(page))

test('one press acts once, however long it lasts', async ({ page, company }) => {
  await fieldOf(page).fill('Uzun basış')
  for (const button of ['right', 'middle'] as const) await actionOf(page).click({ button })
  await expect(fieldOf(page)).toHaveText('Uzun basış')
  await actionOf(page).hover()
  await page.mouse.down()
  await page.waitForTimeout(700)
  await page.mouse.up()
  await expect(fieldOf(page)).toHaveText('')
  await expect(page.getByText('Sesli istem')).toHaveCount(0)
  await expect.poll(() => promptsAt(company)).toEqual(['Uzun basış'])
})

test('an input method may not have finished: what is seen is sent, once and whole', async ({ page, company }) => {
  const device = await page.context().newCDPSession(page)
  await fieldOf(page).click()
  await page.keyboard.type('Rapor ')
  await device.send('Input.imeSetComposition', { text: 'hazırla', selectionStart: 7, selectionEnd: 7 })
  await actionOf(page).click()
  await expect(page.locator('article').first()).toContainText('Rapor hazırla')
  await page.waitForTimeout(300)
  await expect(fieldOf(page)).toHaveText('')
  await expect.poll(() => promptsAt(company)).toEqual(['Rapor hazırla'])
})

test('Enter begins a line, Ctrl+Enter sends them all', async ({ page, company }) => {
  await fieldOf(page).click()
  for (const line of ['Bir', '', 'iki']) {
    await page.keyboard.type(line)
    await page.keyboard.press('Enter')
  }
  await page.keyboard.type('üç')
  await page.keyboard.press('Control+Enter')
  await expect(fieldOf(page)).toHaveText('')
  await expect.poll(() => promptsAt(company)).toEqual(['Bir\n\niki\nüç'])
})

test('undoing in another field takes nothing out of the prompt', async ({ page }) => {
  await fieldOf(page).click()
  await page.keyboard.type('Rapor yaz')
  await call(page, 'menus', 'openSettingsModalFromMenu', 'users')
  const search = page.getByLabel('Kullanıcı ara')
  await search.click()
  await page.keyboard.type('Ece')
  for (let press = 0; press < 6; press++) await page.keyboard.press('Control+z')
  await expect(search).toHaveValue('')
  await search.blur()
  await page.keyboard.press('Control+z')
  await expect(page.getByLabel('İstem', { exact: true })).toHaveText('Rapor yaz')
})

test('a selected word is dragged to another place', async ({ page }) => {
  const field = fieldOf(page)
  await field.fill('önce sonra')
  const { x, y, height } = (await field.boundingBox())!
  const middle = y + height / 2
  await page.mouse.dblclick(x + 10, middle)
  await page.mouse.move(x + 15, middle)
  // A second press so soon would select more.
  await page.waitForTimeout(600)
  await page.mouse.down()
  await page.mouse.move(x + 200, middle, { steps: 5 })
  await page.mouse.up()
  await expect(field).toHaveText(/^\s?sonra\s?önce$/)
})

test('a prompt that is opened for editing can be written at once', async ({ page }) => {
  await prompt(page, 'Rapor yaz')
  // Its answer may come under the pointer on the way to the button.
  await expect(async () => {
    await page.locator('article').first().hover()
    await page.getByTitle('İstemi düzenle').click({ timeout: 1000 })
  }).toPass()
  await expect(fieldOf(page)).toHaveText('Rapor yaz')
  await expect(fieldOf(page)).toBeFocused()
  await fieldOf(page).fill('')
  // Until the code of our own dialog is there, the browser would say it.
  await page.waitForFunction(() => !String(alert).includes('native code'))
  await page.getByRole('button', { name: 'Mevcut İstemi Güncelle' }).click()
  await page.getByRole('dialog', { name: 'Lütfen istem metnini boş bırakmayınız.' }).getByText('Tamam').click()
  await page.keyboard.type('Rapor yaz, kısa')
  await expect(fieldOf(page)).toHaveText('Rapor yaz, kısa')
  // So soon after the first one, a press would count as the same.
  await page.waitForTimeout(300)
  await page.keyboard.press('Control+Enter')
  await expect(page.locator('article').first()).toContainText('Rapor yaz, kısa(güncellendi)')
})

test('words are written over also when the mouse leaves the field while it selects them', async ({ page }) => {
  await fieldOf(page).click()
  await page.keyboard.type('Rapor yaz')
  const { x, y, width, height } = (await fieldOf(page).boundingBox())!
  await page.mouse.move(x + width / 2, y + height / 2)
  await page.mouse.down()
  await page.mouse.move(x, y - 40, { steps: 5 })
  await page.mouse.up()
  await page.keyboard.type('Özet')
  await expect(fieldOf(page)).toHaveText('Özet')
})

test('the field grows to six lines, keeps its end in sight, and shrinks again', async ({ page }) => {
  const field = fieldOf(page)
  const height = () => field.evaluate((element) => element.getBoundingClientRect().height)
  expect(await height()).toBe(28)
  await field.click()
  for (let line = 1; line <= 9; line++) {
    await page.keyboard.type(`satır ${line}`)
    if (line === 3) expect(await height()).toBeGreaterThan(60)
    await page.keyboard.press('Enter')
  }
  await page.keyboard.type('son')
  expect(await height()).toBe(140)
  const below = () =>
    field.evaluate(({ scrollHeight, scrollTop, clientHeight }) => scrollHeight - scrollTop - clientHeight)
  expect(await below()).toBeLessThanOrEqual(2)
  await field.fill('')
  expect(await height()).toBe(28)
})

test('a long log is pasted at once, letter by letter as it was, and taken back in one step', async ({
  page,
  company,
}) => {
  const log = Array.from({ length: 3000 }, (_, line) => (line % 7 ? `<b>${line}</b>  a &amp; b\t| ` : '')).join('\n')
  const field = fieldOf(page)
  const paste = (text: string) =>
    field.evaluate((element, pasted) => {
      const clipboardData = new DataTransfer()
      clipboardData.setData('text/plain', pasted)
      const start = performance.now()
      element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
      return performance.now() - start
    }, text)
  await field.click()
  await page.keyboard.type('Önce:')
  expect(await paste(log)).toBeLessThan(3000)
  await page.keyboard.press('Control+z')
  await expect(field).toHaveText('Önce:')
  await paste(log)
  await page.keyboard.press('Control+Enter')
  await expect(field).toHaveText('')
  await expect.poll(() => promptsAt(company)).toEqual([`Önce:${log}`.trim()])
})

test.describe('with a finger', () => {
  test.use({ hasTouch: true })

  test('a tap elsewhere ends the writing, a swipe does not', async ({ page }) => {
    const field = fieldOf(page)
    await field.tap()
    await expect(field).toBeFocused()
    const device = await page.context().newCDPSession(page)
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
      device.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 200, y }] })
    await touch('touchStart', 400)
    await touch('touchMove', 380)
    await touch('touchMove', 340)
    await touch('touchEnd')
    await expect(field).toBeFocused()
    await page.touchscreen.tap(200, 400)
    await expect(field).not.toBeFocused()
    await expect(page.locator('.chat-input-focused')).toHaveCount(0)
  })

  test('the shell’s keyboard outlasts the focus', async ({ page }) => {
    const keyboard = (height: number) =>
      page.evaluate((px) => document.documentElement.style.setProperty('--native-keyboard-height', `${px}px`), height)
    const inUse = page.locator('.chat-input-focused')
    await keyboard(41)
    await fieldOf(page).tap()
    await fieldOf(page).blur()
    await expect(inUse).toHaveCount(1)
    await keyboard(40)
    await fieldOf(page).tap()
    await fieldOf(page).blur()
    await expect(inUse).toHaveCount(0)
  })
})

test.describe('while a turn runs', () => {
  test.use({ settings: { agentSpeed: 0 } })

  test('the button offers to wait or to join, and what opened it does not close it', async ({ page, company }) => {
    await prompt(page, 'Uzun iş')
    await expect(page.locator('article').first()).toContainText('Uzun iş')
    await fieldOf(page).fill('Sıradaki')
    await actionOf(page).click()
    await expect(choice(page)).toBeVisible()
    await page.waitForTimeout(350)
    // The choice covers the page, the button too: a press there closes it all the same.
    await actionOf(page).click({ force: true })
    await expect(choice(page)).toBeHidden()

    await page.clock.setFixedTime(Date.now() + 350)
    await actionOf(page).evaluate(async (button: HTMLElement) => {
      button.click()
      await new Promise((resolve) => setTimeout(resolve, 50))
      ;(document.elementFromPoint(100, 300) as HTMLElement).click()
    })
    await page.waitForTimeout(250)
    await expect(choice(page)).toBeVisible()
    await page.clock.setSystemTime(Date.now() + 700)
    await page.mouse.click(100, 300)
    await expect(choice(page)).toBeHidden()

    await actionOf(page).click()
    await page.getByRole('button', { name: 'Sıraya Ekle' }).click()
    await expect(fieldOf(page)).toHaveText('')
    await expect.poll(() => promptsAt(company)).toEqual(['Uzun iş'])
  })
})
