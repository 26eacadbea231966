import type { VoiceDraft } from './voice.ts'
import type { Attachment } from './attachments'
import type { Conversation, ScrollState } from './conversations'
import type { PromptDirective, PromptPayload, QueueItem, ReplyTo } from './prompts'
import type { ServerTask, ToolCall } from './tasks'

/** What the client says on the chat socket. */
export type ChatAction =
  | PromptPayload
  | { action: 'cancel'; conversation_id: string | null }
  | ({ action: 'client_browser_response'; request_id: string } & (
      { ok: boolean; data: unknown } | { ok: false; error: string }
    ))

/** The fields by which an event names its turn. Each may be missing. */
export interface TurnReference {
  conversation_id?: string
  parent_conversation_id?: string
  queue_item_id?: string
  item_id?: string
  task_db_id?: string
  prompt?: string
  is_append?: boolean
}

/** Where a turn belongs, as notices tell it. */
export interface ProjectReference {
  project_id?: string
  project_name?: string
  project_icon?: string
  subproject_id?: string | null
  subproject_name?: string | null
  subproject_icon?: string | null
  conversation_title?: string
  suppress_tovin_notification?: boolean
}

interface QueueChange {
  queue?: QueueItem[]
  item?: QueueItem
  text?: string
  last_prompt_at?: number
  title?: string
  project_id?: string
  subproject_id?: string | null
}

interface Finish extends ProjectReference {
  title?: string
  status?: string
  can_resume?: boolean
  response?: string
  prompt_topic?: string
  prompt_directives?: PromptDirective[]
  model?: string
  /** ISO text. */
  finished_at?: string
  duration_seconds?: number
  unread_count?: number
}

interface Question extends ProjectReference {
  question?: string
  decision?: string
  text?: string
  title?: string
}

interface Release {
  tasks?: Record<string, ServerTask>
  html_mtime?: number
  version_code?: number
}

/** What each event carries beside its type and its {@link TurnReference}. */
export interface ChatEventFields {
  client_browser_task: {
    request_id: string
    url: string
    action?: 'fetch_page' | 'render'
    browser_action?: 'fetch_page' | 'render'
    script?: string
    headers?: Record<string, string>
    timeout?: number
  }
  prompt_edited: {
    text?: string
    message_id?: string
    db_task_id?: string
    prev_text?: string
    attachments?: Attachment[]
    reply_to?: ReplyTo | null
  }
  conversation_redirected_from_closed: { from_conversation_id?: string; to_conversation_id?: string; title?: string }
  conversation_closed: { conversation?: Conversation }
  conversation_pending_close: { conversation?: Conversation }
  conversation_updated: { conversation?: Conversation }
  parallel_task_started: {
    parallel_conversation_id?: string
    title?: string
    topic?: string
    project_id?: string
    subproject_id?: string | null
  }
  quota_switch_required: {
    current_account?: { name?: string; label?: string }
    target_account?: { id: string; name?: string; email?: string }
    wait_duration_human?: string
  }
  account_switched: { message?: string }
  already_completed: object
  reduz_incoming_call: {
    call_id: string
    remote_display_name?: string
    remote_identifier?: string
    source_channel?: string
  }
  reduz_call_ended: { call_id?: string }
  tasks_updated: { ingested_tasks?: number; ingested_replies?: number }
  crm_phone_bridge_updated: { inserted_sms?: number; inserted_calls?: number }
  crm_phone_bridge_sync_requested: { backfill_all?: boolean }
  file_bridge_job_created: { job_id?: string; label?: string }
  file_bridge_job_updated: { status?: string; match_count?: number; uploaded_count?: number }
  zen_focus_nudge: { title?: string; message?: string; nudge?: { reason?: string; task_id?: string } }
  crm_reminder_due: { title?: string; message?: string; reminder?: { summary?: string } }
  heartbeat: Release
  update_available: Release
  system_updated: Release
  server_restarted: Release
  title_updated: { title?: string }
  voice_transcribe_done: Partial<VoiceDraft>
  conv_read: object
  sidebar_ui_state_updated: { source_device_id?: string; user_id?: string; crm_accordion_open?: boolean }
  scroll_sync: { scroll_state?: ScrollState }
  code_tunnel_waiting: { position?: number; queue_total?: number; message?: string }
  code_tunnel_active: { model?: string }
  code_tunnel_idle: object
  service_reloading: { message?: string }
  service_resumed: { message?: string }
  queue_popped: { item?: QueueItem }
  queue_sync: QueueChange
  queue_updated: QueueChange
  ack: {
    status?: string
    project_id?: string
    subproject_id?: string | null
    title?: string
    started_at?: number
    last_prompt_at?: number
    retry_count?: number
    prompt_directives?: PromptDirective[]
    baseline_step_max?: number
  }
  chat_task_started: { prompt_directives?: PromptDirective[]; baseline_step_max?: number }
  sync_state: { tasks?: Record<string, ServerTask>; task?: ServerTask; last_finished?: ServerTask }
  init: { old_conversation_id?: string; model?: string; is_parallel?: boolean; title?: string }
  step_update: ProjectReference & {
    model?: string
    step_index?: number
    text_delta?: string
    thought?: string
    is_full_thought?: boolean
    tool?: ToolCall
    tool_call?: ToolCall
    duration_seconds?: number
  }
  recovering: { model?: string; message?: string; attempt?: number; max_retries?: number }
  done: Finish
  result: Finish
  appending_prompt: {
    added_prompt?: string
    is_edit?: boolean
    message_id?: string
    prev_prompt?: string
    attachments?: Attachment[]
    reply_to?: ReplyTo | null
    partial_text?: string
    thought?: string
    tool_calls?: ToolCall[]
    started_at?: number
    last_prompt_at?: number
  }
  cancelled: { model?: string }
  error: { model?: string; message?: string; can_resume?: boolean; finished_at?: string }
  context_heavy_warning: { tokens?: number; message?: string; health?: unknown }
  performance_maintenance_completed: { result?: { actions_taken?: string[] } }
  agent_question: Question
  ask_question: Question
  agent_decision: Question
  decision: Question
}

export type ChatEventType = keyof ChatEventFields

/** One event of the given type, as it arrives on the chat socket. */
export type ChatEventOf<Type extends ChatEventType> = { type: Type } & TurnReference & ChatEventFields[Type]

export type ChatEvent = { [Type in ChatEventType]: ChatEventOf<Type> }[ChatEventType]
