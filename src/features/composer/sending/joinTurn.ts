import type { ChatMessage } from '@/wire/conversations'
import type { PromptOutcome } from '../contract'
import { type Accepted, payloadOf, type SendingSteps, type Neighbours } from './steps'

/** The prompt joins the running turn, which goes on from where it is. */
export function createJoining(
  workspace: Neighbours,
  { isOnScreen, upload, tellFailedUpload, markDraftSent }: SendingSteps,
) {
  /** Another conversation's turn is that of a sub-task, which is answered in the prompt's own. */
  async function join(accepted: Accepted, turnOf = accepted.conversationId): Promise<PromptOutcome> {
    const { conversationId, projectId, subprojectId, files } = accepted
    const { attachments, conversations, delivery, turns } = workspace
    const card = isOnScreen(conversationId) ? showJoined(accepted, turnOf) : null
    conversations.touchConversationPromptTime(conversationId, undefined, null, projectId, subprojectId)
    const { arrived, failure } = files.length ? await upload(accepted, true) : { arrived: [], failure: '' }
    accepted.conversationId = conversations.currentIdOf(conversationId)
    if (card && arrived.length) card.attachments = attachments.mergeAttachments(card.attachments ?? [], arrived)
    delivery.deliverPromptWithSilentRecovery({
      action: 'append',
      ...(accepted.prompt.id && { item_id: `append_${accepted.prompt.id}` }),
      ...payloadOf(accepted, arrived),
      conversation_id: conversations.currentIdOf(turnOf),
      effort: turns.chatEffort.value,
      model: turns.chatModel.value,
    })
    markDraftSent(accepted)
    if (failure) tellFailedUpload(failure)
    return { outcome: 'appended', conversationId: accepted.conversationId, cardId: card?.id ?? null, detail: '' }
  }

  function showJoined({ text, reply }: Accepted, turnOf: string): ChatMessage {
    const { turns } = workspace
    const card = turns.joinRunningTurn({ text, reply, isNew: true }, turnOf)
    turns.showTurn({
      status: 'Ek talep mevcut işleme birleştiriliyor, kaldığı yerden devam edecek...',
      tool: null,
    })
    return card
  }

  return join
}
