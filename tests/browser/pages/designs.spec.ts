import type { Page } from '@playwright/test'
import { readdirSync } from 'node:fs'
import { enter, expect, test } from '../../support/browser.ts'
import { call } from '../../support/workspace.ts'

const pages = readdirSync(new URL('../../../pages/designs', import.meta.url)).map((file) => file.replace('.html', ''))

for (const name of pages)
  test(`${name} opens on a phone, by all of its addresses`, async ({ page, request }) => {
    const errors: string[] = []
    page.on('pageerror', (error) => errors.push(error.message))
    await page.goto(`/designs/${name}`)
    await expect(page.getByRole('heading').first()).toBeVisible()
    expect(await page.evaluate('document.documentElement.scrollWidth <= innerWidth')).toBe(true)
    expect(errors).toEqual([])
    for (const address of [`/designs/${name}.html`, `/static/designs/${name}`])
      expect((await request.get(address)).status()).toBe(200)
  })

/** Shows a design page inside another page of the same origin, which keeps what it is told. */
async function frame(page: Page, name: string) {
  const body = `<script>
      window.heard = []
      addEventListener('message', ({ data }) => heard.push(data))
      closeInteractivePreviewModal = () => heard.push('closed')
    </script>
    <iframe src="/designs/${name}" style="position:fixed;inset:0;width:100%;height:100%;border:0"></iframe>`
  await page.route('**/host', (route) => route.fulfill({ contentType: 'text/html', body }))
  await page.goto('/host')
  return { inside: page.frameLocator('iframe'), heard: () => page.evaluate('window.heard') }
}

test('the creation space hands a task to the page around it, and asks to be closed', async ({ page }) => {
  const { inside, heard } = await frame(page, 'tovin-factory-mockup')
  await inside.getByRole('button', { name: 'Hukuk, Sözleşme ve Finans: Detaya Gir' }).click()
  await inside.getByRole('button', { name: '🎯 Görev Yapılandır' }).first().click()
  await inside.getByLabel('Görev Başlığı').fill('Bayi koşulları')
  await inside.getByRole('button', { name: 'Yapılandırılmış İstemi Gönder' }).click()

  const prompt = await inside.getByText('TOVIN YAPILANDIRILMIŞ GÖREV İSTEMİ').innerText()
  const task = { projectId: 'tovin', taskTitle: 'Bayi koşulları', agentName: 'Mevzuat Danışmanı', isApproval: false }
  await expect.poll(heard).toEqual([expect.objectContaining({ type: 'OPEN_TASK_CONVERSATION', ...task, prompt })])

  await inside.getByRole('button', { name: 'Sohbetten Çık' }).click()
  await inside.getByRole('button', { name: 'Kapat', exact: false }).first().click()
  await expect.poll(heard).toEqual([expect.anything(), { type: 'CLOSE_FACTORY_MODAL' }])
})

test('Escape undoes what is innermost before it leaves the board', async ({ page }) => {
  const { inside, heard } = await frame(page, 'subscriptions-design')
  await inside.getByRole('button', { name: 'Görseli Büyüt' }).click()
  await inside.getByRole('button', { name: 'Büyüt (Lightbox)' }).click()
  const [lightbox, zoomed] = [inside.getByRole('dialog'), inside.getByText('135%')]

  await page.keyboard.press('Escape')
  await expect(lightbox).toBeHidden()
  await expect(zoomed).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(zoomed).toBeHidden()
  expect(await heard()).toEqual([])
  await page.keyboard.press('Escape')
  await expect.poll(heard).toEqual(['closed', { type: 'tovin-close-preview' }])
})

for (const [name, way] of [
  ['subscriptions-design', 'Geri Dön'],
  ['vibe-coding-phases-preview', 'Komuta Merkezine Dön'],
])
  test(`the way back out of ${name} closes the viewer that shows it`, async ({ page }) => {
    await enter(page)
    await call(page, 'documents', 'openMdViewerModal', `/designs/${name}`)
    const viewer = page.getByRole('dialog')
    const inside = viewer.frameLocator('iframe')
    await inside
      .getByRole('button', { name: way })
      .or(inside.getByRole('link', { name: way }))
      .click()
    await expect(viewer).toBeHidden()
    await expect(page.getByLabel('İstem', { exact: true })).toBeVisible()
  })

test('the smart search of the creation space is asked as the device that was admitted', async ({ page }) => {
  await enter(page)
  await page.goto('/designs/tovin-factory-mockup')
  await page.getByRole('button', { name: 'Dosya & Klasör Yöneticisini Aç' }).click()
  const search = page.getByPlaceholder("Dosya, ajan ara veya ZIZ'ye sor...")
  await search.fill('şema')
  await search.press('Enter')
  await expect(page.getByText(/ZIZ: [1-9]\d* dosya eşleşti/)).toBeVisible()
})

test("the board's zoom leaves the room of its top bar alone", async ({ page }) => {
  await page.goto('/designs/subscriptions-design')
  const roomBelowBar = () =>
    page.evaluate(() => {
      const edge = (selector: string) => document.querySelector(selector)!.getBoundingClientRect()
      return edge('.content').top - edge('.top-bar').bottom
    })
  const room = await roomBelowBar()
  for (const [button, limit] of [
    ['İçeriği Küçült', '75%'],
    ['İçeriği Büyüt', '160%'],
  ] as const) {
    for (let press = 0; press < 10; press++) await page.getByRole('button', { name: button }).click()
    await expect(page.getByTitle('Yakınlaştırmayı Sıfırla').first()).toHaveText(limit)
    expect(await roomBelowBar()).toBeCloseTo(room, 0)
  }
  expect(room).toBeGreaterThan(0)
})
