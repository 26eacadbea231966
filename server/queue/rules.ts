import type { QueueItem } from '../../src/wire/prompts.ts'

/** An entry of a queue as it is kept. */
export interface Entry extends QueueItem {
  conversation_id: string
  /** Not known of an entry that came with a whole list. */
  project_id?: string
  subproject_id?: string | null
  model?: string
  asked_by?: string
  seq_id: number
  /** When the entry was opened for editing, in epoch milliseconds. */
  editing_since?: number
}

/** After so long an edit that nobody ended holds its entry back no more. */
export const longestEdit = 5 * 60 * 1000

const editedAt = ({ updated_at }: QueueItem) => Date.parse(updated_at ?? '') || 0
const isUploading = ({ attachments }: QueueItem) => attachments?.some(({ url }) => url?.startsWith('blob:')) ?? false

/** The entry may run: nobody is writing it, speaking it or uploading its files. */
export function isReady(entry: Entry, now: number): boolean {
  const isEditing = entry.is_editing && now - (entry.editing_since ?? now) < longestEdit
  return !isEditing && !entry._isVoiceTranscribing && !isUploading(entry)
}

/**
 * A list of another device may be older than what is kept here. The later edit wins; finished words win over a
 * recording, and uploaded files over those that only the sender can see.
 */
export function mergeEntry(kept: Entry, told: QueueItem): Entry {
  const isOlder = editedAt(told) < editedAt(kept) || Boolean(told._isVoiceTranscribing && !kept._isVoiceTranscribing)
  const words = isOlder ? kept : told
  const keepsFiles = !told.attachments || (isUploading(told) ? !isUploading(kept) : isOlder && !isUploading(kept))
  return {
    ...kept,
    text: words.text,
    reply_to: words.reply_to ?? null,
    updated_at: words.updated_at,
    attachments: keepsFiles ? kept.attachments : told.attachments,
    _isVoicePrompt: kept._isVoicePrompt || told._isVoicePrompt,
    _isVoiceTranscribing: words._isVoiceTranscribing,
  }
}

export interface Circumstances {
  now: number
  isSequential: boolean
  /** Conversations with a running turn. */
  busy: Set<string>
  /** Conversations whose queue waits after a stop. */
  held: Set<string>
}

/** The entry that starts next: the first that is ready in a conversation that is free. */
export function nextToStart(entries: Entry[], { now, isSequential, busy, held }: Circumstances): Entry | undefined {
  if (isSequential && busy.size) return undefined
  return entries.find(
    (entry) => !busy.has(entry.conversation_id) && !held.has(entry.conversation_id) && isReady(entry, now),
  )
}
