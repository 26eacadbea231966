import type { ChatEventOf } from '../../../src/wire/events.ts'
import { enter, expect, test } from '../../support/browser.ts'

/** What the page answers to a task of the agents. */
test('a page is read for the agents, and their script sees nothing but that page', async ({ page, company }) => {
  await enter(page)

  const read = async (task: Partial<ChatEventOf<'client_browser_task'>>) => {
    const request_id = `r${Math.random()}`
    await company.push({ type: 'client_browser_task', request_id, url: `${company.url}/offline.html`, ...task })
    let answer: any
    await expect
      .poll(async () => {
        const { requests } = (await company.control('requests?path=/ws/chat')) as { requests: { body: any }[] }
        answer = requests.find(({ body }) => body.request_id === request_id)?.body
        return answer
      })
      .toBeTruthy()
    return answer
  }
  const run = async (script: string) => (await read({ script })).data.script_result

  expect(await run('return [url.length > 0, html.length > 0, text.length]')).toEqual([true, true, expect.any(Number)])
  expect(await run('return [typeof TovinUpdater, typeof document, typeof localStorage, origin]')).toEqual([
    'undefined',
    'undefined',
    'undefined',
    'null',
  ])
  expect(await run('throw new Error("olmadı")')).toEqual({ script_error: 'olmadı' })
  expect(await run('for (;;);')).toEqual({ script_error: expect.any(String) })

  // Another origin that does not allow it: every means fails, and the answer says why.
  const refused = await read({ url: company.url.replace('127.0.0.1', 'localhost'), timeout: 500 })
  expect(refused).toMatchObject({ ok: false, data: { fetch_method: 'browser_fetch' } })
  expect(refused.data.text).toMatch(/^\[Client Note\]: CORS_RESTRICTED: /)
  await expect(page.locator('iframe[sandbox]')).toHaveCount(0)
})
