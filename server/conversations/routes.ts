import { Type } from 'typebox'
import type { ScrollState } from '../../src/wire/conversations.ts'
import { type Api, Id, Nullable, Optional } from '../api.ts'
import type { Company } from '../company.ts'
import { askerOf } from '../live/sockets.ts'
import { untitled } from './titles.ts'
import { forItsProject } from '../users/forWhom.ts'

const Params = Type.Object({ conversation_id: Id })
const List = Type.Object({ project_id: Type.String({ default: 'tovin' }), subproject_id: Optional(Type.String()) })
const Flag = Optional(Type.Boolean())
const Title = Type.String({ pattern: '\\S', maxLength: 300 })
const Creation = Type.Object(
  {
    conversation_id: Optional(Nullable(Id)),
    project_id: Id,
    subproject_id: Optional(Nullable(Id)),
    title: Optional(Nullable(Type.String({ maxLength: 300 }))),
    is_stateless: Flag,
    stateless: Flag,
    no_context: Flag,
    is_zen_room_chat: Flag,
    is_crm_contact_chat: Flag,
    crm_contact_id: Optional(Nullable(Type.String())),
  },
  { additionalProperties: false },
)
const Change = Type.Object({ title: Optional(Title), is_closed: Flag }, { minProperties: 1 })
const Reading = Type.Object({ clear_unseen: Optional(Type.String()) })
const Scrolling = Type.Object({
  scroll_state: Type.Unsafe<ScrollState>(Type.Object({})),
  clear_unseen: Flag,
})
const Merge = Type.Object({
  conversation_ids: Type.Array(Id),
  target_conversation_id: Optional(Nullable(Id)),
  delete_sources: Flag,
})

export function conversationRoutes(app: Api, { conversations, closing, queue, rights, topics, sockets }: Company) {
  /** Whoever has it open looks for it in the list, and finds that it is there no more. */
  const announceGone = (id: string, asker: string) =>
    sockets.sendToOthers(asker, { type: 'conversation_closed', conversation_id: id })

  app.get('/api/conversations', { config: forItsProject, schema: { querystring: List } }, (request) => {
    const { project_id, subproject_id } = request.query
    return { conversations: conversations.list(project_id, subproject_id).map(conversations.show) }
  })

  app.get('/api/conversations/:conversation_id', { config: forItsProject, schema: { params: Params } }, (request) =>
    rights.toldTo(request, conversations.open(request.params.conversation_id)),
  )

  app.post('/api/conversations', { config: forItsProject, schema: { body: Creation } }, (request) => {
    const { conversation_id, title, crm_contact_id, ...facts } = request.body
    const known = conversation_id ? conversations.find(conversation_id) : undefined
    const chosen = {
      ...facts,
      ...(conversation_id && { id: conversation_id }),
      ...(crm_contact_id && { crm_contact_id }),
      title: title?.trim() || untitled,
      custom_title: Boolean(title?.trim()) && title !== untitled,
    }
    const conversation = conversations.show(known ?? conversations.create(chosen))
    return { id: conversation.id, conversation }
  })

  app.patch(
    '/api/conversations/:conversation_id',
    { config: forItsProject, schema: { params: Params, body: Change } },
    (request) => {
      const { conversation_id: id } = request.params
      const { title, is_closed } = request.body
      const asker = askerOf(request)
      const kept = title
        ? conversations.change(id, { title: title.trim(), custom_title: true })
        : conversations.need(id)
      if (is_closed !== undefined) return is_closed ? closing.close(id, asker) : closing.reopen(id, asker)
      sockets.sendToOthers(asker, { type: 'title_updated', conversation_id: id, title: kept.title })
      return { status: 'renamed', conversation: conversations.show(kept) }
    },
  )

  app.delete(
    '/api/conversations/:conversation_id',
    { config: forItsProject, schema: { params: Params } },
    (request) => {
      const { id } = conversations.need(request.params.conversation_id)
      conversations.remove(id)
      announceGone(id, askerOf(request))
      return { ok: true }
    },
  )

  app.post(
    '/api/conversations/:conversation_id/read',
    { config: forItsProject, schema: { params: Params, querystring: Reading } },
    (request) => {
      const { conversation_id: id } = request.params
      const { scroll_state } = conversations.need(id)
      const isSeen = request.query.clear_unseen === 'true'
      const seen = { ...scroll_state, has_unseen_responses: false, lock_prompt_on_open: false }
      conversations.change(id, {
        unread_count: 0,
        last_read_at: Date.now() / 1000,
        ...(isSeen && { scroll_state: seen }),
      })
      sockets.sendToOthers(askerOf(request), { type: 'conv_read', conversation_id: id })
      return { ok: true }
    },
  )

  app.post(
    '/api/conversations/:conversation_id/scroll',
    { config: forItsProject, schema: { params: Params, body: Scrolling } },
    (request) => {
      const { conversation_id: id } = request.params
      const { scroll_state, clear_unseen } = request.body
      conversations.change(id, { scroll_state, ...(clear_unseen && { unread_count: 0 }) })
      sockets.sendToOthers(askerOf(request), { type: 'scroll_sync', conversation_id: id, scroll_state })
      return { ok: true }
    },
  )

  for (const address of [
    '/api/conversations/:conversation_id/continue-topic',
    '/api/conversations/:conversation_id/rollover',
  ])
    app.post(address, { config: forItsProject, schema: { params: Params } }, (request) =>
      topics.carryOn(request.params.conversation_id, askerOf(request)),
    )

  app.post('/api/conversations/merge', { config: forItsProject, schema: { body: Merge } }, (request) => {
    const { conversation_ids, target_conversation_id = null, delete_sources = true } = request.body
    const merged = topics.merge(conversation_ids, target_conversation_id, delete_sources)
    queue.announce(merged.target_conversation_id)
    for (const id of conversation_ids) if (!conversations.find(id)) announceGone(id, askerOf(request))
    return merged
  })
}
