import { Type } from 'typebox'
import { type Api, Attachments, ConversationQuery, Id, Nullable, Optional, Reply } from '../api.ts'
import type { Company } from '../company.ts'
import { askerOf } from '../live/sockets.ts'
import { Parcel } from './parcel.ts'
import { chatSocket } from './socket.ts'
import { forChat, forDevices } from '../users/forWhom.ts'

const PromptEdit = Type.Object({
  conversation_id: Id,
  message_id: Id,
  db_task_id: Optional(Nullable(Type.String())),
  prev_text: Optional(Type.String()),
  text: Type.String(),
  attachments: Optional(Attachments),
  reply_to: Optional(Reply),
  remove_reply: Optional(Type.Boolean()),
})
const Resume = Type.Object({ conversation_id: Id, prompt: Type.String() })

export function chatRoutes(app: Api, company: Company) {
  const { conversations, delivery, turns, tasks, ledger, additions, rights } = company

  app.post('/api/chat/send', { config: forChat, schema: { body: Parcel } }, (request) =>
    delivery.accept(request.body, request.device.device_id, rights.personOf(request)),
  )

  // Without a conversation there is nothing that could be meant.
  app.post('/api/chat/cancel', { config: forChat, schema: { querystring: ConversationQuery } }, (request) => {
    turns.cancel(request.query.conversation_id ?? '')
    return { ok: true }
  })

  app.get('/api/chat/status', { config: forDevices, schema: { querystring: ConversationQuery } }, (request) => {
    const work = { tasks: tasks.all(), recent_finished: ledger.recent() }
    const told = rights.toldTo(request, work) ?? work
    const task = tasks.of(request.query.conversation_id || Object.keys(told.tasks)[0] || '', 'whole')
    return {
      ...told,
      is_running: Boolean(task),
      task,
      tunnel_state: task?.tunnel_state,
      queue_position: task?.queue_position,
      queue_total: task?.queue_total,
      last_finished: told.recent_finished[0],
    }
  })

  app.patch('/api/chat/prompt/edit', { config: forChat, schema: { body: PromptEdit } }, (request) => {
    const { reply_to = null, remove_reply, ...edit } = request.body
    const conversation_id = conversations.currentIdOf(edit.conversation_id)
    const change = { ...edit, conversation_id, reply_to: remove_reply ? null : reply_to }
    return additions.edit(change, askerOf(request))
  })

  app.post('/api/chat/resume', { config: forChat, schema: { body: Resume } }, (request) => {
    const { conversation_id, prompt } = request.body
    additions.resume(conversation_id, prompt, rights.personOf(request))
    return { ok: true }
  })

  chatSocket(app, company)
}
