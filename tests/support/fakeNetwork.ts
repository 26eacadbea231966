import type { Network } from '@/platform/server'
import type { ChatEvent } from '@/wire/events'

export interface SeenRequest {
  method: string
  path: string
  query: URLSearchParams
  headers: Record<string, string>
  /** The parsed JSON body, or the form. */
  body: any
}

type Answer = { status?: number; body?: unknown } | ((request: SeenRequest) => unknown)

/**
 * A network for workspace tests. Routes are written as "GET /api/projects"; a trailing `*` matches any ending. An
 * answer is a JSON body, or a function of the request; `{ status, body }` gives another status, and `text` in place of
 * `body` what is no JSON. What has no route fails as a lost network does.
 */
export function fakeNetwork(routes: Record<string, unknown> = {}) {
  const requests: SeenRequest[] = []
  const sockets: FakeSocket[] = []

  const network: Network = {
    fetch: async (input, init = {}) => {
      init.signal?.throwIfAborted()
      const url = new URL(String(input), 'http://localhost')
      const request: SeenRequest = {
        method: init.method ?? 'GET',
        path: url.pathname,
        query: url.searchParams,
        headers: (init.headers ?? {}) as Record<string, string>,
        body: typeof init.body === 'string' ? JSON.parse(init.body) : init.body,
      }
      requests.push(request)
      const answer = routes[matching(`${request.method} ${request.path}`)] as Answer | undefined
      if (answer === undefined) throw new TypeError('Failed to fetch')
      const result: any = typeof answer === 'function' ? await orAborted(answer(request), init.signal) : answer
      const { status, body, text } = typeof result?.status === 'number' ? result : { status: 200, body: result }
      return new Response(text ?? JSON.stringify(body ?? {}), { status })
    },
    openSocket: (address) => {
      const socket = new FakeSocket(address)
      sockets.push(socket)
      return socket as unknown as WebSocket
    },
  }

  function matching(call: string): string {
    const patterns = Object.keys(routes).filter((route) =>
      route.endsWith('*') ? call.startsWith(route.slice(0, -1)) : call === route,
    )
    return patterns.toSorted((a, b) => b.length - a.length)[0] ?? ''
  }

  return {
    network,
    routes,
    requests,
    sockets,
    sent: (call: string) => requests.filter(({ method, path }) => `${method} ${path}` === call),
    socket: () => sockets.at(-1)!,
  }
}

/** As `fetch` does, stops waiting when it is told to. */
const orAborted = (answer: unknown, signal?: AbortSignal | null) =>
  Promise.race([answer, ...(signal ? [new Promise((_, reject) => signal.addEventListener('abort', reject))] : [])])

export class FakeSocket {
  readyState: number = 0
  frames: any[] = []
  onopen: (() => void) | null = null
  onmessage: ((event: { data: string }) => void) | null = null
  onclose: (() => void) | null = null
  onerror: (() => void) | null = null

  constructor(readonly address: string) {}

  open() {
    this.readyState = 1
    this.onopen?.()
  }

  send(frame: string) {
    this.frames.push(JSON.parse(frame))
  }

  /** The server says something. */
  push(event: ChatEvent | string) {
    this.onmessage?.({ data: typeof event === 'string' ? event : JSON.stringify(event) })
  }

  close() {
    this.readyState = 3
    this.onclose?.()
  }
}
