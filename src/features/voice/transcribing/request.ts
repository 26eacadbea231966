import type { Attachment } from '@/wire/attachments'
import type { ReplyTo } from '@/wire/prompts'
import type { AttachedFile } from '@/features/attachments/contract'
import type { VoiceSendMode } from '../contract'
import type { VoiceDraftState } from '../draft/draftCard'

/** What a recording was made for. Whatever happens on the screen until its words are there, this decides. */
export interface VoiceRequestMeta {
  requestId: string
  /** The account of its speaker: the recordings of all who work at a device lie together. */
  writer?: string
  /** Where the recording began; empty for a draft from a new chat. */
  originConvId: string
  originConvTitle: string
  originProjId: string
  originSubId: string | null
  /** The words replace the text at hand, which the server works into them. */
  isRefiningNow: boolean
  /** The prompt that was open for editing, and whether it still waits. */
  editingTargetId: string | null
  isEditingQueued: boolean
  /** The card, and maybe the queue entry, that holds the place of the words. */
  placeholderQueueId: string | null
  /** The prompt leaves as soon as its words are there. */
  directSendAfter: boolean
  directSendMode: VoiceSendMode | 'edit_queued'
  /** It was spoken about a document. */
  isForViewer: boolean
  askedAbout?: string
  documentLine?: string
  reply_to: ReplyTo | null
  attachments: Attachment[]
  /** These two are not in the composer any more. */
  tookThemAlong: boolean
  /** Epoch seconds. */
  startedAt: number
}

/** A recording with all that the server needs to know about it. */
export interface Speech {
  meta: VoiceRequestMeta
  sound: Blob | null
  hint: string
  /** The text that the words correct. */
  existingDraft: string
}

/** What the composer held when a prompt left it. */
export interface Left {
  text: string
  card: VoiceDraftState | null
  attachments: AttachedFile[]
  replyTo: ReplyTo | null
}

export interface VoiceRequest extends Speech {
  /** The composer waits for the words, and shows it. */
  holdsComposer: boolean
  left: Left | null
  /** A card stands in the conversation for the words that are not there yet. */
  hasPlace: boolean
  /** Files that did not get to the server. */
  lost: AttachedFile[]
  abort: AbortController
}
