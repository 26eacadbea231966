import type { Page } from '@playwright/test'
import { askServer } from '../../support/askServer.ts'
import { enter, expect, holdBack, prompt, test } from '../../support/browser.ts'
import { wordsOf } from '../../../server/chat/envelope.ts'

/** What was asked, in its order, as the server has it. */
type Stored = { messages?: { sender: string; text: string }[]; queue?: unknown[] }

test('while tabs are killed and the server dies, what was written runs once and in its order', async ({
  page: first,
  context,
  company,
}) => {
  test.setTimeout(120_000)
  let page = first
  await enter(page)
  await company.control('agent', { speed: 20 })
  const written: string[] = []

  async function write(text: string) {
    const field = page.getByLabel('İstem', { exact: true })
    await field.fill(text)
    // Two presses right after each other count as one.
    await expect(async () => {
      await field.press('Control+Enter')
      await expect(field).toHaveText('', { timeout: 500 })
    }).toPass()
    written.push(text)
  }

  async function killTab() {
    await page.close()
    page = await context.newPage()
    await page.goto('/')
    await page.getByLabel('İstem', { exact: true }).waitFor()
  }

  await write('istem 1')
  await write('istem 2')
  await company.control('disturb', { path: '/api/chat/*', method: 'POST', lose: 'reply', times: 2 })
  await write('istem 3')
  await killTab()
  await write('istem 4')
  await company.control('disturb', { path: '/api/chat/*', method: 'POST', status: 502, times: 3 })
  await write('istem 5')
  await write('istem 6')
  await killTab()
  await write('istem 7')
  await company.restart()
  await write('istem 8')
  await killTab()
  await company.control('agent', { speed: 1000 })

  const ran = async () => {
    const { conversations } = await askServer(page, 'GET', '/api/conversations?project_id=tovin')
    const stored: Stored[] = await Promise.all(
      conversations.map(({ id }: { id: string }) => askServer(page, 'GET', `/api/conversations/${id}`)),
    )
    return stored.flatMap(({ messages = [] }) =>
      messages.flatMap(({ sender, text }) => (sender === 'user' ? wordsOf(text) : [])),
    )
  }
  await expect.poll(ran, { timeout: 60_000 }).toEqual(written)
})

test('what one tab has sent comes back in none, and what another one has written stays there', async ({
  page,
  context,
}) => {
  const fieldOf = (tab: Page) => tab.getByLabel('İstem', { exact: true })
  const fieldsHold = async (here: string, there: string) => {
    await expect(fieldOf(page)).toHaveText(here)
    await expect(fieldOf(other)).toHaveText(there)
  }
  await enter(page)
  await fieldOf(page).fill('Raporu')
  const other = await context.newPage()
  await other.goto('/')
  await fieldsHold('Raporu', 'Raporu')
  await other.waitForLoadState('networkidle')

  await fieldOf(other).fill('Yarım cümle')
  await fieldOf(page).press('Control+Enter')
  await expect(page.getByRole('button', { name: 'Dinle' }).first()).toBeVisible()
  await fieldsHold('', 'Yarım cümle')

  await fieldOf(other).fill('Özetle')
  await page.reload()
  await fieldsHold('Özetle', 'Özetle')
  await page.waitForLoadState('networkidle')
  await fieldOf(page).fill('Özetle ve gönder')
  await fieldOf(page).press('Control+Enter')
  await fieldsHold('', '')
  await Promise.all([other.reload(), page.reload()])
  await fieldsHold('', '')
})

test('a tab that slept lets go of all that was sent meanwhile', async ({ page, context }) => {
  const fieldOf = (tab: Page) => tab.getByLabel('İstem', { exact: true })
  async function send() {
    // Two presses right after each other count as one.
    await expect(async () => {
      await fieldOf(page).press('Control+Enter')
      await expect(fieldOf(page)).toHaveText('', { timeout: 500 })
    }).toPass()
  }

  await enter(page)
  await fieldOf(page).fill('Raporu özetle')
  const sleeper = await context.newPage()
  await sleeper.goto('/')
  await expect(fieldOf(sleeper)).toHaveText('Raporu özetle')
  await sleeper.waitForLoadState('networkidle')
  const wake = await holdBack(sleeper, '**/api/health?sleep')
  const sleep = sleeper.evaluate(() => {
    const request = new XMLHttpRequest()
    request.open('GET', '/api/health?sleep', false)
    request.send()
  })
  await send()
  await fieldOf(page).fill('Bitti mi?')
  await send()
  wake()
  await sleep
  await expect(fieldOf(sleeper)).toHaveText('')
  await Promise.all([sleeper.reload(), page.reload()])
  for (const tab of [page, sleeper]) await expect(fieldOf(tab)).toHaveText('')
})

test('a reload leaves everybody where he was: before the first prompt has left, and whatever another tab has opened', async ({
  page,
  context,
  company,
}) => {
  const fieldOf = (tab: Page) => tab.getByLabel('İstem', { exact: true })
  const firstCardOf = (tab: Page) => tab.locator('article').first()
  await enter(page)
  await prompt(page, 'Raporu özetle')
  await expect(page.getByRole('button', { name: 'Dinle' }).first()).toBeVisible()

  const other = await context.newPage()
  await other.setViewportSize({ width: 1100, height: 700 })
  await other.goto('/')
  await expect(firstCardOf(other)).toContainText('Raporu özetle')
  await other.getByTitle('Yeni Sohbet Başlat', { exact: true }).click()
  await company.control('line', { isDeaf: true })
  await company.control('disturb', { path: '/api/chat/send', status: 503, times: 1000 })
  await prompt(other, 'Limanı gez')
  await fieldOf(other).fill('Sonra da')
  await other.reload()
  await other.waitForLoadState('networkidle')
  await expect(firstCardOf(other)).toContainText('Limanı gez')
  await expect(fieldOf(other)).toHaveText('Sonra da')

  await page.reload()
  await page.waitForLoadState('networkidle')
  await expect(firstCardOf(page)).toContainText('Raporu özetle')
  await company.control('reset', {})
  await expect(other.getByRole('button', { name: 'Dinle' }).first()).toBeVisible({ timeout: 30_000 })
  await expect(other.locator('article')).toHaveCount(2)
})

for (const line of ['https', 'plain http'])
  test(`over ${line}, what two tabs write is theirs, whichever of them found it first`, async ({ page, context }) => {
    // Browsers offer locks only to pages that came safely.
    if (line === 'plain http')
      await context.addInitScript(() => Object.defineProperty(Navigator.prototype, 'locks', { value: undefined }))
    const fieldOf = (tab: Page) => tab.getByLabel('İstem', { exact: true })
    const openTab = async () => {
      const tab = await context.newPage()
      await tab.goto('/')
      await tab.waitForLoadState('networkidle')
      return tab
    }
    await enter(page)
    await fieldOf(page).fill('Yarım cümle')
    const other = await openTab()
    await expect(fieldOf(other)).toHaveText('Yarım cümle')
    await fieldOf(other).fill('Raporu özetle')
    await fieldOf(other).press('Control+Enter')
    await expect(fieldOf(other)).toHaveText('')
    await expect(other.getByRole('button', { name: 'Dinle' }).first()).toBeVisible()
    await expect(fieldOf(page)).toHaveText('Yarım cümle')

    await other.reload()
    await other.waitForLoadState('networkidle')
    await expect(fieldOf(other)).toHaveText('')
    await page.reload()
    await expect(fieldOf(page)).toHaveText('Yarım cümle')

    // What is taken back in one tab stays in the other, and comes back in none once both have let go of it.
    await page.waitForLoadState('networkidle')
    await fieldOf(page).fill('Yarım cümle, yeni')
    const third = await openTab()
    await fieldOf(third).fill('')
    await page.reload()
    await expect(fieldOf(page)).toHaveText('Yarım cümle, yeni')
    await fieldOf(page).fill('')
    // The tabs have to ask each other first.
    await expect.poll(() => page.evaluate(() => localStorage.getItem('tovin_drafts'))).not.toContain('Yarım')
    await Promise.all([page.reload(), third.close()])
    await page.waitForLoadState('networkidle')
    await expect(fieldOf(page)).toHaveText('')
  })
