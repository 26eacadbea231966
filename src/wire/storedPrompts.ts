import type { Attachment } from './attachments'
import type { ReplyTo } from './prompts'

// What a device has stored of a prompt may be damaged, or written by an older page. What cannot be ours counts as
// absent: it must hold up no other prompt.

export const storedText = (value: unknown): string => (typeof value === 'string' ? value : '')

export const storedFiles = (value: unknown): Attachment[] =>
  Array.isArray(value) ? value.filter((file) => typeof file?.url === 'string') : []

/** Where there is no list, the server's counts. */
export const storedFilesIfAny = (value: unknown) => (value ? storedFiles(value) : undefined)

export const storedReply = (value: unknown): ReplyTo | null =>
  typeof value === 'object' && !Array.isArray(value) ? (value as ReplyTo | null) : null
