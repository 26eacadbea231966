import type { Attachment } from './attachments'

/** The message that a prompt answers, with enough of it to find and to understand it again. */
export interface ReplyTo {
  id?: string
  /** The conversation whose composer holds the reply. */
  conv_id?: string
  /** The conversation in which the quoted message lives. */
  origin_conv_id?: string
  origin_project_id?: string
  origin_subproject_id?: string | null
  origin_project_name?: string
  origin_title?: string
  sender?: Sender
  snippet?: string
  text_prefix?: string
  context_text?: string
  /** The prompt of the quoted answer, then the answer. */
  chain?: ReplyChainNode[]
  /** The conversation that the prompt was sent to; only on the copy that left the composer. */
  target_conv_id?: string
}

export interface ReplyChainNode {
  id?: string
  conv_id?: string
  sender?: Sender
  snippet?: string
  text_prefix?: string
  context_text?: string
}

export type Sender = 'user' | 'tovin'

/** Something the server was told beside the prompt's own words, shown as a badge. */
export interface PromptDirective {
  kind: string
  badge?: string
  label?: string
  content: string
}

/** The body of a send or an append: the same over the socket and over HTTP. */
export interface PromptPayload {
  action: 'send' | 'append'
  /**
   * The id of the user's card, by which every event of the turn names it again. An append gets one on its way out, by
   * which the server knows a copy.
   */
  item_id?: string
  prompt: string
  attachments: Attachment[]
  reply_to: ReplyTo | null
  conversation_id: string
  project_id: string
  subproject_id: string | null
  /** Only a title that the user chose. */
  title?: string | null
  effort: string
  model: string
}

/** What the server answers to a prompt. */
export interface PromptReceipt {
  /** The conversation that took the prompt. */
  conversation_id?: string
  redirected_from_closed?: boolean
  target_title?: string
}

/** A prompt that waits behind the running turn of its conversation. */
export interface QueueItem {
  id: string
  text: string
  attachments?: Attachment[]
  reply_to?: ReplyTo | null
  status?: 'queued'
  /** ISO text on the device, epoch seconds from the server. */
  created_at?: string | number
  updated_at?: string
  is_editing?: boolean
  is_edited?: boolean
  position?: number
  seq_id?: number
  _orderIdx?: number
  _isVoicePrompt?: boolean
  _isVoiceTranscribing?: boolean
  _isEdited?: boolean
  /** Only the device on which the prompt was written keeps its place. */
  _projectId?: string
  _subprojectId?: string | null
}

export const isWrittenHere = ({ _projectId }: QueueItem) => _projectId !== undefined
