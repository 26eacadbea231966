import type { Workspace } from '@/workspace'
import type { Prompt } from '../contract'
import type { Draft } from '../field/draft'
import type { Drafts } from '../drafts/drafts'
import type { FieldDraft } from '../drafts/fieldDraft'
import { joinTexts } from '../drafts/texts'
import { uploadAlert } from './steps'
import type { Sending } from './sendPrompt'

type Neighbours = Pick<Workspace, 'attachments' | 'composer' | 'crm' | 'replies' | 'shares' | 'snapshot' | 'voice'>

const REPEAT_GUARD_MS = 800

/** Turns what the composer holds into a prompt, and gives it back when that prompt cannot leave. */
export function createSubmission(
  workspace: Neighbours,
  draft: Draft,
  fieldDraft: FieldDraft,
  drafts: Drafts,
  { sendPrompt }: Sending,
) {
  let lastSendTimestamp = 0
  /** What has come back before, at the beginning of the field. */
  let returned = ''
  /** What has come back while an edit had the field, by its record. */
  const heldBack = new Map<string, Prompt>()

  const isEditing = () => workspace.composer.editedPrompt.value !== null

  async function sendMessage(conversationId?: string | null) {
    const { composer } = workspace
    const now = Date.now()
    if (now - lastSendTimestamp < REPEAT_GUARD_MS) return
    lastSendTimestamp = now
    composer.showQueuedActions.value = false
    if (isEditing()) return composer.saveEditedPrompt()
    if (composer.isSendingHere.value && !conversationId) return
    await submit('send', conversationId)
  }

  async function handleQueueAction(action: 'queue' | 'append', conversationId?: string | null) {
    const { composer } = workspace
    composer.showQueuedActions.value = false
    if (isEditing() && action === 'queue') return composer.saveEditedPrompt()
    await submit(action, conversationId)
  }

  async function submit(how: NonNullable<Prompt['how']>, conversationId?: string | null) {
    if (workspace.shares.holdsPromptBack()) return
    const prompt = cutPrompt(conversationId)
    if (!prompt) return
    const { isComposerShared, sendFromSharedTab } = workspace.crm
    const { outcome, detail } = isComposerShared.value
      ? await sendFromSharedTab({ ...prompt, how })
      : await sendPrompt({ ...prompt, conversationId, how })
    if (outcome === 'refused') {
      returnToWriter(prompt)
      drafts.forget(prompt.id)
    }
    if (detail) uploadAlert(detail)
  }

  /** Until it is handed over, its record stays with this page, and with the device. */
  function cutPrompt(conversationId?: string | null) {
    const { attachments, composer, replies, snapshot, voice } = workspace
    const text = draft.readDraft()
    const files = [...attachments.attachedFiles.value]
    if (!text && !files.length) return null
    const reply = replies.replyingToMessage.value
    const isVoice = voice.voiceDraftCardOpen.value
    const { id } = fieldDraft.release({ text })!
    const prompt = { id, text, attachments: files, replyTo: reply && { ...reply }, isVoice }
    composer.markToolbarInteraction(0)
    // An input method finishes its word when the field is left: the field is emptied after that.
    draft.chatTextarea.value?.blur()
    if (isEditing()) {
      composer.cancelEditPrompt()
      return prompt
    }
    snapshot.clearComposerReplyDraft(conversationId)
    attachments.attachedFiles.value = []
    voice.closeVoiceDraft()
    draft.setDraft('')
    return prompt
  }

  function returnToWriter(prompt: Prompt) {
    const { text, attachments = [], replyTo = null } = prompt
    const writer = drafts.absentWriterOf(prompt)
    // An edit has the field now, or somebody else.
    if (writer || isEditing()) {
      const { id } = drafts.save({ ...drafts.begin(), ...(writer && { writer }), text, attachments, reply: replyTo })
      return writer ? void drafts.leave(id) : void heldBack.set(id, prompt)
    }
    const written = draft.inputPrompt.value
    // Somebody may have written on in its last line.
    if (!`${written}\n`.startsWith(`${returned}\n`)) returned = ''
    const behind = written.slice(returned.length).trimStart()
    returned = joinTexts(returned, text)
    draft.setDraft(joinTexts(returned, behind))
    const files = workspace.attachments.attachedFiles.value
    // Another tab may have left the same file behind.
    files.unshift(...attachments.filter(({ id }) => !files.some((file) => file.id === id)))
    workspace.replies.replyingToMessage.value ??= replyTo
  }

  /** The field is free again. */
  function returnHeldBack() {
    for (const [id, prompt] of heldBack) {
      heldBack.delete(id)
      drafts.forget(id)
      returnToWriter(prompt)
    }
  }

  function markDraftSent() {
    const released = fieldDraft.release()
    if (released) drafts.markSent(released.id)
  }

  const offered = { returnToWriter, sendMessage, handleQueueAction, markDraftSent }
  return { offered, returnHeldBack }
}
