import { nextTick, watch } from 'vue'
import { replyReferenceIn, sanitizeUserPromptText } from '@/text/prompts/envelope'
import { overlookSecondHalf } from '@/ui/unmeantPresses/secondHalf'
import { isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Composer, DraftContent } from '../contract'
import type { Field } from '../field/field'
import type { Focus } from '../field/focus'
import type { Drafts } from '../drafts/drafts'
import { goneNotice } from '../drafts/leftBehind'
import type { FieldDraft } from '../drafts/fieldDraft'
import { joinTexts } from '../drafts/texts'
import { createEditedCards, type Edit, nameOf } from './openEdit'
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
}

const JUMP_AGAIN_MS = 180
const KEYBOARD_IS_THERE_MS = 500

/** Opens prompts that were sent already, or wait, in the composer, and puts them back changed or as they were. */
export function createEditing(
  workspace: Neighbours,
  field: Field,
  { focusWhileLed }: Focus,
  sending: Sending,
  { drafts, fieldDraft }: Records,
) {
  const cards = createEditedCards(workspace)
  const { cardOf, entryOf, isOpen } = cards
  const save = createSaving(workspace, cards, sending)
  const { editingQueuedMessage, editingPromptMessage } = workspace.composer
  let edit: Edit | null = null
  /** Left while they were being saved. Opened again, such an edit goes on: of two, the older could arrive last. */
  let unsaved: Edit[] = []

  // Opening.

  function editPrompt(target: ChatMessage | string) {
    if (typeof target === 'string')
      return field.setDraft(joinTexts(field.inputPrompt.value, sanitizeUserPromptText(target)))
    const { attachments, composer, conversations, queue, replies, snapshot } = workspace
    const conversationId = conversations.activeConversationId.value
    if (!conversationId || edit?.card.id === target.id) return composer.focusChatInput()
    const card = conversations.messages.value.find(({ id }) => id === target.id) ?? target
    // The words of a spoken prompt are still on their way.
    if (card._isVoiceTranscribing) return
    leaveEdit()
    const earlier = unsaved.find((one) => one.pressed && !one.isInQueue && cardOf(one) === card)
    const reply = card.reply_to ?? replyReferenceIn(card.text)
    const entry = entryOf(card)
    const isQueued = Boolean(card.isQueued || entry)
    const isLoaded = conversations.loadedConversationId.value === conversationId
    const place = isLoaded ? conversations.messages.value.filter(isPrompt).findIndex(({ id }) => id === card.id) : -1
    const aside = fieldDraft.release({ text: field.readField() })
    if (card !== earlier?.card) backUp(card, { text: card.text, attachments: card.attachments ?? [], reply })
    if (isQueued) {
      card.isQueued = true
      card.id = card.queueId = entry?.id ?? card.queueId ?? card.id
      if (entry) void queue.changeInQueue(conversationId, entry.id, { is_editing: true })
    }
    editingQueuedMessage.value = isQueued ? card : null
    editingPromptMessage.value = isQueued ? null : card
    const shown = earlier?.pressed ?? {
      text: sanitizeUserPromptText(card.text),
      attachments: attachments.mergeAttachments(attachments.getEffectiveMessageAttachments(card), []),
      reply,
    }
    if (shown.reply) replies.replyingToMessage.value = { ...shown.reply, conv_id: conversationId }
    else snapshot.clearComposerReplyDraft()
    attachments.attachedFiles.value = [...shown.attachments]
    field.setDraft(shown.text)
    edit = earlier
      ? Object.assign(earlier, { card, place, aside })
      : { card, place, isQueued, conversationId, aside, known: written(), pressed: null, isInQueue: false }
    composer.isSavingEdit.value = Boolean(earlier)
    mark(edit)
    forgetWords(edit)
    focusWhileLed()
    showOverKeyboard(edit)
  }

  function resumeEdit(card: ChatMessage, text: string, words: string) {
    editPrompt(card)
    // Whatever has joined the prompt since then was not read by its editor.
    card._originalText = words
    if (edit) mark(edit)
    // Where nothing had been written, what another device has made of it meanwhile stands.
    if (text.trim() !== sanitizeUserPromptText(words).trim()) field.setDraft(text)
  }

  /** The keyboard takes half of the chat, perhaps the half in which the card stands. */
  function showOverKeyboard(opened: Edit) {
    const { composer, reading } = workspace
    const show = () => edit === opened && reading.showCard(opened.card.id)
    void nextTick(show)
    setTimeout(() => composer.isKeyboardOpen.value && show(), KEYBOARD_IS_THERE_MS)
  }

  const written = (): DraftContent => ({
    text: field.readField(),
    attachments: [...workspace.attachments.attachedFiles.value],
    reply: workspace.replies.replyingToMessage.value,
  })

  const mark = (marked: Edit) => fieldDraft.mark(nameOf(marked))

  // Whoever opens it at once is faster than the server, which names its task.
  watch(
    () => editingPromptMessage.value?.db_task_id,
    () => edit && mark(edit),
  )

  function backUp(card: ChatMessage, { text, attachments, reply }: DraftContent) {
    card._originalText = text
    card._originalAttachments = [...attachments]
    card._originalReplyTo = reply && { ...reply }
  }

  // Ending.

  /** The composer is its owner's again. */
  function close() {
    if (!edit) return
    const left = edit
    const { aside, pressed } = left
    edit = null
    const { composer, snapshot, voice } = workspace
    editingQueuedMessage.value = editingPromptMessage.value = null
    composer.isSavingEdit.value = false
    left.recordId = fieldDraft.release(pressed ?? {})?.id
    // What is on its way to the server stands nowhere else.
    if (!pressed || left.isInQueue) forgetWords(left)
    unsaved = [...unsaved, left].filter((one) => one.pressed)
    snapshot.clearComposerReplyDraft()
    voice.closeVoiceDraft()
    composer.markToolbarInteraction(0)
    field.chatTextarea.value?.blur()
    // Another tab may have sent it meanwhile.
    const isAway = aside && drafts.wasSent(aside.id)
    if (isAway) void drafts.leave(aside.id)
    fieldDraft.show(isAway ? null : aside)
    // The button that has saved it sends that now, or is a microphone.
    overlookSecondHalf()
  }

  const forgetWords = ({ recordId }: Edit) => recordId && drafts.forget(recordId)

  function cancelEditPrompt(event?: Event) {
    event?.stopPropagation()
    event?.preventDefault()
    if (!edit) return
    if (!edit.pressed) restore(edit)
    close()
  }

  /** Whoever takes a waiting prompt out wants none of its words back, not even those that are being saved. */
  function cancelEditQueuedPrompt(event?: Event) {
    if (!edit || !cards.isGone(edit)) return cancelEditPrompt(event)
    edit.pressed = null
    close()
  }

  function leaveEdit() {
    if (!edit) return
    const left = edit
    const { conversationId } = left
    const { text, attachments } = written()
    const isNew = hasNews({ text, attachments }, left.pressed ?? left.known)
    // Kept from this moment on, whatever becomes of the page.
    const kept = isNew && drafts.save({ ...drafts.begin(), conversationId, text, attachments })
    cancelEditPrompt()
    if (!kept) return
    left.pressed = null
    forgetWords(left)
    // Where another conversation opens, it is open by then, and they wait for their own.
    void nextTick(() => {
      workspace.composer.returnToWriter({ text, attachments, conversationId })
      drafts.forget(kept.id)
    })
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
    if (!edit || edit.pressed || !cards.isGone(edit)) return
    const left = written()
    close()
    giveBack(left)
    workspace.toast.showGuideToast(goneNotice, '', '⚠️')
  }

  watch(() => editingQueuedMessage.value && edit && cards.isGone(edit), leaveGone)

  // Saving.

  async function saveEditedPrompt() {
    if (!edit || workspace.shares.holdsPromptBack()) return
    const isUnderWay = edit.pressed !== null
    const now = written()
    // Unchanged, it would only bring back what another device has changed since.
    if (edit.isQueued && !isUnderWay && !differ(edit.known, now) && !now.attachments.some(sending.isLost))
      return cancelEditPrompt()
    edit.pressed = now
    // What has been added since the last press is saved after that.
    if (!isUnderWay) await saveAll(edit)
  }

  async function saveAll(saved: Edit) {
    workspace.composer.isSavingEdit.value = true
    let next = saved.pressed
    while (next) {
      saved.isInQueue = false
      if (!(await save(saved, next))) return fail(saved)
      saved.known = next
      backUp(saved.card, { ...next, attachments: cardOf(saved).attachments ?? [] })
      next = saved.pressed && differ(saved.pressed, next) ? saved.pressed : null
    }
    saved.pressed = null
    if (edit !== saved) return void forgetWords(saved)
    if (differ(saved.known, written())) return goOn(saved)
    close()
    showCard(saved)
  }

  function fail(saved: Edit) {
    const { pressed } = saved
    saved.pressed = null
    if (edit === saved) {
      workspace.composer.isSavingEdit.value = false
      return leaveGone()
    }
    if (!saved.isInQueue) {
      restore(saved)
      // It was left while it was being saved: its words have no other place now.
      if (pressed) giveBack(pressed, saved.conversationId)
    }
    forgetWords(saved)
  }

  /** Its owner has written on while it was being saved. */
  function goOn(saved: Edit) {
    const { composer, conversations, queue } = workspace
    composer.isSavingEdit.value = false
    mark(saved)
    if (saved.isInQueue)
      void queue.changeInQueue(conversations.currentIdOf(saved.conversationId), saved.card.id, { is_editing: true })
  }

  const giveBack = ({ reply, ...content }: DraftContent, conversationId?: string) =>
    workspace.composer.returnToWriter({ ...content, conversationId, replyTo: reply })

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

type Said = Pick<DraftContent, 'text' | 'attachments'>

/** Other words, or a file more. It keeps its id when it arrives on the server. */
const hasNews = (now: Said, known: Said) =>
  now.text !== known.text || now.attachments.some(({ id }) => !known.attachments.some((file) => file.id === id))

/** Each load of the conversation reads the quote anew: another record may be the same one. */
const differ = (one: DraftContent, other: DraftContent) =>
  hasNews(one, other) || hasNews(other, one) || one.reply?.id !== other.reply?.id
