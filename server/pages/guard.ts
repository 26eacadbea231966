import type { FastifyInstance } from 'fastify'

/** Only pages of our own may frame one: in a foreign frame, a press decides what nobody has seen. */
const framedByOurs = "frame-ancestors 'self'"

/** What every answer tells the browser, whatever it holds. */
export function guardPages(app: FastifyInstance) {
  app.addHook('onSend', async (_request, reply) => {
    const policy = reply.getHeader('content-security-policy')
    reply.headers({
      'x-content-type-options': 'nosniff',
      'content-security-policy': policy ? `${String(policy)}; ${framedByOurs}` : framedByOurs,
    })
  })
}
