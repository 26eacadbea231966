/*
 * The tests walk through the agents' departments on a phone-sized window, follow what is sent from
 * there into the chat, and check where it ends up. The departments are reached through the profile
 * menu each time, also after a reload, so a test relies on no screen being kept. Where a position
 * matters, it is checked again a second later, since a late scroll could still move it.
 */
import type { Page } from '@playwright/test'
import { enter, expect, prompt, test } from '../../support/browser.ts'
import { comeToRest } from '../../support/comeToRest.ts'
import { call } from '../../support/workspace.ts'

test.use({ settings: { seed: true }, viewport: { width: 390, height: 844 } })

async function openDepartment(page: Page, name: RegExp) {
  await page.getByRole('button', { name: /Profil/ }).click()
  await page.getByRole('button', { name: /Fabrika Ajanları/ }).click()
  await page.getByRole('button', { name }).click()
}
const card = (page: Page) => page.getByRole('region', { name: 'Görev kartı' })
/**
 * This calls the page's own hook for a step back. Without the hook the call does nothing.
 */
const goBack = (page: Page) => page.evaluate(() => window.onNativeBackPressed?.())

test('sends a task as a card that its conversation shows, also after a reload', async ({ page }) => {
  await enter(page)
  await openDepartment(page, /Devreye Alma ve Sunucu/)
  const configure = page.getByRole('button', { name: /Yapılandır: Tovin Kesintisiz/ })
  await configure.click()
  await card(page)
    .getByLabel(/Kullanıcı İstem Satırı/)
    .fill('Önce yedek al.')
  // The text has not been sent yet, so it can come back after the reload only if the card keeps
  // what is being written.
  await page.reload()
  await openDepartment(page, /Devreye Alma ve Sunucu/)
  await configure.click()
  await expect(card(page).getByLabel(/Kullanıcı İstem Satırı/)).toHaveValue('Önce yedek al.')
  // The same draft is asked for a second time after a step back, this time by way of the button
  // inside the card, so both ways into the form must lead to it.
  await goBack(page)
  await card(page).getByRole('button', { name: 'Görev Veri Giriş Kartı' }).click()
  await expect(card(page).getByLabel(/Kullanıcı İstem Satırı/)).toHaveValue('Önce yedek al.')
  await card(page)
    .getByRole('button', { name: /İstemi Gönder/ })
    .click()
  const sent = page.locator('.message', { hasText: 'Otonom İcra' })
  await expect(sent).toContainText('Doğan (Sunucu ve Bulut Operatörü) (Altyapı Sorumlusu)')
  await expect(card(page)).toBeHidden()
  await expect(page.getByText('İsteğini aldım').first()).toBeVisible()
  await page.reload()
  await expect(sent).toContainText('Önce yedek al.')

  // The conversation opens where it was read, but the card lies above its messages.
  await openDepartment(page, /Devreye Alma ve Sunucu/)
  await configure.click()
  await expect(card(page).getByLabel(/Görev Başlığı/)).toBeInViewport()
  // The first check could pass just before the conversation jumps to the place where it was read;
  // the pause gives such a jump time to happen.
  await page.waitForTimeout(1000)
  await expect(card(page).getByLabel(/Görev Başlığı/)).toBeInViewport()
})

test('a double click unfolds a task, and presses nothing that has moved under the pointer', async ({ page }) => {
  // This test needs the wide window, not the phone size that the file sets for the others.
  await page.setViewportSize({ width: 1440, height: 900 })
  await enter(page)
  await openDepartment(page, /Devreye Alma ve Sunucu/)
  const task = page.getByRole('button', { name: /^Sunucu İzleme Alarmları/ })
  await comeToRest(task)
  // The first click unfolds the task and the second lands on whatever is then under the pointer.
  // If it folded the task again, aria-expanded would be false; if it pressed something that opened
  // a window, there would be a second dialog.
  await task.dblclick()
  await expect(task).toHaveAttribute('aria-expanded', 'true')
  await expect(page.getByRole('dialog')).toHaveCount(1)
})

test('leads to an approval in its conversation, where it lies once', async ({ page }) => {
  await enter(page)
  await openDepartment(page, /Devreye Alma ve Sunucu/)
  await page.getByRole('button', { name: 'Onay İste' }).first().click()
  await page.getByLabel(/onay başlığı girin/).press('Enter')
  await expect(page.getByLabel(/açıklamasını girin/)).toBeFocused()
  await page.getByRole('button', { name: 'Onaya Sun' }).click()
  // The locator takes no first match on purpose. Playwright's assertions refuse a locator that
  // fits several elements, so an approval shown twice in the conversation fails the test.
  const approval = page.getByText('Kullanıcı Onayı Talebi')
  await expect(approval).toBeInViewport()
  // A long answer follows the approval, so that the way back from the list of approvals has to
  // find it further up and not just at the end.
  await prompt(page, 'uzun bir yanıt yaz')
  await expect(page.getByText('Belleği gözle')).toBeAttached()

  await page.getByRole('button', { name: /Profil/ }).click()
  await page.getByRole('button', { name: /Fabrika Ajanları/ }).click()
  await page.getByRole('button', { name: 'Onaylar', exact: true }).click()
  await page.getByRole('button', { name: 'Sohbette Aç' }).click()
  await expect(approval).toBeInViewport()
  // As with the task card, a scroll that comes late must not carry the approval out of sight
  // again.
  await page.waitForTimeout(1000)
  await expect(approval).toBeInViewport()
})

test('takes a task from a design page in the viewer into the chat', async ({ page }) => {
  await enter(page)
  await call(page, 'documents', 'openMdViewerModal', '/designs/tovin-factory-mockup.html')
  const viewer = page.getByRole('dialog')
  // The design page runs in a frame of its own, which ordinary page locators do not look into. The
  // task is filled in there, but has to arrive in the prompt field of the page around it.
  const space = viewer.frameLocator('iframe')
  await space.getByRole('button', { name: 'Hukuk, Sözleşme ve Finans: Detaya Gir' }).click()
  await space.getByRole('button', { name: '🎯 Görev Yapılandır' }).first().click()
  await space.getByLabel('Görev Başlığı').fill('Bayi koşulları')
  await space.getByRole('button', { name: 'Yapılandırılmış İstemi Gönder' }).click()
  await expect(page.getByLabel('İstem', { exact: true })).toContainText('📌 Görev: Bayi koşulları')
  await expect(viewer).toBeHidden()
})
