/*
 * Connects outside services in the settings and checks what each connection makes possible. Every
 * test begins with openServices, which enters the app, opens the connections page and unfolds the
 * sections it is given. The tests then fill in keys, press the buttons of a section and wait for
 * the text or state that shows the result. Several check a button while its precondition is still
 * missing, so the order of steps matters.
 */
import type { Page } from '@playwright/test'
import { enter, expect, test } from '../../support/browser.ts'
import { press } from '../../support/comeToRest.ts'
import { call } from '../../support/workspace.ts'

/**
 * Gives the sections back in the order of the names, so that callers can take them apart by
 * position.
 */
async function openServices(page: Page, ...names: string[]) {
  await enter(page)
  await call(page, 'menus', 'openSettingsModalFromMenu', 'connections')
  const sections = names.map((name) => page.getByRole('region', { name }))
  for (const section of sections) await section.getByRole('button', { expanded: false }).first().click()
  // The type promises at least one section and leaves the others uncertain, which is why a second
  // one is used with an exclamation mark.
  return sections as [(typeof sections)[0], ...typeof sections]
}

test('a repository becomes a project in which one can write', async ({ page }) => {
  const [github] = await openServices(page, 'GitHub')
  const token = github.getByLabel('GitHub Personal Access Token (PAT):')
  await token.fill('hatali-anahtar')
  await token.press('Enter')
  // The refusal has to be on the page before the right key is typed, so that the first attempt is
  // over and the same field can be used again.
  await expect(github.getByRole('alert')).toContainText('kabul etmedi')
  await token.fill('ghp_dogru0123456789')
  await token.press('Enter')
  await press(github.getByRole('button', { name: 'Depolar', exact: true }))
  await github.getByPlaceholder('Depolarda ara').fill('rust')
  // The search must have left a single repository, because a press on a locator that matches
  // several items fails.
  const repo = github.getByRole('listitem')
  await press(repo.getByRole('button', { name: '📥 Projeyi Çek' }))
  await press(repo.getByRole('button', { name: '🚀 Aç' }))
  await expect(page.getByLabel('İstem', { exact: true })).toBeVisible()
  await expect(page.getByRole('banner')).toContainText('rota-planlayici')
})

test('a domain is led nowhere until it is known where to', async ({ page }) => {
  const [dnhost, cloudflare] = await openServices(page, 'DNHOST', 'Cloudflare')
  await dnhost.getByRole('button', { name: '✨ 1-Tık Bağlan (Pendro)' }).click()
  const domain = dnhost.getByRole('listitem').filter({ hasText: 'pendro.gr' })
  const lead = domain.getByRole('button', { name: "⚡ Cloudflare'e Bağla" })
  // The domain is already listed, but Cloudflare has no key yet, so there is nowhere to lead it.
  await expect(lead).toBeDisabled()
  await cloudflare!.getByLabel(/Cloudflare API Token/).fill('gizli-0123456789')
  await cloudflare!.getByRole('button', { name: "🔗 Cloudflare'e Bağlan" }).click()
  await press(lead)
  await expect(domain).toContainText('● Cloudflare Aktif')
  // A connected account with a linked domain is not enough for this button; it stays disabled.
  await expect(cloudflare!.getByRole('button', { name: '🛡️ Standart DNS & DMARC Uygula' })).toBeDisabled()
})

test('the mail organisation grows by an address and a mailbox, and sends from there', async ({ page }) => {
  const [zoho] = await openServices(page, 'Zoho')
  await zoho.getByLabel('Zoho Uygulama Şifresi (App Password)').fill('gizli-0123456789')
  await zoho.getByRole('button', { name: '🔗 Zoho Mail Hesabını Doğrula ve Bağla' }).click()
  await zoho.getByPlaceholder('yeni-ad@tovin.example').fill('Basin')
  await zoho.getByPlaceholder('yeni-ad@tovin.example').press('Enter')
  // Only "Basin" was typed: the name is put in lower case and the organisation's domain is added
  // to it.
  await press(zoho.getByRole('button', { name: 'basin@tovin.example' }))
  await zoho.getByLabel('Test Alıcısı').fill('ada@baska.example')
  await press(zoho.getByRole('button', { name: 'Gönder', exact: true }))
  await expect(page.getByText('🚀 Test e-postası ada@baska.example adresine gönderildi.')).toBeVisible()

  // The new address counts as a second mailbox but not as an active one, since it has not been
  // connected with a password of its own.
  await expect(zoho).toContainText('1 / 2 Kutu Aktif')
  await press(zoho.getByRole('button', { name: '+ Bağla' }))
  await press(zoho.getByRole('button', { name: 'App Password (IMAP/SMTP)' }))
  await zoho.getByLabel('Zoho Uygulama Şifresi (App Password)').fill('gizli-0123456789')
  await zoho.getByLabel('Zoho Uygulama Şifresi (App Password)').press('Enter')
  await expect(zoho).toContainText('2 / 2 Kutu Aktif')
})

test('each step of the driven browser shows a new picture', async ({ page }) => {
  const [netgsm] = await openServices(page, 'Netgsm')
  const picture = netgsm.getByRole('img', { name: 'Sunucudaki tarayıcının gösterdiği sayfa' })
  // An image also counts as complete when loading it failed. A natural width above zero shows that
  // there really is a picture.
  const isDrawn = () => picture.evaluate((image: HTMLImageElement) => image.complete && image.naturalWidth > 0)
  await netgsm.getByRole('button', { name: '▶ Çalıştır' }).click()
  await expect.poll(isDrawn).toBe(true)
  const first = await picture.getAttribute('src')
  await press(netgsm.getByRole('button', { name: '👉 0850 numara al' }))
  await press(netgsm.getByRole('button', { name: '👉 Başvuruya geç' }))
  await expect(netgsm.getByRole('status')).toContainText('Sayfa bir insan olduğunuzu doğrulamak istiyor.')
  // A changed source proves that the step brought a new picture. It is read only after the status
  // has told of the new page, as this comparison does not wait.
  expect(await picture.getAttribute('src')).not.toBe(first)
  await expect.poll(isDrawn).toBe(true)
})
