import { nextTick, ref } from 'vue'
import { replyReferenceIn, sanitizeUserPromptText } from '@/text/envelope'
import type { Attachment } from '@/wire/attachments'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '../attachments/contract'
import type { Composer } from './contract'
import type { Draft } from './draft'
import { joinTexts, keepDraft } from './keptPrompts'
import { uploadAlert } from './route'
import type { Sending } from './sendPrompt'

type Room = Pick<
  Workspace,
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'queue'
  | 'replies'
  | 'server'
  | 'snapshot'
  | 'toast'
  | 'turns'
  | 'voice'
>

interface Edit {
  card: ChatMessage
  isQueued: boolean
  conversationId: string
  /** What the composer held before; it comes back when the edit ends. */
  aside: { text: string; reply: ReplyTo | null; attachments: AttachedFile[] }
  forgetAside: () => void
  /** The prompt brought files of its own: those set aside come back even after the edit was saved. */
  hasOwnFiles: boolean
  isSaving: boolean
}

interface Content {
  text: string
  attachments: Attachment[]
  reply_to: ReplyTo | null
}

const JUMP_AGAIN_MS = 180
const RUN_HEAD_AFTER_MS = 300
const notice = 'Sistem Bildirimi'
const lostFile = (name: string) => `${name} sunucuya ulaşmadı. Kaldırıp yeniden ekleyin.`

/** Opens prompts that were sent already, or wait, in the composer, and puts them back changed or as they were. */
export function createEditing(workspace: Room, draft: Draft, { isLost }: Sending) {
  const editingQueuedMessage = ref<ChatMessage | null>(null)
  const editingPromptMessage = ref<ChatMessage | null>(null)
  let edit: Edit | null = null

  // Opening.

  function editPrompt(target: ChatMessage | string) {
    if (typeof target === 'string')
      return draft.setDraft(joinTexts(draft.inputPrompt.value, sanitizeUserPromptText(target)))
    const { composer, conversations, queue, replies, snapshot } = workspace
    const conversationId = conversations.activeConversationId.value
    if (!conversationId || edit?.card.id === target.id) return composer.focusChatInput()
    cancelEditQueuedPrompt()
    const card = conversations.messages.value.find(({ id }) => id === target.id) ?? target
    const reply = card.reply_to ?? replyReferenceIn(card.text)
    const entry = entryOf(card)
    const isQueued = Boolean(card.isQueued || entry)
    edit = { ...setAside(card), card, isQueued, conversationId, isSaving: false }
    backUp(card, reply)
    if (isQueued) {
      card.isQueued = true
      card._originalId = card.id = card.queueId = entry?.id ?? card.queueId ?? card.id
      if (entry) void queue.changeInQueue(conversationId, entry.id, { is_editing: true })
    }
    editingQueuedMessage.value = isQueued ? card : null
    editingPromptMessage.value = isQueued ? null : card
    if (reply) replies.replyingToMessage.value = { ...reply, conv_id: conversationId }
    else snapshot.clearComposerReplyDraft()
    draft.setDraft(sanitizeUserPromptText(card.text))
    composer.focusChatInput()
    void nextTick(() => replies.jumpToMessage(card.id))
  }

  /** Equal words alone make a waiting card out of none that was sent: people say the same thing twice. */
  function entryOf(card: ChatMessage) {
    const entries = workspace.queue.messageQueue.value
    const named = entries.find(({ id }) => id === card.id || id === card.queueId)
    return named ?? (card.isQueued ? entries.find(({ text }) => text.trim() === card.text.trim()) : undefined)
  }

  function setAside(card: ChatMessage) {
    const { attachments, replies } = workspace
    const reply = replies.replyingToMessage.value
    const aside = {
      text: draft.readDraft(),
      reply: reply && { ...reply },
      attachments: [...attachments.attachedFiles.value],
    }
    const hasOwnFiles = Boolean(card.attachments?.length)
    if (hasOwnFiles) attachments.attachedFiles.value = attachments.mergeAttachments(card.attachments!, [])
    const isEmpty = !aside.text && !aside.attachments.length
    return { aside, hasOwnFiles, forgetAside: isEmpty ? () => {} : keepDraft(aside) }
  }

  function backUp(card: ChatMessage, reply: ReplyTo | null) {
    card._originalText = card.text
    card._originalAttachments = [...(card.attachments ?? [])]
    card._originalReplyTo = reply && { ...reply }
    card._replyRemoved = false
  }

  // Ending.

  /** The composer is its owner's again. */
  function close(wasSaved: boolean) {
    if (!edit) return
    const { aside, forgetAside, hasOwnFiles } = edit
    edit = null
    editingQueuedMessage.value = editingPromptMessage.value = null
    const { attachments, composer, replies, snapshot, voice } = workspace
    snapshot.clearComposerReplyDraft()
    voice.closeVoiceDraft()
    composer.markToolbarInteraction(0)
    draft.chatTextarea.value?.blur()
    draft.setDraft(aside.text)
    // Files that were there already when a prompt without files was opened went along with it.
    attachments.attachedFiles.value = wasSaved && !hasOwnFiles ? [] : aside.attachments
    replies.replyingToMessage.value = aside.reply
    forgetAside()
  }

  function cancelEditPrompt(event?: Event) {
    event?.stopPropagation()
    event?.preventDefault()
    if (!edit) return
    if (!edit.isSaving) restore(edit)
    close(false)
  }

  const cancelEditQueuedPrompt = cancelEditPrompt

  function restore(left: Edit) {
    const { _originalText: text, _originalAttachments: attachments, _originalReplyTo: reply_to } = left.card
    cardOf(left).reply_to = reply_to
    if (!left.isQueued) return
    const { conversations, queue } = workspace
    Object.assign(cardOf(left), { text, attachments })
    const changes = { text, attachments, reply_to, is_editing: false }
    void queue.changeInQueue(conversations.currentIdOf(left.conversationId), left.card.id, changes)
  }

  // Saving.

  async function saveEditedPrompt() {
    if (!edit || edit.isSaving) return
    const saved = edit
    const text = draft.readDraft()
    saved.isSaving = true
    const isSaved = await save(saved, text)
    saved.isSaving = false
    if (isSaved && edit === saved) close(true)
    // The edit was left while it was being saved: its words have no other place now.
    if (!isSaved && edit !== saved) draft.setDraft(joinTexts(text, draft.inputPrompt.value))
    if (isSaved) showCard(saved)
  }

  async function save(saved: Edit, text: string): Promise<boolean> {
    const { attachments, replies } = workspace
    const files = [...attachments.attachedFiles.value]
    const reply = saved.card._replyRemoved ? null : replies.replyingToMessage.value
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
    const content = { text, attachments: attachments.mergeAttachments(ended, []), reply_to: reply && { ...reply } }
    return isStillWaiting(saved) ? saveInQueue(saved, content) : saveInTranscript(saved, content)
  }

  /** A load may have put a new record in the card's place; one that was sent from here then has another id. */
  function cardOf({ card }: Edit): ChatMessage {
    const prompts = workspace.conversations.messages.value.filter(({ sender }) => sender === 'user')
    const saidTheSame = ({ text }: ChatMessage) => text.trim() === card._originalText?.trim()
    return (
      prompts.find(({ id, queueId }) => id === card.id || queueId === card.id) ?? prompts.findLast(saidTheSame) ?? card
    )
  }

  /** The server may have started a waiting prompt while it was open here. */
  const isStillWaiting = (saved: Edit) => saved.isQueued && Boolean(cardOf(saved).isQueued || entryOf(cardOf(saved)))

  async function saveInQueue(saved: Edit, content: Content): Promise<boolean> {
    const { conversations, queue, toast, turns } = workspace
    const conversationId = conversations.currentIdOf(saved.conversationId)
    const card = cardOf(saved)
    Object.assign(card, content, { isQueued: true, _isEdited: true, _originalText: content.text })
    const changes = { ...content, is_editing: false, updated_at: new Date().toISOString() }
    await queue.changeInQueue(conversationId, card.id, changes)
    toast.showGuideToast('Sıradaki istem yerinde güncellendi; sıradaki konumu korundu.', notice)
    const isNext = () =>
      !turns.isGenerating.value &&
      conversations.activeConversationId.value === conversationId &&
      queue.messageQueue.value[0]?.id === card.id
    if (isNext()) setTimeout(() => isNext() && void queue.processNextInQueue(), RUN_HEAD_AFTER_MS)
    return true
  }

  async function saveInTranscript(saved: Edit, content: Content): Promise<boolean> {
    const { conversations, server, toast, turns } = workspace
    const { text, attachments, reply_to, _isEdited, _originalText } = cardOf(saved)
    const { id, db_task_id, taskId, dbTaskId } = cardOf(saved)
    Object.assign(cardOf(saved), content, { _isEdited: true })
    const { ok, body, detail } = await server.patch<{ db_task_id?: string; active_turn_updated?: boolean }>(
      '/api/chat/prompt/edit',
      {
        conversation_id: conversations.currentIdOf(saved.conversationId),
        message_id: id,
        db_task_id: db_task_id || taskId || dbTaskId || null,
        prev_text: (_originalText ?? text).trim(),
        ...content,
        remove_reply: content.reply_to === null,
      },
    )
    if (!ok) {
      Object.assign(cardOf(saved), { text, attachments, reply_to, _isEdited })
      toast.showGuideToast(detail || 'İstem güncellenemedi. Yazdıklarınız duruyor, yeniden deneyin.', 'Uyarı', '⚠️')
      return false
    }
    if (body?.db_task_id) cardOf(saved).db_task_id = body.db_task_id
    const isRunning = Boolean(body?.active_turn_updated)
    if (isRunning && isOpen(saved))
      turns.chatStatusText.value = 'İstem güncellendi, işlem kaldığı yerden devam ediyor...'
    toast.showGuideToast(
      isRunning ? 'Devam eden istem güncellendi, kaldığı yerden devam ediyor.' : 'İstem başarıyla güncellendi.',
      notice,
    )
    return true
  }

  function isOpen({ conversationId }: Edit) {
    const { activeConversationId, currentIdOf } = workspace.conversations
    return activeConversationId.value === currentIdOf(conversationId)
  }

  /** Once more when the keyboard has gone. */
  function showCard(saved: Edit) {
    const show = () => isOpen(saved) && workspace.replies.jumpToMessage(cardOf(saved).id)
    void nextTick(show)
    setTimeout(show, JUMP_AGAIN_MS)
  }

  return {
    editingQueuedMessage,
    editingPromptMessage,
    editPrompt,
    saveEditedPrompt,
    saveEditedQueuedPrompt: saveEditedPrompt,
    cancelEditPrompt,
    cancelEditQueuedPrompt,
  } satisfies Partial<Composer>
}
