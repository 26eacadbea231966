import type { AttachmentSource } from '../contract'

/** The page's hidden file inputs, each behind an entry of the attachment menu. */
export const fileInputs: Record<AttachmentSource, { id: string; accept: string; isMultiple: boolean }> = {
  camera: { id: 'tovin-native-camera-input', accept: 'image/*', isMultiple: false },
  image: { id: 'tovin-native-image-input', accept: 'image/*,video/*', isMultiple: true },
  zip: {
    id: 'tovin-native-zip-input',
    accept: '.zip,application/zip,application/x-zip-compressed,application/octet-stream,*/*',
    isMultiple: true,
  },
  file: {
    id: 'tovin-native-file-input',
    accept: '*/*,.zip,.rar,.7z,.tar,.gz,.pdf,.doc,.docx,.xls,.xlsx,.csv,.txt,.md,.json',
    isMultiple: true,
  },
}

export const fileInputOf = (source: AttachmentSource) =>
  document.getElementById(fileInputs[source].id) as HTMLInputElement | null
