import { watch } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { PromptOutcome } from '../contract'
import { type Accepted, payloadOf, refused, type SendingSteps, type Neighbours } from './steps'

/** The prompt joins the running turn, which goes on from where it is. */
export function createJoining(
  workspace: Neighbours,
  { isOnScreen, upload, tellFailedUpload, markDraftSent }: SendingSteps,
  wait: (accepted: Accepted) => PromptOutcome,
) {
  /** Another conversation's turn is that of a sub-task, which is answered in the prompt's own. */
  async function join(accepted: Accepted, turnOf = accepted.conversationId): Promise<PromptOutcome> {
    const { conversationId, projectId, subprojectId, files } = accepted
    const { attachments, composer, conversations, delivery, running, turns } = workspace
    const isOver = () => !running.runsIn(conversations.currentIdOf(turnOf))
    const card = isOnScreen(conversationId) ? showJoined(accepted, turnOf) : null
    conversations.touchConversationPromptTime(conversationId, undefined, null, projectId, subprojectId)
    const end = () => new Promise<void>((resolve) => watch(isOver, () => resolve(), { once: true }))
    const uploaded = files.length ? await Promise.race([upload(accepted, true), end()]) : { arrived: [], failure: '' }
    accepted.conversationId = conversations.currentIdOf(conversationId)
    // Whoever has just stopped the turn wants nothing of it to begin anew.
    if (!uploaded && composer.isCancelActionThrottled()) return refused(accepted.conversationId, '')
    // Its words have gone with the turn: they wait for their files in sight, and before what is written later.
    if (!uploaded) return wait(accepted)
    const { arrived, failure } = uploaded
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
