import type { Page } from '@playwright/test'
import axe, { type AxeResults } from 'axe-core'
import { enter, expect, prompt, test } from '../support/browser.ts'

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

  await page.getByRole('button', { name: /Hiyerarşik Liste Ağacı/ }).click()
  expect(await barriers(page)).toEqual([])

  for (const name of [/Kart Görünümü/, /Bant Hattı/, /Reels \(/]) {
    await page.getByRole('tab', { name }).click()
    expect(await barriers(page)).toEqual([])
  }
})
