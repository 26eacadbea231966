import { type Attachment, isLocalFile } from '@/wire/attachments'
import { inTime, patiently } from '@/platform/requests/patience'
import { haveSameWords, subjectOf } from '@/text/prompts/envelope'
import { editedNow } from '@/wire/cards'
import type { ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '@/features/attachments/contract'
import type { DraftContent } from '../contract'
import type { Edit, EditedCards } from './openEdit'
import { uploadAlert } from '../sending/steps'
import type { Sending } from '../sending/sendPrompt'

type Neighbours = Pick<Workspace, 'attachments' | 'composer' | 'conversations' | 'queue' | 'server' | 'toast' | 'turns'>

interface Content {
  text: string
  attachments: Attachment[]
  reply_to: ReplyTo | null
}

interface Receipt {
  db_task_id?: string
  active_turn_updated?: boolean
}

const RUN_HEAD_AFTER_MS = 300
/** Its writer looks on. The same edit may go again. */
const ANSWER_WITHIN_MS = 15_000
const notice = 'Sistem Bildirimi'
/** Another device may still be uploading it. */
const lostFile = (name: string) =>
  `${name} henüz sunucuya ulaşmadı. Yükleniyorsa biraz bekleyin, yoksa kaldırıp yeniden ekleyin.`

/** Puts an edited prompt in its place: into the queue, or into what was said. Answers whether it got there. */
export function createSaving(
  workspace: Neighbours,
  { isOpen, cardOf, entryOf, isGone }: EditedCards,
  { isLost }: Sending,
) {
  async function save(saved: Edit, { text, attachments: written, reply }: DraftContent): Promise<boolean> {
    const { attachments } = workspace
    const files: AttachedFile[] = written
      .filter((file) => !isLost(file) || !isGivenUp(saved, file))
      .map((file) => (isLost(file) && arrivedElsewhere(saved, file)) || file)
    if (!text && !files.length) {
      alert('Lütfen istem metnini boş bırakmayınız.')
      return false
    }
    const isLocal = files.some(({ file, path }) => file && !path)
    const ended = isLocal ? await Promise.all(files.map(attachments.uploadAttachmentFile)) : files
    const lost = ended.find(isLost)
    const failure = ended.find(({ uploadError }) => uploadError)?.uploadError || (lost && lostFile(lost.name))
    if (failure) {
      uploadAlert(failure)
      return false
    }
    if (isGone(saved)) return false
    // The field shows the words alone.
    const before = cardOf(saved).text
    const content = {
      text: [subjectOf(before).trim(), text].filter(Boolean).join('\n\n'),
      attachments: attachments.mergeAttachments(ended, joinedSince(saved)),
      reply_to: reply && { ...reply },
    }
    return isStillWaiting(saved) ? saveInQueue(saved, content) : saveInTranscript(saved, content)
  }

  /** Another tab was uploading it for the prompt that waits. */
  const arrivedElsewhere = ({ card }: Edit, { id }: AttachedFile) =>
    entryOf(card)?.attachments?.find((file) => file.id === id && !isLocalFile(file))

  /** The page that was uploading it has ended, and the waiting prompt goes without it. */
  function isGivenUp({ card }: Edit, { id }: AttachedFile) {
    const entry = entryOf(card)
    return entry !== undefined && !entry.attachments?.some((file) => file.id === id)
  }

  /** Another device has added them to a prompt that was sent, and its editor has not seen them. */
  function joinedSince(saved: Edit): Attachment[] {
    if (isStillWaiting(saved)) return []
    const isKnown = (file: Attachment) =>
      saved.known.attachments.some(({ id, url }) => id === file.id || url === file.url)
    return workspace.attachments.getEffectiveMessageAttachments(cardOf(saved)).filter((file) => !isKnown(file))
  }

  /** The server may have started a waiting prompt while it was open here. */
  const isStillWaiting = (saved: Edit) => saved.isQueued && Boolean(cardOf(saved).isQueued || entryOf(cardOf(saved)))

  async function saveInQueue(saved: Edit, content: Content): Promise<boolean> {
    const { composer, conversations, queue, toast, turns } = workspace
    const conversationId = conversations.currentIdOf(saved.conversationId)
    const card = cardOf(saved)
    Object.assign(card, content, { isQueued: true, _isEdited: true, _originalText: content.text })
    const changes = { ...content, is_editing: false, updated_at: new Date().toISOString(), _isEdited: true }
    const isTold = queue.changeInQueue(conversationId, card.id, changes)
    saved.isInQueue = true
    await patiently(isTold)
    if (isGone(saved)) return false
    toast.showGuideToast('Sıradaki istem yerinde güncellendi; sıradaki konumu korundu.', notice)
    const isNext = () =>
      !turns.isGenerating.value &&
      conversations.activeConversationId.value === conversationId &&
      queue.messageQueue.value[0]?.id === card.id
    // Its owner may have written on meanwhile.
    const isFree = () => composer.editingQueuedMessage.value?.id !== card.id
    if (isNext()) setTimeout(() => isNext() && isFree() && void queue.processNextInQueue(), RUN_HEAD_AFTER_MS)
    return true
  }

  async function saveInTranscript(saved: Edit, content: Content): Promise<boolean> {
    const { conversations, server, toast, turns } = workspace
    const { text, attachments, reply_to, _isEdited } = cardOf(saved)
    const { id, db_task_id, taskId, dbTaskId } = cardOf(saved)
    const conversation_id = conversations.currentIdOf(saved.conversationId)
    // As its editor has read it: what has joined it since then stays in it.
    const prev_text = saved.card._originalText!.trim()
    // By this it is found again when it has got its new words.
    if (!saved.isQueued) saved.card.id = id
    Object.assign(cardOf(saved), content, { _isEdited: true })
    const edited = {
      conversation_id,
      message_id: id,
      db_task_id: db_task_id || taskId || dbTaskId || null,
      prev_text,
      ...content,
      remove_reply: content.reply_to === null,
    }
    const reply = await server.patch<Receipt>('/api/chat/prompt/edit', edited, inTime(ANSWER_WITHIN_MS))
    const failed = {
      otherwise: 'İstem güncellenemedi. Yazdıklarınız duruyor, yeniden deneyin.',
      unanswered: 'Yazdıklarınız duruyor. ',
    }
    if (!toast.tellOutcome(reply, '', failed)) {
      Object.assign(cardOf(saved), { text, attachments, reply_to, _isEdited })
      return false
    }
    const { body } = reply
    // A load may have brought back the old words meanwhile.
    if (haveSameWords(cardOf(saved).text, text)) Object.assign(cardOf(saved), content)
    Object.assign(cardOf(saved), editedNow())
    if (body?.db_task_id) cardOf(saved).db_task_id = body.db_task_id
    const isRunning = Boolean(body?.active_turn_updated)
    if (isRunning && isOpen(saved))
      turns.showTurnStep({ status: 'İstem güncellendi, işlem kaldığı yerden devam ediyor...' })
    // What has joined it stands in the transcript. While it runs, an event brings that.
    else if (isOpen(saved) && !haveSameWords(text, prev_text))
      void conversations.loadConversation(conversation_id, { skipScroll: true })
    toast.showGuideToast(
      isRunning ? 'Devam eden istem güncellendi, kaldığı yerden devam ediyor.' : 'İstem başarıyla güncellendi.',
      notice,
    )
    return true
  }

  return save
}
