import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Credentials } from './devices.ts'

const cookieName = 'tovin_device'

const pair = (id: unknown, token: unknown): Credentials | null =>
  typeof id === 'string' && typeof token === 'string' && id && token ? { id, token } : null

function split(text: string): Credentials | null {
  const colon = text.indexOf(':')
  return pair(text.slice(0, Math.max(colon, 0)), text.slice(colon + 1))
}

function cookieOf(header = ''): string {
  const cookie = header.split(/; */).find((one) => one.startsWith(`${cookieName}=`))
  try {
    return decodeURIComponent(cookie?.slice(cookieName.length + 1) ?? '')
  } catch {
    return ''
  }
}

/**
 * Requests made by code carry the pair in their headers, the socket in its query. Images and downloads can do neither:
 * they bring the cookie, and links that were handed out of the page a `token=ID:TOKEN`. Those two only ever read.
 */
export function credentialsOf(request: FastifyRequest): Credentials | null {
  const query = request.query as Record<string, unknown>
  if (request.ws) return pair(query.device_id, query.token)
  const stated = pair(request.headers['x-device-id'], request.headers['x-device-token'])
  if (stated || request.method !== 'GET') return stated
  return split(typeof query.token === 'string' ? query.token : cookieOf(request.headers.cookie))
}

/** Where addresses begin that only approved devices may open. */
const guarded = ['/api', '/uploads', '/static']

export function giveCookie(reply: FastifyReply, { id, token }: Credentials) {
  const cookie = `${cookieName}=${encodeURIComponent(`${id}:${token}`)}; Max-Age=31536000; HttpOnly; SameSite=Lax`
  reply.header(
    'set-cookie',
    guarded.map((path) => `${cookie}; Path=${path}`),
  )
}
