import type { Socket } from 'node:net'
import type { Api } from './api.ts'

/**
 * Whoever has read all of an answer may ask again before the server has noticed that it is done, so that one request
 * may wait behind another. No browser and no gateway goes further: from one small packet a thousand answers would be
 * made at once, and kept until somebody reads them.
 */
const mostUnanswered = 2

/** Cuts the line of whoever writes request after request without waiting for an answer. */
export function refuseRows(app: Api) {
  const unanswered = new WeakMap<Socket, number>()
  const count = (socket: Socket, change: number) => {
    const now = (unanswered.get(socket) ?? 0) + change
    unanswered.set(socket, now)
    return now
  }
  app.addHook('onRequest', ({ raw: { socket } }, reply, done) => {
    if (count(socket, 1) > mostUnanswered) return void socket.destroy()
    reply.raw.once('finish', () => count(socket, -1))
    done()
  })
}
