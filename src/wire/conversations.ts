import type { Attachment } from './attachments'
import type { PromptDirective, QueueItem, ReplyTo, Sender } from './prompts'
import type { ServerTask, ToolCall } from './tasks'

/** A conversation as the server lists it. Times are epoch seconds. */
export interface Conversation {
  id: string
  /** It has begun on this page, and the server may still give it another id. */
  isUnlisted?: boolean
  title?: string
  /** The user chose the title: only then does a send pass it on. */
  custom_title?: boolean
  project_id?: string
  subproject_id?: string | null
  msg_count?: number
  turn_count?: number
  mtime?: number
  last_prompt_at?: number
  last_response_at?: number
  updated_at?: number
  last_read_at?: number
  is_running?: boolean
  tunnel_state?: 'waiting' | 'processing' | 'idle'
  queue_position?: number
  queue_total?: number
  locked_file?: string | null
  queued_prompts_count?: number
  has_unread_response?: boolean
  unread_count?: number
  is_closed?: boolean
  /** Closes when the running answer and the queue are done. */
  pending_close?: boolean
  closed_at?: number | null
  is_vaulted?: boolean
  part_number?: number
  parent_conv_id?: string
  family_root_id?: string
  stateless?: boolean
  is_stateless?: boolean
  no_context?: boolean
  is_crm_contact_chat?: boolean
  crm_contact_id?: string | null
  is_zen_room_chat?: boolean
  is_reels_lab?: boolean
  is_media_review?: boolean
  is_terminal_chat?: boolean
  input_tokens?: number
  output_tokens?: number
  total_tokens?: number
}

/** One conversation as the server opens it. */
export interface ConversationDetail extends Conversation {
  messages?: ChatMessage[]
  queue?: QueueItem[]
  active_task?: ServerTask | null
  scroll_state?: ScrollState | Record<string, never>
  had_unread_before_open?: boolean
  next_part_number?: number
}

export interface TokenUse {
  input?: number
  output?: number
  cache?: number
  total?: number
  net?: number
  context?: number
  effective_context?: number
  wire_cache?: number
}

/**
 * One card of a transcript: a prompt of the user's or an answer. Names with an underscore and the names of the second
 * half are state of this page and never sent.
 */
export interface ChatMessage {
  id: string
  sender: Sender
  text: string
  created_at?: string
  attachments?: Attachment[]
  reply_to?: ReplyTo | null
  tokens?: TokenUse
  model?: string
  duration?: number
  db_task_id?: string
  prompt_directives?: PromptDirective[]
  thought?: string
  toolCalls?: ToolCall[]
  isStreaming?: boolean
  finished_at_iso?: string
  can_resume?: boolean

  dbTaskId?: string
  taskId?: string
  /** On a prompt: the queue entry it stands for. On an answer: the prompt it answers. */
  queueId?: string
  isQueued?: boolean
  isDualLayerTaskCard?: boolean
  taskCardMeta?: unknown
  thoughtsByStep?: Record<string, string>
  showThought?: boolean
  showTools?: boolean
  isParallel?: boolean
  parallelConvId?: string
  parentConvId?: string
  canResume?: boolean
  isRecovering?: boolean
  recoveryMessage?: string
  _showTaskDetails?: boolean
  /** Looks like an answer, and is an approval that the factory's agents have laid before the owner. */
  _isApprovalCard?: boolean
  _isEdited?: boolean
  /** A stamp of the moment since which the server is known to have its new words. */
  _editedAt?: number
  _originalText?: string
  _originalAttachments?: Attachment[]
  _originalReplyTo?: ReplyTo | null
  _isVoicePrompt?: boolean
  _isVoiceTranscribing?: boolean
  /** A prompt that only an event or the queue has told of: who sent it may sit elsewhere. */
  _isHeard?: boolean
  _createdAtMs?: number
  _baselineStepMax?: number
  _priorTovinTexts?: string[]
  _replayGuardBuf?: string
  _replayGuardPassthrough?: boolean
  _replayGuardStrippedAny?: boolean
  _isAppending?: boolean
  /** These words of it are known already, and will still be heard. */
  _ahead?: string
  /** What was last added to its text. */
  _lastPiece?: string
  /** How it ends since it was stopped here. What its agent says until it hears of that stands above. */
  _stoppedWith?: string
  _notified?: boolean
}

/** Where a conversation's reader left it; one per conversation, shared by the user's devices. */
export interface ScrollState {
  conv_id: string
  last_message_id?: string | null
  last_message_sender?: Sender | null
  last_message_text_prefix?: string | null
  last_message_index?: number | null
  msg_offset_ratio?: number
  msg_pixel_offset?: number
  is_near_bottom?: boolean
  user_scrolled_up?: boolean
  scroll_ratio?: number
  scroll_top?: number
  had_ongoing_on_close?: boolean
  has_unseen_responses?: boolean
  lock_prompt_on_open?: boolean
  first_unseen_prompt_text?: string | null
  first_ongoing_msg_id?: string | null
  first_ongoing_prompt_text?: string | null
  device_id?: string
  timestamp?: number
  has_unseen?: boolean
  last_answered_prompt_text?: string | null
  ongoing_prompt_text?: string | null
}
