import type { Ref } from 'vue'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '../attachments/contract'
import type { Draft } from '../composer/contract'
import type { FileTarget, ViewedFile } from './viewedFile'

/** The way into the document viewer, and what others must know of it. */
export interface Documents {
  showMdViewerModal: Ref<boolean>
  showMdViewerAttachmentMenu: Ref<boolean>
  /** The document that was opened last, and from which conversation: what is asked belongs to both. */
  askedAbout: Ref<string>
  /** Names it in the first line of what is asked. */
  documentLine: Ref<string>
  /** Stays when the viewer closes, and when the page does; only a successful send empties it. */
  mdViewerPrompt: Ref<string>
  mdViewerAttachedFiles: Ref<AttachedFile[]>
  mdViewerIsSending: Ref<boolean>
  /** The recording that runs was started in the viewer, so its words belong there. */
  isMdViewerRecording: Ref<boolean>
  /** Opens a file of the server's, by its path or its address; `entry` is a file in the archive there. */
  openMdViewerModal(target: string | null | undefined, entry?: string): Promise<void>
  closeMdViewerModal(): void
  sendMdViewerPrompt(mode?: ViewerSendMode): Promise<void>
  /** An earlier page had this in the box. What was pressed not long ago goes out, the rest comes to stand there again. */
  takeBackQuestion(question: Draft, isYoung: boolean): Promise<void>
}

/** The document viewer: one window for every kind of file, and a box to ask about what one sees. */
export interface DocumentViewer extends Documents, Viewing, PromptBox, Speaking, FileActions {}

/** What the viewer's own parts see of the application: in place of the way in, the viewer. */
export type ViewerWorkspace = Omit<Workspace, 'documents'> & { documents: DocumentViewer }

interface Viewing {
  /** The window fills the screen, also the next time. */
  mdViewerIsFullscreen: Ref<boolean>
  /** An HTML page is shown as such, or its source. */
  htmlViewMode: Ref<'render' | 'source'>
  /** The pages of a PDF are shown as pictures, or their text. */
  pdfViewMode: Ref<'render' | 'text'>
  mdViewerFile: Ref<ViewedFile>
  /** Loads the file again. */
  reloadMdViewerFile(): Promise<void>
  /** Copies what the document says, or its path where it says nothing. */
  copyMdViewerContent(): Promise<void>
  copyMdViewerPath(): Promise<void>
  copyMdViewerFilePathOnly(): Promise<void>
}

/** "direct" starts at once, or waits where a turn is in its way. */
export type ViewerSendMode = 'direct' | 'queue' | 'append'

/** Asks about the document, in the conversation that was open when the viewer opened. */
interface PromptBox {
  mdViewerOriginConvId: Ref<string>
  mdViewerOriginConvTitle: Ref<string>
  mdViewerOriginConvIsClosed: Ref<boolean>
  /** The viewer's hidden file inputs, while it is drawn. */
  mdViewerFileInputRef: Ref<HTMLInputElement | null>
  mdViewerCameraInputRef: Ref<HTMLInputElement | null>
  addMdViewerAttachedFile(file: File, name?: string, type?: string, isImage?: boolean): AttachedFile
  removeMdViewerAttachment(index: number): void
  openMdViewerFilePicker(accept?: string): void
  openMdViewerCamera(): void
  onMdViewerFileSelected(event: Event): void
  pasteFromClipboardToMdViewer(): Promise<void>
}

/** The same by voice. What was said comes to stand in the box. */
interface Speaking {
  mdViewerVoiceRecordSec: Ref<number>
  startMdViewerVoiceRecording(): Promise<void>
  /** A recording begins while the viewer is open: counts its seconds. */
  countMdViewerRecording(): void
  finishMdViewerVoiceToDraft(): Promise<void>
  finishMdViewerVoiceAndSend(mode?: ViewerSendMode): Promise<void>
  /** Drops the recording, or the transcript that is on its way. */
  cancelMdViewerVoice(): void
  /** The recording is over: stops counting and forgets that it was started here. */
  clearMdViewerVoiceTimer(): void
}

/** Takes a document out of the viewer. Without a target, each is about the document on show. */
interface FileActions {
  isDownloadingFile: Ref<boolean>
  openInNewTab(target?: FileTarget): void
  /** Opens it with an app of the phone, else in a new tab, to be read or printed. */
  printViewerDocument(target?: FileTarget): void
  /** Saves it on the device. */
  downloadViewerFile(target?: FileTarget): Promise<void>
  copyHtmlCode(): Promise<void>
  /** The one listener for clicks on a rendered document. */
  handleModalBodyClick(event: MouseEvent): void
}
