import multipart from '@fastify/multipart'
import type { FastifyReply, FastifyRequest } from 'fastify'
import sharp from 'sharp'
import { Type } from 'typebox'
import { type Api, Id, Optional, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { read } from './reading.ts'
import { recordOf } from './received.ts'
import { designPage } from '../factory/designPages.ts'
import { textOf } from '../factory/documents.ts'
import type { StoredFile } from './store.ts'
import { mayOpenInPlace, mimeTypeOf, sandboxOf } from './kinds.ts'
import { forDevices, forEverybody, forStrangers } from '../users/forWhom.ts'

const largestFile = 200 * 1024 * 1024
/** A title, a text and an address: they lie in the memory until the last of the files is there. */
const limitsOfWords = { fields: 3, fieldSize: 256 * 1024 }
/** Words are plain. A field that calls itself JSON would be read as such, and takes thirty times its size then. */
const isPartAFile = (_field?: string, type?: string, name?: string) => name !== undefined || type !== 'text/plain'
const sharedBatch = '/api/chat/shared-batch/'
const unknown = 'Dosya bulunamadı.'

const Path = Type.String({ minLength: 1, maxLength: 2000 })
const Upload = Type.Object({ name: Path })
const Archive = Type.Object({ url: Optional(Path), path: Optional(Path) })
const View = Type.Object({ path: Path, entry: Optional(Path) })
const Download = Type.Object({ path: Path, inline: Optional(Type.String()), token: Optional(Type.String()) })
const Page = Type.Object({ path: Path, v: Optional(Type.String()), page: Type.String({ pattern: '^[0-9]{1,5}$' }) })
const Batch = Type.Object({ id: Id })

export function fileRoutes(app: Api, { files, shares, factory, projects, rights, settings }: Company) {
  app.register(multipart, { limits: { fileSize: largestFile, files: 50, fields: 20 } })

  /** What lies in a project's folder is for those who may open the project. */
  function find(target: string, request: FastifyRequest): StoredFile {
    const file = files.find(target)
    if (!file) throw new Refusal(404, unknown)
    rights.requireProjects(request, { project_id: projects.idOfPath(file.path) })
    return file
  }

  function send(reply: FastifyReply, file: StoredFile, asAttachment = false) {
    const type = mimeTypeOf(file.filename)
    const disposition = asAttachment || !mayOpenInPlace(type) ? 'attachment' : 'inline'
    reply.headers({
      'content-type': type,
      'content-disposition': `${disposition}; filename*=UTF-8''${encodeURIComponent(file.name)}`,
      'cache-control': 'private, no-cache',
    })
    const sandbox = sandboxOf(type, reply.request.headers['user-agent'])
    if (sandbox) reply.header('content-security-policy', sandbox)
    // The sender knows more types than this store and would open more in place.
    return reply.sendFile(file.place, files.folder, { cacheControl: false, contentType: false })
  }

  /** Takes in every file of a form; a form that breaks off leaves nothing behind. */
  async function receiveForm(request: FastifyRequest, count = (_bytes: number) => {}) {
    const received: StoredFile[] = []
    const fields: Record<string, string> = {}
    try {
      for await (const part of request.parts({ limits: limitsOfWords, isPartAFile })) {
        if (part.type === 'field') {
          if (part.valueTruncated) throw new Refusal(413, 'Metin çok uzun.')
          count(String(part.value).length)
          fields[part.fieldname] = String(part.value)
        } else if (part.filename) {
          received.push(await files.receive(part.filename, counted(part.file, count)))
          if (part.file.truncated) throw new Refusal(413, 'Dosya çok büyük.')
        } else part.file.resume()
      }
      return { received, fields }
    } catch (error) {
      // The next request on this connection comes behind the rest of the form.
      request.raw.unpipe()
      request.raw.resume()
      await Promise.all(received.map(files.discard))
      throw error
    }
  }

  app.post('/api/chat/upload', { config: forEverybody }, async (request) => {
    const { received } = await receiveForm(request)
    if (!received[0]) throw new Refusal(400, 'Dosya eksik.')
    return { file: await recordOf(received[0], files) }
  })

  // The child's school papers lie here, too: they are all that whoever does not work here may see.
  app.get('/api/uploads/:name', { config: forDevices, schema: { params: Upload } }, async (request, reply) => {
    if (!rights.isColleague(request)) return reply.redirect(request.url.replace('/api/', '/api/yorun/'))
    const { name } = request.params
    const [, whole, small] = /^thumb_(?:240_(.+)\.webp|(.+))$/.exec(name) ?? []
    const original = whole ?? small
    if (!original || files.find(`/api/uploads/${name}`)) return send(reply, find(`/api/uploads/${name}`, request))
    const file = find(`/api/uploads/${original}`, request)
    const thumb = sharp(files.placeOf(file)).rotate().resize(240, 240, { fit: 'cover' }).webp()
    const picture = await thumb.toBuffer().catch(() => null)
    if (!picture) throw new Refusal(404, 'Bu dosyadan küçük görsel yapılamıyor.')
    return reply.headers({ 'content-type': 'image/webp', 'cache-control': 'private, max-age=86400' }).send(picture)
  })

  app.get('/api/chat/zip-contents', { config: forEverybody, schema: { querystring: Archive } }, async (request) => {
    const file = find(request.query.url ?? request.query.path ?? '', request)
    const entries = await read('archive', files.placeOf(file))
    if (!entries) throw new Refusal(422, 'Bu dosya okunabilir bir ZIP arşivi değil.')
    const total_uncompressed_size = entries.reduce((sum, { size }) => sum + size, 0)
    return { files: entries, file_count: entries.length, zip_size: file.size, total_uncompressed_size }
  })

  app.get('/api/file-view', { config: forEverybody, schema: { querystring: View } }, async (request, reply) => {
    const { path } = request.query
    const page = await designPage(settings, path)
    if (page) return page
    const found = files.find(path) ? undefined : factory.findDocument(path)
    if (found) {
      const { project_id, document } = found
      rights.requireProjects(request, { project_id })
      return { path, filename: document.name, title: document.summary, content: textOf(document) }
    }
    const file = find(path, request)
    try {
      return await read('view', files.placeOf(file), file, request.query.entry)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      // What cannot be shown can still be saved, under its own name.
      return reply.code(error.statusCode).send({ detail: error.message, filename: file.name })
    }
  })

  app.get('/api/file-download', { config: forEverybody, schema: { querystring: Download } }, (request, reply) =>
    send(reply, find(request.query.path, request), !request.query.inline),
  )

  app.get('/api/pdf-page-image', { config: forEverybody, schema: { querystring: Page } }, async (request, reply) => {
    const file = find(request.query.path, request)
    const picture = await read('pdfPage', files.placeOf(file), Number(request.query.page))
    if (!picture) throw new Refusal(404, 'Bu belgede böyle bir sayfa yok.')
    const cacheControl = request.query.v ? 'private, max-age=86400' : 'private, no-cache'
    return reply.headers({ 'content-type': 'image/webp', 'cache-control': cacheControl }).send(Buffer.from(picture))
  })

  // The phone's share sheet opens this address like a page; it cannot bring the device pair along. What it leaves here
  // is given out to approved devices only.
  app.post('/share-target', { config: forStrangers }, async (request, reply) => {
    if (isSentByOtherSite(request)) throw new Refusal(403, 'Başka bir site buraya içerik gönderemez.')
    const id = await shares.receive(async (count) => {
      const { received, fields } = await receiveForm(request, count)
      // Code that begins with an indent keeps it.
      const words = [fields.title, fields.text, fields.url].map((text) => text?.trimEnd()).filter(Boolean)
      return { shared_text: words.join('\n'), files: await Promise.all(received.map((file) => recordOf(file, files))) }
    })
    // Anybody can leave words here and lead the owner to them: only the browser that has left them gets them.
    const cookie = `${keyOf(id)}; Max-Age=3600; HttpOnly; SameSite=Strict; Path=${sharedBatch}${id}`
    return reply.header('set-cookie', cookie).redirect(`/?shared_batch=${id}`, 303)
  })

  app.get(`${sharedBatch}:id`, { config: forEverybody, schema: { params: Batch } }, (request) => {
    const { id } = request.params
    const batch = request.headers.cookie?.includes(keyOf(id)) && shares.fetch(id)
    if (!batch) throw new Refusal(404, 'Paylaşılan içerik bulunamadı.')
    return batch
  })
}

const keyOf = (batch: string) => `tovin_share=${batch}`

async function* counted(content: AsyncIterable<Buffer>, count: (bytes: number) => void) {
  for await (const chunk of content) {
    count(chunk.length)
    yield chunk
  }
}

/**
 * Its words would stand in the composer, ready to be sent. A share sheet belongs to no site; where a browser does not
 * say who sends, there is an `Origin` of the web, which a site may also have hidden ("null").
 */
function isSentByOtherSite({ headers, host }: FastifyRequest) {
  const site = headers['sec-fetch-site']
  if (site) return site !== 'none' && site !== 'same-origin'
  const { origin } = headers
  return Boolean(origin) && (!URL.canParse(origin!) || new URL(origin!).host !== host)
}
