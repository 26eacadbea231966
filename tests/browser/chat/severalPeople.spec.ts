import type { BrowserContext } from '@playwright/test'
import { askServer } from '../../support/askServer.ts'
import { admitDevice } from '../../support/admitDevice.ts'
import { findChromium } from '../../../scripts/chromium.mjs'
import { changePerson, enter, expect, prompt, signInOwner, test } from '../../support/browser.ts'
import { call } from '../../support/workspace.ts'
import { createDice, deeds, pins, recordOf, type Seat, tidyUp, viewOf } from './workingDay.ts'

/** `DAYS=1,2,3 DEEDS=100` lets more and longer days be played by hand. */
const days = (process.env.DAYS ?? '3').split(',').map(Number)
const deedsOfEach = Number(process.env.DEEDS ?? 10)

const look = { viewport: { width: 1100, height: 760 }, reducedMotion: 'reduce', locale: 'tr-TR' } as const

/** How often somebody does it. */
const habits = {
  write: 10,
  open: 4,
  stop: 3,
  begin: 2,
  remove: 1,
  merge: 2,
  rename: 1,
  close: 2,
  loseLine: 2,
  changePerson: 3,
}
const kinds = Object.keys(habits) as (keyof typeof deeds)[]
const chances = kinds.flatMap((kind) => Array.from({ length: habits[kind] }, () => kind))
/** Only one of the computers stands where several people work. */
const chancesOf = ({ name }: Seat) => chances.filter((kind) => name === 'd' || kind !== 'changePerson')

const args = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream']
test.use({ launchOptions: { executablePath: findChromium(), args } })
test.use({ viewport: look.viewport, trace: 'off', settings: { agentSpeed: 1, heartbeatSeconds: 2, pins } })

for (const day of days)
  test(`five tabs of four devices end day ${day} with what the server has`, async ({
    browser,
    company,
    context,
    page,
  }) => {
    test.setTimeout(150_000 + deedsOfEach * 10_000)
    const diary: string[] = []
    const began = Date.now()
    const note = (line: string) => diary.push(`${((Date.now() - began) / 1000).toFixed(1)} ${line}`)
    const contexts: BrowserContext[] = []

    async function admit(name: string): Promise<Seat> {
      const tab = await admitDevice(browser, company, look)
      contexts.push(tab.context())
      return { name, page: tab, context: tab.context() }
    }
    async function openSecondTab({ context: own }: Seat): Promise<Seat> {
      const tab = await own.newPage()
      await tab.goto('/')
      return { name: 'e', page: tab, context: own }
    }

    await enter(page)
    const [b, c, d] = await Promise.all(['b', 'c', 'd'].map(admit))
    const seats = [{ name: 'a', page, context }, b!, c!, d!, await openSecondTab(b!)]
    for (const seat of seats) await seat.page.getByTitle('Yeni Sohbet Başlat', { exact: true }).waitFor()

    const done = new Set<string>()
    async function work(seat: Seat, place: number) {
      const dice = createDice(day * 100 + place)
      for (let count = 1; count <= deedsOfEach; count++) {
        const kind = dice.one(chancesOf(seat))
        await tidyUp(seat)
        const outcome = await deeds[kind](seat, dice, count).catch((error: Error) => explain(error))
        if (outcome === true) done.add(kind)
        note(`${seat.name} ${kind} ${count}: ${outcome}`)
        await seat.page.waitForTimeout(dice.below(800))
      }
    }
    await Promise.all(seats.map(work))

    try {
      note('evening')
      await company.control('agent', { speed: 1000 })
      await expect
        .poll(async () => (await askServer(page, 'GET', '/api/chat/status')).tasks, { timeout: 60_000 })
        .toEqual({})
      note('quiet')
      for (const { name, page: tab } of seats)
        await expect(async () => {
          const view = await viewOf(tab)
          expect(view, name).toEqual(await recordOf(page, view))
        }).toPass({ timeout: 20_000 })
      if (process.env.DAYS) console.log(diary.join('\n'))
      expect(done.size).toBeGreaterThan(4)
    } catch (error) {
      console.log(diary.join('\n'))
      throw error
    } finally {
      for (const own of contexts) await own.close()
    }
  })

test('the next one at a computer finds nothing of the one before, who finds his words again', async ({ page }) => {
  const card = page.getByLabel('Düzenlenmiş istem')
  const feed = page.getByRole('dialog', { name: 'Tovin Radar' })
  async function openRadar() {
    await page.getByRole('button', { name: /Profil/ }).click()
    await page.getByRole('button', { name: /İstihbarat Akışı/ }).click()
    await feed.getByRole('button', { name: 'Sesli İstem' }).first().click()
    return page.getByLabel(/İstem Metni/)
  }

  await enter(page)
  await page.getByTitle('Sesli İstem Oluştur').click()
  const orb = page.getByTitle('Dokun: İstemi Düzenle')
  await orb.waitFor()
  await page.waitForTimeout(700)
  await orb.click()
  await expect(card).toHaveValue(/gündem hazırla/)
  const spoken = await card.inputValue()
  await (await openRadar()).fill('Maaşları da ekle')

  await changePerson(page, 'Talvia', pins.talvia)
  await expect(feed).toBeHidden()
  await expect(card).toBeHidden()
  await expect(page.getByRole('textbox', { name: 'İstem' })).toHaveText('')
  await expect(await openRadar()).not.toHaveValue(/Maaşları/)

  await changePerson(page, 'Orvel', pins.orvel)
  await expect(feed).toBeHidden()
  await expect(card).toHaveValue(spoken)
  await expect(await openRadar()).toHaveValue('Maaşları da ekle')
})

test('whoever loses the project that he has open goes on in one of his, and reads why', async ({
  browser,
  company,
  page,
}) => {
  const allow = (allowed_projects: string[]) =>
    askServer(page, 'POST', '/api/auth/users/save', {
      id: 'usr_talvia',
      username: 'talvia',
      role: 'user',
      allowed_projects,
    })

  await enter(page)
  await signInOwner(page)
  await allow(['tovin', 'pendro'])
  const hers = await admitDevice(browser, company, look)
  await changePerson(hers, 'Talvia', pins.talvia)
  await call(hers, 'projects', 'moveTo', { projectId: 'pendro' })
  await company.control('agent', { speed: 0.05 })
  await prompt(hers, 'Maaşları hazırla')
  const card = hers.locator('article', { hasText: 'Maaşları hazırla' }).first()
  await expect(hers.getByRole('button', { name: 'Durdur' }).first()).toBeVisible()

  await allow(['tovin'])
  await expect(hers.getByText('Bu projeye erişim yetkiniz yok. "Tovin" açıldı.')).toBeVisible()
  await expect(card).toBeHidden()
  await expect(hers.getByRole('button', { name: 'Durdur' })).toHaveCount(0)

  await allow([])
  await hers.getByTitle('Arşivi ve Durumu Yenile').click()
  const none = hers.getByRole('heading', { name: 'Size Açık Bir Proje Yok' })
  await expect(none).toBeVisible()
  await allow(['tovin'])
  await expect(none).toBeHidden()
  await hers.context().close()
})

/** What lay over the button says more than that it could not be pressed. */
const explain = ({ message }: Error) =>
  [
    message.split('\n')[0],
    message
      .split('\n')
      .find((line) => line.includes('intercepts'))
      ?.trim(),
  ].join(' ')
