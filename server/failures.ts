import type { FastifyError, FastifyReply, FastifyRequest } from 'fastify'
import type { FastifySchemaValidationError } from 'fastify/types/schema.js'
import { Refusal } from './api.ts'

export const unreadable = 'Gönderilen veri okunamadı: geçerli bir JSON değil.'
export const tooLarge = 'Gönderilen veri çok büyük.'

const texts: Record<string, string> = {
  FST_ERR_CTP_INVALID_JSON_BODY: unreadable,
  413: tooLarge,
  FST_ERR_CTP_INVALID_MEDIA_TYPE: 'Bu içerik türü kabul edilmiyor.',
}

/** Says in the user's language what is wrong with an input. */
export function explainInput(flaws: FastifySchemaValidationError[]): string {
  const flaw = flaws[0]
  const field = flaw?.instancePath.slice(1).replaceAll('/', '.') || flaw?.params.missingProperty
  if (!field) return 'Gönderilen veri geçersiz.'
  return flaw?.keyword === 'required' ? `"${field}" alanı eksik.` : `"${field}" alanı geçersiz.`
}

/** Every failure is a JSON object whose `detail` the page may show. */
export function answerFailure(error: FastifyError | Refusal, request: FastifyRequest, reply: FastifyReply) {
  const status = error.statusCode ?? 500
  if (error instanceof Refusal) return reply.code(status).send({ detail: error.message })
  if (error.validation) return reply.code(400).send({ detail: explainInput(error.validation) })
  if (status >= 500) console.error(`${request.method} ${request.routeOptions.url}:`, error)
  const detail =
    texts[error.code] ?? texts[status] ?? (status < 500 ? 'İstek geçersiz.' : 'Sunucuda beklenmeyen bir hata oluştu.')
  return reply.code(status).send({ detail })
}

export function answerUnknownAddress(request: FastifyRequest, reply: FastifyReply) {
  return reply.code(404).send({ detail: `Böyle bir adres yok: ${request.url.split('?')[0]}` })
}
