import type { Locator, Page } from '@playwright/test'
import { resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { expect, test } from '../../support/browser.ts'
import { fingersOn } from '../../support/touch.ts'

test.use({
  settings: { pins: { lomi: '1234', talvia: '5678', orvel: '4321' } },
  viewport: { width: 1180, height: 820 },
})

const gate = (page: Page) => page.getByRole('dialog', { name: 'Tovin Yorun girişi' })
const type = async (page: Page, pin: string) => {
  for (const key of pin) await gate(page).getByRole('button', { name: key, exact: true }).click()
}
const card = (page: Page) => page.locator('#lesson-carousel-header')

async function enter(page: Page) {
  await page.goto('/yorun')
  await page.getByRole('button', { name: 'Cihaz Yetki Talebi Gönder' }).click()
  await type(page, '1234')
  await expect(gate(page)).toBeHidden()
}

test('opens from a disk with the network off, and the child goes on learning', async ({ page, context }) => {
  await context.setOffline(true)
  await page.addInitScript(() => {
    localStorage.setItem('tovin_device_id', 'dev_a')
    localStorage.setItem('tovin_device_token', 'secret')
    localStorage.setItem('tovin_device_approved_cache', '1')
    sessionStorage.setItem('tovin_yorun_session_unlocked', '1')
    sessionStorage.setItem('tovin_yorun_session_user', JSON.stringify({ username: 'lomi', role: 'student' }))
  })
  const loaded: string[] = []
  page.on('requestfinished', (request) => loaded.push(request.url()))
  const address = pathToFileURL(resolve('dist/yorun.html')).href
  await page.goto(address)
  await page.getByRole('button', { name: '✕ Kapat' }).click()
  await page.getByRole('button', { name: 'Sonraki Kart' }).click()
  await expect(card(page)).toContainText('KART 2 / ')
  await page.getByRole('button', { name: /Soru Oyunu/ }).click()
  await page.locator('.option-card', { hasText: 'Pindos' }).click({ position: { x: 6, y: 6 } })
  await expect(page.getByText('Harika Lomi! Doğru Cevap!')).toBeVisible()
  expect(loaded.filter((url) => !url.startsWith('data:'))).toEqual([address])

  await page.reload()
  await page.getByRole('button', { name: '✕ Kapat' }).click()
  await expect(page.locator('#hud-journey-btn')).toContainText('XP')
  await page.getByRole('button', { name: /İlerleme & Rozetler/ }).click()
  await page.getByRole('button', { name: 'Kaldığım Yer' }).click()
  await expect(page.getByText('SORU 1 / ')).toBeVisible()
})

test.describe('on a tablet', () => {
  test.use({ hasTouch: true })

  test('a finger turns the cards, but a tap on a term is heard and turns none', async ({ page }) => {
    await enter(page)
    const finger = await fingersOn(page)
    const term = page.locator('.yorun-carousel-slide:not([inert]) .c-term').first()
    const { x, y } = (await term.boundingBox())!
    const spoken = page.waitForRequest('**/api/yorun/speech/*')
    await finger.tap([x + 10, y + 10])
    await spoken
    await expect(card(page)).toContainText('KART 1 / ')

    await finger.press([x + 10, y + 10])
    for (const step of [20, 60, 120]) await finger.move([x + 10 - step, y + 12])
    await finger.lift()
    await expect(card(page)).toContainText('KART 2 / ')

    // A second finger does not leave the card half-way.
    await finger.press([600, 600])
    for (const across of [580, 540, 480]) await finger.move([across, 600])
    await finger.press([480, 600], [300, 600])
    await finger.lift()
    await expect(card(page)).toContainText('KART 3 / ')
  })
})

test('the coloured word in an answer speaks and chooses nothing, and neither does a double tap on "again"', async ({
  page,
}) => {
  await enter(page)
  await page.getByRole('button', { name: /Soru Oyunu/ }).click()
  const answer = page.locator('.option-card', { hasText: 'Pindos' })
  const spoken = page.waitForRequest('**/api/yorun/speech/*')
  await answer.locator('.c-term').first().click()
  await spoken
  const again = page.getByRole('button', { name: /Tekrar Çöz/ })
  await expect(again).toBeHidden()
  await answer.click({ position: { x: 6, y: 6 } })
  // A button that has only just come takes no press yet.
  await expect(async () => {
    await again.dblclick({ timeout: 1000 })
    await expect(again).toBeHidden({ timeout: 100 })
  }).toPass()
  await expect(page.locator('.stage-box').first()).toContainText('1/5')
})

test('the exam leads to its rehearsal, although another subject was chosen meanwhile', async ({ page }) => {
  await enter(page)
  await page.getByRole('button', { name: '19/10 Sınavı' }).click()
  await page.getByLabel('Ders Seçimi').selectOption('math')
  await page.getByRole('button', { name: 'Sınav Provasını Başlat' }).first().click()
  await expect(page.locator('.ribbon-pill.active')).toContainText('Tekrar')
})

test('a parent adds a question, also after a reload in the middle, and the child finds it', async ({ page }) => {
  await enter(page)
  await page.getByRole('button', { name: /Ebeveyn/ }).click()
  await expect(page.getByRole('button', { name: /Talvia.*SEÇİLİ/ })).toBeVisible()
  await type(page, '5678')
  const words = ['Soru?', 'Ερώτηση;', 'Evet', 'Ναι', 'Hayır', 'Όχι']
  const fields = page.locator('form', { hasText: 'Soru Ekle' }).locator('input')
  await fields.first().fill(words[0]!)
  await page.reload()
  await page.getByRole('button', { name: '✕ Kapat' }).click()
  await page.getByRole('button', { name: '👨‍👧 Ebeveyn', exact: true }).click()
  await expect(fields.first()).toHaveValue(words[0]!)
  for (const [place, word] of words.entries()) await fields.nth(place).fill(word)
  page.once('dialog', (dialog) => dialog.accept())
  await page.getByRole('button', { name: '+ Soruyu 5x Havuzuna Ekle' }).click()
  await expect(fields.first()).toHaveValue('')
  await page.getByRole('button', { name: '🎒 Öğrenci' }).click()
  await expect(page.getByRole('button', { name: 'Soru Oyunu (13)' })).toBeVisible()
})

test('what one parent has begun to write waits for her, and another one does not find it', async ({ page }) => {
  await enter(page)
  const field = page.getByLabel(/Türkçe Soru/)
  async function changeTo(name: RegExp, pin: string) {
    await page.getByTitle('Kullanıcı Değiştir').click()
    await gate(page).getByRole('button', { name }).click()
    await type(page, pin)
    await page.getByRole('button', { name: '👨‍👧 Ebeveyn', exact: true }).click()
  }
  await changeTo(/Talvia/, '5678')
  await field.fill('Soru?')
  await changeTo(/Orvel/, '4321')
  await expect(field).toHaveValue('')
  await page.reload()
  await page.getByRole('button', { name: '✕ Kapat' }).click()
  await changeTo(/Talvia/, '5678')
  await expect(field).toHaveValue('Soru?')
})

test.describe('in an upright window', () => {
  test.use({ viewport: { width: 390, height: 844 } })

  test('a parent comes in and adds a question with the keys alone', async ({ page }) => {
    const focused = page.locator(':focus')
    const tabTo = (target: Locator) =>
      expect(async () => {
        await page.keyboard.press('Tab')
        await expect(target).toBeFocused({ timeout: 100 })
      }).toPass({ intervals: [0] })
    await page.goto('/yorun')
    await expect(page.getByRole('dialog', { name: /Yatay/ })).toBeFocused()
    for (const key of ['Tab', 'Tab', 'Shift+Tab']) await page.keyboard.press(key)
    await expect(focused).toHaveText('Yine de Ekranı Göster')
    await page.keyboard.press('Enter')

    await tabTo(page.getByRole('button', { name: 'Cihaz Yetki Talebi Gönder' }))
    await page.keyboard.press('Enter')
    const pin = page.getByLabel('Şifre / PIN')
    await expect(pin).toBeFocused()
    await page.keyboard.type('1234\n')
    await expect(gate(page)).toBeHidden()
    await tabTo(page.getByRole('button', { name: /Ebeveyn/ }))
    await page.keyboard.press('Space')
    await expect(pin).toBeFocused()
    await page.keyboard.type('5678\n')

    await tabTo(page.getByLabel('Türkçe Soru'))
    for (const word of ['Soru?', 'Ερώτηση;', 'Evet', 'Ναι', 'Hayır', 'Όχι']) {
      await page.keyboard.type(word)
      await page.keyboard.press('Tab')
    }
    page.once('dialog', (dialog) => dialog.accept())
    await page.keyboard.press('Enter')
    await expect(page.getByLabel('Türkçe Soru')).toHaveValue('')
    await expect(focused).toHaveText('+ Soruyu 5x Havuzuna Ekle')
  })
})
