import { ref } from 'vue'
import type { Attachment, ExtractedFile } from '@/wire/attachments'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '../attachments/contract'
import type { ZipContents, ZipPreviewData } from './contract'

interface ContentsReply {
  files?: ExtractedFile[]
  file_count?: number
  zip_size?: number
  total_uncompressed_size?: number
}

export function createZipContents(workspace: Pick<Workspace, 'server' | 'zipPreview'>): ZipContents {
  const { showZipPreviewModal } = workspace.zipPreview
  const activeZipAttachment = ref<AttachedFile | null>(null)
  const isLoadingZipPreview = ref(false)
  const zipPreviewData = ref(knownContents({}))
  /** An answer that was overtaken by a later question is not heard. */
  let lastQuestion = 0

  function openZipPreviewModal(attachment: Attachment | null | undefined) {
    if (!attachment) return
    activeZipAttachment.value = attachment
    void initZipData(attachment)
  }

  async function initZipData(attachment: Attachment) {
    const question = ++lastQuestion
    zipPreviewData.value = knownContents(attachment)
    const place = placeOnServer(attachment)
    isLoadingZipPreview.value = place !== null
    if (!place) return
    const { ok, body, status } = await workspace.server.get<ContentsReply>(`/api/chat/zip-contents?${place}`)
    if (question !== lastQuestion) return
    isLoadingZipPreview.value = false
    if (ok && body) zipPreviewData.value = completed(zipPreviewData.value, body)
    else console.warn('ZIP önizleme listesi alınamadı:', status)
  }

  function closeZipPreviewModal() {
    lastQuestion++
    showZipPreviewModal.value = false
    activeZipAttachment.value = null
    isLoadingZipPreview.value = false
  }

  return {
    showZipPreviewModal,
    activeZipAttachment,
    isLoadingZipPreview,
    zipPreviewData,
    openZipPreviewModal,
    initZipData,
    closeZipPreviewModal,
  }
}

const entriesOf = (files: ExtractedFile[] | undefined) =>
  (Array.isArray(files) ? files : []).map((file) => (typeof file === 'string' ? { name: file } : file))

/** What the attachment itself tells. */
function knownContents(attachment: Partial<Attachment>): ZipPreviewData {
  const files = entriesOf(attachment.extracted_files)
  return {
    filename: attachment.name || attachment.filename || 'Arşiv.zip',
    zip_size: Number(attachment.size) || 0,
    total_uncompressed_size: 0,
    file_count: attachment.extracted_count || files.length,
    files,
  }
}

/** An archive that is still being uploaded lies nowhere yet. */
function placeOnServer({ url, previewUrl, path }: Attachment): string | null {
  const address = url || previewUrl || ''
  if (address.startsWith('/api/uploads/')) return `url=${encodeURIComponent(address)}`
  return path ? `path=${encodeURIComponent(path)}` : null
}

const completed = (known: ZipPreviewData, told: ContentsReply): ZipPreviewData => ({
  ...known,
  files: told.files?.length ? entriesOf(told.files) : known.files,
  file_count: told.file_count ?? known.file_count,
  zip_size: told.zip_size || known.zip_size,
  total_uncompressed_size: told.total_uncompressed_size || known.total_uncompressed_size,
})
