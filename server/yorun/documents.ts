import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { INITIAL_CURRICULUM } from '../../src/pages/yorun/content/curriculum.ts'
import type { StudyResource } from '../../src/pages/yorun/content/records.ts'
import { INITIAL_RESOURCES } from '../../src/pages/yorun/content/resources.ts'
import { type Api, Id, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { mimeTypeOf } from '../files/kinds.ts'
import type { StoredFile } from '../files/store.ts'
import { Type } from 'typebox'
import { forDevices } from '../users/forWhom.ts'

/** Which of the page's own pictures stands for each document that is there from the start. */
const firstPictures: Record<string, string> = {
  'res-notebook-1': 'wb_homer_diagram.jpg',
  'res-textbook-1': 'book_cover.jpg',
  'res-workbook-1': 'wb_doris_crossword.jpg',
  'res-worksheets-1-6': 'wb_numbered_colonies.jpg',
}

/** The child's school papers. */
export function documentsOfLearningApp(app: Api, { settings, records, files }: Company) {
  const added = records.shelf<StudyResource>('yorun_resources')

  /** Lays the pictures of the first documents into the store: when somebody first asks, so that no start waits. */
  function plant() {
    const missing = INITIAL_RESOURCES.filter(({ url }) => !files.find(url))
    records.together(() => {
      for (const { id, url } of missing) {
        const picture = join(settings.pages, 'yorun/cards', firstPictures[id] ?? '')
        if (existsSync(picture)) files.adopt(picture, `/root/tovin/uploads/${url.split('/').at(-1)}`)
      }
    })
  }

  function list(): StudyResource[] {
    plant()
    return [...INITIAL_RESOURCES, ...added.list()]
  }

  const send = (reply: FastifyReply, file: StoredFile) => {
    const type = mimeTypeOf(file.filename)
    const isPicture = /^image\/(png|jpeg|gif|webp|avif)$/.test(type)
    return reply
      .headers({
        'content-type': type,
        'content-disposition': `${isPicture ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(file.name)}`,
      })
      .sendFile(file.place, files.folder, { cacheControl: false, contentType: false })
  }

  const Upload = Type.Object({ name: Id })
  app.get('/api/yorun/uploads/:name', { config: forDevices, schema: { params: Upload } }, (request, reply) => {
    const address = `/api/uploads/${request.params.name}`
    const file = list().some(({ url }) => url === address) && files.find(address)
    if (!file) throw new Refusal(404, 'Dosya bulunamadı.')
    return send(reply, file)
  })

  async function receive(request: FastifyRequest): Promise<StudyResource[]> {
    const fields: Record<string, string> = {}
    let file: StoredFile | undefined
    for await (const part of request.parts({ limits: { files: 1 } }))
      if (part.type === 'field') fields[part.fieldname] = String(part.value)
      else {
        file = await files.receive(part.filename || 'evrak', part.file)
        if (!part.file.truncated) continue
        await files.discard(file)
        throw new Refusal(413, 'Dosya çok büyük.')
      }
    if (!file) throw new Refusal(400, 'Dosya eksik.')
    const { subjects } = INITIAL_CURRICULUM
    const subject = subjects.find(({ id }) => id === fields.subject_id) ?? subjects[0]!
    const title = fields.title_tr?.trim() || file.name
    const id = `res-upload-${file.filename.split('_').slice(0, 2).join('-')}`
    added.put(id, {
      id,
      title_tr: title,
      title_gr: title,
      subject_id: subject.id,
      chapter_id: subject.chapters[0]!.id,
      url: `/api/uploads/${file.filename}`,
      type: 'Yüklenen Evrak (Νέο έγγραφο)',
      verified_status: fields.notes?.trim() || 'Yeni yüklendi, henüz denetlenmedi',
      pages_count: 1,
      uploaded_at: Math.floor(file.mtime),
    })
    return list()
  }

  return { list, receive }
}
