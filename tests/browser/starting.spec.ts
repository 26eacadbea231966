import { enter, expect, test } from '../support/browser.ts'

test.use({ settings: { seed: true } })

test('the first questions leave while the scripts are on their way, and the workspace appears whole', async ({
  page,
}) => {
  await enter(page)
  const message = page.locator('.message').first()
  await message.waitFor()

  const questions = ['/api/auth/check', '/api/auth/user-session', '/api/projects', '/api/conversations']
  const asked: string[] = []
  page.on('request', (request) => {
    const { pathname } = new URL(request.url())
    if (questions.includes(pathname)) asked.push(pathname)
  })
  await page.route('**/assets/index-*.js', async (route) => {
    await expect.poll(() => asked.toSorted()).toEqual(questions.toSorted())
    await route.continue()
  })
  await page.reload({ waitUntil: 'commit' })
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
