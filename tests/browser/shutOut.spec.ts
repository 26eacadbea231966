/*
 * Two tests set an owner's page beside a second device's page. The owner changes a right through
 * the server while the phone has a sent message and an unsent draft on it. The phone must first
 * stop showing its conversation, then show message and draft again once the right is back. The
 * draft is filled in before access goes, because its return is the proof that nothing was thrown
 * away.
 */
import type { Page } from '@playwright/test'
import { admitDevice, idOf } from '../support/admitDevice.ts'
import { askServer } from '../support/askServer.ts'
import { changePerson, enter, expect, prompt, signInOwner, test } from '../support/browser.ts'
import { ownerPin } from '../support/startServer.ts'

// The PIN for talvia must be the one that the first test signs in with on the phone, before the
// owner replaces it.
test.use({ settings: { pins: { orvel: ownerPin, talvia: '5678' } } })

const lock = (page: Page) => page.getByRole('main', { name: 'Tovin Kullanıcı Girişi' })
const field = (page: Page) => page.getByLabel('İstem', { exact: true })

test('a new PIN ends the sign-in on a phone without a lock, where all that was written waits for it', async ({
  page,
  browser,
  company,
}) => {
  await enter(page)
  await signInOwner(page)
  const phone = await admitDevice(browser, company)
  await changePerson(phone, 'Talvia', '5678')
  await prompt(phone, 'Merhaba')
  const card = phone.locator('article', { hasText: 'Merhaba' }).first()
  await expect(card).toBeVisible()
  await field(phone).fill('Yarım kalan söz')
  await askServer(page, 'POST', '/api/auth/users/save', { username: 'talvia', role: 'parent', pin: '8642' })
  await expect(lock(phone).getByRole('alert')).toHaveText(/Oturumunuz sona erdi/)
  // The reload shows that the message about the ended sign-in does not live only in the memory of
  // the open page.
  await phone.reload()
  await expect(lock(phone).getByRole('alert')).toHaveText(/Oturumunuz sona erdi/)
  // Pages of one context share cookies and local storage. So the second page must be locked too,
  // and must open by itself when the new PIN is typed into the first.
  const other = await phone.context().newPage()
  await other.goto('/')
  await expect(lock(other)).toBeVisible()
  await phone.getByLabel('Kullanıcı Şifresi / Parola').fill('8642')
  await phone.keyboard.press('Enter')
  await expect(lock(phone)).toBeHidden()
  await expect(lock(other)).toBeHidden()
  await expect(card).toBeVisible()
  await expect(field(phone)).toHaveText('Yarım kalan söz')
  await phone.context().close()
})

test('a phone from which the workspace is taken shows nothing of it, and has all again when it gets it back', async ({
  page,
  browser,
  company,
}) => {
  await enter(page)
  await signInOwner(page)
  const phone = await admitDevice(browser, company)
  await prompt(phone, 'Merhaba')
  const card = phone.locator('article', { hasText: 'Merhaba' }).first()
  await expect(card).toBeVisible()
  await field(phone).fill('Yarım kalan söz')
  const address = `/api/devices/${await idOf(phone)}/permissions`
  const allow = (allowed_projects: string[]) =>
    askServer(page, 'POST', address, { allowed_projects, yorun_role: 'student' })
  // Without 'tovin' the phone must say that no project is open to it, although 'yorun' is still in
  // the list. Naming both later brings the conversation back with no reload of the phone.
  await allow(['yorun'])
  await expect(phone.getByText('Size Açık Bir Proje Yok')).toBeVisible()
  await expect(card).toBeHidden()
  await allow(['tovin', 'yorun'])
  await expect(card).toBeVisible()
  await expect(field(phone)).toHaveText('Yarım kalan söz')
  await phone.context().close()
})
