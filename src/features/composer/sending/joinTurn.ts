import type { ChatMessage } from '@/wire/conversations'
import type { PromptOutcome } from '../contract'
import { type Accepted, payloadOf, type SendingSteps, type Neighbours } from './steps'

/** The prompt joins the running turn, which goes on from where it is. */
export function createJoining(
  workspace: Neighbours,
  { isOnScreen, upload, tellFailedUpload, markDraftSent }: SendingSteps,
) {
  async function join(accepted: Accepted): Promise<PromptOutcome> {
    const { conversationId, projectId, subprojectId, files } = accepted
    const { attachments, conversations, delivery, turns } = workspace
    const card = isOnScreen(conversationId) ? showJoined(accepted) : null
    conversations.touchConversationPromptTime(conversationId, undefined, null, projectId, subprojectId)
    const { arrived, failure } = files.length ? await upload(files) : { arrived: [], failure: '' }
    accepted.conversationId = conversations.currentIdOf(conversationId)
    if (card && arrived.length) card.attachments = attachments.mergeAttachments(card.attachments ?? [], arrived)
    delivery.deliverPromptWithSilentRecovery({
      action: 'append',
      ...(accepted.prompt.id && { item_id: `append_${accepted.prompt.id}` }),
      ...payloadOf(accepted, arrived),
      effort: turns.chatEffort.value,
      model: turns.chatModel.value,
    })
    markDraftSent(accepted)
    if (failure) tellFailedUpload(failure)
    return { outcome: 'appended', conversationId: accepted.conversationId, cardId: card?.id ?? null, detail: '' }
  }

  function showJoined({ text, reply }: Accepted): ChatMessage {
    const { turns } = workspace
    const card = turns.joinRunningTurn({ text, reply, isNew: true })
    turns.showTurn({
      status: 'Ek talep mevcut işleme birleştiriliyor, kaldığı yerden devam edecek...',
      tool: null,
    })
    return card
  }

  return join
}
