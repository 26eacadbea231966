import files from '@fastify/static'
import { stat } from 'node:fs/promises'
import { join, normalize, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Api } from '../api.ts'
import type { Company } from '../company.ts'
import { forStrangers } from '../users/forWhom.ts'

/** Pages and scripts that others make and the same address serves: small ones stand in for them here. */
const outside = fileURLToPath(new URL('../outside', import.meta.url))

/** A built file with a hash in its name never changes; everything else is asked for anew. */
const cacheFor = (path: string) => (path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache')

const isFile = async (path: string) => (await stat(path).catch(() => null))?.isFile() ?? false

/** Design pages were handed on under both addresses. */
const withoutStatic = (address: string) => address.replace(/^\/static(?=\/designs\/)/, '')

export function pageRoutes(app: Api, { settings }: Company) {
  const folders = [resolve(settings.pages), outside]
  app.register(files, { root: folders[0]!, serve: false, cacheControl: false, preCompressed: true })

  /** The address `/x` is `x`, `x.html` or `x/index.html`. */
  async function find(address: string) {
    const path = normalize(address)
    for (const folder of folders)
      for (const file of [path, `${path}.html`, join(path, 'index.html')])
        if (await isFile(join(folder, file))) return { file, folder }
    return null
  }

  app.get('/*', { config: forStrangers }, async (request, reply) => {
    const address = `/${(request.params as { '*': string })['*']}`
    const found = address.startsWith('/api/') ? null : ((await find(address)) ?? (await find(withoutStatic(address))))
    if (!found) return reply.callNotFound()
    return reply.header('cache-control', cacheFor(found.file)).sendFile(found.file, found.folder)
  })
}
