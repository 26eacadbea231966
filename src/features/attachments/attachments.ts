import { ref, toRaw } from 'vue'
import { later, offer } from '@/platform/later'
import { formatFileSize } from '@/text/fileSize'
import { attachmentsIn } from '@/text/prompts/envelope'
import type { Attachment } from '@/wire/attachments'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import { getAttachmentFullUrl, getAttachmentThumbUrl } from './addresses'
import type { Attachments } from './contract'
import { createPasting } from './clipboard/pasting'
import { createAttachedFiles } from './uploading'
import { cleanAttachmentItem, deduplicateAttachments, mergeAttachments } from './wireForm'

type Neighbours = Pick<
  Workspace,
  'attachments' | 'composer' | 'lab' | 'server' | 'shares' | 'toast' | 'updates' | 'users' | 'voice'
>

export function createTovinAttachmentsModule(workspace: Neighbours): Attachments {
  const readClipboard = later(async () =>
    (await import('./clipboard/readingClipboard')).createClipboardReading(workspace),
  )
  const webcam = later(async () => (await import('./camera/webcam')).createWebcam(workspace))
  return {
    ...createAttachedFiles(workspace),
    showCameraModal: ref(false),
    cameraError: ref(''),
    webcamVideo: ref(null),
    ...offer(
      webcam,
      'openWebcamModal',
      'capturePhotoFromWebcam',
      'closeCameraModal',
      'stopCameraStream',
      'triggerFallbackCameraInput',
    ),
    ...createPasting(workspace),
    pasteFromClipboardToChat: async () => (await readClipboard())(),
    cleanAttachmentItem,
    deduplicateAttachments,
    mergeAttachments,
    getEffectiveMessageAttachments,
    getAttachmentFullUrl,
    getAttachmentThumbUrl,
    formatFileSize,
  }
}

function getEffectiveMessageAttachments(message: ChatMessage | null | undefined): Attachment[] {
  if (message?.attachments?.length) return message.attachments
  const stored = attachmentsIn(message?.text)
  // Kept on the message, so that its text is read once. Nothing has changed for whoever looks at the message.
  if (message && stored.length) toRaw(message).attachments = stored
  return stored
}
