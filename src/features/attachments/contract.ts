import type { Ref } from 'vue'
import type { Attachment } from '@/wire/attachments'
import type { ChatMessage } from '@/wire/conversations'

/** A file in the composer. Until it is uploaded, its address is one of this page only. */
export interface AttachedFile extends Attachment {
  /** What was picked on this device; gone after a reload. */
  file?: File
  isUploading?: boolean
  uploadError?: string | null
  /** How often the server has answered that it could not take it. */
  failures?: number
  /** Its upload, unless that failed and may go again. */
  uploadPromise?: Promise<AttachedFile> | null
}

/** What goes along with a prompt: picked, photographed, pasted or shared into the composer, and uploaded at once. */
export interface Attachments extends AttachedFiles, Records, Webcam, Pasting {}

export interface AttachedFiles {
  /** One list for the page: it stays where it is when another conversation is opened. */
  attachedFiles: Ref<AttachedFile[]>
  /** Attaches a file and begins to upload it. */
  addAttachedFile(file: File, name?: string, type?: string, isImage?: boolean): AttachedFile
  removeAttachment(index: number): void
  /** The same for the files of a prompt that is written somewhere else. */
  attachTo(
    list: AttachedFile[],
    idPrefix: string,
    file: File,
    name?: string,
    type?: string,
    isImage?: boolean,
  ): AttachedFile
  detachFrom(list: AttachedFile[], index: number): void
  /** Files are on their way to the server: of the composer, or of a prompt that was sent. */
  isUploading(): boolean
  /**
   * Gets a file to the server, once; resolves to the same record, whose `uploadError` tells of a failure. Asked again,
   * it tries again, unless the server has refused that file.
   */
  uploadAttachmentFile(attachment: AttachedFile): Promise<AttachedFile>
  /** Nobody wants it any more: on a slow line it would hold up the others. */
  endUpload(attachment: AttachedFile): void
}

/** What can be said of files that go along, or went. */
interface Records {
  /** The form that crosses the wire. */
  cleanAttachmentItem(attachment: Partial<AttachedFile>): Attachment
  /** The first of all records that mean the same file. */
  deduplicateAttachments(list: Attachment[]): Attachment[]
  mergeAttachments(existing: Partial<AttachedFile>[] | null, incoming: Partial<AttachedFile>[] | null): Attachment[]
  /** The files of a message, also when only its stored text names them. */
  getEffectiveMessageAttachments(message: ChatMessage | null | undefined): Attachment[]
  /** Where the whole file is; empty when it has no address that may be opened. */
  getAttachmentFullUrl(attachment: Partial<Attachment>): string
  /** A small picture of it. */
  getAttachmentThumbUrl(attachment: Partial<Attachment>): string
  formatFileSize(bytes: number | null | undefined): string
}

export type AttachmentSource = 'camera' | 'image' | 'zip' | 'file'

/** The camera of a computer, in a dialog. Phones have their own. */
interface Webcam {
  showCameraModal: Ref<boolean>
  cameraError: Ref<string>
  /** Shows what the camera sees. */
  webcamVideo: Ref<HTMLVideoElement | null>
  openWebcamModal(): Promise<void>
  capturePhotoFromWebcam(): Promise<void>
  closeCameraModal(): void
  stopCameraStream(): void
  triggerFallbackCameraInput(): void
}

interface Pasting {
  /** What was pasted or dropped into a field for prompts. */
  handlePaste(event: ClipboardEvent | DragEvent): void
  /** Looks for something on the clipboard in every way that this device offers. */
  pasteFromClipboardToChat(): Promise<void>
  /** Attaches a file; the repository lab takes it too while it is open. */
  attachFileToChatAndDuviVoz(file: Blob, name?: string, type?: string, isImage?: boolean): AttachedFile
  /** Attaches the picture at this address; resolves to whether there was one. */
  dataUrlOrBlobUrlToFile(address: unknown, namePrefix?: string): Promise<boolean>
  /** Takes pictures that a keyboard has put into the prompt's field out of it, and attaches them. */
  extractEmbeddedImagesFromChatInput(field?: HTMLElement | null): boolean
  insertPlainTextIntoChatInput(text: string): void
  /** Files that are pasted anywhere else on the page go into the composer, too. */
  startPasting(): void
}
