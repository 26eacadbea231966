import { expect as baseExpect, test as base, type Page } from '@playwright/test'
import type { Settings } from '../../server/settings.ts'
import type { ChatEvent } from '../../src/wire/events.ts'
import { askServer } from './askServer.ts'
import { ownerPin, startServer, type TestServer } from './startServer.ts'
import { switchLockOff } from './switchLockOff.ts'
import { call } from './workspace.ts'

type Company = TestServer & {
  /** Steers the server: see server/control/routes.ts for what it understands. */
  control(order: string, body?: unknown): Promise<unknown>
  push(event: ChatEvent): Promise<void>
}

/**
 * Each test has a server of its own, with nothing on it. `test.use({ settings: { seed: true } })` changes its settings.
 *
 * The browser is that of an owner who has switched the lock off. With `test.use({ isLocked: true })` it is as new, and
 * the workspace opens behind the lock.
 */
export const test = base.extend<{ settings: Partial<Settings>; company: Company; isLocked: boolean }>({
  settings: [{}, { option: true }],
  isLocked: [false, { option: true }],
  context: async ({ context, isLocked }, use) => {
    if (!isLocked) await context.addInitScript(switchLockOff)
    await use(context)
  },
  company: async ({ settings }, use) => {
    const server = await startServer(settings)
    const control = async (order: string, body?: unknown) => {
      const request = body === undefined ? {} : { method: 'POST', body: JSON.stringify(body) }
      const reply = await fetch(`${server.url}/api/control/${order}`, {
        ...request,
        headers: { 'content-type': 'application/json' },
      })
      return reply.json()
    }
    /** A page that has just come up may not listen yet. */
    async function push(event: ChatEvent) {
      const send = async () => ((await control('event', { event })) as { heard: number }).heard
      await baseExpect.poll(send).toBeGreaterThan(0)
    }
    await use(Object.assign(server, { control, push }))
    await server.close()
  },
  baseURL: async ({ company }, use) => use(company.url),
})

export const expect = baseExpect

/** Signs the owner in, as the calls want it that administer; the page takes it from there. */
export async function signInOwner(page: Page) {
  const owner = { username: 'orvel', pin: ownerPin, project_id: 'tovin' }
  const { user } = await askServer(page, 'POST', '/api/auth/user-login', owner)
  await page.evaluate((token) => localStorage.setItem('tovin_user_auth_token', token), user.token)
}

/** Goes the way of a new owner: asks for access and comes into the workspace. */
export async function enter(page: Page, address = '/') {
  await page.goto(address)
  await page.getByLabel('Erişim Gerekçesi').fill('Deneme')
  // What a start asks for last: its first conversation is open then.
  const hasStarted = page.waitForRequest('**/api/devices', { timeout: 0 })
  await Promise.all([hasStarted, page.getByRole('button', { name: 'Giriş Yetkisi Talep Et' }).click()])
  await page.locator('#main-workspace').waitFor()
}

/** Locks the page, and somebody signs in at it. Where he is another one than before, a new page begins. */
export async function changePerson(page: Page, name: string, pin: string) {
  await call(page, 'users', 'lockAdminSession')
  const lock = page.getByRole('main', { name: 'Tovin Kullanıcı Girişi' })
  await lock.getByRole('button', { name }).click()
  await lock.getByLabel('Kullanıcı Şifresi / Parola').fill(pin)
  await page.keyboard.press('Enter')
  await page.getByText(`Hoş geldiniz, ${name}`).first().waitFor()
}

/** Writes a prompt into the chat and sends it. */
export async function prompt(page: Page, text: string) {
  await page.getByLabel('İstem', { exact: true }).fill(text)
  await page.getByRole('button', { name: 'Gönder' }).click()
}

/** Lets the agent write in short spells until the page shows enough: a busy one would otherwise see only the end. */
export const writeUntil = (page: Page, { control }: Pick<Company, 'control'>, isEnough: () => Promise<boolean>) =>
  baseExpect(async () => {
    await control('agent', { speed: 2 })
    await page.waitForTimeout(200)
    await control('agent', { speed: 0 })
    expect(await isEnough()).toBe(true)
  }).toPass({ timeout: 60_000 })

/** Holds back what is asked of an address, until the function that it returns lets it go. */
export async function holdBack(page: Page, address: string): Promise<() => void> {
  let letGo = () => {}
  const free = new Promise<void>((resolve) => (letGo = resolve))
  await page.route(address, async (route) => {
    await free
    await route.continue()
  })
  return letGo
}

/** From now on the page's timers run only with `page.clock.runFor`, however long the machine takes. */
export async function stopClock(page: Page) {
  const now = Date.now()
  await page.clock.install({ time: now })
  await page.clock.pauseAt(now + 1000)
}
