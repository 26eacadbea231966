import { randomBase36 } from '@/platform/ids'
import { localStore } from '@/platform/storage'
import { type Attachment, isLocalFile } from '@/wire/attachments'
import type { ReplyTo } from '@/wire/prompts'
import { storedFiles, storedReply, storedText } from '@/wire/storedPrompts'

/** What somebody has written and what belongs to it. */
export interface KeptDraft {
  text: string
  reply: ReplyTo | null
  attachments: Attachment[]
}

const prefix = 'tovin_kept_prompt_'
let latest = 0

/**
 * Keeps a draft that has left the field and has not arrived anywhere yet: its files are being uploaded, or an edit has
 * taken its place. Should the page end meanwhile, the next one brings it back. Answers how to forget it.
 */
export function keepDraft(draft: KeptDraft): () => void {
  // Several may come back at once, and keep their order.
  latest = Math.max(Date.now(), latest + 1)
  const key = `${prefix}${latest}_${randomBase36(4)}`
  const isUploaded = (file: Attachment) => Boolean(file.url) && !isLocalFile(file)
  const attachments = draft.attachments
    .filter(isUploaded)
    .map((file) => ({ ...file, file: undefined, uploadPromise: undefined }))
  const lostFiles = draft.attachments.filter((file) => !isUploaded(file)).map(({ name }) => name)
  localStore.writeJson(key, { ...draft, attachments, lostFiles })
  return () => localStore.remove(key)
}

interface ReturnedDraft extends KeptDraft {
  /** Names of files that ended with their page. */
  lostFiles: string[]
}

/** The drafts that an earlier page kept, oldest first. They are the caller's now. */
export function takeKeptDrafts(): ReturnedDraft[] {
  const keys = localStore.keys(prefix).toSorted()
  const drafts = keys.map((key) => localStore.readJson<Partial<ReturnedDraft>>(key))
  localStore.remove(...keys)
  return drafts
    .filter((draft) => draft !== null && typeof draft === 'object')
    .map(({ text, reply, attachments, lostFiles }) => ({
      text: storedText(text),
      reply: storedReply(reply),
      attachments: storedFiles(attachments),
      lostFiles: Array.isArray(lostFiles) ? lostFiles.map(storedText).filter(Boolean) : [],
    }))
}

/** What was written first stands first. */
export const joinTexts = (...texts: string[]) => texts.filter((text) => text.trim()).join(APART)

/** Whether the text stands there unchanged, as it was joined. */
export const isPartOf = (joined: string, text: string) => `${APART}${joined}${APART}`.includes(APART + text + APART)

const APART = '\n\n'
