import type { ChatEvent } from '@/wire/events'
import type { ServerTask } from '@/wire/tasks'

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

/** What every running turn has said since it began, also those of conversations that are not open. */
export type HeardText = ReturnType<typeof createHeardText>

export function createHeardText() {
  const turns = new Map<string, { task?: string; text: string }>()
  /** The task that was answered last in each conversation, until the server says anything else about that. */
  const answered = new Map<string, string>()

  /** A step that comes behind the end of its own turn, or once more: its words are in the answer already. */
  const isLate = ({ type, conversation_id, task_db_id, is_append }: ChatEvent) =>
    type === 'step_update' && !is_append && Boolean(task_db_id) && answered.get(conversation_id ?? '') === task_db_id

  function hear(event: ChatEvent) {
    if (event.type === 'sync_state') return restart(event.tasks ?? {})
    const { conversation_id: id, task_db_id: task } = event
    if (!id) return
    if (event.type === 'done' && task && event.status !== 'interrupted' && !event.can_resume) answered.set(id, task)
    else if (!isLate(event)) answered.delete(id)
    const turn = turns.get(id)
    if (event.type === 'step_update') {
      // Without its beginning a text is of no use.
      if (turn) turn.text += event.text_delta ?? ''
    } else if (event.type === 'ack' && event.status !== 'queued') {
      const isKnown = task && turn?.task === task
      if (!isKnown) turns.set(id, { task, text: '' })
    } else if (endings.has(event.type)) turns.delete(id)
  }

  /** The line was down: what was said meanwhile is in the server's own account. */
  function restart(tasks: Record<string, ServerTask>) {
    turns.clear()
    answered.clear()
    for (const [id, { text }] of Object.entries(tasks)) if (text !== undefined) turns.set(id, { text })
  }

  return { hear, isLate, of: (conversationId: string) => turns.get(conversationId)?.text }
}
