import { createDevice } from '../tests/support/serverDevice.ts'
import { inMs, median, openBrowser, openServer, type Figure, type Often } from './measurement.ts'

const CONVERSATIONS = 200
const BEATS = 30

declare global {
  interface Window {
    /** How long the page was busy with each heartbeat, and until it had drawn what it changed. */
    heartbeats: { handled: number; drawn: number }[]
  }
}

/** What the page does about the server's list of running turns, which comes every few seconds. */
export default async function* heartbeat(often: Often): AsyncGenerator<Figure> {
  const [conversations, count] = [often(CONVERSATIONS), often(BEATS)]
  const server = await openServer({ agentSpeed: 0, heartbeatSeconds: 0.2 })
  const device = createDevice(server)
  await device.register()
  for (let number = 1; number <= conversations; number++) {
    const prompt = { item_id: `user_${number}`, prompt: `istem ${number}`, conversation_id: `c${number}` }
    await device.ask('POST', '/api/chat/send', { action: 'send', project_id: 'tovin', ...prompt })
  }

  const browser = await openBrowser()
  const page = await browser.newPage()
  await page.addInitScript(
    ([id, token]) => {
      localStorage.setItem('tovin_device_id', id!)
      localStorage.setItem('tovin_device_token', token!)
      window.heartbeats = []
      const { set, get } = Object.getOwnPropertyDescriptor(WebSocket.prototype, 'onmessage')!
      Object.defineProperty(WebSocket.prototype, 'onmessage', {
        get,
        // Without a name of its own: what compiles this file would wrap it in a helper that no page has.
        set(handle: ((event: MessageEvent) => void) | null) {
          set!.call(this, (event: MessageEvent) => {
            const start = performance.now()
            handle?.(event)
            const handled = performance.now() - start
            if (!String(event.data).startsWith('{"type":"heartbeat"')) return
            queueMicrotask(() => window.heartbeats.push({ handled, drawn: performance.now() - start }))
          })
        },
      })
    },
    [device.id, device.token],
  )
  await page.goto(server.url)
  await page.locator('#main-workspace').waitFor()
  await page.waitForFunction((beats) => window.heartbeats.length > beats, count)
  const beats = (await page.evaluate(() => window.heartbeats)).slice(-count)

  yield {
    what: `a heartbeat with ${conversations} running conversations`,
    figure: inMs(median(beats.map(({ handled }) => handled))),
    goal: 'under 4 ms',
  }
  yield { what: 'the same with the new state in the document', figure: inMs(median(beats.map(({ drawn }) => drawn))) }
}
