import { inTime } from '@/platform/requests/patience'
import { createReading } from '@/platform/requests/reading'
import type { Server } from '@/platform/server'

/** Reads a record that counts only when it is whole. Whatever else comes leaves standing what is there. */
export const createWholeReading = <Args extends unknown[], Body>(
  server: Pick<Server, 'get'>,
  addressOf: (...args: Args) => string,
  isWhole: (body: Body) => boolean,
  failure: string,
) =>
  createReading(async (...args: Args) => {
    const reply = await server.get<Body>(addressOf(...args), inTime())
    if (!reply.status) console.warn(failure, 'yanıt gelmedi')
    else if (reply.ok && !reply.body) console.warn(failure, 'yanıt okunamadı')
    return reply.body && isWhole(reply.body) ? reply : { ...reply, body: null }
  })
