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

/** The record of the conversation's last finished turn. */
export const finishedTurn = ({ last_finished, recent_finished = [] }: StatusReply, conversationId: string) =>
  [last_finished, ...recent_finished].find((turn) => turn?.conversation_id === conversationId)
