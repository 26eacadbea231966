import type { ServerTask } from '@/wire/tasks'

/** What the server says about the turns that run, and about those that ended last. */
export interface StatusReply {
  tasks?: Record<string, ServerTask>
  is_running?: boolean
  task?: ServerTask
  tunnel_state?: string
  queue_position?: number
  queue_total?: number
  last_finished?: ServerTask
  recent_finished?: ServerTask[]
}

/** What the open turn does at this moment; undefined when the reply tells nothing new. */
export function statusLine(reply: StatusReply, task: ServerTask): string | undefined {
  if (task.current_tool) return `Çalıştırılıyor: ${task.current_tool.action || task.current_tool.name || ''}`
  const isWaiting =
    reply.tunnel_state === 'waiting' || task.tunnel_state === 'waiting' || task.status === 'tunnel_waiting'
  if (isWaiting) {
    const position = reply.queue_position || task.queue_position || 1
    const total = reply.queue_total || task.queue_total || position
    return `⏳ Kod Geliştirme Tüneli: Sıra #${position}${total > 1 ? ` / ${total}` : ''}...`
  }
  return task.status === 'thinking' ? 'Düşünce Süreci (Thinking)...' : undefined
}

/** The record of the conversation's last finished turn. */
export const finishedTurn = ({ last_finished, recent_finished = [] }: StatusReply, conversationId: string) =>
  [last_finished, ...recent_finished].find((turn) => turn?.conversation_id === conversationId)
