import { expect as baseExpect, test as base, type Page } from '@playwright/test'
import type { Settings } from '../../server/settings.ts'
import { startServer, type TestServer } from '../../server/testing/startServer.ts'
import type { ChatEvent } from '../../src/wire/events.ts'

type Company = TestServer & {
  /** Steers the server: see server/control/routes.ts for what it understands. */
  control(order: string, body?: unknown): Promise<unknown>
  push(event: ChatEvent): Promise<void>
}

/** Each test has a server of its own, with nothing on it. `test.use({ settings: { seed: true } })` changes its settings. */
export const test = base.extend<{ settings: Partial<Settings>; company: Company }>({
  settings: [{}, { option: true }],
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
      await baseExpect.poll(send, { timeout: 15_000 }).toBeGreaterThan(0)
    }
    await use(Object.assign(server, { control, push }))
    await server.close()
  },
  baseURL: async ({ company }, use) => use(company.url),
})

export const expect = baseExpect

/** Goes the way of a new owner: asks for access and comes into the workspace. */
export async function enter(page: Page) {
  await page.goto('/')
  await page.getByLabel('Erişim Gerekçesi').fill('Deneme')
  // What a start asks for last: until then it still clears the way to its first conversation.
  const hasStarted = page.waitForRequest('**/api/devices', { timeout: 0 })
  await Promise.all([hasStarted, page.getByRole('button', { name: 'Giriş Yetkisi Talep Et' }).click()])
  await page.locator('#main-workspace').waitFor()
}

/** Writes a prompt into the chat and sends it. */
export async function prompt(page: Page, text: string) {
  await page.getByLabel('İstem', { exact: true }).fill(text)
  await page.getByRole('button', { name: 'Gönder' }).click()
}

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
