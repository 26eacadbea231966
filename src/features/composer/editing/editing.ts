import { nextTick, watch } from 'vue'
import { replyReferenceIn, sanitizeUserPromptText } from '@/text/prompts/envelope'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { Composer } from '../contract'
import type { Draft } from '../field/draft'
import type { Focus } from '../field/focus'
import type { Drafts } from '../drafts/drafts'
import { goneNotice } from '../drafts/leftBehind'
import type { FieldDraft } from '../drafts/fieldDraft'
import { joinTexts } from '../drafts/texts'
import { createEditedCards, type Edit } from './openEdit'
import { createSaving } from './savingEdit'
import type { Sending } from '../sending/sendPrompt'

type Neighbours = Pick<
  Workspace,
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'queue'
  | 'reading'
  | 'replies'
  | 'server'
  | 'shares'
  | 'snapshot'
  | 'toast'
  | 'turns'
  | 'voice'
>

interface Records {
  drafts: Drafts
  fieldDraft: FieldDraft
  returnHeldBack(): void
}

const JUMP_AGAIN_MS = 180
const KEYBOARD_IS_THERE_MS = 500

/** Opens prompts that were sent already, or wait, in the composer, and puts them back changed or as they were. */
export function createEditing(
  workspace: Neighbours,
  draft: Draft,
  { focusWhileLed }: Focus,
  sending: Sending,
  { drafts, fieldDraft, returnHeldBack }: Records,
) {
  const cards = createEditedCards(workspace)
  const { cardOf, entryOf, isOpen } = cards
  const save = createSaving(workspace, cards, sending)
  const { editingQueuedMessage, editingPromptMessage } = workspace.composer
  let edit: Edit | null = null

  // Opening.

  function editPrompt(target: ChatMessage | string) {
    if (typeof target === 'string')
      return draft.setDraft(joinTexts(draft.inputPrompt.value, sanitizeUserPromptText(target)))
    const { composer, conversations, queue, replies, snapshot } = workspace
    const conversationId = conversations.activeConversationId.value
    if (!conversationId || edit?.card.id === target.id) return composer.focusChatInput()
    const card = conversations.messages.value.find(({ id }) => id === target.id) ?? target
    // The words of a spoken prompt are still on their way.
    if (card._isVoiceTranscribing) return
    cancelEditQueuedPrompt()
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
    fieldDraft.mark({ conversationId, promptId: card.id, words: card.text })
    draft.setDraft(sanitizeUserPromptText(card.text))
    focusWhileLed()
    showOverKeyboard(edit)
  }

  function resumeEdit(card: ChatMessage, text: string, words: string) {
    editPrompt(card)
    // Whatever has joined the prompt since then was not read by its editor.
    card._originalText = words
    draft.setDraft(text)
  }

  /** The keyboard takes half of the chat, perhaps the half in which the card stands. */
  function showOverKeyboard(opened: Edit) {
    const { composer, reading } = workspace
    const show = () => edit === opened && reading.showCard(opened.card.id)
    void nextTick(show)
    setTimeout(() => composer.isKeyboardOpen.value && show(), KEYBOARD_IS_THERE_MS)
  }

  function setAside(card: ChatMessage) {
    const { attachments } = workspace
    const aside = fieldDraft.release({ text: draft.readDraft() })
    const ownFiles = attachments.getEffectiveMessageAttachments(card)
    const hasOwnFiles = ownFiles.length > 0
    if (hasOwnFiles) attachments.attachedFiles.value = attachments.mergeAttachments(ownFiles, [])
    return { aside, hasOwnFiles }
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
    const { aside, hasOwnFiles } = edit
    edit = null
    editingQueuedMessage.value = editingPromptMessage.value = null
    const { composer, snapshot, voice } = workspace
    const written = fieldDraft.release()
    if (written) drafts.forget(written.id)
    snapshot.clearComposerReplyDraft()
    voice.closeVoiceDraft()
    composer.markToolbarInteraction(0)
    draft.chatTextarea.value?.blur()
    // Another tab may have sent it meanwhile.
    const left = aside && drafts.find(aside.id) && aside
    // Files that were there already when a prompt without files was opened went along with it.
    fieldDraft.show(left && wasSaved && !hasOwnFiles ? { ...left, attachments: [] } : left)
    returnHeldBack()
  }

  function cancelEditPrompt(event?: Event) {
    event?.stopPropagation()
    event?.preventDefault()
    if (!edit) return
    if (!edit.isSaving) restore(edit)
    close(false)
  }

  const cancelEditQueuedPrompt = cancelEditPrompt

  function leaveEdit() {
    if (!edit) return
    const { card, isSaving } = edit
    const written = { text: draft.readDraft(), attachments: [...workspace.attachments.attachedFiles.value] }
    const isNew = !isSaving && written.text.trim() !== sanitizeUserPromptText(card._originalText ?? '').trim()
    const isWriting = document.activeElement === draft.chatTextarea.value
    cancelEditPrompt()
    if (isNew) workspace.composer.returnToWriter(written)
    if (isNew && isWriting) workspace.composer.focusChatInput()
  }

  function restore(left: Edit) {
    const { _originalText, _originalAttachments, _originalReplyTo: reply_to } = left.card
    cardOf(left).reply_to = reply_to
    if (!left.isQueued) return
    const { conversations, queue } = workspace
    // Its files may have arrived meanwhile, and another device or tab may have changed its words.
    const { text = _originalText, attachments = _originalAttachments } = entryOf(left.card) ?? {}
    Object.assign(cardOf(left), { text, attachments })
    void queue.changeInQueue(conversations.currentIdOf(left.conversationId), left.card.id, { is_editing: false })
  }

  /** The waiting prompt was taken out elsewhere: what has been written for it is a draft now. */
  function leaveGone() {
    if (!edit || edit.isSaving || !cards.isGone(edit)) return
    const { attachments, composer, replies, toast } = workspace
    const files = [...attachments.attachedFiles.value]
    const written = { text: draft.readDraft(), attachments: files, replyTo: replies.replyingToMessage.value }
    close(true)
    composer.returnToWriter(written)
    toast.showGuideToast(goneNotice)
  }

  watch(() => editingQueuedMessage.value && edit && cards.isGone(edit), leaveGone)

  // Saving.

  async function saveEditedPrompt() {
    if (!edit || edit.isSaving || workspace.shares.holdsPromptBack()) return
    const saved = edit
    const text = draft.readDraft()
    saved.isSaving = true
    const isSaved = await save(saved, text)
    saved.isSaving = false
    if (isSaved && edit === saved) close(true)
    // The edit was left while it was being saved: its words have no other place now.
    if (!isSaved && edit !== saved) draft.setDraft(joinTexts(text, draft.inputPrompt.value))
    if (isSaved) showCard(saved)
    else leaveGone()
  }

  /** Once more when the keyboard has gone. */
  function showCard(saved: Edit) {
    const show = () => isOpen(saved) && workspace.replies.jumpToMessage(cardOf(saved).id)
    void nextTick(show)
    setTimeout(show, JUMP_AGAIN_MS)
  }

  return {
    editPrompt,
    resumeEdit,
    saveEditedPrompt,
    saveEditedQueuedPrompt: saveEditedPrompt,
    cancelEditPrompt,
    cancelEditQueuedPrompt,
    leaveEdit,
  } satisfies Partial<Composer>
}
