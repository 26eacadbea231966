import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { largestBody, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { credentialsOf, giveCookie } from './credentials.ts'
import type { Credentials, Device } from './devices.ts'

declare module 'fastify' {
  interface FastifyContextConfig {
    /** The route answers everybody. */
    open?: boolean
  }
  interface FastifyRequest {
    /** The approved device that asks. Open routes do not look at it. */
    device: Device
  }
}

/** Every route asks for an approved device, unless it says that it is open. */
export function guardRoutes(app: FastifyInstance, { deviceFacts, devices }: Company) {
  app.decorateRequest('device')
  app.addHook('onRoute', (route) => {
    if (!route.config?.open) route.bodyLimit ??= largestBody
  })
  app.addHook('onRequest', async (request, reply) => {
    if (request.is404 || request.routeOptions.config.open) {
      // The only line stands behind this guard. Elsewhere one would be opened first, and closed later.
      if (request.ws) throw new Refusal(404, 'Böyle bir adres yok.')
      return
    }
    const credentials = credentialsOf(request)
    const device = devices.identify(credentials)
    if (device && credentials && isPageWithPair(request)) return redirectWithCookie(request, reply, credentials)
    if (device) {
      request.device = device
      deviceFacts.contacted(device.device_id, request.ip)
    } else if (devices.requestOf(credentials)) throw new Refusal(403, 'Bu cihazın erişimi onaylanmadı.')
    else throw new Refusal(401, 'Bu cihaz tanınmıyor.')
  })
}

/** A link that left the page for another browser. The scripts of what it opens can read their own address. */
const isPageWithPair = (request: FastifyRequest) =>
  request.method === 'GET' &&
  !request.ws &&
  'token' in (request.query as object) &&
  Boolean(request.headers.accept?.includes('text/html'))

function redirectWithCookie(request: FastifyRequest, reply: FastifyReply, credentials: Credentials) {
  const address = new URL(request.url, 'http://localhost')
  address.searchParams.delete('token')
  giveCookie(reply, credentials)
  return reply.redirect(address.pathname + address.search, 302)
}
