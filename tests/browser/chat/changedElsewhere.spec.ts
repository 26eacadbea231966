import type { Page } from '@playwright/test'
import { admitDevice, idOf } from '../../support/admitDevice.ts'
import { askServer } from '../../support/askServer.ts'
import { enter, expect, prompt, test } from '../../support/browser.ts'
import { openIdOf } from '../../support/workspace.ts'

const heading = (page: Page) => page.getByTitle('Başlığı düzenlemek için tıkla')
const field = (page: Page) => page.getByLabel('İstem', { exact: true })

test('what others merge or delete is left, and its writer gets back what waited there', async ({ page, company }) => {
  await enter(page)
  await prompt(page, 'Rota planı')
  await expect(page.getByText('Devam etmemi istersen')).toBeVisible()
  const conversation_id = 'other'
  await askServer(page, 'POST', '/api/chat/send', { prompt: 'Liman listesi', conversation_id })
  await expect.poll(async () => (await askServer(page, 'GET', '/api/chat/status')).tasks).toEqual({})

  const merge = { conversation_ids: [await openIdOf(page), conversation_id], target_conversation_id: conversation_id }
  await askServer(page, 'POST', '/api/conversations/merge', merge)
  await expect(heading(page)).toHaveText(/^Rota ve Liman/)
  await expect(page.locator('#main-chat-area article')).toHaveCount(4)

  await company.control('agent', { speed: 0 })
  await prompt(page, 'Uzun iş')
  await field(page).fill('Sonra bunu yap')
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  await page.getByRole('button', { name: 'Sıraya Ekle' }).click()
  await expect(page.getByText('Kuyrukta Sırasını Bekliyor').last()).toBeVisible()
  await askServer(page, 'DELETE', `/api/conversations/${conversation_id}`)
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
