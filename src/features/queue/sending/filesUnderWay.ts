import { awaitsWords, SPOKEN_LEAVES_WITHIN_MS } from '@/text/prompts/spokenPrompts'
import { type Attachment, isLocalFile } from '@/wire/attachments'
import type { Workspace } from '@/workspace'
import type { KeptLists } from '../lists/keptLists'
import { hasFilesUnderWay, type KeptItem, timeOf } from '../lists/mergeQueue'
import type { createSender } from './sender'

/** How far another device has come is not for us to say. */
const isOwn = ({ _projectId }: KeptItem) => _projectId !== undefined
const awaitsFiles = (item: KeptItem) => isOwn(item) && hasFilesUnderWay(item)

const isSpoken = (item: KeptItem) =>
  isOwn(item) && awaitsWords(item) && Date.now() - timeOf(item.created_at) < SPOKEN_LEAVES_WITHIN_MS

/**
 * The server starts no prompt whose files or words are on their way, but it would start the next one. What was written
 * later stays here until they are there.
 */
export function upToUnfinished(list: KeptItem[]): KeptItem[] {
  const first = list.findIndex((item) => awaitsFiles(item) || isSpoken(item))
  return first < 0 ? list : list.slice(0, first + 1)
}

const notice = 'Dosya Ulaşmadı'

/** Puts uploaded files in their place. A prompt does not wait for one that will never come. */
export function createQueuedFiles(
  workspace: Pick<Workspace, 'conversations' | 'queue' | 'toast'>,
  lists: KeptLists,
  { returnToWriter }: Pick<ReturnType<typeof createSender>, 'returnToWriter'>,
) {
  async function attachUploadedFiles(conversationId: string, id: string, uploaded: Attachment[]) {
    const item = lists.find(conversationId, id)
    if (!item) return workspace.queue.changeInQueue(conversationId, id, { attachments: uploaded })
    const files = (item.attachments ?? []).map((file) => uploaded.find((one) => one.id === file.id) ?? file)
    const attachments = files.filter((file) => !isLocalFile(file))
    const lost = files.filter(isLocalFile).map(({ name }) => `"${name}"`)
    if (lost.length && !attachments.length && !item.text) {
      await workspace.queue.withdrawFromQueue(conversationId, id)
      return returnToWriter(conversationId, item, `${lost.join(', ')} sunucuya ulaşmadı.`)
    }
    const card = workspace.conversations.messages.value.find((message) => message.id === id)
    if (card) card.attachments = attachments
    if (lost.length)
      workspace.toast.showGuideToast(`${lost.join(', ')} sunucuya ulaşmadı; istem onsuz gönderiliyor.`, notice, '📎')
    await workspace.queue.changeInQueue(conversationId, id, { attachments })
  }

  /** The page that was uploading them has ended. Another tab may be that page, and live. */
  async function goWithoutLostFiles(conversationId: string, isUploadedHere: (id: string) => boolean) {
    for (const item of lists.listOf(conversationId).filter(awaitsFiles)) {
      if (isUploadedHere(item.id)) continue
      const canCome = await Promise.all(item.attachments!.filter(isLocalFile).map(({ url }) => isAlive(url)))
      if (!canCome.every(Boolean)) await attachUploadedFiles(conversationId, item.id, [])
    }
  }

  return { attachUploadedFiles, goWithoutLostFiles }
}

const isAlive = (address: string) =>
  fetch(address).then(
    ({ ok }) => ok,
    () => false,
  )
