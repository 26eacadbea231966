import type { Page } from '@playwright/test'
import axe, { type AxeResults } from 'axe-core'
import { enter, expect, holdBack, prompt, signInOwner, test } from '../support/browser.ts'
import { call } from '../support/workspace.ts'

test.use({ settings: { seed: true }, hasTouch: true, viewport: { width: 390, height: 844 } })

/** What keeps people from using the page who hear it, see little of it or have only a keyboard. */
async function barriers(page: Page): Promise<string[]> {
  // What fades in has too little contrast while it does.
  await page.waitForFunction(() =>
    document
      .getAnimations()
      .every(({ effect, timeline }) => timeline !== document.timeline || effect?.getTiming().iterations === Infinity),
  )
  await page.evaluate(axe.source)
  const { violations } = (await page.evaluate('axe.run()')) as AxeResults
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`))
}

test('nothing in the chat, its archive and its windows shuts anybody out', async ({ page, company }) => {
  await enter(page)
  await company.control('agent', { speed: 0 })
  await prompt(page, 'araçları göster')
  await expect(page.getByRole('button', { name: 'Paralel işlemler' })).toBeVisible()
  await page.getByLabel('İstem', { exact: true }).fill('bu bekleyecek')
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  expect(await barriers(page)).toEqual([])
  await page.getByRole('button', { name: 'Sıraya Ekle' }).click()
  await expect(page.getByText('Kuyrukta Sırasını Bekliyor')).toBeVisible()
  expect(await barriers(page)).toEqual([])

  await page.getByTitle('Sohbet Arşivini Aç / Kapat').click()
  await expect(page.getByRole('listitem').filter({ hasText: 'Belgeler' })).toBeVisible()
  expect(await barriers(page)).toEqual([])

  await page.getByRole('listitem').filter({ hasText: 'Belgeler' }).tap()
  await page.getByRole('link', { name: 'Akış notları' }).click()
  await expect(page.getByRole('dialog').getByText('İade akışında')).toBeVisible()
  expect(await barriers(page)).toEqual([])

  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: /^Profil/ }).click()
  await page.getByRole('button', { name: 'Ayarlar ve Güvenlik' }).click()
  await expect(page.getByRole('tab').first()).toBeVisible()
  expect(await barriers(page)).toEqual([])
})

test('nothing in the repository lab shuts anybody out', async ({ page }) => {
  await enter(page)
  await page.getByRole('button', { name: /^Profil/ }).click()
  await page.getByRole('button', { name: /Repo Laboratuvarı/ }).click()
  await expect(page.getByRole('group', { name: 'Zihin haritası' })).toBeVisible()
  await page.getByRole('button', { name: /Repo \/ Reels/ }).click()
  expect(await barriers(page)).toEqual([])

  await page.getByRole('button', { name: /Tüm Envanter/ }).click()
  await page.getByRole('button', { name: /Hiyerarşik Liste Ağacı/ }).click()
  expect(await barriers(page)).toEqual([])
  await page.keyboard.press('Escape')

  for (const name of [/Kart Görünümü/, /Bant Hattı/, /Reels \(/]) {
    await page.getByRole('tab', { name }).click()
    expect(await barriers(page)).toEqual([])
  }
})

/** The words of buttons that stand outside of them, because a row has made them too narrow. */
const spilledWords = (page: Page) =>
  page.evaluate(() => {
    const words = document.createRange()
    return [...document.querySelectorAll('button')].flatMap((button) => {
      const { left, right } = button.getBoundingClientRect()
      return [...button.childNodes].flatMap((node) => {
        if (node.nodeType !== Node.TEXT_NODE || getComputedStyle(button).overflow !== 'visible') return []
        words.selectNode(node)
        const place = words.getBoundingClientRect()
        return place.width && (place.left < left - 1 || place.right > right + 1) ? [node.textContent!.trim()] : []
      })
    })
  })

/** Each screen with what shows that it is there, and what is opened on it. */
const screens: [name: string, show: (page: Page) => Promise<unknown>, sign: RegExp, open?: RegExp][] = [
  ['cockpit', (page) => call(page, 'screens', 'switchMainScreen', 'cockpit'), /YÖNETİCİ KOKPİTİ/, /^Tamamlanan/],
  ['subscriptions', (page) => call(page, 'screens', 'switchMainScreen', 'subscriptions'), /HESAP VE KOTA LİSTESİ/],
  ['roles', (page) => call(page, 'menus', 'openSettingsModalFromMenu', 'permissions'), /Ebeveyn/, /Rol Ağacını Aç/],
  ['users', (page) => call(page, 'menus', 'openSettingsModalFromMenu', 'users'), /Orvel/, /Yeni Kullanıcı Ekle/],
  ['devices', (page) => call(page, 'menus', 'openSettingsModalFromMenu', 'devices'), /Harita/],
  [
    'connections',
    (page) => call(page, 'menus', 'openSettingsModalFromMenu', 'connections'),
    /Supabase/,
    /Supabase Cloud/,
  ],
  ['factory', (page) => call(page, 'factory', 'openFactoryModal'), /8 Birim/, /Tüm Proje DMS/],
  ['agents', (page) => call(page, 'agents', 'openFactoryAgents'), /Strateji ve Yönetim/, /Dokümanlar/],
  ['feed', (page) => call(page, 'menus', 'openRadarModal'), /Veri Katmanı/, /Radar Akademi/],
]

test('nothing on the other screens shuts anybody out', async ({ page }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await enter(page)
  await signInOwner(page)
  for (const [name, show, sign, open] of screens) {
    await show(page)
    await expect(page.getByText(sign).filter({ visible: true }).first()).toBeVisible()
    if (open)
      await page
        .getByRole('button', { name: open })
        .or(page.getByRole('tab', { name: open }))
        .first()
        .click()
    expect(await barriers(page), name).toEqual([])
    expect(await spilledWords(page), name).toEqual([])
  }
})

test('whoever has only a keyboard keeps the place where a list gives way, a button rests or a page in a window ends', async ({
  page,
}) => {
  await enter(page)
  await signInOwner(page)
  await call(page, 'factory', 'openFactoryModal')
  const department = page.getByRole('button', { name: /Keşif, Kapsam/ })
  await department.press('Enter')
  await expect(page.getByRole('button', { name: 'Tüm Departmanlar' })).toBeFocused()
  await page.getByRole('button', { name: 'Başlat', exact: true }).first().press('Enter')
  expect(await barriers(page)).toEqual([])
  await page.keyboard.press('Escape')
  await expect(page.getByRole('button', { name: 'Başlat', exact: true }).first()).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(department).toBeFocused()
  await page.keyboard.press('Escape')

  await call(page, 'screens', 'switchMainScreen', 'subscriptions')
  const renew = page.getByRole('button', { name: 'Kota Durumunu Yenile' })
  await expect(renew).toBeEnabled()
  const answer = await holdBack(page, '**/api/accounts/google*')
  await renew.press('Enter')
  await expect(renew).toBeDisabled()
  await expect(renew).not.toBeFocused()
  answer()
  await expect(renew).toBeFocused()

  await call(page, 'screens', 'switchMainScreen', 'cockpit')
  const open = page.getByRole('button', { name: 'Detaylı Grafikleri Aç' })
  await open.press('Enter')
  const report = page.getByRole('dialog', { name: 'Verimlilik Raporu' })
  await report.locator('iframe').contentFrame().getByRole('button').last().press('Tab')
  await page.keyboard.press('Tab')
  await expect.poll(() => report.evaluate((window) => window.contains(document.activeElement))).toBe(true)
  await report.locator('iframe').contentFrame().getByRole('button').first().press('Escape')
  await expect(open).toBeFocused()
})

test.describe('the learning app', () => {
  test.use({ settings: { pins: { lomi: '1234' } }, hasTouch: false, viewport: { width: 1180, height: 820 } })

  test('is played with the keyboard alone, and shuts nobody out', async ({ page }) => {
    await page.goto('/yorun')
    await page.getByRole('button', { name: 'Cihaz Yetki Talebi Gönder' }).press('Enter')
    await page.getByLabel('Şifre / PIN').fill('1234')
    await page.keyboard.press('Enter')
    await expect(page.getByRole('dialog')).toBeHidden()
    await page.getByRole('button', { name: /Soru Oyunu/ }).press('Enter')
    expect(await barriers(page)).toEqual([])
    await page.getByRole('button', { name: /^[A-D] .*Pindos/ }).press('Enter')
    await expect(page.getByRole('status').filter({ hasText: 'Harika Lomi! Doğru Cevap!' })).toBeVisible()
    expect(await barriers(page)).toEqual([])
  })
})

test.describe('with only a keyboard', () => {
  test.use({ hasTouch: false })

  test('what opens takes the focus, keeps it and gives it back', async ({ page }) => {
    await enter(page)
    const archive = page.getByTitle('Sohbet Arşivini Aç / Kapat')
    await archive.press('Enter')
    await page.keyboard.press('Shift+Tab')
    await expect(page.getByRole('button', { name: /^Depo/ })).toBeFocused()
    await page.keyboard.press('Tab')
    await expect(page.getByRole('button', { name: 'Arşivi ve Durumu Yenile' })).toBeFocused()
    await page.keyboard.press('Escape')
    await expect(archive).toBeFocused()

    const projects = page.getByRole('button', { name: /^Tovin.*Çevrimiçi/ })
    await projects.press('Enter')
    await expect(page.getByRole('dialog', { name: 'Projeler' }).getByRole('button').first()).toBeVisible()
    await page.keyboard.press('Tab')
    await expect(page.locator('#project-dropdown-container [popover] :focus')).toHaveCount(1)
    await page.keyboard.press('Escape')
    await expect(projects).toBeFocused()
  })

  test('a picture in an answer opens, and whoever lets a prompt wait writes on', async ({ page, company }) => {
    const messages = [{ id: 'a', sender: 'tovin', text: '![Pano](/icon-192.png)' }]
    const conversation = { id: 'drawn', title: 'Çizim', project_id: 'tovin', last_prompt_at: 2e9 }
    await page.route(/\/api\/conversations(?:\?.*)?$/, (route) =>
      route.fulfill({ json: { conversations: [conversation] } }),
    )
    await page.route('**/api/conversations/drawn', (route) => route.fulfill({ json: { ...conversation, messages } }))
    await enter(page)
    const picture = page.getByRole('button', { name: 'Pano' })
    await picture.press('Enter')
    await expect(page.getByRole('dialog', { name: 'Görsel İnceleyici' })).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(picture).toBeFocused()

    await company.control('agent', { speed: 0 })
    const field = page.getByLabel('İstem', { exact: true })
    const list = page.getByRole('complementary', { name: 'Sohbet Arşivi' })
    await page.getByTitle('Sohbet Arşivini Aç / Kapat').press('Enter')
    await expect(list).toBeVisible()
    await page.keyboard.type('Merhaba')
    await expect(list).toBeHidden()
    await page.keyboard.press('Control+Enter')
    await expect(field).toHaveText('')
    await page.keyboard.type('Bunu yap')
    for (const key of ['Control+a', 'Control+x']) await page.keyboard.press(key)
    await picture.focus()
    for (const key of ['Control+v', 'ArrowLeft', 'ArrowLeft', 'ArrowLeft']) await page.keyboard.press(key)
    await picture.focus()
    await page.keyboard.type('da ')
    await expect(field).toHaveText('Bunu da yap')
    await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).waitFor()
    // Sooner than this, a press counts for the bounce of the one before.
    await page.waitForTimeout(400)
    await page.keyboard.press('Control+Enter')
    await expect(page.getByRole('button', { name: /^Sıraya Ekle/ })).toBeFocused()
    await page.keyboard.press('Enter')
    await expect(field).toBeFocused()
    await expect(field).toHaveText('')
  })
})
