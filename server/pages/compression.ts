import type { FastifyInstance } from 'fastify'
import { pipeline, Readable } from 'node:stream'
import { constants, createBrotliCompress, createGzip } from 'node:zlib'

const compressible = /^(text\/|application\/(json|javascript|manifest\+json)|image\/svg)/
const worthIt = 1024
/** Each takes a megabyte and more. Who asks while so many are being packed gets his text as it is. */
const mostAtOnce = 30

/** Sends texts compressed, pages and answers alike. */
export function compressTexts(app: FastifyInstance) {
  let running = 0
  app.addHook('onSend', async (request, reply, payload) => {
    const isText = compressible.test(String(reply.getHeader('content-type') ?? ''))
    if (!isText || reply.statusCode !== 200 || reply.hasHeader('content-encoding')) return payload
    const length = typeof payload === 'string' ? payload.length : Number(reply.getHeader('content-length') ?? Infinity)
    if (!payload || length < worthIt) return payload

    reply.header('vary', 'accept-encoding')
    const accepted = String(request.headers['accept-encoding'] ?? '')
    const encoding = accepted.includes('br') ? 'br' : accepted.includes('gzip') ? 'gzip' : null
    if (!encoding || request.method === 'HEAD' || running >= mostAtOnce) return payload
    const params = { [constants.BROTLI_PARAM_QUALITY]: 6 }
    const packer = encoding === 'br' ? createBrotliCompress({ params }) : createGzip()
    reply.header('content-encoding', encoding).removeHeader('content-length')
    const source = payload instanceof Readable ? payload : Readable.from([payload as string | Buffer])
    running++
    packer.once('close', () => running--)
    // Whoever goes away before the end leaves no file open.
    return pipeline(source, packer, () => {})
  })
}
