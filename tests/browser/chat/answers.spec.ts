import type { ChatMessage } from '../../../src/wire/conversations.ts'
import { enter, expect, prompt, test, writeUntil } from '../../support/browser.ts'
import { comeToRest } from '../../support/comeToRest.ts'
import { fingersOn } from '../../support/touch.ts'

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true })

test('an answer keeps what is finished while it goes on, and its code can be wrapped and copied', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await enter(page)
  await prompt(page, 'kod yaz')
  const code = page.locator('.tovin-pre-wrapper').first()
  await expect(code.locator('.hljs-keyword').first()).toBeVisible()
  // When the turn has ended, the stored transcript takes the place of what was streamed.
  await expect(page.locator('[id^="msg-text-step_"]')).toBeVisible()
  await expect(page.locator('.prose-dark > p').last()).toContainText('sayesinde')

  const frame = code.locator('pre')
  const isWide = () => frame.evaluate((element) => element.scrollWidth > element.clientWidth)
  await expect.poll(isWide).toBe(true)
  await code.getByText('Alta Kaydır').click()
  await expect.poll(isWide).toBe(false)
  await code.getByText('Kopyala').click()
  await expect(code.getByText('✓ Kopyalandı')).toBeVisible()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/^const running = [^]*\}$/)

  // With the end of the next one, the whole transcript is read again.
  await prompt(page, 'merhaba')
  await expect(page.locator('[id^="msg-text-step_"]')).toHaveCount(2)
  expect(await isWide()).toBe(false)
})

test('a card pulled to the right is answered; code moves sideways by itself', async ({ page }) => {
  const wide = `\`\`\`\n${'çok uzun bir satır '.repeat(20)}\n\`\`\``
  const messages: ChatMessage[] = [
    { id: 'p', sender: 'user', text: 'Soru' },
    { id: 'a', sender: 'tovin', text: `Yanıt\n\n${wide}` },
  ]
  const conversation = { id: 'swiped', title: 'Çekilen', project_id: 'tovin', last_prompt_at: 2e9 }
  await page.route(/\/api\/conversations(?:\?.*)?$/, (route) =>
    route.fulfill({ json: { conversations: [conversation] } }),
  )
  await page.route('**/api/conversations/swiped', (route) => route.fulfill({ json: { ...conversation, messages } }))
  await enter(page)
  const device = await page.context().newCDPSession(page)
  const drag = async (target: ReturnType<typeof page.locator>, distance: number) => {
    const { x, y, height } = (await target.boundingBox())!
    const start = { x: x + 160, y: y + height / 2 }
    await device.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [start] })
    for (let moved = 0; Math.abs(moved) <= Math.abs(distance); moved += Math.sign(distance) * 10)
      await device.send('Input.dispatchTouchEvent', {
        type: 'touchMove',
        touchPoints: [{ ...start, x: start.x + moved }],
      })
    await device.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  const quoted = page.getByText('Tovin Yanıtına:')

  const frame = page.locator('.tovin-pre-wrapper pre')
  await expect(frame).toBeVisible()
  await drag(frame, -100)
  await expect.poll(() => frame.evaluate((element) => element.scrollLeft)).toBeGreaterThan(40)
  await expect(quoted).toHaveCount(0)

  await drag(page.locator('.prose-dark > p').first(), 30)
  await expect(quoted).toHaveCount(0)
  await drag(page.locator('.prose-dark > p').first(), 90)
  await expect(quoted).toBeVisible()
  // The composer takes the focus and makes room for the keyboard first.
  await expect(page.getByLabel('İstem', { exact: true })).toBeFocused()
  await comeToRest(quoted)
  await page.getByLabel('Alıntıyı Kaldır').tap()
  await expect(quoted).toHaveCount(0)
})

test('a message goes out while its button is held, not under a finger that scrolls and rests', async ({ page }) => {
  const text = `Eleni için:\n\n\`\`\`whatsapp\nMerhaba\n\`\`\`\n\n${'Uzun bir yanıt. '.repeat(300)}`
  const messages: ChatMessage[] = [
    { id: 'p', sender: 'user', text: 'Soru' },
    { id: 'a', sender: 'tovin', text },
  ]
  const conversation = { id: 'held', title: 'Mesaj', project_id: 'tovin', last_prompt_at: 2e9 }
  await page.route(/\/api\/conversations(?:\?.*)?$/, (route) =>
    route.fulfill({ json: { conversations: [conversation] } }),
  )
  await page.route('**/api/conversations/held', (route) => route.fulfill({ json: { ...conversation, messages } }))
  const contacts = [{ name: 'Eleni', phone: '306900000001', pattern: 'Eleni' }]
  await page.route('**/api/settings/address-book', (route) => route.fulfill({ json: { contacts } }))
  let sent = 0
  await page.route('**/api/whatsapp/send', (route) => {
    sent++
    return route.fulfill({ json: { success: true } })
  })
  await enter(page)
  const button = page.locator('[data-send-channel]')
  const finger = await fingersOn(page)
  const press = async () => {
    await button.evaluate((element) => element.scrollIntoView({ block: 'center' }))
    await comeToRest(button)
    const { x, y } = (await button.boundingBox())!
    await finger.press([x + 40, y + 14])
    return { x: x + 40, y: y + 14 }
  }
  const { x, y } = await press()
  for (let up = 10; up <= 60; up += 10) await finger.move([x, y - up])
  await page.waitForTimeout(1600)
  await finger.lift()
  expect(sent).toBe(0)

  await press()
  await expect(button).toHaveText('✓ WhatsApp (Eleni)')
  await finger.lift()
  expect(sent).toBe(1)
})

test('what is selected goes into a letter without the page’s colours and signs', async ({ page, context, company }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await enter(page)
  await prompt(page, 'merhaba')
  const card = page.locator('article', { has: page.locator('[id^="msg-text-step_"]') })
  const words = /^Merhaba!.*çalışalım\?$/
  await card.selectText()
  await page.keyboard.press('Control+c')
  // Nothing is selected any more: what was copied stays.
  await card.getByText('Merhaba!').click()
  await page.keyboard.press('Control+c')
  const taken = () =>
    page.evaluate(async () => {
      const [item] = await navigator.clipboard.read()
      return Promise.all(['text/plain', 'text/html'].map(async (type) => (await item!.getType(type)).text()))
    })
  const [plain, html] = await taken()
  expect(plain!.trim()).toMatch(words)
  expect(html!.replace(/<[^>]*>/g, '').trim()).toMatch(words)
  expect(html).not.toContain('color:')

  await company.control('agent', { speed: 0 })
  // It leaves a chip below the answer.
  await card.getByRole('button', { name: 'Yanıtla' }).click()
  await prompt(page, '![Logo](/logo.png)')
  // Only what took a second has its time above the prompt.
  await expect(page.getByText(/^[1-9]\d*\s?sn$/).first()).toBeVisible()
  await company.control('agent', { speed: 1000 })
  await expect(page.locator('[id^="msg-text-step_"]')).toHaveCount(2)
  await card.getByText('Merhaba!').click({ position: { x: 1, y: 9 } })
  await page.getByText('Devam etmemi istersen').click({ modifiers: ['Shift'] })
  await page.keyboard.press('Control+c')
  const [fromCards, withPicture] = await taken()
  expect(fromCards).toMatch(/^Merhaba!.*çalışalım\?\s+!\[Logo\]\(\/logo\.png\)\s+İsteğini aldım:/)
  expect(withPicture).toContain(`src="${company.url}/logo.png"`)
  expect(withPicture).not.toContain('height:')
  expect(withPicture).not.toMatch(/<li[^>]*><\/li>/)

  const field = page.getByLabel('İstem', { exact: true })
  // Whoever wants all of it drags on until he is below it.
  await page.getByText('İsteğini aldım').click({ position: { x: 1, y: 9 } })
  await page.mouse.down()
  await field.hover()
  await page.mouse.up()
  await page.keyboard.press('Control+c')
  expect((await taken())[0]).toMatch(/^İsteğini aldım:[^]*yazman yeterli\.$/)

  await field.fill('Sayın hanım')
  await field.press('Control+a')
  await field.press('Control+x')
  await expect(field).toHaveText('')
  expect(await page.evaluate(async () => (await navigator.clipboard.read())[0]!.types)).toEqual(['text/plain'])
})

test('an answer that is still being written is copied whole', async ({ page, context, company }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await enter(page)
  await company.control('agent', { speed: 0 })
  await prompt(page, 'uzun bir yanıt yaz')
  // The browser passes over its finished parts.
  await writeUntil(page, company, async () => (await page.locator('.is-resting').count()) > 0)
  await page.locator('.prose-streaming').selectText()
  await page.keyboard.press('Control+c')
  const copied = await page.evaluate(() => navigator.clipboard.readText())
  expect(copied).toContain(await page.locator('.is-resting p').first().innerText())
})
