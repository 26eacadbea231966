import type { Socket } from 'node:net'
import { Readable } from 'node:stream'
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

/** An answer that waits for its turn does not hear that its line has ended: the file that it reads would stay open. */
export function endWithLines(app: Api) {
  app.addHook('onSend', async ({ raw: { socket } }, _reply, payload) => {
    if (!(payload instanceof Readable)) return
    const end = () => payload.destroy()
    if (socket.destroyed) return end()
    socket.once('close', end)
    payload.once('close', () => socket.off('close', end))
  })
}
