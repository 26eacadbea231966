import type { FastifyInstance } from 'fastify'
import { setTimeout } from 'node:timers/promises'

/** What happens to the requests of one address. */
export interface Disturbance {
  /** The whole address, or its beginning followed by `*`. */
  path: string
  method?: string
  /** Milliseconds before anything else happens. */
  delay?: number
  /** Refuses with this status. */
  status?: number
  detail?: string
  /** Answers with this text instead, as a half-open line or a hotel network does. */
  text?: string
  /** Never answers. */
  hang?: boolean
  /** Breaks the connection: before the request is handled, or after it was. */
  lose?: 'request' | 'reply'
  /** How often; without it, until the reset. */
  times?: number
}

declare module 'fastify' {
  interface FastifyRequest {
    losesReply: boolean
  }
}

function isMeant({ path, method }: Disturbance, address: string, used: string): boolean {
  if (method && method !== used) return false
  return path.endsWith('*') ? address.startsWith(path.slice(0, -1)) : address === path
}

/** Plays a bad network and a failing server. The disturbance that was added last goes first. */
export function disturb(app: FastifyInstance, disturbances: Disturbance[]) {
  function take(address: string, method: string): Disturbance | undefined {
    const found = disturbances.find((one) => isMeant(one, address, method))
    if (found?.times && --found.times === 0) disturbances.splice(disturbances.indexOf(found), 1)
    return found
  }

  app.decorateRequest('losesReply', false)

  app.addHook('onRequest', async (request, reply) => {
    const address = request.url.split('?')[0]!
    const found = address.startsWith('/api/control/') ? undefined : take(address, request.method)
    if (!found) return
    if (found.delay) await setTimeout(found.delay)
    request.losesReply = found.lose === 'reply'
    if (found.hang || found.lose === 'request') {
      reply.hijack()
      if (found.lose) request.raw.socket.destroy()
    } else if (found.text !== undefined) return reply.type('text/html').send(found.text)
    else if (found.status) return reply.code(found.status).send({ detail: found.detail ?? 'Deneme için reddedildi.' })
  })

  app.addHook('onSend', async (request) => {
    if (request.losesReply) request.raw.socket.destroy()
  })
}
