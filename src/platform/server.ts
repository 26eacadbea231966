import { ownOrigin, pathPrefix } from './addresses'
import { generateUUID, tabId } from './ids'
import { type AskedAhead, askedAhead } from './requests/askedAhead'
import { createServerClock } from './requests/serverClock'
import { withoutNulls } from './withoutNulls'

/** What the server issued to this device; both texts are empty until it has asked for access. */
export interface DeviceCredentials {
  id: string
  token: string
  /** The sign-in of whoever asks. Without one, the server answers for whoever has signed in at the device last. */
  userToken?: string
}

/** What became of a request. It always arrives: a lost network is an answer too, with status 0. */
export interface Reply<Body = unknown> {
  /** The server answered with a 2xx status, and its body does not say `ok` or `success` false. */
  ok: boolean
  /** 0 when no answer came, or a 2xx that can't be read: somebody on the way has answered, not the server. */
  status: number
  /** The parsed JSON body; null when there is none. */
  body: Body | null
  /** What went wrong, in the server's words; empty when it gave none. */
  detail: string
}

export interface RequestOptions {
  /** Sent as JSON. */
  json?: unknown
  /** Sent as multipart form data. */
  form?: FormData
  headers?: Record<string, string>
  /** Leaves the device pair away, for the few calls that are made before or without it. */
  anonymous?: boolean
  /** Lets the request outlive the page. */
  keepalive?: boolean
  /** 'no-cache' makes every cache on the way ask whether its copy is still good. */
  cache?: RequestCache
  signal?: AbortSignal
}

export type Method = 'GET' | 'POST' | 'PATCH' | 'PUT' | 'DELETE'

/** The one door to the company's server. No call throws; each caller decides what a failure means to it. */
export interface Server {
  /**
   * The time on the server's clock, in epoch milliseconds. Whatever is compared with a time that the server wrote is
   * taken from here: phones have wrong clocks.
   */
  now(): number
  /** A time that the server wrote in epoch seconds, in milliseconds as this device's clock showed it then. */
  deviceTime(epochSeconds: number): number
  request<Body>(
    method: Method,
    path: string,
    options?: RequestOptions,
    /** Takes the body out of the response, and throws where it can't; otherwise it is JSON. */
    read?: (response: Response) => Promise<Body>,
  ): Promise<Reply<Body>>
  get<Body>(path: string, options?: RequestOptions): Promise<Reply<Body>>
  post<Body>(path: string, json?: unknown, options?: RequestOptions): Promise<Reply<Body>>
  patch<Body>(path: string, json: unknown, options?: RequestOptions): Promise<Reply<Body>>
  delete<Body>(path: string, options?: RequestOptions): Promise<Reply<Body>>
  /** Fetches a file; its body is the file's bytes. */
  getFile(path: string): Promise<Reply<Blob>>
}

/** The network as the page finds it; tests bring their own. */
export interface Network {
  fetch: typeof fetch
  openSocket(address: string): WebSocket
  /** The same question, where it has left already. */
  askedAhead?(path: string, headers: Record<string, string>): AskedAhead | undefined
}

export function browserNetwork(): Network {
  // A page that ends breaks off its requests. To what is left undone the next page sees, and this one only if it returns.
  let whileHere = Promise.resolve()
  const whenBack = () => new Promise<void>((resolve) => addEventListener('pageshow', () => resolve(), { once: true }))
  addEventListener('pagehide', () => (whileHere = whenBack()))
  return {
    fetch: (...request) => fetch(...request).finally(() => whileHere),
    openSocket: (address) => new WebSocket(address),
    askedAhead,
  }
}

export function createServer(network: Network, credentials: () => DeviceCredentials): Server {
  const clock = createServerClock()

  async function request<Body>(
    method: Method,
    path: string,
    options: RequestOptions = {},
    read: (response: Response) => Promise<Body | null> = method === 'GET' ? readJson : readJsonOrNothing,
  ): Promise<Reply<Body>> {
    const headers = { ...(!options.anonymous && deviceHeaders(credentials())), ...options.headers }
    if (options.json !== undefined) headers['Content-Type'] = 'application/json'
    // A browser repeats a request by itself when its connection breaks: by this the server knows that it is the same one.
    // A server elsewhere, which a page from a disk has, lets no header through that it does not know.
    // What it changes is told to all other tabs.
    if (method !== 'GET' && !pathPrefix())
      Object.assign(headers, { 'Idempotency-Key': generateUUID(), 'X-Tab-Id': tabId })
    const ahead = method === 'GET' ? network.askedAhead?.(path, headers) : undefined
    const askedAt = ahead?.askedAt ?? Date.now()
    try {
      const response =
        (ahead && (await ahead.answer)) ??
        (await network.fetch(pathPrefix() + path, {
          method,
          headers,
          body: options.form ?? (options.json === undefined ? undefined : JSON.stringify(options.json)),
          keepalive: options.keepalive,
          // Otherwise a question waits up to 20 seconds for an equal one that hangs, in case that answer could be kept.
          cache: options.cache ?? 'no-store',
          signal: options.signal,
        }))
      clock.learn(response.headers.get('date'), askedAt)
      const answer = await read(response).catch((unreadable) => {
        if (response.ok) throw unreadable
        return null
      })
      const body = withoutNulls(answer)
      const ok = response.ok && !saysNo(body)
      return { ok, status: response.status, body, detail: ok ? '' : detailOf(body) }
    } catch {
      return { ok: false, status: 0, body: null, detail: '' }
    }
  }

  return {
    now: clock.now,
    deviceTime: clock.deviceTime,
    request,
    get: (path, options) => request('GET', path, options),
    post: (path, json, options) => request('POST', path, { ...options, json }),
    patch: (path, json, options) => request('PATCH', path, { ...options, json }),
    delete: (path, options) => request('DELETE', path, options),
    getFile: (path) => request('GET', path, { cache: 'default' }, (response) => response.blob()),
  }
}

const readJson = (response: Response) => response.json()

/** A change may be confirmed without a word; a question needs an answer. */
async function readJsonOrNothing(response: Response) {
  const text = await response.text()
  return text === '' ? null : JSON.parse(text)
}

function deviceHeaders({ id, token, userToken }: DeviceCredentials): Record<string, string> {
  if (!id || !token) return {}
  return { 'x-device-id': id, 'x-device-token': token, ...(userToken && { 'x-user-token': userToken }) }
}

function saysNo(body: unknown): boolean {
  const { ok, success } = (body ?? {}) as Record<string, unknown>
  return ok === false || success === false
}

function detailOf(body: unknown): string {
  const { detail, message, error } = (body ?? {}) as Record<string, unknown>
  return [detail, message, error].find((text): text is string => typeof text === 'string' && text !== '') ?? ''
}

/**
 * An `/api/` address for something that cannot send headers of ours (a frame, the system's browser): it carries the
 * device pair in its query. Any other address comes back unchanged.
 */
export function withLinkToken(address: string, { id, token }: DeviceCredentials): string {
  const path = address.startsWith(ownOrigin()) ? address.slice(ownOrigin().length) : address
  if (!path.startsWith('/api/') || !id || !token || /[?&]token=/.test(address)) return address
  return `${address}${address.includes('?') ? '&' : '?'}token=${encodeURIComponent(`${id}:${token}`)}`
}
