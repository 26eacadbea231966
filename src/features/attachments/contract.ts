import type { Ref } from 'vue'
import type { Attachment } from '@/wire/attachments'

/** A file in the composer. Until it is uploaded, its address is one of this page only. */
export interface AttachedFile extends Attachment {
  /** What was picked on this device; gone after a reload. */
  file?: File
  isUploading?: boolean
  uploadError?: string | null
}

/** What goes along with a prompt. */
export interface Attachments {
  attachedFiles: Ref<AttachedFile[]>
  /** Gets a file to the server, once; resolves to the same record, whose `uploadError` tells of a failure. */
  uploadAttachmentFile(attachment: AttachedFile): Promise<AttachedFile>
  /** The form that crosses the wire. */
  cleanAttachmentItem(attachment: Partial<AttachedFile>): Attachment
  /** The first of all records that mean the same file. */
  deduplicateAttachments(list: Attachment[]): Attachment[]
  mergeAttachments(existing: Partial<AttachedFile>[] | null, incoming: Partial<AttachedFile>[] | null): Attachment[]
  /** Takes pictures that a keyboard has put into the prompt's field out of it, and attaches them. */
  extractEmbeddedImagesFromChatInput(field: HTMLElement | null): boolean
  /** What was pasted or dropped into the prompt's field. */
  handlePaste(event: ClipboardEvent | DragEvent): void
}
