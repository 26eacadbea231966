/*
 * These tests reload a page that has been entered once and disturb what it loads: scripts held
 * back, a style sheet or an answer that does not come, a dialog script that fails. Each then
 * checks that the page still comes up or can still be used. Routes, listeners and disturbances are
 * set before the step that sets off the requests, since they see nothing that went before.
 */
import { idOf } from '../support/admitDevice.ts'
import { enter, expect, prompt, test } from '../support/browser.ts'

test.use({ settings: { seed: true } })

test('the first questions leave while the scripts are on their way, and the workspace appears whole', async ({
  page,
}) => {
  await enter(page)
  const message = page.locator('.message').first()
  await message.waitFor()
  await page.waitForLoadState('networkidle')

  const questions = ['/api/auth/check', '/api/auth/user-session', '/api/projects', '/api/conversations']
  const asked: string[] = []
  // The network has gone quiet by now, so nothing left over from the first load is counted among
  // the questions.
  page.on('request', (request) => {
    const { pathname } = new URL(request.url())
    if (questions.includes(pathname)) asked.push(pathname)
  })
  // The main script is held until all four questions have been asked. Were it the script that asks
  // them, the poll would run out of time. Sorting both lists leaves the order free, but a question
  // asked twice still fails.
  await page.route('**/assets/index-*.js', async (route) => {
    await expect.poll(() => asked.toSorted()).toEqual(questions.toSorted())
    await route.continue()
  })
  // Waiting only for the commit lets the function below watch the page from early on, while the
  // script is still held.
  await page.reload({ waitUntil: 'commit' })
  // The three parts are looked up in the same moment in which the start screen is found hidden.
  // The array counts as true whatever it holds, so a part that comes later is reported as false
  // and not waited for.
  const shownAtOnce = await page.waitForFunction(() => {
    const start = document.getElementById('start-screen')
    return (
      start?.hidden &&
      ['header', '#chat-messages-container', '[aria-label="İstem"]'].map(
        (part) => document.querySelector(part) !== null,
      )
    )
  })
  expect(await shownAtOnce.jsonValue()).toEqual([true, true, true])
  expect(asked.toSorted()).toEqual(questions.toSorted())
})

test('a style sheet that did not come is asked for again', async ({ page }) => {
  await enter(page)
  let asked = 0
  // Requests 1 and 2 are aborted and request 3 goes through, so a count of 3 at the end means two
  // repeats and none after the success.
  await page.route('**/assets/index-*.css', (route) => (++asked < 3 ? route.abort() : route.continue()))
  await page.reload()
  // The start screen has to stand while the style sheet is missing; the grid on the header then
  // shows that the styles really apply.
  await expect(page.locator('#start-screen')).toBeVisible()
  await expect(page.locator('#start-screen')).toBeHidden()
  await expect(page.locator('header').first()).toHaveCSS('display', 'grid')
  expect(asked).toBe(3)
})

test('a question that got no answer is asked again', async ({ page, company }) => {
  await enter(page)
  // Only the first request hangs, so the messages can appear only if the page gives up waiting and
  // asks once more.
  await company.control('disturb', { path: '/api/projects', hang: true, times: 1 })
  await page.reload()
  await page.locator('.message').first().waitFor()
})

test('a device that is admitted while its page is open takes no refusal from before, and has its tools at hand', async ({
  page,
  company,
}) => {
  await enter(page)
  await page.evaluate(() => localStorage.clear())
  await page.reload()
  await page.getByLabel('Erişim Gerekçesi').fill('İkinci cihaz')
  await page.getByRole('button', { name: 'Giriş Yetkisi Talep Et' }).click()
  const waiting = page.getByText('Onay Bekleniyor')
  await waiting.waitFor()
  await page.reload()
  await waiting.waitFor()
  // By then the code has come that can come before.
  await page.waitForTimeout(4000)
  const device_id = await idOf(page)
  // Both waits begin before the approval, as they notice only requests made after them. Tools
  // fetched earlier, while the device was still waiting, would therefore not count.
  const areProjectsAsked = page.waitForRequest('**/api/projects')
  const areToolsFetched = page.waitForRequest('**/assets/MenuTools-*.js')
  await company.control('device', { device_id, status: 'approved' })
  await areProjectsAsked
  await areToolsFetched
})

test('a turn can be stopped although the line fails before the dialogs have come', async ({ page, company }) => {
  await company.control('agent', { speed: 0.2 })
  await enter(page)
  await prompt(page, 'uzun bir yanıt yaz')
  const stop = page.getByTitle('Mevcut istemin yanıtını durdur')
  await expect(stop).toBeVisible()
  await page.route('**/assets/LayersOverPage-*.js', (route) => route.abort())
  await page.reload()
  // With the script for the dialogs aborted, the question has to come as the browser's own dialog.
  // Playwright dismisses such a dialog when nobody listens, so the wait must be in place before
  // the click.
  const isAsked = page.waitForEvent('dialog')
  await stop.click()
  const question = await isAsked
  expect(question.message()).toContain('Durdur?')
  await question.accept()
  await expect(stop).toBeHidden()
})
