import type { PromptDirective, QueueItem } from './prompts'

/** One use of a tool inside an answer. */
export interface ToolCall {
  id?: string | number
  name?: string
  state?: 'running' | 'ACTIVE' | 'DONE' | 'CANCELLED' | (string & {})
  action?: string
  summary?: string
  parameters?: unknown
  args?: unknown
  output?: string
  duration?: number
}

/** The server's view of one turn, running or finished. Times are epoch seconds. */
export interface ServerTask {
  conversation_id?: string
  status?: string
  tunnel_state?: string
  queue_position?: number
  queue_total?: number
  elapsed_seconds?: number
  started_at?: number
  finished_at?: number
  project_id?: string
  project_name?: string
  project_icon?: string
  subproject_id?: string | null
  subproject_name?: string | null
  subproject_icon?: string | null
  title?: string
  conversation_title?: string
  part_number?: number
  prompt?: string
  prompt_summary?: string
  prompt_topic?: string
  queued_prompts?: QueueItem[]
  queued_prompts_count?: number
  queue_item_id?: string
  item_id?: string
  model?: string
  locked_file?: string | null
  current_tool?: ToolCall | null
  prompt_directives?: PromptDirective[]
  baseline_step_max?: number
  text?: string
  thought?: string
  tool_calls?: ToolCall[]
  suppress_tovin_notification?: boolean
}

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

/** The prompts that these turns answer. */
export const promptIdsOf = (turns: ServerTask[]) =>
  new Set(turns.flatMap(({ item_id, queue_item_id }) => [item_id, queue_item_id]))

type Origin = Pick<ServerTask, 'conversation_id' | 'queue_item_id' | 'suppress_tovin_notification'>

/** Work that came in through Telegram is announced there. */
export const isSilent = ({ suppress_tovin_notification, queue_item_id, conversation_id }: Origin) =>
  Boolean(suppress_tovin_notification) || /^\s*tg_/i.test(queue_item_id ?? '') || /^\s*tg-/i.test(conversation_id ?? '')
