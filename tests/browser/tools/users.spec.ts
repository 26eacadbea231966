import type { Page } from '@playwright/test'
import { tovinModulesCatalog } from '../../../src/features/users/roles/catalog.ts'
import { enter, expect, signInOwner, stopClock, test } from '../../support/browser.ts'
import { press } from '../../support/comeToRest.ts'
import { createDevice } from '../../support/serverDevice.ts'
import { call } from '../../support/workspace.ts'

test.use({ viewport: { width: 820, height: 1000 } })

async function openSettings(page: Page, tab: 'devices' | 'permissions' | 'users') {
  await enter(page)
  await signInOwner(page)
  // Until they are known, nothing is ticked.
  const areRightsKnown = page.waitForResponse((reply) => reply.url().endsWith('/api/auth/users') && reply.ok())
  await call(page, 'menus', 'openSettingsModalFromMenu', tab)
  await areRightsKnown
}

test('a device that asks for access is let in with one press, which lets in no second one', async ({
  page,
  company,
}) => {
  await enter(page)
  const review = page.getByRole('button', { name: 'İncele ve Onayla' })
  const guests = ['dev_first', 'dev_newest'].map((id) => createDevice(company, id))
  await guests[0]!.register()
  await call(page, 'users', 'fetchDevices')
  await review.click()
  await page.getByRole('tab', { name: 'Onaylı Cihazlar' }).click()
  await press(page.getByTitle('Cihaz Adını Düzenle'))
  await page.keyboard.type('Masa')
  await expect(page.getByLabel('Yeni cihaz adı')).toHaveValue('Masa')
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
  await guests[1]!.register()
  const standing = () => Promise.all(guests.map(async (one) => (await one.ask('GET', '/api/auth/check')).body.status))
  await call(page, 'users', 'fetchDevices')
  // Whatever was looked at last, it leads to those that wait.
  await review.click()
  const letIn = page.getByRole('dialog').getByRole('button', { name: '✓ Onayla' })
  await expect(letIn).toHaveCount(2)
  await stopClock(page)
  await letIn.first().click()
  await expect(letIn).toHaveCount(1)
  await letIn.click()
  await expect(letIn).toBeEnabled()
  expect(await standing()).toEqual(['pending', 'approved'])
  await page.clock.runFor(500)
  await letIn.click()
  await expect(page.getByText('Onay bekleyen yeni cihaz bulunmuyor')).toBeVisible()
  expect(await standing()).toEqual(['approved', 'approved'])
  await page.keyboard.press('Escape')
  await expect(review).toBeHidden()
})

test('rights are ticked one by one or as a whole, and stand there after a reload', async ({ page }) => {
  await openSettings(page, 'permissions')
  const role = page.locator('#role_tree_node_parent')
  await role.getByRole('heading').dblclick()
  const project = role.getByRole('listitem').filter({ hasText: 'Tovin (Ana Sistem & Sohbet)' })
  const box = project.getByRole('checkbox', { name: 'Tovin (Ana Sistem & Sohbet)' })
  const modules = tovinModulesCatalog.length
  await expect(project).toContainText(`2/${modules} Yetki`)
  const branch = project.getByRole('button', { name: /alt özellik ağacını/ })
  await project.getByText('Tovin (Ana Sistem & Sohbet)').dblclick()
  await expect(branch).toHaveAttribute('aria-expanded', 'true')
  await expect(project).toContainText(`2/${modules} Yetki`)
  // Half full, it is filled first: the browser unticks the box, but the project stays open.
  await box.dblclick()
  await expect(project).toContainText(`${modules}/${modules} Yetki`)
  await expect(box).toBeChecked()
  await project.getByText('Terminal & Sunucu Komutları').click()
  await expect(project).toContainText(`${modules - 1}/${modules} Yetki`)
  await expect(page.getByText('Kaydedildi ✓')).toBeVisible()
  const other = await page.context().newPage()
  for (const one of [other, page]) {
    await one.goto('/')
    await call(one, 'menus', 'openSettingsModalFromMenu', 'permissions')
    await one.locator('#role_tree_node_parent').getByRole('heading').click()
  }
  await expect(project).toContainText(`${modules - 1}/${modules} Yetki`)
  // The next tick saves all that stands beside it: each window has to know of that in the other one.
  await other.locator('#role_tree_node_parent').getByRole('checkbox', { name: 'Tovin (Ana Sistem & Sohbet)' }).click()
  await expect(project).toContainText(`${modules}/${modules} Yetki`)
})

test('a new user is made, found, and shown where the rights are', async ({ page }) => {
  await openSettings(page, 'users')
  await page.getByRole('button', { name: 'Yeni Kullanıcı Ekle' }).click()
  await page.getByLabel('Kullanıcı Adı (Giriş ID)').fill('Can')
  const pin = page.getByLabel('Giriş Şifresi / PIN')
  await pin.fill('98')
  await page.getByRole('button', { name: 'Şifreyi gizle' }).click()
  await page.keyboard.type('76')
  await expect(pin).toHaveValue('9876')
  await page.getByLabel('Kullanıcı Rolü').selectOption('student')
  await page.getByRole('button', { name: 'Kullanıcıyı Kaydet' }).click()
  await page.getByPlaceholder('İsim veya @kullanıcıadı ara...').fill('CAN')
  const card = page.getByRole('listitem').filter({ hasText: '@can' })
  await card.getByRole('button', { name: 'Düzenle' }).click()
  await page.getByRole('button', { name: 'Yetkilendirmede Aç' }).click()
  await expect(page.locator('#role_tree_node_student')).toContainText('Uygulamalar ve Alt Yetki Dalları')
})

test('the map shows where devices are without a single picture of the ground', async ({ page }) => {
  await page.route(/ArcGIS/, (route) => route.abort())
  await openSettings(page, 'devices')
  const hostile = { id: 'x', name: '<img src=x onerror=attacked()>', status: 'approved', latitude: 40, longitude: 22 }
  await page.route('**/api/devices', (route) => route.fulfill({ json: { devices: [hostile] } }))
  await call(page, 'users', 'fetchDevices')
  await page.locator('.leaflet-marker-icon', { hasText: hostile.name }).click()
  await expect(page.locator('.leaflet-popup')).toContainText(hostile.name)
  await page.getByRole('button', { name: 'Geçmiş İzi Aç' }).click()
  await expect(page.getByText('1 Nokta')).toBeVisible()
})
