import type { Page } from '@playwright/test'
import { askServer } from '../../support/askServer.ts'
import { enter, expect, holdBack, test } from '../../support/browser.ts'

test.use({ settings: { seed: true }, hasTouch: true, viewport: { width: 390, height: 844 } })

const archive = (page: Page) => page.getByTitle('Sohbet Arşivini Aç / Kapat')
const item = (page: Page, title: string) => page.getByRole('listitem').filter({ hasText: title })
const heading = (page: Page) => page.getByTitle('Başlığı düzenlemek için tıkla')

/** The page begins with the newest conversation. */
async function openArchive(page: Page) {
  await enter(page)
  await expect(heading(page)).toHaveText('Yayın hazırlığı')
  await expect(page.locator('#main-chat-area article').first()).toBeVisible()
  await archive(page).click()
}

test('a finger opens a conversation once, and scrolls the list without opening any', async ({ page, company }) => {
  await openArchive(page)
  const target = item(page, 'Günlük')
  await target.tap({ trial: true })
  const { x, y } = (await target.boundingBox())!
  const session = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', { x: x + 80, y: y + 20 })
  await touch('touchMove', { x: x + 80, y: y - 20 })
  await touch('touchEnd')
  await page.waitForTimeout(300)
  await expect(heading(page)).not.toHaveText('Günlük')

  await company.control('reset', {})
  await target.tap()
  await expect(heading(page)).toHaveText('Günlük')
  await expect(target).toBeHidden()
  await page.waitForTimeout(500)
  const { requests } = (await company.control('requests')) as { requests: { method: string; path: string }[] }
  const loads = requests.filter(({ method, path }) => method === 'GET' && /conversations\/[^/]+$/.test(path))
  expect(loads).toHaveLength(1)
})

test('one step back in the browser closes the archive, and only that', async ({ page }) => {
  await openArchive(page)
  await expect(item(page, 'Günlük')).toBeInViewport()
  await page.goBack()
  await expect(item(page, 'Günlük')).toBeHidden()
  await expect(heading(page)).toHaveText('Yayın hazırlığı')
  await archive(page).click()
  await item(page, 'Günlük').tap()
  await expect(heading(page)).toHaveText('Günlük')
  await expect.poll(() => page.evaluate(() => location.hash)).toBe('')
})

test('a conversation that cannot be fetched says so, and opens at the next try', async ({ page, company }) => {
  await openArchive(page)
  const conversation = '**/api/conversations/*'
  await page.route(conversation, (route) => route.fulfill({ status: 503 }))
  // Each reading of the list would try again by itself.
  await company.control('disturb', { path: '/api/conversations', method: 'GET', status: 503 })
  await item(page, 'Belgeler').tap()
  const failure = page.getByText('Sohbet açılamadı.')
  await expect(failure).toBeVisible()
  await page.unroute(conversation)
  await failure.click()
  await expect(failure).toBeHidden()
  await expect(page.locator('#main-chat-area article').first()).toBeVisible()
})

test('a conversation opened without a network comes when the network is back', async ({ page, context }) => {
  await openArchive(page)
  await context.setOffline(true)
  await item(page, 'Belgeler').tap()
  await expect(page.getByText('Sohbet açılamadı.')).toBeVisible()
  await context.setOffline(false)
  await expect(page.getByText('Hepsi burada:')).toBeVisible()
})

test('closes a conversation, goes on with its topic and finds the old part in the vault', async ({ page }) => {
  await openArchive(page)
  await item(page, 'Günlük').tap()
  await page.getByRole('button', { name: '🔓 Açık' }).click()
  await page.getByRole('button', { name: 'Sadece Sohbeti Kapat' }).click()
  await expect(page.getByText('Bu sohbet kapatılmıştır')).toBeVisible()
  await expect(page.getByRole('textbox', { name: 'İstem' })).toBeHidden()
  await page.getByRole('button', { name: 'Bu konuda sohbete devam et' }).click()
  await expect(page.getByRole('textbox', { name: 'İstem' })).toBeVisible()
  await archive(page).click()
  await page.getByRole('button', { name: /^Depo/ }).click()
  await expect(item(page, 'Günlük').filter({ hasText: 'Depo' })).toBeVisible()
})

test('a prompt that is being written while its conversation closes goes where the topic goes on', async ({ page }) => {
  await openArchive(page)
  await item(page, 'Günlük').tap()
  const letGo = await holdBack(page, '**/continue-topic')
  await page.getByRole('button', { name: '🔓 Açık' }).click()
  await page.getByRole('button', { name: 'Kapat ve Aynı Adla Yeni Sohbet Başlat' }).click()
  const field = page.getByRole('textbox', { name: 'İstem' })
  await field.click()
  await page.keyboard.type('Bugünü özetle')
  letGo()
  await expect(page.getByText('Yeni Sohbet Hazır')).toBeVisible()
  await expect(heading(page)).toHaveText('Günlük #1')
  await page.keyboard.type(' ve yarını planla')
  await page.getByRole('button', { name: 'Gönder' }).click()
  await expect(heading(page)).toHaveText('Günlük')
  await expect(page.locator('article').first()).toContainText('Bugünü özetle ve yarını planla')
  await expect(field).toHaveText('')
})

test('whoever selects words in a window may let go beside it', async ({ page }) => {
  await enter(page)
  await heading(page).click()
  const title = page.getByRole('dialog').getByRole('textbox')
  await title.fill('Yarım kalan başlık')
  await title.hover()
  await page.mouse.down()
  await page.mouse.move(5, 5)
  await page.mouse.up()
  await page.waitForTimeout(300)
  await expect(title).toBeVisible()
  await page.mouse.click(5, 5)
  await expect(title).toBeHidden()
})

test('a long archive is drawn where its reader is, and whole to its end', async ({ page }) => {
  await openArchive(page)
  for (let number = 200; number; number--)
    await askServer(page, 'POST', '/api/conversations', { title: `Kayıt ${number}.`, project_id: 'tovin' })
  await page.getByTitle('Arşivi ve Durumu Yenile').click()
  await expect(item(page, 'Kayıt 1.')).toBeInViewport()
  await expect(item(page, 'Kayıt 200.')).toHaveCount(0)
  await page.getByRole('button', { name: 'Depo' }).scrollIntoViewIfNeeded()
  await expect(item(page, 'Günlük')).toBeInViewport()
  await expect(item(page, 'Kayıt 1.').or(item(page, 'Kayıt 200.'))).toHaveCount(2)
  expect(await page.getByRole('listitem').filter({ hasText: 'Kayıt' }).count()).toBeLessThan(120)
  await item(page, 'Günlük').tap()
  await expect(heading(page)).toHaveText('Günlük')
})
