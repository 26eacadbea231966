import type { ChatMessage } from '../src/wire/conversations.ts'
import { enter } from '../tests/support/browser.ts'
import { inMs, openBrowser, openServer, type Figure, type Often } from './measurement.ts'

const PARTS = 5
const PART = 1000
const EARLIER_CARDS = 400

const card = (index: number): ChatMessage =>
  index % 2
    ? { id: `step_${index}`, sender: 'tovin', text: `${index}. yanıt, yeterince uzun ki bir tekrarı aranabilsin.` }
    : { id: `prompt_${index}`, sender: 'user', text: `${index}. istem`, isQueued: false }

const conversation = { id: 'long', title: 'Uzun', project_id: 'tovin', is_running: true, last_prompt_at: 1 }
const messages = [
  ...Array.from({ length: EARLIER_CARDS }, (_, index) => card(index)),
  { id: 'user_1', sender: 'user', text: 'uzun anlat', isQueued: false },
  { id: 'tovin_1', sender: 'tovin', text: '', isStreaming: true },
]

/** What the steps of one long answer cost the page, at its beginning and at its end, and how often its card changes. */
export default async function* turnEvents(often: Often): AsyncGenerator<Figure> {
  const browser = await openBrowser()
  const server = await openServer()
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  await page.addInitScript({
    content: `
      const Socket = window.WebSocket
      window.WebSocket = class extends Socket {
        constructor(...address) {
          super(...address)
          window.chatSocket = this
        }
      }`,
  })
  await page.route('**/api/conversations?*', (route) => route.fulfill({ json: { conversations: [conversation] } }))
  await page.route('**/api/conversations/long', (route) => route.fulfill({ json: { ...conversation, messages } }))
  await enter(page, server.url)
  await page.locator('article[aria-busy=true]').waitFor()
  await page.waitForTimeout(2000)

  const count = PART * often(PARTS)
  const measured = await page.evaluate(
    async ({ events, part }) => {
      const answer = [...document.querySelectorAll('article')].at(-1)!
      let changes = 0
      let length = answer.textContent.length
      new MutationObserver(() => {
        if (answer.textContent.length === length) return
        length = answer.textContent.length
        changes++
      }).observe(answer, { childList: true, characterData: true, subtree: true })

      const socket = (window as unknown as { chatSocket: WebSocket }).chatSocket
      const begin = performance.now()
      const costs: number[] = Array.from({ length: events / part }, () => 0)
      for (let index = 0; index < events; index++) {
        const turn = { conversation_id: 'long', item_id: 'user_1', task_db_id: '1', prompt: 'uzun anlat' }
        const data = JSON.stringify({ type: 'step_update', ...turn, step_index: 500, text_delta: `kelime${index} ` })
        const start = performance.now()
        socket.onmessage?.(new MessageEvent('message', { data }))
        costs[Math.floor(index / part)]! += performance.now() - start
        if (index % 20 === 19) await new Promise((resolve) => setTimeout(resolve))
      }
      return { costs, changes, seconds: (performance.now() - begin) / 1000 }
    },
    { events: count, part: PART },
  )
  const [first = NaN, last = NaN] = [measured.costs[0], measured.costs.at(-1)]
  yield { what: `${count} steps of one answer`, figure: inMs(measured.costs.reduce((sum, cost) => sum + cost, 0)) }
  yield { what: `the last ${PART} against the first`, figure: (last / first).toFixed(2), goal: 'at most 1.5' }
  yield {
    what: 'changes of its card a second',
    figure: (measured.changes / measured.seconds).toFixed(1),
    goal: 'at most 26',
  }
}
