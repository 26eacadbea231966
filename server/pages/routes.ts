import files from '@fastify/static'
import { stat } from 'node:fs/promises'
import { join, normalize, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import { Type } from 'typebox'
import type { Api } from '../api.ts'
import type { Company } from '../company.ts'

const open = { open: true }
const outside = fileURLToPath(new URL('../outside', import.meta.url))
const Component = Type.Object({ name: Type.String({ pattern: '^[\\w-]+\\.js$' }) })

/** A built file with a hash in its name never changes; everything else is asked for anew. */
const cacheFor = (path: string) => (path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache')

const isFile = async (path: string) => (await stat(path).catch(() => null))?.isFile() ?? false

export function pageRoutes(app: Api, { settings }: Company) {
  const root = resolve(settings.pages)
  app.register(files, { root, serve: false, cacheControl: false })

  /** The address `/x` is `x`, `x.html` or `x/index.html`. */
  async function find(address: string): Promise<string | null> {
    const path = normalize(address)
    for (const candidate of [path, `${path}.html`, join(path, 'index.html')])
      if (await isFile(join(root, candidate))) return candidate
    return null
  }

  app.get('/*', { config: open }, async (request, reply) => {
    const address = `/${(request.params as { '*': string })['*']}`
    const path = address.startsWith('/api/') ? null : await find(address)
    if (!path) return reply.callNotFound()
    return reply.header('cache-control', cacheFor(path)).sendFile(path)
  })

  // The screens that others make. Where one is missing, the page puts an empty component in its place.
  app.get('/scripts/components/:name', { config: open, schema: { params: Component } }, async (request, reply) => {
    const { name } = request.params
    if (!(await isFile(join(outside, name)))) return reply.callNotFound()
    return reply.header('cache-control', 'no-cache').sendFile(name, outside)
  })
}
