/*
 * The test puts a short and a long notice on the screen in one situation after another: a lowered
 * window, a question, and three dialogs. For each it compares the rectangle of the notice with
 * those of the controls wanted next. The whole course runs once for each of three window sizes.
 * The checking function closes its notice at the end, so that the next step starts without one.
 */
import type { Locator, Page } from '@playwright/test'
import { enter, expect, test } from '../support/browser.ts'
import { comeToRest } from '../support/comeToRest.ts'
import { call } from '../support/workspace.ts'

test.use({ settings: { seed: true } })

/**
 * The second text is one sentence six times over, which makes the notice grow to several lines
 * where a short one would fit easily.
 */
const words = ['Bağlantı kopyalandı.', 'Sunucuya ulaşılamadı, istem sırada bekliyor. '.repeat(6)]

/** Whatever it says, a notice lies beside what one wants next, and whole on the screen. */
async function expectFree(page: Page, ...controls: Locator[]) {
  const notice = page.locator('#main-workspace > [role=status] > div')
  for (const text of words) {
    await call(page, 'toast', 'showGuideToast', text, 'Deneme')
    // A bounding box is the position of one moment, so measuring a notice that still moves would
    // give a place where it does not stay.
    await comeToRest(notice)
    const own = (await notice.boundingBox())!
    const { width, height } = page.viewportSize()!
    expect([own.x >= 0, own.y >= 0, own.x + own.width <= width, own.y + own.height <= height]).not.toContain(false)
    for (const control of controls) {
      const box = (await control.boundingBox())!
      // Two rectangles are apart if they are apart on one axis, and touching edges count as apart.
      // A notice at x 16 with width 358 is not beside a button at x 300 with width 40, but if the
      // notice ends at y 690 and the button begins at y 700, the button is free.
      const isBeside = box.x >= own.x + own.width || own.x >= box.x + box.width
      const isOverOrUnder = box.y >= own.y + own.height || own.y >= box.y + box.height
      expect(isBeside || isOverOrUnder, `${control} is free`).toBe(true)
    }
  }
  await call(page, 'toast', 'closeGuideToast')
}

for (const [width, height] of [
  [390, 844],
  [820, 1180],
  [1440, 900],
] as const)
  test(`a notice covers nothing that one wants next on ${width} × ${height}`, async ({ page }) => {
    await page.setViewportSize({ width, height })
    await enter(page)
    const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
    const prompt = page.getByLabel('İstem', { exact: true })

    // With the keyboard open, half of the screen is left. The sample conversation is short: it scrolls on low ones only.
    for (const left of width < 500 ? [700, height / 2] : [height / 2]) {
      // The width 390 is tried at heights 700 and 422; the wider windows only at half their
      // height, 590 and 450.
      await page.setViewportSize({ width, height: left })
      const messages = page.locator('#chat-messages-container')
      await expect(messages.locator('article').first()).toBeVisible()
      await comeToRest(messages)
      await messages.hover()
      // Scrolling far up takes the list away from its end, where the button that leads back down
      // has a use and must not be covered.
      await page.mouse.wheel(0, -5000)
      await expectFree(page, button('En alta in'), page.getByLabel('İstemler', { exact: true }), prompt)
    }
    await page.setViewportSize({ width, height })

    // The call is not awaited: its question stays open until it is answered below, and the notice
    // has to be measured while it stands.
    void call(page, 'questions', 'ask', { title: 'Sohbet silinsin mi?', confirm: 'Sil' })
    await expectFree(page, button('Sil'), button('Vazgeç'))
    await button('Vazgeç').click()

    await button('İncele ve Onayla').click()
    const devices = page.getByRole('dialog', { name: 'Cihaz Yetkilendirme' })
    await expectFree(page, ...(await devices.getByRole('button', { name: 'Kapat' }).all()))
    await page.keyboard.press('Escape')

    await call(page, 'factory', 'openFactoryModal')
    const factory = page.getByRole('dialog', { name: 'Yazılım Fabrikası' })
    await expectFree(page, factory.getByRole('button', { name: /^Sohbet Kartları/ }), factory.getByTitle('Kapat'))
    await factory.getByTitle('Kapat').click()

    await call(page, 'documents', 'openMdViewerModal', '/root/projects/tovin/README.md')
    const viewer = page.getByRole('dialog', { name: 'Doküman Görüntüleyici' })
    await expectFree(page, viewer.getByRole('textbox'), viewer.getByTitle('Kapat'))
  })
