import type { Browser, BrowserContextOptions, Page } from '@playwright/test'
import { switchLockOff } from './switchLockOff.ts'

interface Company {
  url: string
  control(order: string, body?: unknown): Promise<unknown>
}

/** Another device beside the owner's, which has let it in. Whoever opens it closes its context. */
export async function admitDevice(browser: Browser, company: Company, look: BrowserContextOptions = {}): Promise<Page> {
  const context = await browser.newContext({ locale: 'tr-TR', ...look, baseURL: company.url })
  await context.addInitScript(switchLockOff)
  const page = await context.newPage()
  await page.goto('/')
  await page.getByLabel('Erişim Gerekçesi').fill('Deneme')
  await page.getByRole('button', { name: 'Giriş Yetkisi Talep Et' }).click()
  await page.getByText('Onay Bekleniyor').waitFor()
  await company.control('device', { device_id: await idOf(page), status: 'approved' })
  await page.locator('#main-workspace').waitFor()
  return page
}

export const idOf = (page: Page) => page.evaluate(() => localStorage.getItem('tovin_device_id'))
