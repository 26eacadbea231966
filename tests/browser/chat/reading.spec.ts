import type { Page } from '@playwright/test'
import { admitDevice } from '../../support/admitDevice.ts'
import { askServer } from '../../support/askServer.ts'
import { enter, expect, holdBack, prompt, test, writeUntil } from '../../support/browser.ts'
import { comeToRest } from '../../support/comeToRest.ts'
import { ownerPin } from '../../support/startServer.ts'
import { call, openIdOf } from '../../support/workspace.ts'

test.use({ settings: { seed: true }, viewport: { width: 1100, height: 800 } })

const chat = (page: Page) => page.locator('#chat-messages-container')
const counter = (page: Page) => page.getByRole('navigation', { name: 'İstemler' }).locator('button').nth(1)
const wayDown = (page: Page) => page.getByRole('button', { name: 'En alta in' })
const bookmark = (page: Page) => page.getByText('Buradan aşağısı okunmadı')
const offset = (page: Page) => chat(page).evaluate((element) => Math.round(element.scrollTop))
const below = (page: Page) =>
  chat(page).evaluate(({ scrollHeight, scrollTop, clientHeight }) => scrollHeight - scrollTop - clientHeight)

/** How far below the chat's upper edge something begins. The card may just be taking the place of another one. */
async function topOf(page: Page, text: string): Promise<number> {
  const top = await page.getByText(text, { exact: true }).evaluate((element) => {
    const edge = document.getElementById('chat-messages-container')!.getBoundingClientRect().top
    return element.isConnected ? Math.round(element.getBoundingClientRect().top - edge) : null
  })
  return top ?? topOf(page, text)
}

/** The transcript comes anew from the server a moment after a turn has ended, with other ids. */
async function comeAnew(page: Page) {
  await expect(page.locator('article[aria-busy="true"]')).toHaveCount(0)
  await expect(page.locator('[id^="msg-text-"]').last()).toHaveId(/^msg-text-step_/)
  await comeToRest(chat(page))
}

async function openDiary(page: Page) {
  await page.getByRole('complementary').getByText('Günlük').click()
  await expect(counter(page)).toContainText('/ 70 İstem')
  await comeToRest(chat(page))
}

async function openLock(page: Page) {
  await page.getByLabel('Kullanıcı Şifresi / Parola').fill(ownerPin)
  await page.keyboard.press('Enter')
}

/** Turns the wheel over the chat and lets the scrolling come to rest. */
async function scroll(page: Page, distance: number) {
  await chat(page).hover()
  await page.mouse.wheel(0, distance)
  await comeToRest(chat(page))
}

test('a conversation opens at the line where it was left: after a switch, after a reload, on another device', async ({
  page,
  browser,
  company,
}) => {
  await enter(page)
  await openDiary(page)
  expect(await below(page)).toBeLessThan(2)
  await scroll(page, -4321)
  const line = `${parseInt(await counter(page).innerText()) + 1}. günün özeti nedir?`
  const place = await topOf(page, line)

  await page.getByRole('complementary').getByText('Belgeler').click()
  await expect(page.getByText('Pendro belgelerini toplar mısın?', { exact: true })).toBeVisible()
  await openDiary(page)
  expect(await topOf(page, line)).toBe(place)

  await page.reload()
  await expect(page.getByText(line, { exact: true })).toBeInViewport()
  await comeToRest(chat(page))
  expect(await topOf(page, line)).toBe(place)

  const other = await admitDevice(browser, company, { viewport: { width: 390, height: 700 } })
  await other.getByTitle('Sohbet Arşivini Aç / Kapat').click()
  await openDiary(other)
  await expect(other.getByText(line, { exact: true })).toBeInViewport()
  await other.context().close()
})

for (const isLocked of [false, true])
  test(`an answer that fits the screen is read without a scroll${isLocked ? ' once the lock is open' : ''}, on all devices`, async ({
    page,
    company,
  }) => {
    await enter(page)
    await company.control('agent', { speed: 0 })
    await call(page, 'conversations', 'startNewChat')
    await prompt(page, 'Merhaba, nasılsın')
    const id = await openIdOf(page)
    /** What leads another device to the answer. */
    const unread = async () => {
      const { unread_count, scroll_state } = await askServer(page, 'GET', `/api/conversations/${id}`)
      return unread_count || Boolean(scroll_state.has_unseen_responses || scroll_state.lock_prompt_on_open)
    }
    await expect.poll(unread).toBe(false)
    await call(page, 'conversations', 'startNewChat')
    await company.control('agent', { speed: 1000 })
    await expect.poll(unread).toBe(1)
    if (isLocked) await call(page, 'users', 'lockAdminSession')
    await call(page, 'conversations', 'loadConversation', id)
    await expect(bookmark(page)).toBeVisible()
    if (isLocked) {
      await comeToRest(chat(page))
      expect(await unread()).toBe(1)
      await openLock(page)
    }
    await expect.poll(unread).toBe(false)
    await expect(bookmark(page)).toBeVisible()
  })

test('over a slow network, what was open before can be read at once, and is not taken away again', async ({ page }) => {
  await enter(page)
  await openDiary(page)
  await scroll(page, -2000)
  const place = await offset(page)
  await page.getByRole('complementary').getByText('Belgeler').click()
  await expect(page.getByText('Pendro belgelerini toplar mısın?', { exact: true })).toBeVisible()
  const letGo = await holdBack(page, '**/api/conversations/*')
  const reply = page.waitForResponse((response) => /conversations\/[\w-]+$/.test(response.url()))
  await page.getByRole('complementary').getByText('Günlük').click()
  await expect.poll(() => offset(page)).toBe(place)
  await comeToRest(chat(page))
  await scroll(page, -500)
  expect(await offset(page)).toBe(place - 500)
  letGo()
  await reply
  await comeToRest(chat(page))
  expect(await offset(page)).toBe(place - 500)
})

test('who sends a prompt sees it, with room for its answer, unless he has gone back up to read', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await enter(page)
  await expect(bookmark(page)).toBeVisible()
  await prompt(page, 'uzun bir yanıt yaz')
  await expect(page.getByText('Sunucudan telefona: yavaş bir ekranı hızlandırmak')).toBeInViewport()
  await comeToRest(chat(page))
  const place = await topOf(page, 'uzun bir yanıt yaz')
  expect(place).toBeGreaterThan(0)
  expect(place).toBeLessThan(300)
  await expect(page.locator('article[aria-busy="true"]')).toHaveCount(0, { timeout: 30_000 })
  expect(await topOf(page, 'uzun bir yanıt yaz')).toBe(place)
  await expect(wayDown(page)).toBeVisible()

  // Reading on downwards is no reason to hide what is sent next, and a short answer leaves everything in its place.
  await scroll(page, 900)
  await prompt(page, 'merhaba')
  await expect(page.getByText('Merhaba! 👋')).toBeInViewport()
  const end = await offset(page)
  await comeAnew(page)
  expect(await offset(page)).toBe(end)
  expect(await topOf(page, 'merhaba')).toBeGreaterThan(0)
  await expect(bookmark(page)).toHaveCount(0)

  await scroll(page, -700)
  const read = await offset(page)
  await prompt(page, 'selam')
  await expect(wayDown(page)).toBeVisible()
  await comeToRest(chat(page))
  expect(await offset(page)).toBe(read)
})

test('text that streams in never moves the page, wherever the reader is', async ({ page, company }) => {
  await enter(page)
  await openDiary(page)
  await company.control('agent', { speed: 1 })
  await prompt(page, 'uzun bir yanıt yaz')
  const asked = page.getByText('uzun bir yanıt yaz', { exact: true })
  await expect(asked).toBeInViewport()
  await expect(wayDown(page)).toBeVisible()
  await company.control('agent', { speed: 0 })
  await comeToRest(chat(page))
  const atEnd = await topOf(page, 'uzun bir yanıt yaz')
  const height = await below(page)
  await writeUntil(page, company, async () => (await below(page)) > height + 300)
  expect(await topOf(page, 'uzun bir yanıt yaz')).toBe(atEnd)

  await scroll(page, 500)
  await expect(page.getByTitle('Mevcut istemin yanıtını durdur')).toBeInViewport()
  await scroll(page, -300)
  const place = await topOf(page, 'uzun bir yanıt yaz')
  await company.control('agent', { speed: 1000 })
  await comeAnew(page)
  expect(await topOf(page, 'uzun bir yanıt yaz')).toBe(place)
})

test('a reload in the middle of a growing answer leads back to its line, and so does a turned device', async ({
  page,
  company,
}) => {
  await enter(page)
  await company.control('agent', { speed: 0 })
  await prompt(page, 'uzun bir yanıt yaz')
  const line = page.getByText('2. İndirilenleri azalt', { exact: true })
  await writeUntil(page, company, async () => (await below(page)) > 1300)
  await company.control('agent', { speed: 0.2 })
  await scroll(page, -100)
  await scroll(page, 60 + (await topOf(page, '2. İndirilenleri azalt')))
  await scroll(page, -20)
  const place = await topOf(page, '2. İndirilenleri azalt')
  await page.reload()
  await expect(line).toBeAttached()
  await comeToRest(chat(page))
  // The line above the answer that says what is being done goes when it ends.
  expect(Math.abs((await topOf(page, '2. İndirilenleri azalt')) - place)).toBeLessThan(30)

  const left = await below(page)
  await writeUntil(page, company, async () => (await below(page)) > left + 2000)
  await company.control('agent', { speed: 1 })
  for (const width of [700, 1100, 700, 1100, 700]) {
    await page.setViewportSize({ width, height: 800 })
    await comeToRest(chat(page))
  }
  expect(Math.abs((await topOf(page, '2. İndirilenleri azalt')) - place)).toBeLessThan(40)
})

test('an answer that came while nobody looked opens at its prompt, until the reader scrolls on', async ({
  page,
  company,
}) => {
  await enter(page)
  await openDiary(page)
  await company.control('agent', { speed: 1 })
  await prompt(page, 'uzun bir yanıt yaz')
  await page.getByRole('complementary').getByText('Belgeler').click()
  await expect(page.getByText('Pendro belgelerini toplar mısın?', { exact: true })).toBeVisible()
  await company.control('agent', { speed: 1000 })
  await expect(page.getByTitle(/okunmamış|yeni yanıt/i).first()).toBeVisible()

  await page.getByRole('complementary').getByText('Günlük').click()
  await expect(bookmark(page)).toBeInViewport()
  await comeToRest(chat(page))
  const mark = await bookmark(page).evaluate((element) => element.getBoundingClientRect().top)
  const edge = await chat(page).evaluate((element) => element.getBoundingClientRect().top)
  expect(mark - edge).toBeLessThan(20)
  await expect(wayDown(page)).toBeVisible()

  await scroll(page, 60)
  await expect(bookmark(page)).toBeVisible()
  await scroll(page, 300)
  await expect(bookmark(page)).toHaveCount(0)
  const place = await topOf(page, 'uzun bir yanıt yaz')
  await page.reload()
  await expect(counter(page)).toContainText('71 / 71')
  await comeToRest(chat(page))
  expect(await topOf(page, 'uzun bir yanıt yaz')).toBe(place)
})

test('a short answer that grows under its prompt at the top stays there when touched, and when it ends', async ({
  page,
  company,
}) => {
  await enter(page)
  await company.control('agent', { speed: 0 })
  await prompt(page, 'araçları göster')
  const conversation_id = await openIdOf(page)
  await page.getByRole('complementary').getByText('Belgeler').click()
  await expect(page.getByText('Pendro belgelerini toplar mısın?', { exact: true })).toBeVisible()
  await company.push({ type: 'step_update', conversation_id, thought: 'Önce depoya bakmalı.' })
  await page.getByRole('complementary').getByText('Yayın hazırlığı').click()
  await expect(bookmark(page)).toBeInViewport()
  await comeToRest(chat(page))
  const place = await topOf(page, 'araçları göster')
  expect(place).toBeLessThan(100)
  await scroll(page, -60)
  expect(await topOf(page, 'araçları göster')).toBe(place + 60)
  await company.control('agent', { speed: 1000 })
  await comeAnew(page)
  expect(await topOf(page, 'araçları göster')).toBe(place + 60)
  // Only the room that it did not need lies below.
  await expect(wayDown(page)).toHaveCount(0)
  await expect(bookmark(page)).toHaveCount(0)
})

test('the navigator says which prompt is read, and steps to the others', async ({ page }) => {
  await enter(page)
  await openDiary(page)
  await expect(counter(page)).toHaveText('70 / 70 İstem')
  await expect(page.getByTitle('Son İstemdesiniz')).toBeDisabled()
  // The last prompts stand in one view: the chat does not move, the counter does.
  for (const place of [69, 68, 67, 66]) {
    await page.getByTitle(/İsteme (Git|Odaklan) \(Yukarı\)/).click()
    await comeToRest(chat(page))
    await page.waitForTimeout(500)
    await expect(counter(page)).toHaveText(`${place} / 70 İstem`)
  }
  await scroll(page, -3000)
  const read = parseInt(await counter(page).innerText())
  expect(read).toBeLessThan(60)

  await scroll(page, 70 - (await topOf(page, `${read}. günün özeti nedir?`)) * -1 + 60)
  const up = page.getByTitle('Mevcut İsteme Odaklan (Yukarı)')
  const current = parseInt(await counter(page).innerText())
  await up.click()
  await page.getByTitle('Önceki İsteme Git (Yukarı)').click()
  await expect(page.locator('.msg-jump-highlight')).toContainText(`${current - 1}. günün özeti nedir?`)
  await expect(counter(page)).toContainText(`${current - 1} / 70`)
  await comeToRest(chat(page))
  await expect(counter(page)).toContainText(`${current - 1} / 70`)
  expect(await topOf(page, `${current - 1}. günün özeti nedir?`)).toBeLessThan(80)

  await page.getByTitle('Sonraki İsteme Git (Aşağı)').click()
  await expect(counter(page)).toContainText(`${current} / 70`)
})

test('the way down leads to the end, unless the reader turns round', async ({ page }) => {
  await enter(page)
  await openDiary(page)
  await scroll(page, -5000)
  await wayDown(page).click()
  await expect.poll(() => below(page)).toBeLessThan(2)
  await expect(wayDown(page)).toHaveCount(0)

  await comeToRest(chat(page))
  await scroll(page, -5000)
  const turned = await offset(page)
  await wayDown(page).click()
  await expect.poll(() => offset(page)).toBeGreaterThan(turned)
  await scroll(page, -200)
  expect(await below(page)).toBeGreaterThan(150)
})

test('what only the web view moves comes back: a jump to the top, a turned device', async ({ page }) => {
  await enter(page)
  await openDiary(page)
  await scroll(page, -4000)
  const place = await offset(page)
  async function jumpToTop() {
    // So soon after a gesture, it could be the reader's own.
    await page.waitForTimeout(1600)
    await chat(page).evaluate((element) => (element.scrollTop = 0))
    await expect.poll(() => offset(page)).toBe(place)
  }
  await jumpToTop()
  await call(page, 'users', 'lockAdminSession')
  await jumpToTop()
  await openLock(page)

  const read = await counter(page).innerText()
  await page.setViewportSize({ width: 420, height: 800 })
  await comeToRest(chat(page))
  await expect(counter(page)).toHaveText(read)
  await page.setViewportSize({ width: 1100, height: 800 })
  await comeToRest(chat(page))
  expect(Math.abs((await offset(page)) - place)).toBeLessThan(30)

  // Whoever was led to a card has it before him also where less of the chat fits.
  // On a busy machine the smooth way there outlasts the time for which it counts as the page's own.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await call(page, 'replies', 'jumpToMessage', 'prompt_9')
  await comeToRest(chat(page))
  await page.setViewportSize({ width: 900, height: 420 })
  await comeToRest(chat(page))
  await expect(page.getByText('9. günün özeti nedir?', { exact: true })).toBeInViewport()
  await page.setViewportSize({ width: 1100, height: 800 })

  await wayDown(page).click()
  await comeToRest(chat(page))
  await prompt(page, 'uzun bir yanıt yaz')
  await expect(page.getByText('Sunucudan telefona: yavaş bir ekranı hızlandırmak')).toBeInViewport()
  for (const width of [420, 1100]) {
    await page.setViewportSize({ width, height: 800 })
    await comeToRest(chat(page))
    await expect(page.getByText('uzun bir yanıt yaz', { exact: true })).toBeInViewport()
  }
})

test('whoever reads on while the line is down stays at his line when all that was asked has been answered', async ({
  page,
  company,
  context,
}) => {
  await enter(page)
  await company.control('agent', { speed: 0 })
  await prompt(page, 'uzun bir yanıt yaz')
  // Its answer will begin with the same words.
  await page.getByLabel('İstem', { exact: true }).fill('uzun bir yanıt yaz')
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  await page.getByRole('button', { name: /^Sıraya Ekle/ }).click()
  const lines = page.getByRole('heading', { name: '2. İndirilenleri azalt' })
  await writeUntil(page, company, async () => (await below(page)) > 1500)
  // They fold when the answer ends.
  await page.getByRole('button', { name: 'Düşünce süreci' }).last().click()
  await scroll(page, 700)
  const before = (await lines.boundingBox())!.y
  const id = await openIdOf(page)
  await context.setOffline(true)
  await company.control('agent', { speed: 1000 })
  await expect.poll(async () => (await askServer(page, 'GET', `/api/conversations/${id}`)).is_running).toBe(false)
  await context.setOffline(false)
  await comeAnew(page)
  await expect(lines).toHaveCount(2)
  expect(Math.abs((await lines.first().boundingBox())!.y - before)).toBeLessThan(3)
})
