import type { FastifyRequest } from 'fastify'
import { Type } from 'typebox'
import type { QueueItem } from '../../src/wire/prompts.ts'
import { type Api, Attachments, ConversationQuery, Id, Nullable, Optional, Refusal, Reply } from '../api.ts'
import type { Company } from '../company.ts'
import { forChat } from '../users/forWhom.ts'

const Words = Optional(Nullable(Type.String({ maxLength: 500 })))
const itemFields = {
  id: Id,
  text: Type.String(),
  attachments: Optional(Attachments),
  reply_to: Optional(Reply),
  created_at: Optional(Type.Union([Type.String(), Type.Number()])),
  updated_at: Optional(Type.String()),
  is_editing: Optional(Type.Boolean()),
  _isVoicePrompt: Optional(Type.Boolean()),
  _isVoiceTranscribing: Optional(Type.Boolean()),
}
// What a device adds to an entry for its own use is dropped.
const Item = Type.Object(itemFields, { additionalProperties: false })
const Enqueue = Type.Object({
  ...itemFields,
  conversation_id: Id,
  project_id: Words,
  subproject_id: Words,
  model: Optional(Type.String()),
})
const Sync = Type.Object({ conversation_id: Id, queue: Type.Array(Item) })
const RunNext = Type.Object({ conversation_id: Id, item: Optional(Nullable(Item)) })
const Change = Type.Object({
  text: Optional(Type.String()),
  attachments: Optional(Attachments),
  reply_to: Optional(Reply),
  is_editing: Optional(Type.Boolean()),
})
const Entry = Type.Object({ item_id: Id })

export function queueRoutes(app: Api, { queue, rights, starter, conversations }: Company) {
  /** As its writer hands it over. One that waits already is changed by whoever may open the project where it waits. */
  function written<Item extends QueueItem>(item: Item, request: FastifyRequest) {
    rights.requireProjects(request, { item_id: item.id })
    return { ...item, asked_by: rights.personOf(request) }
  }

  app.post('/api/chat/queue/enqueue', { config: forChat, schema: { body: Enqueue } }, (request) => {
    const { conversation_id: named, project_id, subproject_id, model, ...item } = request.body
    const conversation_id = conversations.currentIdOf(named)
    if (conversations.find(conversation_id)?.is_closed) throw new Refusal(409, 'Sohbet kapalı; istem sıraya alınmadı.')
    queue.add(conversation_id, written(item, request), { project_id: project_id ?? 'tovin', subproject_id, model })
    queue.announce(conversation_id, request.device.device_id)
    starter.release(conversation_id)
    starter.startWaiting()
    return { ok: true }
  })

  app.post('/api/chat/queue/sync', { config: forChat, schema: { body: Sync } }, (request) => {
    const { queue: items } = request.body
    const conversation_id = conversations.currentIdOf(request.body.conversation_id)
    const before = JSON.stringify(queue.list(conversation_id))
    for (const item of items) queue.add(conversation_id, written(item, request))
    const isNews = JSON.stringify(queue.list(conversation_id)) !== before
    if (isNews) queue.announce(conversation_id, request.device.device_id)
    starter.startWaiting()
    return { ok: true }
  })

  app.post('/api/chat/queue/run-next', { config: forChat, schema: { body: RunNext } }, (request) => {
    const { conversation_id, item } = request.body
    starter.runNext(conversations.currentIdOf(conversation_id), item ? written(item, request) : undefined)
    return { ok: true }
  })

  app.patch(
    '/api/chat/queue/item/:item_id',
    { config: forChat, schema: { params: Entry, body: Change } },
    (request) => {
      const entry = queue.change(request.params.item_id, request.body)
      if (!entry) throw new Refusal(404, 'Bu istem artık sırada değil.')
      queue.announce(entry.conversation_id, request.device.device_id)
      starter.startWaiting()
      return { ok: true }
    },
  )

  app.delete('/api/chat/queue/item/:item_id', { config: forChat, schema: { params: Entry } }, (request) => {
    const entry = queue.leave(request.params.item_id)
    if (entry) queue.announce(entry.conversation_id, request.device.device_id)
    return { ok: true }
  })

  app.delete('/api/chat/queue', { config: forChat, schema: { querystring: ConversationQuery } }, (request) => {
    const id = request.query.conversation_id ?? ''
    queue.clear(id)
    queue.announce(id, request.device.device_id)
    return { ok: true }
  })
}
