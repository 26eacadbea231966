import type { Page } from '@playwright/test'
import { enter, expect, holdBack, test } from '../../support/browser.ts'
import { call } from '../../support/workspace.ts'

test.use({ settings: { seed: true } })

const folder = '/root/projects/pendro/'
const viewer = (page: Page) => page.getByRole('dialog', { name: 'Doküman Görüntüleyici' })

async function open(page: Page, name: string) {
  await call(page, 'documents', 'openMdViewerModal', folder + name)
  await viewer(page).waitFor()
}

async function close(page: Page) {
  await page.goBack()
  await expect(viewer(page)).toBeHidden()
}

test('a page runs its scripts, but reaches nothing of ours', async ({ page }) => {
  await enter(page)
  await page.route('**/api/file-view?*', (route) =>
    route.fulfill({
      json: {
        is_html: true,
        content: `<p></p><script>
          const tried = (reach) => { try { reach(); return 'yes' } catch { return 'no' } }
          document.querySelector('p').textContent =
            'page ' + tried(() => parent.document.body) + ', store ' + tried(() => localStorage.length)
        </script>`,
      },
    }),
  )
  await open(page, 'sayfa.html')
  await expect(page.frameLocator('iframe').locator('p')).toHaveText('page no, store no')
})

test('a PDF keeps its pages while one reads its text, and is saved under its name', async ({ page, company }) => {
  await enter(page)
  await company.control('disturb', { path: '/api/pdf-page-image', status: 502, times: 1 })
  await open(page, 'rapor.pdf')
  await page.getByRole('button', { name: 'Tekrar Dene' }).click()
  const firstPage = page.getByAltText('Sayfa 1')
  const widthOf = (image: HTMLImageElement) => image.naturalWidth
  // The first page is drawn by a reader that has only just begun.
  await expect.poll(() => firstPage.evaluate(widthOf), { timeout: 60_000 }).toBe(1200)
  const asked: string[] = []
  page.on('request', (request) => asked.push(request.url()))
  await page.getByRole('button', { name: 'Metin' }).click()
  await expect(page.getByText('148 iş')).toBeVisible()
  await page.getByRole('button', { name: 'Görsel', exact: true }).click()
  await expect(firstPage).toBeVisible()
  expect(asked.filter((address) => /file-view|page=1$/.test(address))).toEqual([])

  await firstPage.click()
  const enlarged = page.getByRole('dialog', { name: 'Görsel İnceleyici' })
  await expect(enlarged.getByAltText('Sayfa 1')).toBeVisible()
  await page.keyboard.press('Escape')

  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'PDF Dosyasını İndir' }).click()
  expect((await download).suggestedFilename()).toBe('rapor.pdf')
})

test('an empty file says so, and one that cannot be shown is saved under its own name', async ({ page }) => {
  await enter(page)
  const answers = [
    { json: { filename: 'not.txt', content: '```txt\n\n```' } },
    { status: 422, json: { filename: 'Bütçe (son).xlsx', detail: 'Bu dosya okunamıyor.' } },
  ]
  await page.route('**/api/file-view?*', (route) => route.fulfill(answers.shift()!))
  await open(page, 'butce.xlsx')
  await expect(viewer(page).getByText('Bu dosya boş.')).toBeVisible()
  await close(page)
  await open(page, 'butce.xlsx')
  const download = page.waitForEvent('download')
  await viewer(page).getByRole('alert').getByRole('button', { name: 'İndir' }).click()
  expect((await download).suggestedFilename()).toBe('Bütçe (son).xlsx')
})

test('the middle button opens a document here, too, and no tab without a page', async ({ page, context }) => {
  await enter(page)
  await open(page, 'akis-notlari.md')
  await viewer(page).getByRole('link', { name: 'bütçe tablosu' }).click({ button: 'middle' })
  await expect(viewer(page).getByRole('heading', { name: 'butce' })).toBeVisible()
  expect(context.pages()).toHaveLength(1)
})

test('what lies on top closes first, and the text stays in the box', async ({ page }) => {
  await enter(page)
  await open(page, 'akis-notlari.md')
  await page.getByLabel('Doküman hakkında istem').fill('Kısalt')
  await page.getByTitle('Dosya, Görsel veya Belge Ekle').click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('Belge / Dosya / ZIP').click()
  const drawing = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')
  await (await chooser).setFiles({ name: 'pano.svg', mimeType: 'image/svg+xml', buffer: drawing })
  await page.getByTitle('Büyütmek için tıkla').click()
  const lightbox = page.getByRole('dialog', { name: 'Görsel İnceleyici' })
  await expect(lightbox).toBeVisible()
  await page.goBack()
  await expect(lightbox).toBeHidden()
  await expect(viewer(page)).toBeVisible()

  await page.getByTitle('Dosya, Görsel veya Belge Ekle').click()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('menu')).toBeHidden()
  await page.goBack()
  await expect(viewer(page)).toBeHidden()
  await expect(page).not.toHaveURL(/#/)
  await open(page, 'butce.xlsx')
  await expect(page.getByLabel('Doküman hakkında istem')).toHaveValue('Kısalt')
  await expect(page.getByTitle('Büyütmek için tıkla')).toBeVisible()
})

test('a file that is pasted while a document is open goes along with the question about it; cells are words there', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await enter(page)
  await open(page, 'akis-notlari.md')
  const question = page.getByLabel('Doküman hakkında istem')
  await question.waitFor()
  await page.evaluate(() => {
    const clipboardData = new DataTransfer()
    clipboardData.items.add(new File(['Merhaba'], 'not.txt'))
    const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true })
    document.activeElement!.dispatchEvent(paste)
  })
  await expect(viewer(page).getByText('not.txt')).toBeVisible()
  await expect(page.locator('#chat-input-wrapper li')).toHaveCount(0)

  // A workbook lays a picture of its cells beside their words.
  await page.evaluate(async () => {
    const cells = { 'text/plain': 'Elma\t12', 'text/html': '<table><tr><td>Elma</td><td>12</td></tr></table>' }
    const picture = new OffscreenCanvas(9, 9)
    picture.getContext('2d')
    await navigator.clipboard.write([new ClipboardItem({ ...cells, 'image/png': picture.convertToBlob() })])
  })
  await question.press('Control+v')
  await expect(question).toHaveValue('Elma\t12')
  await expect(viewer(page).getByText('image.png')).toHaveCount(0)
})

test('a prompt about a document reaches its conversation', async ({ page }) => {
  await enter(page)
  await expect(page.getByText('Yayından önce son denetimi')).toBeVisible()
  await open(page, 'akis-notlari.md')
  await page.getByLabel('Doküman hakkında istem').fill('Bunu özetle')
  await page.keyboard.press('Enter')
  await expect(viewer(page)).toBeHidden()
  await expect(page.getByText('sohbetine başarıyla gönderildi!')).toBeVisible()
  // The answer may quote it.
  await expect(page.locator('#main-chat-area article', { hasText: 'Bunu özetle' }).first()).toBeVisible()
})

test('a question holds newer pages back, and arrives once with its photo, though its page ends', async ({
  page,
  company,
}) => {
  await enter(page)
  await open(page, 'akis-notlari.md')
  const box = page.getByLabel('Doküman hakkında istem')
  await box.fill('Bunu özetle')
  await close(page)
  let loads = 0
  page.on('load', () => loads++)
  const newer = { version_code: 999, version_name: '9.9.9', html_mtime: 9_999_999_999, changelog: [] }
  await page.route('**/api/version*', (route) => route.fulfill({ json: newer }))
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await page.waitForTimeout(1500)
  expect(loads).toBe(0)
  await page.unroute('**/api/version*')

  await page.reload()
  await page.locator('#main-workspace').waitFor()
  await open(page, 'butce.xlsx')
  await expect(box).toHaveValue('Bunu özetle')
  await page.getByTitle('Dosya, Görsel veya Belge Ekle').click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('Belge / Dosya / ZIP').click()
  await (await chooser).setFiles({ name: 'pano.txt', mimeType: 'text/plain', buffer: Buffer.from('Pano') })
  await company.control('disturb', { path: '/api/chat/send', lose: 'reply', delay: 2000, times: 1 })
  const isAsked = page.waitForRequest('**/api/chat/send')
  await box.press('Enter')
  await isAsked
  await close(page)
  await page.reload()
  await expect(page.getByText('sohbetine başarıyla gönderildi!')).toBeVisible()
  const asked = page.locator('#main-chat-area article', { hasText: 'pano.txt' })
  await expect(asked).toHaveCount(1)
  await expect(asked).toContainText('Bunu özetle')
  await open(page, 'butce.xlsx')
  await expect(box).toHaveValue('')
})

test('who has opened another document while his question was sent goes on reading it', async ({ page }) => {
  await enter(page)
  await open(page, 'akis-notlari.md')
  await page.getByLabel('Doküman hakkında istem').fill('Bunu özetle')
  const letGo = await holdBack(page, '**/api/chat/send')
  await page.keyboard.press('Enter')
  await close(page)
  await open(page, 'butce.xlsx')
  letGo()
  await expect(page.getByText('sohbetine başarıyla gönderildi!')).toBeVisible()
  await expect(viewer(page).getByText('Sunucular')).toBeVisible()
  await close(page)
  await expect(page.locator('#main-chat-area article', { hasText: 'Bunu özetle' }).first()).toBeVisible()
})
