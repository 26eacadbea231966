import type { Page } from '@playwright/test'
import type { ChatMessage } from '../../../src/wire/conversations.ts'
import { enter, expect, test } from '../../support/browser.ts'
import { hostileMarkup } from '../../support/hostileMarkup.ts'

/** The text in every place of a conversation that shows what others wrote. */
function messagesWith(text: string, index: number): ChatMessage[] {
  const id = `m${index}`
  const reply_to = { id: `a${id}`, sender: 'tovin' as const, snippet: text, origin_title: text, text_prefix: text }
  const files = [{ id: 'f', name: text, filename: text, path: text, url: text, size: 1, type: text, is_image: true }]
  return [
    { id, sender: 'user', text, created_at: text, model: text, attachments: files },
    {
      id: `a${id}`,
      sender: 'tovin',
      text,
      model: text,
      thought: text,
      canResume: true,
      isRecovering: true,
      recoveryMessage: text,
      toolCalls: [{ name: text, action: text, parameters: { CommandLine: text }, output: text, state: text }],
    },
    {
      id: `r${id}`,
      sender: 'user',
      text,
      reply_to,
      prompt_directives: [{ kind: text, badge: text, label: text, content: text }],
    },
    {
      id: `t${id}`,
      sender: 'user',
      text: `Master Orchestrator\n[Görev 1: ${text}]\n💬 KULLANICI EK DİREKTİFİ:\n${text}`,
    },
  ]
}

/** What no text of others may bring into the page. */
const intruders = (page: Page) =>
  page.locator('section[aria-label="Mesajlar"]').evaluate((chat) =>
    [...chat.querySelectorAll('*')]
      .filter((element) => {
        const isForeign = /^(?:script|iframe|object|embed|base|meta|form|style|math|marquee)$/i.test(element.tagName)
        const runs = [...element.attributes].some(
          ({ name, value }) =>
            /^on/i.test(name) ||
            (/^(?:href|src|action|xlink:href)$/.test(name) && /^\s*(?:java|vb)script:/i.test(value)),
        )
        return isForeign || runs
      })
      .map((element) => element.outerHTML),
  )

test('no text of a conversation runs a script, wherever it is shown', async ({ page }) => {
  let attacks = 0
  await page.exposeFunction('attacked', () => void attacks++)
  page.on('dialog', (dialog) => dialog.dismiss())
  const messages = hostileMarkup.flatMap(messagesWith)
  const conversation = { id: 'foreign', title: hostileMarkup[4], project_id: 'tovin', last_prompt_at: 2e9 }
  await page.route(/\/api\/conversations(?:\?.*)?$/, (route) =>
    route.fulfill({ json: { conversations: [conversation] } }),
  )
  await page.route('**/api/conversations/foreign', (route) => route.fulfill({ json: { ...conversation, messages } }))
  await enter(page)
  await page.locator('.prose-dark').last().waitFor()
  await page.getByRole('button', { name: /Tümünü Aç/ }).click()
  await expect(page.locator('.prose-dark')).toHaveCount(hostileMarkup.length)

  const unfolding = [
    page.getByTitle(/düşünce sürecini göster/i),
    page.getByTitle(/araçlarının detaylarını/),
    page.getByTitle(/eklentilerini genişlet/),
    page.getByText('Görev Sözleşmesi'),
  ]
  for (const buttons of unfolding)
    expect(await buttons.evaluateAll((all: HTMLElement[]) => all.map((one) => one.click()).length)).toBeGreaterThan(0)
  await page.waitForTimeout(500)
  expect(await intruders(page)).toEqual([])
  expect(attacks).toBe(0)
})

test('a word of many brackets does not keep the page from being drawn', async ({ page }) => {
  const text = '[a]'.repeat(50_000)
  const conversation = { id: 'long', title: 'Uzun', project_id: 'tovin', last_prompt_at: 2e9 }
  const messages = [
    { id: 'm', sender: 'user', text },
    { id: 'a', sender: 'tovin', text },
  ]
  await page.route(/\/api\/conversations(?:\?.*)?$/, (route) =>
    route.fulfill({ json: { conversations: [conversation] } }),
  )
  await page.route('**/api/conversations/long', (route) => route.fulfill({ json: { ...conversation, messages } }))
  await enter(page)
  // It would take minutes.
  await expect(page.locator('.prose-dark')).toContainText('[a][a]')
  expect(await page.locator('.prose-dark').evaluate((answer) => answer.clientHeight)).toBeGreaterThan(1000)
})
