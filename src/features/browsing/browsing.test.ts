// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ChatAction, ChatEventOf } from '@/wire/events'
import { createBrowserTasks } from './inside'
import { readPage } from './pageContent'

type Task = ChatEventOf<'client_browser_task'>

const html =
  '<html><head><title> Hava </title><meta property="og:description" content="Yarın"></head>' +
  '<body><p>Yarın\n  güneşli</p></body></html>'
const answers: ChatAction[] = []
let replies: Record<string, () => Response>

const run = createBrowserTasks(
  { delivery: { sendChatAction: (action: ChatAction) => answers.push(action) > 0 } as never },
  { fetch: async (url) => replies[String(url)]!() },
)
const visit = async (task: Partial<Task> = {}) => {
  await run({ type: 'client_browser_task', request_id: 'r1', url: 'https://hava.example/', ...task })
  return answers.pop() as any
}

beforeEach(() => {
  replies = { 'https://hava.example/': () => new Response(html) }
})
afterEach(() => {
  delete window.TovinUpdater
  vi.useRealTimers()
})

test('a page that the browser may read is read by the page itself', async () => {
  expect(await visit()).toMatchObject({
    action: 'client_browser_response',
    request_id: 'r1',
    ok: true,
    data: {
      title: 'Hava',
      description: 'Yarın',
      text: 'Yarın güneşli',
      html_len: html.length,
      raw_html: html,
      fetch_method: 'web_cors_fetch',
      script_result: null,
    },
  })
})

test.each(['javascript:alert(1)', 'file:///etc/passwd', 'data:text/html,x', ''])(
  'no means of fetching ever sees "%s"',
  async (url) => {
    const fetchUrlNative = vi.fn(() => '{}')
    window.TovinUpdater = { fetchUrlNative }
    expect(await visit({ url, action: 'render' })).toMatchObject({ ok: false, error: expect.any(String) })
    expect(fetchUrlNative).not.toHaveBeenCalled()
  },
)

test.each([
  ['a body counts, whatever its status', { ok: false, status: 404, body: html }, 'android_native_http'],
  ['an error leads on to the page', { ok: false, error: 'DNS' }, 'web_cors_fetch'],
  ['and so does an answer that is none', '{', 'web_cors_fetch'],
])("the phone's own client goes first: %s", async (_, result, method) => {
  const fetchUrlNative = vi.fn((_url: string, _headers: string) =>
    typeof result === 'string' ? result : JSON.stringify(result),
  )
  window.TovinUpdater = { fetchUrlNative }
  const { ok, data } = await visit({ headers: { accept: 'text/html' } })
  expect([ok, data.fetch_method, data.text]).toEqual([true, method, 'Yarın güneşli'])
  expect(fetchUrlNative).toHaveBeenCalledWith('https://hava.example/', '{"accept":"text/html"}')
})

test('a phone that answers later is waited for, but not for ever', async () => {
  vi.useFakeTimers()
  window.TovinUpdater = { fetchUrlNativeAsync: () => {} }
  const first = visit()
  window.onTovinNativeFetchResult!('r1', JSON.stringify({ ok: true, body: html }))
  expect((await first).data.fetch_method).toBe('android_native_http')

  const second = visit()
  await vi.advanceTimersByTimeAsync(23_000)
  expect((await second).data.fetch_method).toBe('web_cors_fetch')
  window.onTovinNativeFetchResult!('r1', '{}')
})

test('a page is cut down to what fits into an answer', () => {
  const images = Array.from({ length: 25 }, (_, n) => `<img src="${n === 2 ? 'data:image/png,x' : n}">`)
  const links = Array.from({ length: 40 }, (_, n) => `<a href="/${n}">${n === 5 ? ' ' : n}</a>`)
  const page = readPage(`<style>p{}</style><p>${'uzun '.repeat(5000)}</p>${images.join('')}${links.join('')}`)
  expect(page.text).toHaveLength(10_000)
  expect(page.images).toHaveLength(19)
  expect(page.links).toHaveLength(29)
})
