import { nextStamp, stampedId } from '@/platform/ids'
import { waitingCard } from '@/wire/cards'
import type { QueueItem } from '@/wire/prompts'
import type { PromptOutcome } from '../contract'
import { type Accepted, type SendingSteps, type Neighbours } from './steps'

/** The prompt waits behind the turns that were asked for before it. */
export function createQueueing(workspace: Neighbours, { isOnScreen, upload, settle, markDraftSent }: SendingSteps) {
  function wait(accepted: Accepted): PromptOutcome {
    const { conversationId, projectId, subprojectId, files } = accepted
    const { conversations, queue, reading } = workspace
    const item: QueueItem = {
      id: `msg_queue_${accepted.prompt.id ?? stampedId()}`,
      text: accepted.text,
      attachments: files.map(withLocalAddress).map(workspace.attachments.cleanAttachmentItem),
      reply_to: accepted.reply,
      status: 'queued',
      created_at: new Date(nextStamp()).toISOString(),
      ...(accepted.prompt.isVoice && { _isVoicePrompt: true }),
    }
    reading.pauseFollowing(conversationId)
    if (isOnScreen(conversationId)) settle(conversationId)
    void queue.addToQueue(item, { conversationId, projectId, subprojectId })
    markDraftSent(accepted)
    if (isOnScreen(conversationId)) {
      const { addCard, messages } = conversations
      const isMissing = ({ id }: { id: string }) => !messages.value.some((card) => card.id === id)
      // Another tab of this device may have written some that wait here, too.
      for (const card of queue.queuedCards()) if (card.id !== item.id && isMissing(card)) addCard(card)
      if (isMissing(item)) addCard({ ...waitingCard(item), taskCardMeta: accepted.prompt.taskCard })
      reading.showOwnPrompt()
    }
    conversations.touchConversationPromptTime(conversationId, undefined, null, projectId, subprojectId)
    // The entry leaves with addresses that only this page can open; the server's take their place.
    if (files.some(isStillLocal)) void queue.awaitFiles(conversationId, item.id, files, upload(accepted, true))
    return { outcome: 'queued', conversationId, cardId: item.id, detail: '' }
  }

  return wait
}

const isStillLocal = ({ file, path, url }: Accepted['files'][number]) =>
  Boolean(file) && !(path && url?.startsWith('/api/uploads/'))

/** The server starts no prompt while an address of its files is a page's own. Only pictures have one from the start. */
const withLocalAddress = (file: Accepted['files'][number]) =>
  isStillLocal(file) && !file.url ? { ...file, url: URL.createObjectURL(file.file!) } : file
