import { setTimeout } from 'node:timers/promises'
import { WebSocket } from 'ws'
import type { ChatEvent, ChatEventOf, ChatEventType } from '../../src/wire/events.ts'
import type { TestServer } from './startServer.ts'

const patience = 20_000

// oxlint-disable-next-line typescript/no-explicit-any -- a test reads what it expects
type Body = any

/** A device as the server sees it: a pair of credentials, requests and one socket. */
export function createDevice(server: TestServer, id = 'dev_test') {
  const device = { id, token: '', events: [] as ChatEvent[], ask, register, open, say, hear, close: () => {} }
  let socket: WebSocket | undefined

  async function ask(method: string, path: string, body?: unknown, headers: Record<string, string> = {}) {
    if (device.token) headers = { 'x-device-id': id, 'x-device-token': device.token, ...headers }
    const json = body === undefined ? undefined : typeof body === 'string' ? body : JSON.stringify(body)
    if (json !== undefined) headers = { 'content-type': 'application/json', ...headers }
    headers = { connection: 'close', ...headers } // a kept connection would not outlive a restart
    const reply = await fetch(server.url + path, { method, body: json, headers })
    const text = await reply.text()
    const isJson = reply.headers.get('content-type')?.includes('json')
    return { status: reply.status, headers: reply.headers, body: (isJson ? JSON.parse(text) : text) as Body }
  }

  /** Asks for access; the token of the answer becomes the device's own. */
  async function register() {
    const words = Object.fromEntries(
      ['description', 'platform', 'browser', 'os', 'screen', 'language', 'timezone', 'user_agent'].map((f) => [f, 'x']),
    )
    const { body } = await ask('POST', '/api/auth/register', { device_id: id, name: 'Deneme', ...words })
    device.token = body.token
    return body
  }

  async function open() {
    const address = `${server.url.replace('http', 'ws')}/ws/chat?device_id=${id}&token=${device.token}`
    device.close()
    const opened = new WebSocket(address)
    socket = opened
    device.close = () => opened.terminate()
    opened.on('message', (frame) => {
      const event = JSON.parse(String(frame)) as ChatEvent
      // It comes whenever its time has come, whatever a test is doing.
      if (event.type !== 'heartbeat') device.events.push(event)
    })
    await new Promise((resolve, reject) => opened.once('open', resolve).once('error', reject))
  }

  function say(frame: unknown) {
    socket!.send(typeof frame === 'string' ? frame : JSON.stringify(frame))
  }

  /** Waits for an event of this type and hands it out; what came before it is forgotten. */
  async function hear<Type extends ChatEventType>(type: Type, conversationId?: string): Promise<ChatEventOf<Type>> {
    const isMeant = (event: ChatEvent) =>
      event.type === type && (!conversationId || event.conversation_id === conversationId)
    for (const end = Date.now() + patience; Date.now() < end; await setTimeout(2)) {
      const place = device.events.findIndex(isMeant)
      if (place >= 0) return device.events.splice(0, place + 1).at(-1) as ChatEventOf<Type>
    }
    throw new Error(`No ${type} came. There were: ${device.events.map((event) => event.type).join(', ')}`)
  }

  return device
}

export type TestDevice = ReturnType<typeof createDevice>
