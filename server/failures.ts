import type { FastifyError, FastifyReply, FastifyRequest } from 'fastify'
import type { FastifySchemaValidationError } from 'fastify/types/schema.js'
import { Refusal } from './api.ts'

export const unreadable = 'Gönderilen veri okunamadı: geçerli bir JSON değil.'
export const tooLarge = 'Gönderilen veri çok büyük.'
export const diskFull = 'Sunucu şu anda kayıt yapamıyor; diski dolu olabilir.'

const texts: Record<string, string> = {
  FST_ERR_CTP_INVALID_JSON_BODY: unreadable,
  413: tooLarge,
  FST_ERR_CTP_INVALID_MEDIA_TYPE: 'Bu içerik türü kabul edilmiyor.',
  507: diskFull,
}

/** Says in the user's language what is wrong with an input. */
export function explainInput(flaws: FastifySchemaValidationError[]): string {
  const flaw = flaws[0]
  const field = flaw?.instancePath.slice(1).replaceAll('/', '.') || flaw?.params.missingProperty
  if (!field) return 'Gönderilen veri geçersiz.'
  return flaw?.keyword === 'required' ? `"${field}" alanı eksik.` : `"${field}" alanı geçersiz.`
}

/** What went wrong, as a status and as words that the page may show. */
export function explainFailure(error: Partial<FastifyError>): { status: number; detail: string } {
  const isDiskFull = error.code === 'ENOSPC' || error.code === 'SQLITE_FULL'
  const status = isDiskFull ? 507 : (error.statusCode ?? 500)
  if (error instanceof Refusal) return { status, detail: error.message }
  if (error.validation) return { status: 400, detail: explainInput(error.validation) }
  const otherwise = status < 500 ? 'İstek geçersiz.' : 'Sunucuda beklenmeyen bir hata oluştu.'
  return { status, detail: texts[error.code ?? ''] ?? texts[status] ?? otherwise }
}

/** Every failure is a JSON object whose `detail` the page may show. */
export function answerFailure(error: FastifyError | Refusal, request: FastifyRequest, reply: FastifyReply) {
  const { status, detail } = explainFailure(error)
  if (status >= 500 && !(error instanceof Refusal))
    console.error(`${request.method} ${request.routeOptions.url}:`, error)
  return reply.code(status).send({ detail })
}

export function answerUnknownAddress(request: FastifyRequest, reply: FastifyReply) {
  return reply.code(404).send({ detail: `Böyle bir adres yok: ${request.url.split('?')[0]}` })
}
