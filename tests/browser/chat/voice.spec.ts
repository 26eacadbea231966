import type { Locator, Page } from '@playwright/test'
import { findChromium } from '../../../scripts/chromium.mjs'
import { askServer } from '../../support/askServer.ts'
import { changePerson, enter, expect, holdBack, prompt, test } from '../../support/browser.ts'
import { ownerPin } from '../../support/startServer.ts'
import { call, lookInto } from '../../support/workspace.ts'
import { wordsOf } from '../../../server/chat/envelope.ts'

const args = [
  '--use-fake-device-for-media-stream',
  '--use-fake-ui-for-media-stream',
  '--autoplay-policy=no-user-gesture-required',
]
test.use({ launchOptions: { executablePath: findChromium(), args } })

const words = 'Yarınki toplantı için kısa bir gündem hazırla ve ekibe gönder.'
const card = (page: Page) => page.getByLabel('Düzenlenmiş istem')
const orb = (page: Page) => page.getByTitle('Dokun: İstemi Düzenle')

/** The recordings that the page hands over, byte by byte. */
const recordings = (page: Page) => page.evaluate(() => (window as unknown as { recorded: number[][] }).recorded)

async function speak(page: Page) {
  await page.getByTitle('Sesli İstem Oluştur').click()
  await orb(page).waitFor()
  await page.waitForTimeout(700)
}

/** The prompts that the server has of the newest conversation. */
async function asked(page: Page): Promise<string[]> {
  const { conversations } = await askServer(page, 'GET', '/api/conversations?project_id=tovin')
  const { messages } = await askServer(page, 'GET', `/api/conversations/${conversations[0].id}`)
  return messages.flatMap(({ sender, text }: { sender: string; text: string }) =>
    sender === 'user' ? wordsOf(text) : [],
  )
}

test.beforeEach(async ({ page }) => {
  await page.addInitScript(() => {
    const recorded: number[][] = []
    const send = window.fetch
    Object.assign(window, { recorded })
    window.fetch = async (...request) => {
      const form = request[1]?.body
      const file = form instanceof FormData && form.get('file')
      if (file instanceof File) recorded.push([...new Uint8Array(await file.arrayBuffer())])
      return send(...request)
    }
  })
  await enter(page)
})

test('what is said becomes a sound file, a draft, a better draft and a prompt', async ({ page, company }) => {
  await speak(page)
  await orb(page).click()
  await expect(card(page)).toHaveValue(words)

  const [file] = await recordings(page)
  const bytes = Buffer.from(file!)
  expect([bytes.toString('latin1', 0, 4), bytes.toString('latin1', 8, 16)]).toEqual(['RIFF', 'WAVEfmt '])
  expect([20, 22, 34].map((at) => bytes.readUInt16LE(at))).toEqual([1, 1, 16])
  expect([bytes.readUInt32LE(24), bytes.readUInt32LE(40)]).toEqual([16000, bytes.length - 44])
  const samples = Array.from({ length: (bytes.length - 44) / 2 }, (_, index) => bytes.readInt16LE(44 + index * 2))
  expect(samples.length / 16000).toBeGreaterThan(0.4)
  expect(Math.max(...samples)).toBeGreaterThan(300)

  await page.getByRole('button', { name: 'Sesle Düzelt' }).click()
  await expect(orb(page)).toContainText('BİRLEŞTİR')
  await page.waitForTimeout(500)
  await orb(page).click()
  await expect(page.getByText('v2/2')).toBeVisible()
  await page.getByTitle('Önceki taslağa dön').click()
  await card(page).fill('Gündem hazırla')
  await page.reload()
  await expect(card(page)).toHaveValue('Gündem hazırla')
  await company.control('agent', { speed: 0 })
  await page.getByTitle('İstemi mevcut sohbete gönder').click()
  await expect(page.locator('article').first()).toContainText('Gündem hazırla')
  await expect(page.getByTitle('Sesli istem ile oluşturuldu')).toBeVisible()
  await expect(card(page)).toHaveCount(0)
  await expect(page.getByRole('textbox', { name: 'İstem' })).toHaveText('')
  const { requests } = (await company.control('requests')) as { requests: { body?: { prompt?: string } }[] }
  expect(requests.filter(({ body }) => body?.prompt === 'Gündem hazırla')).toHaveLength(1)
})

test('a double tap does once what a tap does', async ({ page }) => {
  /** And once more. None waits until a busy page has taken the one before. */
  async function doubleTap(button: Locator) {
    await button.click({ trial: true })
    const { x, y, width, height } = (await button.boundingBox())!
    const tapAfter = async (milliseconds: number) => {
      await page.waitForTimeout(milliseconds)
      await page.mouse.click(x + width / 2, y + height / 2)
    }
    await Promise.all([0, 120, 200].map(tapAfter))
  }
  await doubleTap(page.getByTitle('Sesli İstem Oluştur'))
  await page.waitForTimeout(700)
  await doubleTap(orb(page))
  await expect(card(page)).toHaveValue(words)
  await page.getByTitle('Taslağı kapat ve temizle').click()

  await speak(page)
  await doubleTap(page.getByTitle('Sesi düzenle ve doğrudan sohbet akışına gönder'))
  await expect(page.locator('article').first()).toContainText(words)
  await expect(orb(page)).toHaveCount(0)
})

test('a prompt goes where it was spoken, wherever its speaker is by then', async ({ page }) => {
  await prompt(page, 'İlk sohbet')
  await expect(page.getByTitle('Bu yanıta cevap ver', { exact: true })).toBeVisible()
  const letGo = await holdBack(page, '**/api/voice/transcribe')
  await speak(page)
  await page.getByTitle('Sesi düzenle ve doğrudan sohbet akışına gönder').click()
  await expect(page.getByText('Ses işleniyor ve metne dönüştürülüyor...')).toBeVisible()
  await page.getByRole('button', { name: 'Arşiv' }).click()
  await page.getByTitle('Yeni Sohbet Başlat', { exact: true }).click()
  await page.getByRole('textbox', { name: 'İstem' }).fill('Başka bir şey')
  letGo()
  await expect(page.getByText('Sesli komutunuz')).toBeVisible()
  await expect(page.getByRole('textbox', { name: 'İstem' })).toHaveText('Başka bir şey')
  await expect(page.locator('article')).toHaveCount(0)
})

test('beside the contacts, words go to whom they are for', async ({ page }) => {
  const toContacts = () => page.getByRole('navigation').getByRole('button', { name: 'CRM' }).click()
  await prompt(page, 'İlk sohbet')
  await expect(page.getByTitle('Bu yanıta cevap ver', { exact: true })).toBeVisible()
  await speak(page)
  await orb(page).click()
  await expect(card(page)).toHaveValue(words)
  await toContacts()
  await page.getByRole('button', { name: 'Oraya Gönder' }).click()
  // The answer quotes them.
  await expect(page.locator('#screen-chat article', { hasText: words }).first()).toBeInViewport()

  const { conversations } = await askServer(page, 'GET', '/api/conversations?project_id=tovin')
  await askServer(page, 'PATCH', `/api/conversations/${conversations[0].id}`, { is_closed: true })
  await page.reload()
  await expect(page.getByText('Bu sohbet kapatılmıştır')).toBeVisible()
  await toContacts()
  await page.getByRole('button', { name: 'Eleni Markou' }).click()
  // What was begun there ends there: in the chat it would be for somebody else.
  for (const leave of [() => page.goBack(), () => page.keyboard.press('Escape')]) {
    await speak(page)
    await leave()
    await expect(orb(page)).toHaveCount(0)
  }
  await speak(page)
  await page.getByTitle('Sesi düzenle ve doğrudan sohbet akışına gönder').click()
  await page.reload()
  await page.getByTitle('İstemi mevcut sohbete gönder').click()
  await expect(page.getByTitle('Eleni Markou — CRM kişi ekranına git')).toBeVisible()
  await expect(page.locator('article').first()).toContainText(words)
})

test('neither a lost line nor a closed page loses a word', async ({ page, company }) => {
  await company.control('disturb', { path: '/api/voice/*', lose: 'request' })
  await speak(page)
  await orb(page).click()
  await expect(page.getByText('Kaydınız duruyor')).toBeVisible()
  await page.reload()
  await page.locator('#main-workspace').waitFor()
  await company.control('reset', {})
  await expect(card(page)).toHaveValue(words)
})

test('a microphone that goes by itself leaves what was said until then', async ({ page, context }) => {
  await speak(page)
  // Nothing is allowed any more.
  await context.grantPermissions([])
  await expect(card(page)).toHaveValue(words)
})

test('a page that ends right after the press, or before it, loses no word either', async ({ page }) => {
  await speak(page)
  await orb(page).click()
  await page.reload()
  await expect(card(page)).toHaveValue(words)
  await page.getByTitle('Taslağı kapat ve temizle').click()
  await speak(page)
  await page.reload()
  await expect(card(page)).toHaveValue(words)
})

test('half a correction of a waiting prompt is read over first', async ({ page, company, context }) => {
  // The turn must last, and what it writes must not push the waiting prompt away from under a press.
  await company.control('agent', { speed: 0.2 })
  await prompt(page, 'uzun bir yanıt yaz')
  await page.getByRole('textbox', { name: 'İstem' }).fill('Maaşları hazırla')
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  await page.getByRole('button', { name: 'Sıraya Ekle' }).click()
  const waiting = async () => wordsOf(await lookInto(page, ({ queue }) => queue.messageQueue[0]?.text))
  for (const end of [() => page.reload(), () => context.grantPermissions([])]) {
    await page.getByTitle('Bu sıradaki istemi düzenle').click()
    await page.getByTitle('Bu istemi sesle düzelt veya ekleme yap').click()
    await orb(page).waitFor()
    await page.waitForTimeout(700)
    await end()
    await expect(card(page)).toHaveValue(`Maaşları hazırla ${words}`)
    expect(await waiting()).toBe('Maaşları hazırla')
    await page.getByTitle('Düzenlemeyi İptal Et (Vazgeç)').click()
  }
})

test('what a closed tab has left runs once, though two others are looked at again', async ({ page, company }) => {
  await company.control('voice', { dispatches: false })
  await prompt(page, 'İlk sohbet')
  await expect(page.getByTitle('Bu yanıta cevap ver', { exact: true })).toBeVisible()
  const [other, closed] = [await page.context().newPage(), await page.context().newPage()]
  for (const tab of [other, closed]) {
    const isListening = tab.waitForRequest('**/api/devices', { timeout: 0 })
    await tab.goto('/')
    await isListening
  }
  await closed.route('**/api/voice/transcribe', () => {})
  await speak(closed)
  const isOnItsWay = closed.waitForRequest('**/api/voice/transcribe')
  await closed.getByTitle('Sesi düzenle ve doğrudan sohbet akışına gönder').click()
  await isOnItsWay
  await closed.close()
  const soon = Date.now() + 500
  for (const tab of [page, other])
    await tab.evaluate((at) => {
      setTimeout(() => document.dispatchEvent(new Event('visibilitychange')), at - Date.now())
    }, soon)
  await expect.poll(() => asked(page)).toEqual(['İlk sohbet', words])
  await page.waitForTimeout(1500)
  expect(await asked(page)).toEqual(['İlk sohbet', words])
})

test('a correction that nobody understands leaves its draft, also after a reload', async ({ page, company }) => {
  await speak(page)
  await orb(page).click()
  await expect(card(page)).toHaveValue(words)
  await company.control('disturb', { path: '/api/voice/transcribe', status: 422 })
  await page.route('**/api/voice/transcribe', () => {}, { times: 1 })
  const isOnItsWay = page.waitForRequest('**/api/voice/transcribe')
  await page.getByRole('button', { name: 'Sesle Düzelt' }).click()
  await page.waitForTimeout(700)
  await page.getByTitle('Sesi düzenle ve doğrudan sohbet akışına gönder').click()
  await isOnItsWay
  await page.reload()
  await expect(page.getByRole('textbox', { name: 'İstem' })).toHaveText(words)
})

test('an answer is read aloud until it is stopped', async ({ page, company }) => {
  await company.control('agent', { speed: 1000 })
  await prompt(page, 'uzun bir yanıt yaz')
  // Only what is there is read aloud: half an answer would be over at once.
  await expect(page.getByText('En hızlı kod, hiç indirilmeyen koddur')).toBeAttached()
  await expect(page.locator('article[aria-busy="true"]')).toHaveCount(0)
  await page.getByTitle('En alta in').click()
  const listen = page.getByTitle('Bu yanıtı Türkçe sesli dinle (Neural TTS)')
  await listen.click()
  await expect(page.getByTitle('Seslendirmeyi duraklat')).toBeVisible()
  await page.getByTitle('Okuma hızını değiştir').click()
  await expect(page.getByText('1.25x')).toBeVisible()
  await page.getByTitle('Seslendirmeyi durdur').last().click()
  await expect(listen).toBeVisible()

  // Or until the microphone would hear it, for which its owner may have waited.
  await page.evaluate(() => {
    const { mediaDevices } = navigator
    const open = mediaDevices.getUserMedia.bind(mediaDevices)
    const allowed = new Promise((allow) => Object.assign(window, { allow }))
    mediaDevices.getUserMedia = async (wanted) => (await allowed, open(wanted))
  })
  await page.getByTitle('Sesli İstem Oluştur').click()
  await listen.click()
  await expect(page.getByTitle('Seslendirmeyi duraklat')).toBeVisible()
  await page.evaluate(() => (window as unknown as { allow(): void }).allow())
  await expect(orb(page)).toBeVisible()
  await expect(listen).toBeVisible()
})

test('of two tabs, the one that shows a new answer reads it aloud', async ({ page, context }) => {
  await prompt(page, 'İlk sohbet')
  const auto = (tab: Page) => tab.getByTitle('Yeni gelen Tovin yanıtlarını otomatik seslendir')
  await expect(auto(page)).toBeVisible()
  const other = await context.newPage()
  await other.goto('/')
  await expect(auto(other)).toHaveText('🔇 Oto')
  await auto(page).click()
  await expect(auto(other)).toHaveText('🔊 Oto: Açık')

  let begun = 0
  context.on('request', (request) => void (begun += Number(request.url().endsWith('/api/voice/tts'))))
  const reads = (tab: Page) => lookInto(tab, ({ voice }) => voice.ttsPlayingMsgId !== null)
  for (const [shown, away] of [
    [page, other],
    [other, page],
  ] as const) {
    begun = 0
    await call(away, 'screens', 'switchMainScreen', 'crm')
    await call(shown, 'screens', 'switchMainScreen', 'chat')
    await prompt(shown, 'uzun bir yanıt yaz')
    await expect.poll(() => reads(shown)).toBe(true)
    await page.waitForTimeout(2000)
    // The second time, it was still reading the answer before.
    expect([begun, await reads(away)]).toEqual([1, false])
  }
})

test('a spoken prompt that waits runs with its words, whatever is written behind it', async ({ page, company }) => {
  await company.control('agent', { speed: 1 })
  await prompt(page, 'uzun bir yanıt yaz')
  await speak(page)
  await page.getByTitle('Sesi düzenle ve sıradaki istem olarak kuyruğa ekle').click()
  await expect(page.locator('article', { hasText: words })).toBeVisible()
  await company.control('agent', { speed: 0 })
  await page.getByRole('textbox', { name: 'İstem' }).fill('Sonra bunu')
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  await page.getByRole('button', { name: 'Sıraya Ekle' }).click()
  await expect(page.getByText('Sıra #2 / 2').last()).toBeVisible()
  await company.control('agent', { speed: 1000 })
  await expect.poll(() => asked(page)).toEqual(['uzun bir yanıt yaz', words, 'Sonra bunu'])
})

test.describe('with two people', () => {
  test.use({ settings: { pins: { orvel: ownerPin, talvia: '5678' } } })

  test('what one is still saying when the other signs in stays his', async ({ page }) => {
    await changePerson(page, 'Orvel', ownerPin)
    await speak(page)
    await changePerson(page, 'Talvia', '5678')
    await page.waitForLoadState('networkidle')
    await expect(page.getByRole('textbox', { name: 'İstem' })).toHaveText('')
    await expect(card(page)).toHaveCount(0)
    expect(await askServer(page, 'GET', '/api/voice/last-draft')).toEqual({ draft: null })
    await changePerson(page, 'Orvel', ownerPin)
    await expect(card(page)).toHaveValue(words)
  })
})
