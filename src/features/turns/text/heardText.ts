import type { ChatEvent } from '@/wire/events'
import type { ServerTask } from '@/wire/tasks'
import type { EventContext } from '../events/dispatch'

const endings = new Set<ChatEvent['type']>(['done', 'result', 'cancelled', 'error'])

/** A shorter overlap may be chance. */
const SHORTEST_OVERLAP = 20

/**
 * A transcript tells how far an answer had come when the server wrote it down. On a slow network much has been heard
 * since: that follows behind it. An answer that was taken up again has older words in front.
 */
export function continueText(written: string, heard: string | undefined): string {
  if (!heard) return written
  if (heard.startsWith(written)) return heard
  let overlap = Math.min(written.length, heard.length)
  while (overlap >= SHORTEST_OVERLAP && !written.endsWith(heard.slice(0, overlap))) overlap--
  return overlap < SHORTEST_OVERLAP ? written : written + heard.slice(overlap)
}

/** The older words of an answer that was taken up again: the server's task tells only what was said since. */
export function textBefore(said: string, text: string): string {
  if (text.endsWith(said)) return text.slice(0, -said.length)
  const begins = said.length < SHORTEST_OVERLAP ? 0 : text.indexOf(said.slice(0, SHORTEST_OVERLAP))
  return text.slice(0, Math.max(begins, 0))
}

const namesOf = ({ task_db_id, queue_item_id, item_id }: ChatEvent) =>
  [task_db_id, queue_item_id, item_id].filter((name) => name !== undefined)

/** What every running turn has said since it began, also those of conversations that are not open. */
export type HeardText = ReturnType<typeof createHeardText>

export function createHeardText() {
  const turns = new Map<string, { task?: string; text: string }>()
  /** The turn that was answered or stopped last in each conversation, until the server says anything else about that. */
  const over = new Map<string, { names: string[]; isAnswered: boolean; finishedAt: number }>()

  /**
   * Comes behind the end of its own turn, or once more: a step whose words are in the answer, or a copy of its start or
   * end.
   */
  function isLate(event: ChatEvent): boolean {
    const last = over.get(event.conversation_id ?? '')
    if (!last || !namesOf(event).some((name) => last.names.includes(name))) return false
    if (event.type === 'step_update') return !event.is_append
    if (event.type === 'done') return last.isAnswered
    return event.type === 'ack' && !event.retry_count && (event.started_at ?? Infinity) * 1000 < last.finishedAt
  }

  /** The start of a turn may be told more than once. */
  const begins = ({ type, conversation_id: id, task_db_id: task }: ChatEvent) =>
    type === 'ack' && !(task && turns.get(id ?? '')?.task === task)

  function hear(event: ChatEvent, { currentMsg: card }: Partial<Pick<EventContext, 'currentMsg'>> = {}) {
    if (event.type === 'sync_state') return restart(event.tasks ?? {})
    const { conversation_id: id, task_db_id: task } = event
    if (!id) return
    const isAnswered = event.type === 'done' && event.status !== 'interrupted' && !event.can_resume
    // Where something was added, only the part before that may have been stopped.
    const isStopped = event.type === 'cancelled' && card && !card._isAppending
    const finishedAt = isAnswered ? Date.parse(event.finished_at ?? '') : NaN
    if (isAnswered || isStopped) over.set(id, { names: namesOf(event), isAnswered, finishedAt })
    else if (!isLate(event)) over.delete(id)
    const turn = turns.get(id)
    if (event.type === 'step_update') {
      // Without its beginning a text is of no use.
      if (turn) turn.text += event.text_delta ?? ''
    } else if (event.type === 'ack' && event.status !== 'queued') {
      if (begins(event)) turns.set(id, { task, text: '' })
    } else if (endings.has(event.type)) turns.delete(id)
  }

  /** The line was down: what was said meanwhile is in the server's own account. */
  function restart(tasks: Record<string, ServerTask>) {
    turns.clear()
    over.clear()
    for (const [id, { text }] of Object.entries(tasks)) if (text !== undefined) turns.set(id, { text })
  }

  return { hear, isLate, begins, of: (conversationId: string) => turns.get(conversationId)?.text }
}
