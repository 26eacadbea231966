import { type Attachment, isLocalFile } from '@/wire/attachments'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '@/features/attachments/contract'
import type { QueueList } from '../lists/queueList'
import { awaitsFiles } from './filesUnderWay'

const notice = 'Dosya Ulaşmadı'

/** Puts uploaded files in their place. A prompt does not wait for one that will never come. */
export function createQueuedFiles(
  workspace: Pick<Workspace, 'attachments' | 'conversations' | 'queue' | 'toast'>,
  list: QueueList,
) {
  /** What this page uploads, by the prompts that wait for it. */
  const underWay = new Map<string, AttachedFile[]>()

  async function awaitFiles(
    conversationId: string,
    id: string,
    files: AttachedFile[],
    upload: Promise<{ arrived: Attachment[] }>,
  ) {
    underWay.set(id, files)
    const { arrived } = await upload
    underWay.delete(id)
    // An edit may be open on them now.
    for (const file of workspace.attachments.attachedFiles.value)
      Object.assign(
        file,
        arrived.find(({ id: one }) => one === file.id),
      )
    await attach(workspace.conversations.currentIdOf(conversationId), id, arrived)
  }

  async function attach(conversationId: string, id: string, uploaded: Attachment[]) {
    const item = list.find(conversationId, id)
    if (!item) return workspace.queue.changeInQueue(conversationId, id, { attachments: uploaded })
    const files = (item.attachments ?? []).map((file) => uploaded.find((one) => one.id === file.id) ?? file)
    const attachments = files.filter((file) => !isLocalFile(file))
    const lost = files.filter(isLocalFile).map(({ name }) => `"${name}"`)
    if (lost.length && !attachments.length && !item.text) {
      await workspace.queue.withdrawFromQueue(conversationId, id)
      return list.returnToWriter(conversationId, item, `${lost.join(', ')} sunucuya ulaşmadı.`)
    }
    const card = workspace.conversations.messages.value.find((message) => message.id === id)
    if (card) card.attachments = attachments
    if (lost.length)
      workspace.toast.showGuideToast(`${lost.join(', ')} sunucuya ulaşmadı; istem onsuz gönderiliyor.`, notice, '📎')
    await workspace.queue.changeInQueue(conversationId, id, { attachments })
  }

  /** The page that was uploading them has ended. Another tab may be that page, and live. */
  async function goWithoutLostFiles(conversationId: string) {
    for (const item of list.listOf(conversationId).filter(awaitsFiles)) {
      if (underWay.has(item.id)) continue
      const canCome = await Promise.all(item.attachments!.filter(isLocalFile).map(({ url }) => isAlive(url)))
      if (!canCome.every(Boolean)) await attach(conversationId, item.id, [])
    }
  }

  /** Nobody waits for them any more. */
  const endUploads = (ids: string[]) =>
    ids.flatMap((id) => underWay.get(id) ?? []).forEach(workspace.attachments.endUpload)

  return { awaitFiles, goWithoutLostFiles, endUploads }
}

const isAlive = (address: string) =>
  fetch(address).then(
    ({ ok }) => ok,
    () => false,
  )
