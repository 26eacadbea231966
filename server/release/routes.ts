import { createHash } from 'node:crypto'
import { Type } from 'typebox'
import { type Api, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { forStrangers } from '../users/forWhom.ts'

const Question = Type.Object({ lite: Type.Optional(Type.String()) })

export function releaseRoutes(app: Api, { release }: Company) {
  app.get('/api/version', { config: forStrangers, schema: { querystring: Question } }, (request, reply) => {
    const current = release.current()
    if (!current) throw new Refusal(404, 'Sayfalar henüz derlenmedi.')
    const isLite = request.query.lite === '1'
    const newest = current.changelog.filter((notes) => notes.version_code === current.version_code)
    const manifest = { ...current, changelog: isLite ? newest : current.changelog, lite: isLite }
    const etag = `"${createHash('sha1').update(JSON.stringify(manifest)).digest('base64url')}"`
    reply.headers({ etag, 'cache-control': 'no-cache' })
    return request.headers['if-none-match'] === etag ? reply.code(304).send() : manifest
  })
}
