import type { FastifyRequest } from 'fastify'
import type { Api } from './api.ts'

interface Answer {
  status: number
  type: string
  text: unknown
}

declare module 'fastify' {
  interface FastifyRequest {
    /** Tells what it is answered to whoever repeats it. */
    tellRepeats?: (answer: Answer) => void
  }
}

/** Longer than any page waits for its answer. */
const KEPT_MS = 15 * 60_000
const LONGEST_ID = 100

/**
 * A browser repeats a request by itself when its connection breaks before the answer, so that one press comes twice.
 * Each press brings an id: who comes again with the same one gets the first answer, and nothing is done once more.
 */
export function answerRepeats(app: Api) {
  const presses = new Map<string, { at: number; answer: Promise<Answer> }>()

  function forgetOld() {
    for (const [press, { at }] of presses) {
      if (Date.now() - at < KEPT_MS) return
      presses.delete(press)
    }
  }

  app.decorateRequest('tellRepeats')
  app.addHook('preHandler', async (request, reply) => {
    const id = request.headers['idempotency-key']
    // What strangers send is not kept.
    if (!request.device || !id || id.length > LONGEST_ID) return
    forgetOld()
    const { device, headers, method, url } = request
    const press = [device.device_id, headers['x-user-token'], method, url, id].join(' ')
    const first = presses.get(press)
    if (first) {
      const { status, type, text } = await first.answer
      return reply.code(status).type(type).send(text)
    }
    const answer = new Promise<Answer>((tell) => (request.tellRepeats = tell))
    const note = () => presses.set(press, { at: Date.now(), answer })
    // A form with files is still on its way here. If it breaks, there will be no answer to wait for.
    if (isForm(request)) request.raw.once('end', note)
    else note()
  })
  app.addHook('onSend', async ({ tellRepeats }, reply, text) => {
    tellRepeats?.({ status: reply.statusCode, type: String(reply.getHeader('content-type')), text })
  })
}

const isForm = ({ headers }: FastifyRequest) => headers['content-type']?.startsWith('multipart/')
