import type { FastifyInstance } from 'fastify'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { credentialsOf } from './credentials.ts'
import type { Device } from './devices.ts'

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
export function guardRoutes(app: FastifyInstance, { devices }: Company) {
  app.decorateRequest('device')
  app.addHook('onRequest', async (request) => {
    if (request.is404 || request.routeOptions.config.open) return
    const credentials = credentialsOf(request)
    const device = devices.identify(credentials)
    if (device) request.device = device
    else if (devices.requestOf(credentials)) throw new Refusal(403, 'Bu cihazın erişimi onaylanmadı.')
    else throw new Refusal(401, 'Bu cihaz tanınmıyor.')
  })
}
