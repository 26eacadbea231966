import type { QueueItem } from '../../src/wire/prompts.ts'
import { enveloped, wordsOf } from '../chat/envelope.ts'
import type { Company } from '../company.ts'
import { type Entry, mergeEntry } from './rules.ts'

/** Where an entry belongs, when its sender says so. */
export interface EntryPlace {
  project_id?: string
  subproject_id?: string | null
  model?: string
}

/** The prompts that wait. An entry leaves by starting, by removal or by clearing, and never comes back. */
export function createQueue(company: Company) {
  const { records, conversations, sockets } = company
  const entries = records.shelf<Entry>('queue')
  const left = records.shelf<true>('queue_left')

  function list(conversationId: string): QueueItem[] {
    return entries.list(conversationId).map((entry, position) => {
      const { conversation_id: _id, project_id: _project, subproject_id: _sub, model: _model, ...item } = entry
      const { editing_since: _since, asked_by: _asker, ...shown } = item
      return { ...shown, text: enveloped(shown), status: 'queued', position }
    })
  }

  function add(conversationId: string, told: QueueItem & Pick<Entry, 'asked_by'>, place: EntryPlace = {}) {
    const item = { ...told, text: wordsOf(told.text) }
    if (left.get(item.id)) return
    const kept = entries.get(item.id)
    const time = typeof item.created_at === 'number' ? item.created_at * 1000 : (item.created_at ?? Date.now())
    const entry: Entry = kept
      ? { ...mergeEntry(kept, item), ...place }
      : {
          ...item,
          ...place,
          conversation_id: conversationId,
          created_at: new Date(time).toISOString(),
          editing_since: item.is_editing ? Date.now() : undefined,
          seq_id: Math.max(Date.now(), (entries.list().at(-1)?.seq_id ?? 0) + 1),
        }
    entries.put(item.id, entry, entry.conversation_id)
  }

  function change(id: string, facts: Partial<QueueItem>): Entry | undefined {
    const kept = entries.get(id)
    if (!kept) return undefined
    const entry: Entry = { ...kept, ...facts, text: wordsOf(facts.text ?? kept.text) }
    if (facts.is_editing !== undefined) entry.editing_since = facts.is_editing ? Date.now() : undefined
    if (entry.text !== kept.text) Object.assign(entry, { is_edited: true, updated_at: new Date().toISOString() })
    entries.put(id, entry, entry.conversation_id)
    return entry
  }

  /** Takes an entry out for good: a list that comes late does not bring it back. */
  function leave(id: string): Entry | undefined {
    const entry = entries.get(id)
    records.together(() => {
      entries.remove(id)
      left.put(id, true)
    })
    return entry
  }

  function clear(conversationId: string) {
    for (const { id } of entries.list(conversationId)) leave(id)
  }

  /** Tells the other devices how the queue stands now. */
  function announce(conversationId: string, deviceId?: string) {
    const conversation = conversations.find(conversationId)
    const { last_prompt_at, title, project_id, subproject_id } = conversation ?? {}
    const event = { conversation_id: conversationId, queue: list(conversationId), last_prompt_at }
    const news = { type: 'queue_sync' as const, ...event, title, project_id, subproject_id }
    if (deviceId) sockets.sendToOthers(deviceId, news)
    else sockets.sendToAll(news)
  }

  /** Hands the entries of a conversation over to another one. */
  function move(from: string, to: string) {
    for (const entry of entries.list(from)) entries.put(entry.id, { ...entry, conversation_id: to }, to)
  }

  return { entries: entries.list, find: entries.get, list, add, change, leave, clear, move, announce }
}

export type Queue = ReturnType<typeof createQueue>
