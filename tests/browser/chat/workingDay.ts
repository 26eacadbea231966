import { setTimeout } from 'node:timers/promises'
import type { BrowserContext, Locator, Page } from '@playwright/test'
import type { ChatMessage, ConversationDetail } from '../../../src/wire/conversations.ts'
import { lookInto } from '../../support/workspace.ts'
import { askServer } from '../../support/askServer.ts'
import { changePerson } from '../../support/browser.ts'
import { ownerPin } from '../../support/startServer.ts'
import { wordsOf } from '../../../server/chat/envelope.ts'

/** Chance that can be repeated. */
export function createDice(seed: number) {
  let state = seed
  /** From 0 up to 1. */
  function roll() {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  const below = (limit: number) => Math.floor(roll() * limit)
  return { below, one: <T>(list: readonly T[]) => list[below(list.length)]! }
}

export type Dice = ReturnType<typeof createDice>

/** A tab, and who sits before it. */
export interface Seat {
  name: string
  page: Page
  context: BrowserContext
}

/** Others are quicker now and then: nobody waits longer for a button that has just gone. */
const SOON = { timeout: 4000 }

const isThere = (button: Locator) => button.first().isVisible()
const named = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

const rowsOf = (page: Page) => page.getByRole('complementary', { name: 'Sohbet Arşivi' }).getByRole('listitem')

async function anyRow(page: Page, dice: Dice) {
  const rows = rowsOf(page)
  const row = rows.nth(dice.below(await rows.count()))
  await row.hover(SOON)
  return row
}

/** Those who share a computer. */
const people = { Orvel: ownerPin, Talvia: '5678' }
export const pins = { orvel: people.Orvel, talvia: people.Talvia }

/** Closes what has come up over the page meanwhile, such as word that others were quicker. */
export async function tidyUp({ page }: Seat) {
  for (let tries = 0; tries < 3 && (await isThere(page.getByRole('dialog'))); tries++) {
    await page.keyboard.press('Escape')
    await setTimeout(300)
  }
}

/** What people do in a day. What cannot be done now is left; answers whether it was. */
export const deeds = {
  async write({ name, page }: Seat, dice: Dice, count: number) {
    const errand = dice.one(['planı yaz', 'faturayı bul', 'limanı gez', 'yan görev'])
    await page.getByLabel('İstem', { exact: true }).fill(`${name}${count} ${errand}`, SOON)
    await named(page, /^(Gönder|Sıraya veya Mevcuta Ekle)$/).click(SOON)
    await setTimeout(200)
    const way = page.getByRole('button', { name: dice.one([/^Sıraya Ekle/, /^Mevcuta Ekle/]) })
    if (await isThere(way)) await way.click(SOON)
    return true
  },

  async stop(seat: Seat, dice: Dice, count: number) {
    const { page } = seat
    const button = page.getByRole('button', { name: 'Durdur' })
    if (!(await isThere(button))) await deeds.write(seat, dice, count)
    await button.first().click(SOON)
    await page.getByRole('dialog').getByRole('button', { name: 'Durdur', exact: true }).click(SOON)
    return true
  },

  async open({ page }: Seat, dice: Dice) {
    await (await anyRow(page, dice)).click({ ...SOON, position: { x: 60, y: 12 } })
    return true
  },

  async begin({ page }: Seat) {
    await page.getByTitle('Yeni Sohbet Başlat', { exact: true }).click(SOON)
    return true
  },

  async remove({ page }: Seat, dice: Dice) {
    const row = await anyRow(page, dice)
    await row.getByTitle('Sohbeti Sil').click(SOON)
    await page.getByRole('dialog').getByRole('button', { name: 'Sil', exact: true }).click(SOON)
    return true
  },

  async merge({ page }: Seat, dice: Dice) {
    const first = dice.below(3)
    if ((await rowsOf(page).count()) < 4) return false
    await named(page, /Birleştir$/)
      .first()
      .click(SOON)
    for (const place of [first, first + 1])
      await rowsOf(page)
        .nth(place)
        .click({ ...SOON, position: { x: 60, y: 12 } })
    await page.getByRole('button', { name: 'Birleştir (2)' }).click(SOON)
    await setTimeout(500)
    // One whose answer is still being written cannot be merged.
    const isRefused = await isThere(named(page, 'Vazgeç'))
    if (isRefused) await named(page, 'Vazgeç').click(SOON)
    return !isRefused
  },

  async rename({ name, page }: Seat, _dice: Dice, count: number) {
    await page.getByTitle('Başlığı düzenle', { exact: true }).click(SOON)
    await page.getByPlaceholder('Sohbet başlığı...').fill(`${name}${count}`, SOON)
    await named(page, 'Kaydet').click(SOON)
    return true
  },

  async close({ page }: Seat, dice: Dice) {
    await page.getByTitle(/^Sohbeti Kapat \(Aynı/).click(SOON)
    await page.getByRole('button', { name: dice.one([/^Sadece Sohbeti Kapat/, /^Kapat ve Aynı Adla/]) }).click(SOON)
    return true
  },

  async changePerson({ page }: Seat, dice: Dice) {
    await changePerson(page, ...dice.one(Object.entries(people)))
    return true
  },

  async loseLine({ context }: Seat, dice: Dice) {
    await context.setOffline(true)
    await setTimeout(dice.below(3000))
    await context.setOffline(false)
    return true
  },
}

/** What a page shows, and what the server has, in the same words. */
interface View {
  id: string | null
  title: string
  /** The name that somebody has typed for it. Before its first prompt no one else knows it. */
  typedTitle: string | null
  isClosed: boolean
  isBusy: boolean
  cards: string[]
  waiting: string[]
  list: string[]
}

const inShort = ({ sender, text }: Pick<ChatMessage, 'sender' | 'text'>) =>
  // Whoever has stopped an answer says so in words of his own.
  `${sender}: ${wordsOf(text)
    .replace(/\*\([^)]*durduruldu\)\*/g, '■')
    .replace(/\s+/g, ' ')
    .trim()}`

export async function viewOf(page: Page): Promise<View> {
  const { cards, list, waiting, ...view } = await lookInto(page, ({ conversations, queue, turns }) => ({
    id: conversations.activeConversationId,
    title: conversations.activeConversationTitle,
    typedTitle: conversations.isTitleTyped ? conversations.activeConversationTitle : null,
    isClosed: conversations.activeConversationIsClosed,
    isBusy: turns.isGenerating,
    cards: conversations.messages.filter(({ isQueued }) => !isQueued).map(({ sender, text }) => ({ sender, text })),
    waiting: queue.messageQueue.map(({ text }) => text),
    list: conversations.conversations.map(({ id, title }) => `${id} ${title}`),
  }))
  return { ...view, waiting: waiting.map((text) => wordsOf(text)), cards: cards.map(inShort), list: list.toSorted() }
}

/** What a page should show that has the conversation of this view open. The given one asks for it. */
export async function recordOf(page: Page, { id, typedTitle }: View): Promise<View> {
  const { conversations } = await askServer(page, 'GET', '/api/conversations?project_id=tovin')
  const detail: Partial<ConversationDetail> = await askServer(page, 'GET', `/api/conversations/${id}`)
  return {
    id: detail.id ?? id,
    title: detail.title ?? typedTitle ?? 'Yeni Sohbet',
    typedTitle,
    isClosed: Boolean(detail.is_closed),
    isBusy: Boolean(detail.is_running),
    cards: (detail.messages ?? []).map(inShort),
    waiting: (detail.queue ?? []).map(({ text }) => wordsOf(text)),
    list: conversations.map((one: any) => `${one.id} ${one.title}`).toSorted(),
  }
}
