import type { BrowserContext, Page } from '@playwright/test'
import { findWholeChromium } from '../../../scripts/chromium.mjs'
import { enter, expect, prompt, test } from '../../support/browser.ts'
import { comeToRest } from '../../support/comeToRest.ts'
import { call, openIdOf } from '../../support/workspace.ts'

test.use({
  settings: { seed: true },
  permissions: ['notifications'],
  launchOptions: { executablePath: findWholeChromium() },
})

/**
 * Lets a page count the notices that the browser has shown for it. To ask the browser how many there are takes away the
 * one that it is just about to show.
 */
async function countNotices(page: Page) {
  await page.addInitScript(() => {
    const { prototype } = ServiceWorkerRegistration
    const show = prototype.showNotification
    Object.assign(window, { noticesShown: 0 })
    prototype.showNotification = async function (...notice) {
      await show.apply(this, notice)
      ;(window as any).noticesShown++
    }
  })
  let expected = 0
  // A page behind another one draws nothing, and would not be asked again.
  return async () => {
    expected++
    await page.waitForFunction((count) => (window as any).noticesShown === count, expected, { polling: 100 })
  }
}

/**
 * Clicks on the notice that the browser shows. Only the owner's own click may bring a window to the front or open one,
 * so the address that would be opened is answered instead.
 */
async function clickNotice(context: BrowserContext): Promise<string | undefined> {
  return context.serviceWorkers()[0]!.evaluate(async () => {
    const scope = self as any
    let opened: string | undefined
    const [notification] = await scope.registration.getNotifications()
    const work: Promise<unknown>[] = []
    const click = new scope.NotificationEvent('notificationclick', { notification })
    click.waitUntil = (part: Promise<unknown>) => work.push(part)
    scope.clients.openWindow = async (address: string) => (opened = address)
    scope.dispatchEvent(click)
    await Promise.all(work)
    return opened
  })
}

const title = (page: Page) => page.locator('header', { has: page.getByTitle('Sohbet Arşivini Aç / Kapat') })

async function openFromArchive(page: Page, name: string) {
  await page.getByTitle('Sohbet Arşivini Aç / Kapat').click()
  await page.getByRole('button', { name }).first().click()
  await expect(title(page)).toContainText(name)
}

test('a notice leads to its prompt, with the page in front, behind another one and closed', async ({
  page,
  context,
  company,
}) => {
  const noticeShown = await countNotices(page)
  await enter(page)
  await openFromArchive(page, 'Günlük')
  const conversation_id = await openIdOf(page)
  async function finish() {
    const answered = { conversation_title: 'Günlük', prompt: '41. günün özeti nedir?' }
    await company.push({ type: 'done', conversation_id, ...answered })
    await noticeShown()
  }
  const isAtPrompt = async (of: Page) => {
    await expect(title(of)).toContainText('Günlük')
    const asked = of.locator('#msg-prompt_41')
    const top = await title(of).boundingBox()
    const placeOfAsked = async () => (await asked.boundingBox())?.y ?? Infinity
    await expect.poll(async () => (await placeOfAsked()) - top!.y - top!.height).toBeLessThan(60)
    await expect(asked).toBeInViewport()
  }

  await openFromArchive(page, 'Yayın hazırlığı')
  await finish()
  expect(await clickNotice(context)).toBeUndefined()
  await isAtPrompt(page)

  await openFromArchive(page, 'Belgeler')
  await page.getByRole('link', { name: 'Akış notları' }).click()
  await expect(page.getByRole('dialog')).toBeVisible()
  const other = await context.newPage()
  await other.goto('/efficiency-report')
  await finish()
  expect(await clickNotice(context)).toBeUndefined()
  await page.bringToFront()
  await isAtPrompt(page)
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await openFromArchive(page, 'Yayın hazırlığı')
  await finish()
  await expect.poll(() => page.evaluate(() => navigator.serviceWorker.controller !== null)).toBe(true)
  await page.close()
  const address = await clickNotice(context)
  expect(address).toMatch(/^\/\?notif_target=TOVIN_NOTIF%3A%3A/)
  await other.goto(address!)
  await isAtPrompt(other)
})

test('two tabs tell of each answer once', async ({ page, context, company }) => {
  await enter(page)
  await openFromArchive(page, 'Günlük')
  const conversation_id = await openIdOf(page)
  const other = await context.newPage()
  await other.goto('/')
  await expect(title(other)).toContainText('Günlük')
  const tabs = [page, other]
  for (const tab of tabs)
    await tab.evaluate(() => {
      const told: string[] = ((window as any).told = [])
      ServiceWorkerRegistration.prototype.showNotification = async (text) => void told.push(text)
    })
  const told = async () => (await Promise.all(tabs.map((tab) => tab.evaluate(() => (window as any).told)))).flat()
  // Their notices say the same.
  for (const response of ['Bitti.', 'Bu da bitti.'])
    await company.push({ type: 'done', conversation_id, prompt: 'Devam et', response })
  await expect.poll(told).toHaveLength(2)
  await page.waitForTimeout(1500)
  expect(await told()).toHaveLength(2)
})

test('what an agent asks waits behind the bell, and leads to its conversation', async ({ page, company }) => {
  await enter(page)
  await openFromArchive(page, 'Günlük')
  const conversation_id = await openIdOf(page)
  await openFromArchive(page, 'Yayın hazırlığı')
  await company.push({ type: 'agent_question', question: 'Hangi gün?', conversation_id, conversation_title: 'Günlük' })

  const bell = page.getByRole('button', { name: /^Bildirimler( \d+)?$/ })
  await expect(bell).toContainText('1')
  await page.reload()
  await bell.click()
  const centre = page.getByRole('dialog', { name: 'Bildirim Merkezi' })
  await centre.getByRole('tab', { name: 'Kararlar' }).click()
  await expect(centre).toContainText('Henüz bildirim bulunmuyor')
  await centre.getByRole('tab', { name: 'Tümü' }).click()
  await centre.getByText('Hangi gün?').click()
  await expect(centre).toBeHidden()
  await expect(title(page)).toContainText('Günlük')
  await expect(bell).not.toContainText('1')
})

test('a double tap takes one notice away, and does not press what sinks under the finger with its panel', async ({
  page,
}) => {
  await enter(page)
  const question = { projectId: 'tovin', conversationTitle: 'Soru' }
  for (const text of ['Bir?', 'İki?', 'Üç?']) await call(page, 'notices', 'notifyAgentQuestion', text, question)
  await page.getByRole('button', { name: /^Bildirimler( \d+)?$/ }).click()
  const crosses = page.getByRole('dialog').getByTitle('Sil')
  await expect(crosses).toHaveCount(3)
  await comeToRest(crosses.first())
  const { x, y } = (await crosses.first().boundingBox())!
  await page.mouse.dblclick(x + 18, y + 18)
  await page.waitForTimeout(500)
  await expect(crosses).toHaveCount(2)
})

test('the list of running prompts leads to one that runs elsewhere, and to one that waits behind it', async ({
  page,
  company,
}) => {
  await enter(page)
  await company.control('agent', { speed: 0 })
  await prompt(page, 'uzun iş')
  await page.getByLabel('İstem', { exact: true }).fill('sonraki iş')
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  await page.getByRole('button', { name: 'Sıraya Ekle' }).click()
  await openFromArchive(page, 'Günlük')

  const list = page.getByRole('dialog', { name: 'Paralel Çalışan İstemler' })
  const open = () => page.getByRole('button', { name: 'Paralel işlemler' }).click()
  await open()
  await list.getByRole('button', { name: 'Sohbete Geç' }).click()
  await expect(list).toBeHidden()
  const glowing = page.locator('.msg-jump-highlight')
  await expect(glowing).toContainText('uzun iş')
  await expect(glowing).toBeInViewport()

  await open()
  await list.getByRole('button', { name: 'sonraki iş' }).click()
  await expect(glowing).toContainText('sonraki iş')
  await expect(glowing).toBeInViewport()
})
