import { enter, expect, prompt, test } from '../../support/browser.ts'
import { press } from '../../support/comeToRest.ts'
import { call } from '../../support/workspace.ts'

test.use({ viewport: { width: 390, height: 844 } })

test('a task that uses up an account goes on under another one', async ({ page }) => {
  await enter(page)
  await prompt(page, 'Raporu kota bitene kadar hazırla')
  const question = page.getByRole('dialog', { name: 'Kota Sınırına Ulaşıldı' })
  await expect(question).toContainText('Orvel Kotası Doldu')
  await question.getByRole('button', { name: 'Tovin Atölye Hesabına Geç & Devam Et' }).click()
  await expect(question).toBeHidden()
  const messages = page.getByRole('region', { name: 'Mesajlar' })
  await expect(messages.getByText('son bölüm de tamam, rapor hazır')).toBeVisible()
  await call(page, 'screens', 'switchMainScreen', 'subscriptions')
  await expect(page.getByRole('listitem').filter({ hasText: 'Tovin Atölye' })).toContainText('Aktif Kullanımda')
})

test('the agent on the command line is signed in with a code that is approved on another page', async ({ page }) => {
  await enter(page)
  await call(page, 'screens', 'switchMainScreen', 'subscriptions')
  await page.getByRole('button', { name: 'Bağla ↗' }).click()
  const login = page.getByRole('dialog', { name: 'Abacus AI CLI' })
  const [provider] = await Promise.all([
    page.waitForEvent('popup'),
    login.getByRole('link', { name: 'Tarayıcıda Aç' }).click(),
  ])
  await provider.getByRole('button', { name: 'Onayla' }).click()
  await expect(provider.getByText('Onaylandı')).toBeVisible()
  await provider.close()
  await expect(login).toBeHidden()
  await expect(page.getByRole('button', { name: 'Yönet / Giriş' })).toBeVisible()
})

test('services that are slow, refuse or answer nonsense leave the others alone', async ({ page, company }) => {
  await enter(page)
  await company.control('disturb', { path: '/api/accounts/google', hang: true })
  await company.control('disturb', { path: '/api/accounts/abacus', status: 502, text: '<h1>Bad Gateway</h1>' })
  await company.control('disturb', { path: '/api/email/zoho/status', status: 502 })
  await call(page, 'menus', 'openSettingsModalFromMenu', 'connections')
  await expect(page.getByRole('region', { name: 'Zoho' })).toContainText('Durum okunamadı')
  await page.getByRole('button', { name: 'Supabase Cloud' }).click()
  const token = page.getByLabel('Supabase Personal Access Token')
  await token.fill('sbp_hata')
  await token.press('Enter')
  await expect(page.getByRole('alert')).toContainText('Supabase bu token’ı kabul etmedi')
  await company.control('disturb', { path: '/api/connections/supabase/connect', delay: 300, times: 1 })
  await token.fill('sbp_0123456789')
  await token.press('Enter')
  // Wherever the focus is by now: on a slow machine the form may have gone.
  await page.keyboard.press('Enter')
  await expect(page.getByText('● Bağlı (ACTIVE)')).toBeVisible()
  const { requests } = (await company.control('requests?path=/api/connections/supabase/connect')) as {
    requests: unknown[]
  }
  expect(requests).toHaveLength(2)

  // A new token for the linked account may be refused as well.
  await press(page.getByRole('button', { name: 'Token Güncelle / Bağlantıyı Sıfırla' }))
  await token.fill('sbp_hata')
  await token.press('Enter')
  await expect(page.getByRole('alert')).toContainText('Supabase bu token’ı kabul etmedi')
})

test('a domain is bought once, also where the answer gets lost and the browser asks again', async ({
  page,
  company,
}) => {
  await enter(page)
  await call(page, 'menus', 'openSettingsModalFromMenu', 'connections')
  await page.getByRole('button', { name: 'DNHOST' }).click()
  await page.getByRole('button', { name: '1-Tık Bağlan' }).click()
  await company.control('disturb', { path: '/api/domains/dnhost/register', lose: 'reply', times: 1 })
  const domain = page.getByLabel('Yeni .GR Alan Adı Al')
  await domain.fill('İnci.gr')
  await press(page.getByRole('button', { name: 'Satın Al' }))
  await expect(page.getByRole('listitem').filter({ hasText: 'inci.gr' })).toHaveCount(1)
  await expect(domain).toHaveValue('')
  await expect(page.getByText('zaten sizin')).toBeHidden()
})

test('a chat about a contact leads to him, and a call can be taken from any screen', async ({ page, company }) => {
  await enter(page)
  await call(page, 'screens', 'switchMainScreen', 'crm')
  const contact = page.getByRole('listitem').filter({ hasText: 'Ali Kaya' })
  await contact.getByRole('button', { name: 'Yazış' }).click()
  await page.getByRole('button', { name: /Ali Kaya.*CRM'de Aç/ }).click()
  await expect(contact).toHaveAttribute('aria-current', 'true')

  await call(page, 'screens', 'switchMainScreen', 'settings')
  const ring = { type: 'reduz_incoming_call', remote_display_name: 'Eleni', source_channel: 'telegram' } as const
  // A window that leaves no room below it: there the call's notice stands at the head of the page, as the call does.
  await call(page, 'lab', 'openDuviVozModal')
  const lab = page.getByRole('dialog', { name: 'Repo Lab' })
  await expect(lab).toBeVisible()
  await company.push({ ...ring, call_id: 'k1' })
  await press(page.getByRole('button', { name: 'Reddet', exact: true }))
  await expect(page.getByRole('alertdialog')).toBeHidden()
  await company.push({ ...ring, call_id: 'k2' })
  await press(page.getByRole('button', { name: 'Cevapla' }))
  await expect(page.getByText('Eleni görüşmesi CRM ekranına alındı.')).toBeVisible()
  await expect(lab).toBeHidden()
  await expect(contact).toBeVisible()
})
