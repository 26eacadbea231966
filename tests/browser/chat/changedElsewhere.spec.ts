import type { Page } from '@playwright/test'
import { admitDevice, idOf } from '../../support/admitDevice.ts'
import { enter, expect, prompt, test } from '../../support/browser.ts'

const heading = (page: Page) => page.getByTitle('Başlığı düzenlemek için tıkla')
const field = (page: Page) => page.getByLabel('İstem', { exact: true })

/** Does what another tab or device would do. */
const ask = (page: Page, method: string, path: string, body: object | null = null) =>
  page.evaluate(
    async ([how, where, json]) => {
      const { tovin_device_id: id, tovin_device_token: token } = localStorage
      const headers = {
        'x-device-id': id,
        'x-device-token': token,
        'x-tab-id': 'another',
        ...(json && { 'content-type': 'application/json' }),
      }
      return (await fetch(where, { method: how, headers, body: json && JSON.stringify(json) })).json()
    },
    [method, path, body] as const,
  )
const openId = (page: Page) => page.evaluate(() => localStorage.getItem('tovin_active_conv_id'))

test('what others merge or delete is left, and its writer gets back what waited there', async ({ page, company }) => {
  await enter(page)
  await prompt(page, 'Rota planı')
  await expect(page.getByText('Devam etmemi istersen')).toBeVisible()
  const conversation_id = 'other'
  await ask(page, 'POST', '/api/chat/send', { prompt: 'Liman listesi', conversation_id })
  await expect.poll(async () => (await ask(page, 'GET', '/api/chat/status')).tasks).toEqual({})

  const merge = { conversation_ids: [await openId(page), conversation_id], target_conversation_id: conversation_id }
  await ask(page, 'POST', '/api/conversations/merge', merge)
  await expect(heading(page)).toHaveText(/^Rota ve Liman/)
  await expect(page.locator('#main-chat-area article')).toHaveCount(4)

  await company.control('agent', { speed: 0 })
  await prompt(page, 'Uzun iş')
  await field(page).fill('Sonra bunu yap')
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  await page.getByRole('button', { name: 'Sıraya Ekle' }).click()
  await expect(page.getByText('Kuyrukta Sırasını Bekliyor').last()).toBeVisible()
  await ask(page, 'DELETE', `/api/conversations/${conversation_id}`)
  await expect(page.getByText('Bu Sohbet Artık Yok')).toBeVisible()
  await expect(heading(page)).toHaveText('Yeni Sohbet')
  await expect(page.locator('#main-chat-area article')).toHaveCount(0)
  await expect(field(page)).toHaveText('Sonra bunu yap')
})

test('a device that is shut out shows nothing more, and has its draft when it is let in again', async ({
  browser,
  company,
  page: owner,
}) => {
  await enter(owner)
  const page = await admitDevice(browser, company)
  await prompt(page, 'Gizli plan')
  await expect(page.getByText('Devam etmemi istersen')).toBeVisible()
  await field(page).fill('Yarım kalan')
  const device_id = await idOf(page)
  await company.control('device', { device_id, status: 'rejected' })
  await expect(page.getByText('Erişim Reddedildi')).toBeVisible()
  await expect(page.getByText('Gizli plan')).toBeHidden()

  await page.getByRole('button', { name: 'Yeni Talep Oluştur' }).click()
  await page.getByLabel('Erişim Gerekçesi').fill('Yeniden')
  await page.getByRole('button', { name: 'Giriş Yetkisi Talep Et' }).click()
  await page.getByText('Onay Bekleniyor').waitFor()
  await company.control('device', { device_id, status: 'approved' })
  await expect(field(page)).toHaveText('Yarım kalan')
  await page.context().close()
})
