import type { Attachment } from './attachments.ts'
import type { ReplyTo } from './prompts.ts'

/** A spoken prompt in words, as the server gives it out: in reply to a recording, as an event, and on request. */
export interface VoiceDraft {
  request_id: string
  prompt: string
  status?: 'done' | 'cancelled'
  created_at?: number
  duration_seconds?: number
  conversation_id?: string
  conversation_title?: string
  project_id?: string
  subproject_id?: string | null
  item_id?: string
  reply_to?: ReplyTo | null
  attachments?: Attachment[]
  direct_send?: boolean
  direct_send_mode?: string
  /** The server has already sent, queued or added the prompt. */
  server_dispatched?: boolean
  /** It joined an earlier draft. */
  is_merged?: boolean
  is_queued?: boolean
}
