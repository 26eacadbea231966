import { isAway } from '@/platform/requests/failures'
import { PATIENCE_MS } from '@/platform/requests/patience'
import type { Server } from '@/platform/server'
import type { Conversation } from '@/wire/conversations'
import { newestFirst, type Topic } from './topics'

export interface TopicConversation {
  id: string
  title: string
  /** It has no transcript yet. */
  isNew: boolean
}

/** Those who read such a conversation differ in which of the three they look at. */
export const withoutContext = { is_stateless: true, stateless: true, no_context: true }

const inTime = () => ({ signal: AbortSignal.timeout(PATIENCE_MS) })

/**
 * The conversation in which a topic goes on: its newest open part, else a new part after the last closed one, else a
 * first one. There always is one: when the server cannot be asked, the first prompt will create it.
 */
export async function findTopicConversation(
  server: Server,
  topic: Topic,
  ownList: Conversation[],
): Promise<TopicConversation> {
  const project = encodeURIComponent(topic.projectId)
  const path = `/api/conversations?project_id=${project}`
  const { ok, body } = await server.get<{ conversations?: Conversation[] }>(path, inTime())
  const listed = ok ? body?.conversations : undefined
  const linked = topic.contact?.crm_conversation_id
  // One lost request must not begin a second conversation about him.
  if (!listed && linked) {
    const { title } = ownList.find(({ id }) => id === linked) ?? {}
    return { id: linked, title: title || topic.title, isNew: false }
  }
  const own = ownList.filter(({ project_id }) => !project_id || project_id === topic.projectId)
  const parts = newestFirst(topic.parts(listed ?? own))
  const open = parts.find((part) => !part.is_closed)
  if (open) return { id: open.id, title: open.title || topic.title, isNew: false }
  return (parts[0] && (await continueTopic(server, topic, parts[0].id))) ?? beginTopic(server, topic)
}

async function continueTopic(server: Server, topic: Topic, lastPart: string): Promise<TopicConversation | null> {
  const ask = () =>
    server.post<{ new_conversation?: { id?: string; title?: string }; base_title?: string }>(
      `/api/conversations/${encodeURIComponent(lastPart)}/continue-topic`,
      undefined,
      inTime(),
    )
  let reply = await ask()
  // The server may only have been slow: it hands out the part that it has begun meanwhile, while that is empty.
  if (isAway(reply)) reply = await ask()
  const { ok, body } = reply
  const next = body?.new_conversation
  if (!ok || !next?.id) return null
  return { id: next.id, title: next.title || body?.base_title || topic.title, isNew: true }
}

async function beginTopic(server: Server, { idPrefix, title, projectId, marks }: Topic): Promise<TopicConversation> {
  const id = `${idPrefix}${Date.now()}`
  const conversation = { conversation_id: id, title, project_id: projectId, ...withoutContext, ...marks }
  const { ok, body } = await server.post<{ conversation?: { id?: string } }>(
    '/api/conversations',
    conversation,
    inTime(),
  )
  return { id: (ok && body?.conversation?.id) || id, title, isNew: true }
}
