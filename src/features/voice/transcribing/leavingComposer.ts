import { generateUUID } from '@/platform/ids'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '@/features/attachments/contract'
import type { DraftCardRoom } from '../draft/draftCard'
import type { Left, VoiceRequest } from './request'

type Neighbours = Pick<Workspace, 'attachments' | 'composer' | 'conversations' | 'replies' | 'snapshot'>

/** A spoken prompt takes along what the composer holds for it, and brings it back when it could not leave. */
export function createLeaving(workspace: Neighbours, card: DraftCardRoom) {
  /** The prompt leaves now, with all that was to go along. What is typed and was not part of it stays. */
  function emptyComposer({ existingDraft, meta }: VoiceRequest, files: AttachedFile[]): Left {
    const { attachments, composer, conversations, replies, snapshot } = workspace
    if (!meta.originConvId)
      meta.originConvId = conversations.activeConversationId.value ? generateUUID() : conversations.beginConversation()
    const isAllOfIt = composer.cleanPromptText(composer.inputPrompt.value) === existingDraft
    const left = {
      text: existingDraft,
      card: isAllOfIt && card.offered.voiceDraftCardOpen.value ? card.stateNow() : null,
      attachments: files,
      replyTo: replies.replyingToMessage.value,
    }
    composer.markDraftSent()
    attachments.attachedFiles.value = []
    snapshot.clearComposerReplyDraft(meta.originConvId)
    if (isAllOfIt) {
      card.offered.closeVoiceDraft()
      composer.setDraft('')
    }
    return left
  }

  /** Something new may stand there by now. Then only the words join it: files and quote could go with the wrong prompt. */
  function refillComposer({ text, card: state, attachments, replyTo }: Left) {
    const { composer, replies } = workspace
    const { attachedFiles } = workspace.attachments
    const isEmpty =
      !composer.inputPrompt.value.trim() && !attachedFiles.value.length && !replies.replyingToMessage.value
    if (!isEmpty) return composer.returnToWriter({ text })
    composer.returnToWriter({ text, attachments, replyTo })
    if (state) card.show(state)
  }

  return { emptyComposer, refillComposer }
}
