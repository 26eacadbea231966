/*
 * The tests link outside services, accounts and domains in the settings and use them from there: a
 * project is opened, a test mail sent, a call taken. Many of them first give a wrong code or let
 * the server fail, then check that the same form takes the right one. The tests inside the phone
 * group run on a small window, and those before it set a size only where they need one.
 * Disturbances and pushed events go through the company fixture, while the page is driven like a
 * user would.
 */
import type { Page } from '@playwright/test'
import { enter, expect, prompt, test } from '../../support/browser.ts'
import { press } from '../../support/comeToRest.ts'
import { call } from '../../support/workspace.ts'

async function openServices(page: Page, ...names: string[]) {
  await enter(page)
  await call(page, 'menus', 'openSettingsModalFromMenu', 'connections')
  const sections = names.map((name) => page.getByRole('region', { name }))
  // Each section is unfolded by its first button that says it is folded, so the controls inside
  // can be reached by the test.
  for (const section of sections) await section.getByRole('button', { expanded: false }).first().click()
  // The type promises at least one section, so the first can be used as it is, while a second one
  // needs the exclamation mark.
  return sections as [(typeof sections)[0], ...typeof sections]
}

test('a repository becomes a project in which one can write', async ({ page }) => {
  const [github] = await openServices(page, 'GitHub')
  const token = github.getByLabel('GitHub Personal Access Token (PAT):')
  await token.fill('hatali-anahtar')
  await token.press('Enter')
  await expect(github.getByRole('alert')).toContainText('kabul etmedi')
  await token.fill('ghp_dogru0123456789')
  await token.press('Enter')
  await press(github.getByRole('button', { name: 'Depolar', exact: true }))
  await github.getByPlaceholder('Depolarda ara').fill('rust')
  // The locator names no repository, so the search has to narrow the list until one entry has the
  // button.
  const repo = github.getByRole('listitem')
  await press(repo.getByRole('button', { name: '📥 Projeyi Çek' }))
  // The same entry must offer to open the project once it has been fetched; the press waits for
  // that button to come.
  await press(repo.getByRole('button', { name: '🚀 Aç' }))
  await expect(page.getByLabel('İstem', { exact: true })).toBeVisible()
  await expect(page.getByRole('banner')).toContainText('rota-planlayici')
})

test('a domain is led nowhere until it is known where to', async ({ page }) => {
  const [dnhost, cloudflare] = await openServices(page, 'DNHOST', 'Cloudflare')
  await dnhost.getByRole('button', { name: '✨ 1-Tık Bağlan (Pendro)' }).click()
  const domain = dnhost.getByRole('listitem').filter({ hasText: 'pendro.gr' })
  const lead = domain.getByRole('button', { name: "⚡ Cloudflare'e Bağla" })
  // The domain cannot be linked before the Cloudflare account is. Once the token is accepted in
  // the other section, the same button must become usable without a reload.
  await expect(lead).toBeDisabled()
  await cloudflare!.getByLabel(/Cloudflare API Token/).fill('gizli-0123456789')
  await cloudflare!.getByRole('button', { name: "🔗 Cloudflare'e Bağlan" }).click()
  await press(lead)
  await expect(domain).toContainText('● Cloudflare Aktif')
  await expect(cloudflare!.getByRole('button', { name: '🛡️ Standart DNS & DMARC Uygula' })).toBeDisabled()
})

test('the mail organisation grows by an address and a mailbox, and sends from there', async ({ page }) => {
  const [zoho] = await openServices(page, 'Zoho')
  await zoho.getByLabel('Zoho Uygulama Şifresi (App Password)').fill('gizli-0123456789')
  await zoho.getByRole('button', { name: '🔗 Zoho Mail Hesabını Doğrula ve Bağla' }).click()
  await zoho.getByPlaceholder('yeni-ad@tovin.example').fill('Basin')
  await zoho.getByPlaceholder('yeni-ad@tovin.example').press('Enter')
  await press(zoho.getByRole('button', { name: 'basin@tovin.example' }))
  await zoho.getByLabel('Test Alıcısı').fill('ada@baska.example')
  await press(zoho.getByRole('button', { name: 'Gönder', exact: true }))
  await expect(page.getByText('🚀 Test e-postası ada@baska.example adresine gönderildi.')).toBeVisible()

  // The new address counts as a mailbox at once but is not linked yet, hence 1 of 2. It needs a
  // password of its own before the count reaches 2 of 2.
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
  // An image that failed to load is complete as well, so its natural width has to show that there
  // is really something to see.
  const isDrawn = () => picture.evaluate((image: HTMLImageElement) => image.complete && image.naturalWidth > 0)
  await netgsm.getByRole('button', { name: '▶ Çalıştır' }).click()
  await expect.poll(isDrawn).toBe(true)
  const first = await picture.getAttribute('src')
  await press(netgsm.getByRole('button', { name: '👉 0850 numara al' }))
  await press(netgsm.getByRole('button', { name: '👉 Başvuruya geç' }))
  await expect(netgsm.getByRole('status')).toContainText('Sayfa bir insan olduğunuzu doğrulamak istiyor.')
  // The address of the picture must differ from the one noted before the two steps; with the same
  // address the browser could go on showing the old page.
  await expect(picture).not.toHaveAttribute('src', first!)
  await expect.poll(isDrawn).toBe(true)
})

test('a refused code is told within sight, also on a small screen', async ({ page }) => {
  // In a window this low the message could easily lie outside the visible part. The ratio of 1
  // below asks for all of it, not just an edge.
  await page.setViewportSize({ width: 960, height: 600 })
  await enter(page)
  await page.getByRole('button', { name: 'Abonelikler' }).click()
  await page.getByRole('button', { name: 'Yeni Abonelik Ekle' }).click()
  await page.getByLabel('Yetkilendirme Kodu:').fill('hatali-kod')
  // Enter is pressed in the label field and not where the code was typed, so the form must send
  // itself from there too.
  await page.getByLabel('Hesap Etiketi').press('Enter')
  await expect(page.getByText('Google bu kodu kabul etmedi')).toBeInViewport({ ratio: 1 })
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } })

  test('a task that uses up an account goes on under another one', async ({ page }) => {
    await enter(page)
    await prompt(page, 'Raporu kota bitene kadar hazırla')
    const question = page.getByRole('dialog', { name: 'Kota Sınırına Ulaşıldı' })
    await expect(question).toContainText('Orvel Kotası Doldu')
    await question.getByRole('button', { name: 'Tovin Atölye Hesabına Geç & Devam Et' }).click()
    await expect(question).toBeHidden()
    const messages = page.getByRole('region', { name: 'Mesajlar' })
    // The prompt is not sent again: after the change of account the interrupted task has to go on
    // to its last part by itself.
    await expect(messages.getByText('son bölüm de tamam, rapor hazır')).toBeVisible()
    await call(page, 'screens', 'switchMainScreen', 'subscriptions')
    await expect(page.getByRole('listitem').filter({ hasText: 'Tovin Atölye' })).toContainText('Aktif Kullanımda')
  })

  test('the agent on the command line is signed in with a code that is approved on another page', async ({ page }) => {
    await enter(page)
    await call(page, 'screens', 'switchMainScreen', 'subscriptions')
    await page.getByRole('button', { name: 'Bağla ↗' }).click()
    const login = page.getByRole('dialog', { name: 'Abacus AI CLI' })
    // The wait for the new page starts together with the click, because a popup that opens before
    // anyone listens would be missed.
    const [provider] = await Promise.all([
      page.waitForEvent('popup'),
      login.getByRole('link', { name: 'Tarayıcıda Aç' }).click(),
    ])
    await provider.getByRole('button', { name: 'Onayla' }).click()
    await expect(provider.getByText('Onaylandı')).toBeVisible()
    await provider.close()
    // Nothing is pressed in the first page after the approval, so it must find out by itself that
    // the sign-in is done and close its dialog.
    await expect(login).toBeHidden()
    await expect(page.getByRole('button', { name: 'Yönet / Giriş' })).toBeVisible()
  })

  test('services that are slow, refuse or answer nonsense leave the others alone', async ({ page, company }) => {
    await enter(page)
    // These three have no limit on how often they apply, so they last for the whole test: one
    // answer never comes, one is HTML with an error status, and one is a bare error. Supabase must
    // be linked all the same.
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
    // The delay keeps the first submission under way while Enter is pressed a second time, which
    // is when a form could send twice.
    await company.control('disturb', { path: '/api/connections/supabase/connect', delay: 300, times: 1 })
    await token.fill('sbp_0123456789')
    await token.press('Enter')
    // Wherever the focus is by now: on a slow machine the form may have gone.
    await page.keyboard.press('Enter')
    await expect(page.getByText('● Bağlı (ACTIVE)')).toBeVisible()
    const { requests } = (await company.control('requests?path=/api/connections/supabase/connect')) as {
      requests: unknown[]
    }
    // One request belongs to the refused token and one to the accepted token. A third would mean
    // that the second Enter was sent as well.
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
    // The purchase reaches the server but its reply gets lost once, so asking again meets a domain
    // that has already been bought.
    await company.control('disturb', { path: '/api/domains/dnhost/register', lose: 'reply', times: 1 })
    const domain = page.getByLabel('Yeni .GR Alan Adı Al')
    // JavaScript's plain lower case turns the Turkish İ into an i followed by a combining dot,
    // which would not match the inci.gr expected below.
    await domain.fill('İnci.gr')
    await press(page.getByRole('button', { name: 'Satın Al' }))
    await expect(page.getByRole('listitem').filter({ hasText: 'inci.gr' })).toHaveCount(1)
    await expect(domain).toHaveValue('')
    // The repeated question must end as a success: one entry, an emptied field, and no message
    // that the domain is already owned.
    await expect(page.getByText('zaten sizin')).toBeHidden()
  })

  test('a chat about a contact leads to him, and a call can be taken from any screen', async ({ page, company }) => {
    await enter(page)
    await call(page, 'screens', 'switchMainScreen', 'crm')
    const contact = page.getByRole('listitem').filter({ hasText: 'Ali Kaya' })
    await contact.getByRole('button', { name: 'Yazış' }).click()
    await page.getByRole('button', { name: /Ali Kaya.*CRM'de Aç/ }).click()
    // The way back from the chat must mark the very contact it was about, not merely open the list
    // of contacts.
    await expect(contact).toHaveAttribute('aria-current', 'true')

    // Another screen is opened first, so that the contact seen at the end can only come from
    // taking the call.
    await call(page, 'screens', 'switchMainScreen', 'settings')
    const ring = { type: 'reduz_incoming_call', remote_display_name: 'Eleni', source_channel: 'telegram' } as const
    // A window that leaves no room below it: there the call's notice stands at the head of the page, as the call does.
    await call(page, 'lab', 'openDuviVozModal')
    const lab = page.getByRole('dialog', { name: 'Repo Lab' })
    await expect(lab).toBeVisible()
    await company.push({ ...ring, call_id: 'k1' })
    await press(page.getByRole('button', { name: 'Reddet', exact: true }))
    await expect(page.getByRole('alertdialog')).toBeHidden()
    // The second call has an id of its own, so that it counts as a new one and not as the call
    // that was just refused.
    await company.push({ ...ring, call_id: 'k2' })
    await press(page.getByRole('button', { name: 'Cevapla' }))
    await expect(page.getByText('Eleni görüşmesi CRM ekranına alındı.')).toBeVisible()
    // Taking the call has to close the window lying over the page as well, or the contact would
    // stay behind it.
    await expect(lab).toBeHidden()
    await expect(contact).toBeVisible()
  })
})
