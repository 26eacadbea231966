import type { Page } from '@playwright/test'
import { askServer } from '../../support/askServer.ts'
import { enter, expect, prompt, test, writeUntil } from '../../support/browser.ts'
import { comeToRest } from '../../support/comeToRest.ts'
import { call, lookInto, openIdOf } from '../../support/workspace.ts'
import { wordsOf } from '../../../server/chat/envelope.ts'

/*
 * A prompt that runs beside the answer of its conversation: "yan görev" chooses one in the stand-in agent. Whatever the
 * reader does, the page shows what the server has.
 */

const work = 'Uzun uzun anlat'
const side = `Yan görev: ${Array.from({ length: 90 }, (_, index) => `satır ${index}`).join(', ')}.`

async function askBeside(page: Page, text = side) {
  await page.getByLabel('İstem', { exact: true }).fill(text)
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  await page.getByRole('button', { name: /^Sıraya Ekle/ }).click()
  await expect(page.getByText('⚡Paralel').last()).toBeVisible()
}

interface Card {
  id: string
  sender: string
  text: string
  isStreaming?: boolean
}

const shown = (page: Page): Promise<Card[]> =>
  lookInto(page, ({ conversations }) =>
    conversations.messages.map(({ id, sender, text, isStreaming }) => ({ id, sender, text, isStreaming })),
  )

const stored = async (page: Page, id: string): Promise<Card[]> =>
  (await askServer(page, 'GET', `/api/conversations/${id}`)).messages

/** Each answer stands under its own prompt, once, with the words that the server has. The agent must stand still. */
async function expectWhole(page: Page, id: string) {
  const inShort = (cards: Card[]) =>
    cards.map(({ sender, text, isStreaming }) => `${sender} ${Boolean(isStreaming)} ${wordsOf(text).trim()}`)
  await expect(async () => {
    const cards = await shown(page)
    expect(inShort(cards)).toEqual(inShort(await stored(page, id)))
    expect(new Set(cards.map((card) => card.id)).size).toBe(cards.length)
  }).toPass({ timeout: 15_000 })
}

/** Both agents have begun to speak, and stand still. Answers the conversation's id. */
async function beginBoth(page: Page, { control }: { control(order: string, body: object): Promise<unknown> }) {
  await enter(page)
  await control('agent', { speed: 0 })
  await prompt(page, work)
  await askBeside(page)
  await writeUntil(page, { control }, async () => (await shown(page)).at(-1)!.text.length > 200)
  return openIdOf(page)
}

test('two answers in one conversation stay two when one comes back, reloads or looks from elsewhere', async ({
  page,
  company,
  context,
}) => {
  const id = await beginBoth(page, company)
  await expectWhole(page, id)

  await call(page, 'conversations', 'startNewChat')
  await expect.poll(() => shown(page)).toEqual([])
  await company.control('agent', { speed: 0.5 })
  await page.waitForTimeout(1000)
  await call(page, 'conversations', 'loadConversation', id)
  await page.waitForTimeout(1500)
  await company.control('agent', { speed: 0 })
  await expectWhole(page, id)

  const other = await context.newPage()
  await company.control('agent', { speed: 0.5 })
  await Promise.all([page.reload(), other.goto('/')])
  await page.waitForTimeout(2000)
  await company.control('agent', { speed: 0 })
  for (const each of [page, other]) await expectWhole(each, id)
  await company.control('agent', { speed: 1000 })
  for (const each of [page, other]) await expectWhole(each, id)
})

test('a sub-task that ends while the phone is offline is read to its end', async ({ page, company, context }) => {
  const id = await beginBoth(page, company)
  await context.setOffline(true)
  await company.control('line', { close: true })
  await company.control('agent', { speed: 20 })
  await page.waitForTimeout(600)
  await company.control('agent', { speed: 0 })
  await context.setOffline(false)
  await expectWhole(page, id)
})

test('a sub-task that ends between the transcript and the first event is read to its end', async ({
  page,
  company,
}) => {
  const id = await beginBoth(page, company)
  let connect = () => {}
  const isConnected = new Promise<void>((resolve) => (connect = resolve))
  await page.routeWebSocket(/chat/, async (socket) => {
    await isConnected
    socket.connectToServer()
  })
  await page.reload()
  await expect.poll(async () => (await shown(page)).length).toBe(4)
  await company.control('agent', { speed: 20 })
  await expect.poll(async () => (await stored(page, id)).at(-1)!.isStreaming).toBe(false)
  await company.control('agent', { speed: 0 })
  connect()
  await expectWhole(page, id)
})

test('a sub-task takes up what is replied to it, and goes on where it broke off, on all devices', async ({
  page,
  company,
  context,
}) => {
  const id = await beginBoth(page, company)
  const other = await context.newPage()
  const isListening = other.waitForEvent('websocket').then((socket) => socket.waitForEvent('framereceived'))
  await other.goto('/')
  await isListening
  await other.waitForLoadState('networkidle')
  await page.getByRole('button', { name: 'Yanıtla' }).last().dispatchEvent('click')
  await page.getByLabel('İstem', { exact: true }).fill('Kısa tut')
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  await expect.poll(async () => (await shown(page)).at(-2)!.text).toMatch(/Kısa tut$/)
  for (const each of [page, other]) await expectWhole(each, id)

  await company.restart()
  const goOn = page.getByRole('button', { name: 'Kaldığı Yerden Tamamla' })
  await expect(goOn).toHaveCount(2, { timeout: 30_000 })
  await goOn.last().dispatchEvent('click')
  await expect.poll(async () => (await stored(page, id)).at(-1)!.isStreaming).toBe(false)
  for (const each of [page, other]) await expectWhole(each, id)
  expect((await shown(page)).at(-1)!.text).toContain('Ek talebini de aldım')
})

test('what is asked below a sub-task stays where it is while that one grows', async ({ page, company }) => {
  await enter(page)
  await company.control('agent', { speed: 0 })
  await prompt(page, 'Merhaba, nasılsın')
  await askBeside(page, `Yan görev: ${'uzun bir liste '.repeat(400)}`)
  await company.control('agent', { speed: 1 })
  const length = async () => (await shown(page))[3]!.text.length
  await expect.poll(length, { timeout: 30_000 }).toBeGreaterThan(1000)
  await page.getByLabel('İstem', { exact: true }).fill('Bunu da yanıtla')
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  await page.getByRole('button', { name: /^Mevcuta Ekle/ }).click()
  const asked = page.locator('article', { hasText: 'Bunu da yanıtla' }).first()
  await company.control('agent', { speed: 0 })
  await comeToRest(asked)
  const { y } = (await asked.boundingBox())!
  const before = await length()
  await company.control('agent', { speed: 1 })
  await expect.poll(length).toBeGreaterThan(before + 500)
  expect(Math.abs((await asked.boundingBox())!.y - y)).toBeLessThan(20)
})

test.describe(() => {
  test.use({ settings: { heartbeatSeconds: 0.5 } })
  test('a sub-task goes on in peace when the main answer has ended', async ({ page, company }) => {
    await enter(page)
    await company.control('agent', { speed: 0 })
    await prompt(page, 'Merhaba, nasılsın')
    await askBeside(page)
    await company.control('agent', { speed: 0.3 })
    const id = await openIdOf(page)
    await expect.poll(async () => (await shown(page))[1]!.isStreaming, { timeout: 30_000 }).toBe(false)
    let loads = 0
    page.on('request', (request) => (loads += Number(request.url().endsWith(`/api/conversations/${id}`))))
    // The end itself loads it once more. After that, nothing does for several heartbeats.
    const loadsMeanwhile = async () => {
      const before = loads
      await page.waitForTimeout(3000)
      return loads - before
    }
    await expect.poll(loadsMeanwhile).toBe(0)
    await company.control('agent', { speed: 1000 })
    await expectWhole(page, id)
  })
})
