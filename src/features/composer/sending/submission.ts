import { later } from '@/platform/later'
import { readPlace } from '@/platform/storage'
import { overlookSecondHalf } from '@/ui/unmeantPresses/secondHalf'
import type { Workspace } from '@/workspace'
import type { Prompt, PromptOutcome } from '../contract'
import type { Field } from '../field/field'
import type { Drafts } from '../drafts/drafts'
import type { FieldDraft } from '../drafts/fieldDraft'
import { joinTexts } from '../drafts/texts'
import { uploadAlert, uploadFailure } from './steps'
import type { Sending } from './sendPrompt'

type Neighbours = Pick<
  Workspace,
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'crm'
  | 'delivery'
  | 'replies'
  | 'server'
  | 'shares'
  | 'snapshot'
  | 'toast'
  | 'voice'
>

const REPEAT_GUARD_MS = 800

/** Turns what the composer holds into a prompt, and gives it back when that prompt cannot leave. */
export function createSubmission(
  workspace: Neighbours,
  field: Field,
  fieldDraft: FieldDraft,
  drafts: Drafts,
  { sendPrompt }: Sending,
) {
  let lastSendTimestamp = 0
  /** What has come back before, at the beginning of the field. */
  let returned = ''
  const waiting = later(async () => (await import('../drafts/waiting')).createWaiting(workspace, drafts, hasPlace))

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
    const outcome = isComposerShared.value
      ? await sendFromSharedTab({ ...prompt, how })
      : await sendPrompt({ ...prompt, conversationId, how })
    settle({ ...prompt, conversationId: outcome.conversationId }, outcome)
  }

  function settle(prompt: Prompt & { id: string }, { outcome, detail }: PromptOutcome) {
    const isHere = hasPlace(prompt)
    if (outcome === 'refused') {
      returnToWriter(prompt, detail && uploadFailure(detail))
      drafts.forget(prompt.id)
    }
    if (detail && isHere) uploadAlert(detail)
  }

  /** Until it is handed over, its record stays with this page, and with the device. */
  function cutPrompt(conversationId?: string | null) {
    const { attachments, composer, replies, snapshot, voice } = workspace
    const text = field.readField()
    const files = [...attachments.attachedFiles.value]
    if (!text && !files.length) return null
    const reply = replies.replyingToMessage.value
    const isVoice = voice.voiceDraftCardOpen.value
    const { id } = fieldDraft.release({ text })!
    const prompt = { id, text, attachments: files, replyTo: reply && { ...reply }, isVoice }
    composer.markToolbarInteraction(0)
    // An input method finishes its word when the field is left: the field is emptied after that.
    field.chatTextarea.value?.blur()
    if (isEditing()) {
      composer.cancelEditPrompt()
      return prompt
    }
    snapshot.clearComposerReplyDraft(conversationId)
    attachments.attachedFiles.value = []
    voice.closeVoiceDraft()
    field.setDraft('')
    // The button that has sent it is a microphone now.
    overlookSecondHalf()
    return prompt
  }

  /** The field is free for it: no edit has it, and it writes to the same conversation, which is there to stay. */
  function hasPlace({ conversationId }: Prompt): boolean {
    if (isEditing() || !conversationId) return !isEditing()
    const { activeConversationId, currentIdOf, hasLoadFailed, isNewChatDraft, loadedConversationId } =
      workspace.conversations
    const { isComposerShared, sharedConversation } = workspace.crm
    const id = currentIdOf(conversationId)
    if (isComposerShared.value) return id === sharedConversation()
    // After a reload, a new chat has its id only in its tab's memory.
    if (isNewChatDraft.value) return id === (activeConversationId.value ?? readPlace('tovin_active_conv_id'))
    return id === activeConversationId.value && (hasLoadFailed.value || id === loadedConversationId.value)
  }

  function returnToWriter(prompt: Prompt, reason = '') {
    const { text, attachments = [], replyTo: reply = null, conversationId } = prompt
    if (!hasPlace(prompt)) {
      const place = conversationId ? { conversationId } : {}
      const { id } = drafts.save({ ...drafts.begin(), ...place, text, attachments, reply })
      return void waiting().then((wait) => wait(id, prompt, reason))
    }
    const written = field.inputPrompt.value
    // Somebody may have written on in its last line.
    if (!`${written}\n`.startsWith(`${returned}\n`)) returned = ''
    const behind = written.slice(returned.length).trimStart()
    returned = joinTexts(returned, text)
    field.setDraft(joinTexts(returned, behind))
    const files = workspace.attachments.attachedFiles.value
    // Another tab may have left the same file behind.
    files.unshift(...attachments.filter(({ id }) => !files.some((file) => file.id === id)))
    workspace.replies.replyingToMessage.value ??= reply
  }

  function markDraftSent() {
    const released = fieldDraft.release()
    if (released) drafts.markSent(released.id)
  }

  return { returnToWriter, sendMessage, handleQueueAction, markDraftSent }
}
