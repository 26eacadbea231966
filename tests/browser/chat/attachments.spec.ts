import type { Page } from '@playwright/test'
import { writeFile } from 'node:fs/promises'
import { enter, expect, holdBack, test } from '../../support/browser.ts'
import { press } from '../../support/comeToRest.ts'
import { fingersOn } from '../../support/touch.ts'

const pictureBytes =
  'iVBORw0KGgoAAAANSUhEUgAAAAgAAAAGCAMAAADJ2y/JAAAAA1BMVEUiqmZsij9aAAAACXBIWXMAAAPoAAAD6AG1e1JrAAAADElEQVQImWNgIAcAAAA2AAHjaZSbAAAAAElFTkSuQmCC'
const picture = { name: 'foto.png', mimeType: 'image/png', buffer: Buffer.from(pictureBytes, 'base64') }
const note = { name: 'not.txt', mimeType: 'text/plain', buffer: Buffer.from('Merhaba') }

const fieldOf = (page: Page) => page.getByRole('textbox', { name: 'İstem' })
const chipsOf = (page: Page) => page.locator('#chat-input-wrapper li')
const cardOf = (page: Page) => page.locator('article').first()
const send = (page: Page) => page.getByRole('button', { name: 'Gönder' }).click()
const choose = (page: Page, ...files: (typeof picture)[]) =>
  page.locator('#tovin-native-file-input').setInputFiles(files)

test.use({
  permissions: ['clipboard-read', 'clipboard-write', 'camera'],
  launchOptions: async ({ launchOptions }, use) =>
    use({ ...launchOptions, args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'] }),
})
test.beforeEach(({ page }) => enter(page))

test('a prompt waits for its slow files, and goes with all of them', async ({ page, company }) => {
  const letGo = await holdBack(page, '**/api/chat/upload')
  const choosing = page.waitForEvent('filechooser')
  await page.getByTitle('Dosya / Görsel Ekle').click()
  await page.getByText('Belge / Dosya').click()
  await (await choosing).setFiles([picture, note])
  await fieldOf(page).fill('Bunlara bak')
  await expect(chipsOf(page).getByRole('status')).toHaveCount(2)
  await send(page)
  await expect(fieldOf(page)).toHaveText('')
  await expect(chipsOf(page)).toHaveCount(0)
  await expect(page.getByText('Bunlara bak')).toHaveCount(0)
  await expect(page.getByText('Ekli dosyalar yükleniyor...')).toBeVisible()
  letGo()
  await expect(cardOf(page)).toContainText('Bunlara bak')
  await expect(cardOf(page).getByRole('link', { name: 'not.txt' })).toHaveAttribute('href', /^\/api\/uploads\//)
  const small = cardOf(page)
    .getByRole('button', { name: /foto\.png/ })
    .locator('img')
  await expect(small).toHaveAttribute('src', /thumb_240_/)
  await expect.poll(() => small.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)
  const { requests } = (await company.control('requests?path=/api/chat/upload')) as { requests: unknown[] }
  expect(requests).toHaveLength(2)
})

test('whoever attaches a file with the mouse goes on writing at his caret', async ({ page }) => {
  await fieldOf(page).fill('Buna\nbak')
  // At the head of a line, within it, before everything, on a new line, and with words selected.
  for (const [keys, words] of [
    [['Home'], 'bir'],
    [[], ' daha '],
    [['Control+Home'], 'Şimdi '],
    [['Control+End', 'Enter'], 'yine'],
    [['Shift+Home'], '.'],
  ] as const) {
    for (const key of keys) await page.keyboard.press(key)
    const choosing = page.waitForEvent('filechooser')
    await page.getByTitle('Dosya / Görsel Ekle').click()
    await page.getByText('Belge / Dosya').click()
    await (await choosing).setFiles(note)
    await expect(page.getByText('Belge / Dosya')).toBeHidden()
    await page.keyboard.type(words)
  }
  await expect.poll(() => fieldOf(page).innerText()).toBe('Şimdi Buna\nbir daha bak\nyine.')
})

test('a file that the server refuses keeps its prompt here until it is taken away; one that failed goes later', async ({
  page,
  company,
}) => {
  await company.control('disturb', { path: '/api/chat/upload', status: 413, detail: 'Çok büyük.', times: 1 })
  await choose(page, note)
  await expect(chipsOf(page).getByRole('img', { name: 'Yükleme hatası: Çok büyük.' })).toBeVisible()
  await fieldOf(page).fill('Notu oku')
  const told = page.getByRole('dialog', { name: 'Dosya yükleme hatası: Çok büyük.' })
  for (let time = 0; time < 2; time++) {
    await page.waitForTimeout(900)
    await send(page)
    await told.getByRole('button', { name: 'Tamam' }).click()
    await expect(told).toBeHidden()
    await expect(fieldOf(page)).toHaveText('Notu oku')
    await expect(chipsOf(page)).toHaveCount(1)
  }
  await page.getByTitle('Kaldır').click()
  await company.control('disturb', { path: '/api/chat/upload', status: 507, detail: 'Disk dolu.', times: 1 })
  await choose(page, note)
  await expect(chipsOf(page).getByRole('img', { name: 'Yükleme hatası: Disk dolu.' })).toBeVisible()
  await page.waitForTimeout(900)
  await send(page)
  await expect(cardOf(page)).toContainText('not.txt')
})

test('a double tap takes one file away, not the next one that moves under the finger; a swipe takes none', async ({
  page,
}) => {
  await choose(page, picture, picture, picture)
  await expect(chipsOf(page).getByRole('status')).toHaveCount(0)
  await page.getByTitle('Kaldır').first().dblclick()
  await expect(chipsOf(page)).toHaveCount(2)
  const fingers = await fingersOn(page)
  const { x, y, width } = (await page.getByTitle('Kaldır').first().boundingBox())!
  await page.waitForTimeout(500)
  await fingers.press([x + width / 2, y + width / 2])
  await fingers.move([x - 60, y + width / 2])
  await fingers.lift()
  await expect(chipsOf(page)).toHaveCount(2)
  await Promise.all([1, 2].map(() => fingers.tap([x + width / 2, y + width / 2])))
  await expect(chipsOf(page)).toHaveCount(1)
})

test('what was uploaded is still there after a reload, and fits on a phone', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await choose(page, picture, { ...note, name: `${'uzun bir ad '.repeat(12)}not.txt` })
  await expect(chipsOf(page)).toHaveCount(2)
  await expect(chipsOf(page).getByRole('status')).toHaveCount(0)
  await page.reload()
  await expect(chipsOf(page)).toHaveCount(2)
  await send(page)
  await expect(cardOf(page)).toContainText('not.txt')
  // The card is drawn anew when the server's own record of the prompt takes its place.
  const left = async () => (await cardOf(page).getByRole('link').boundingBox())?.x
  await expect.poll(left).toBeGreaterThan(0)
})

test('pictures are pasted anywhere, words where the caret stands', async ({ page }) => {
  const copy = (types: Record<string, string>) =>
    page.evaluate(async (addresses) => {
      const parts = Object.entries(addresses).map(async ([type, address]) => [
        type,
        await (await fetch(address)).blob(),
      ])
      await navigator.clipboard.write([new ClipboardItem(Object.fromEntries(await Promise.all(parts)))])
    }, types)
  await copy({ 'image/png': `data:image/png;base64,${pictureBytes}` })
  await fieldOf(page).click()
  await page.keyboard.press('Control+V')
  await expect(chipsOf(page)).toHaveCount(1)
  await expect(fieldOf(page).locator('img')).toHaveCount(0)
  await fieldOf(page).blur()
  await page.keyboard.press('Control+V')
  await expect(chipsOf(page)).toHaveCount(2)

  await copy({ 'text/html': 'data:text/html,<b>Bir</b>', 'text/plain': 'data:text/plain,<b>Bir%0A%0A iki' })
  await fieldOf(page).click()
  await page.keyboard.type('()')
  await page.keyboard.press('ArrowLeft')
  await page.keyboard.press('Control+V')
  await expect.poll(() => fieldOf(page).innerText()).toBe('(<b>Bir\n\n iki)')
  await expect(fieldOf(page).locator('b')).toHaveCount(0)

  await copy({ 'image/png': `data:image/png;base64,${pictureBytes}` })
  await page.getByTitle('Dosya / Görsel Ekle').click()
  await page.getByText('Panodan Görsel / İçerik Yapıştır').click()
  await expect(chipsOf(page)).toHaveCount(3)
})

test('a dropped file goes along; one that misses its place changes nothing', async ({ page }, testInfo) => {
  const path = testInfo.outputPath('not.txt')
  await writeFile(path, 'Merhaba')
  const device = await page.context().newCDPSession(page)
  async function drop(x: number, y: number) {
    const data = { items: [], files: [path], dragOperationsMask: 1 }
    for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
      await device.send('Input.dispatchDragEvent', { type, x, y, data })
  }
  await fieldOf(page).hover() // what has just appeared takes nothing for a moment
  const { x, y } = (await fieldOf(page).boundingBox())!
  await drop(x + 5, y + 5)
  await expect(chipsOf(page)).toHaveText(/not\.txt/)
  await drop(200, 300)
  await page.waitForTimeout(300)
  await expect(chipsOf(page)).toHaveCount(1)
  await page.keyboard.press('Control+Enter')
  await expect(cardOf(page)).toContainText('not.txt')
})

test('what other apps share comes into the composer, each once', async ({ page, company }) => {
  async function share(words: string) {
    const isFetched = page.waitForRequest('**/api/chat/shared-batch/*')
    await page.evaluate((text) => {
      const form = document.createElement('form')
      Object.assign(form, { action: '/share-target', method: 'post', enctype: 'multipart/form-data' })
      form.innerHTML = '<input name="text"><input name="files" type="file">'
      form.querySelector('input')!.value = text
      const files = new DataTransfer()
      files.items.add(new File([text], 'paylaşılan.txt'))
      form.querySelector<HTMLInputElement>('[type=file]')!.files = files.files
      document.body.append(form)
      form.submit()
    }, words)
    await isFetched
  }
  await page.getByRole('button', { name: 'Kokpit', exact: true }).click()
  await company.control('disturb', { path: '/api/chat/shared-batch/*', lose: 'request' })
  await share('Bu güzel.')
  await share('Şuna bak: https://a.b/c')
  await company.control('reset', {})
  await expect(chipsOf(page)).toHaveCount(2)
  await expect(fieldOf(page)).toBeFocused()
  await page.keyboard.type('ne diyorsun?')
  await expect(fieldOf(page)).toHaveText('Bu güzel. Şuna bak: https://a.b/c ne diyorsun?')
  // The entry for the cockpit has been left. A reload of the one beneath it brings nothing again.
  await expect(page).not.toHaveURL(/[?#]/)
})

test('a computer takes a photograph with its own camera', async ({ page }) => {
  await page.getByTitle('Dosya / Görsel Ekle').click()
  await page.getByText('Kamera ile Çek').click()
  const dialog = page.getByRole('dialog', { name: 'Kamera ile Fotoğraf Çek' })
  const video = dialog.locator('video')
  await expect.poll(() => video.evaluate((element: HTMLVideoElement) => element.videoWidth)).toBeGreaterThan(0)
  await dialog.getByRole('button', { name: 'Fotoğrafı Çek' }).click()
  await expect(dialog).toHaveCount(0)
  await expect(chipsOf(page).getByRole('button', { name: /^kamera_\d+\.jpg / })).toBeVisible()
})

test('files of a waiting prompt can be changed while they are on their way', async ({ page, company }) => {
  await company.control('agent', { speed: 0 })
  await fieldOf(page).fill('Uzun iş')
  await send(page)
  const letGo = await holdBack(page, '**/api/chat/upload')
  await choose(page, picture, note)
  await fieldOf(page).fill('Sonra bunlar')
  await page.getByRole('button', { name: 'Sıraya veya Mevcuta Ekle' }).click()
  await page.getByRole('button', { name: /^Sıraya Ekle/ }).click()
  const waiting = page.locator('article', { hasText: 'Sonra bunlar' })
  await waiting.getByRole('button', { name: /Düzenle/ }).click()
  await expect(chipsOf(page)).toHaveCount(2)
  await page.getByTitle('Kaldır').first().click()
  letGo()
  await expect(chipsOf(page).getByRole('status')).toHaveCount(0)
  await press(page.getByRole('button', { name: /Kaydet|Güncelle/ }))
  await expect(chipsOf(page)).toHaveCount(0)
  await expect(waiting.getByRole('button', { name: 'foto.png' })).toHaveCount(0)
  await expect(waiting.getByRole('link', { name: 'not.txt' })).toHaveAttribute('href', /^\/api\/uploads\//)
})
