import { nextStamp, randomBase36 } from '@/platform/ids'
import { taskCardOf } from '@/text/taskCard'
import type { QueueItem } from '@/wire/prompts'
import { queuedCard } from './cards'
import type { PromptOutcome } from '../contract'
import { type Accepted, type SendingSteps, type Neighbours } from './steps'

/** The prompt waits behind the turns that were asked for before it. */
export function createQueueing(workspace: Neighbours, { isOnScreen, upload, tellFailedUpload, settle }: SendingSteps) {
  function wait(accepted: Accepted): PromptOutcome {
    const { conversationId, projectId, subprojectId, files } = accepted
    const { conversations, queue, reading } = workspace
    const stamp = nextStamp()
    const item: QueueItem = {
      id: `msg_queue_${stamp}_${randomBase36(4)}`,
      text: accepted.text,
      attachments: files.map(workspace.attachments.cleanAttachmentItem),
      reply_to: accepted.reply,
      status: 'queued',
      created_at: new Date(stamp).toISOString(),
      ...(accepted.prompt.isVoice && { _isVoicePrompt: true }),
    }
    reading.autoScrollPausedByConv[conversationId] = true
    if (isOnScreen(conversationId)) settle(conversationId)
    void queue.addToQueue(item, { conversationId, projectId, subprojectId })
    if (isOnScreen(conversationId)) {
      const { messages } = conversations
      if (!messages.value.some(({ id }) => id === item.id))
        messages.value.push({ ...queuedCard(item), ...taskCardOf(item.text, accepted.prompt.taskCard) })
      reading.showOwnPrompt()
    }
    conversations.touchConversationPromptTime(conversationId, undefined, null, projectId, subprojectId)
    if (files.some(isStillLocal)) void replaceLocalFiles(accepted, item)
    return { outcome: 'queued', conversationId, cardId: item.id, detail: '' }
  }

  /** The entry left with addresses that only this page can open; the server's take their place. */
  async function replaceLocalFiles({ conversationId, files }: Accepted, item: QueueItem) {
    const { arrived, failure } = await upload(files)
    const byId = new Map(arrived.map((file) => [file.id, file]))
    const { attachments, conversations, queue } = workspace
    const waiting = queue.messageQueue.value.find(({ id }) => id === item.id)
    // An edit may have taken files away meanwhile, or be open on them now.
    const attachedNow = (waiting ?? item).attachments ?? []
    const changed = attachedNow.map((file) => byId.get(file.id) ?? file)
    for (const file of attachments.attachedFiles.value) Object.assign(file, byId.get(file.id))
    const card = conversations.messages.value.find(({ id }) => id === item.id)
    if (card) card.attachments = changed
    await queue.changeInQueue(conversations.currentIdOf(conversationId), item.id, { attachments: changed })
    if (failure) tellFailedUpload(failure)
  }

  return wait
}

const isStillLocal = ({ file, path, url }: Accepted['files'][number]) =>
  Boolean(file) && !(path && url?.startsWith('/api/uploads/'))
