import { watch } from 'vue'
import { endingOf } from '@/text/turns/endings'
import { isAnswer } from '@/wire/cards'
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
    const { conversationId, projectId, subprojectId } = accepted
    const { attachments, conversations, delivery, turns } = workspace
    const card = isOnScreen(conversationId) ? showJoined(accepted, turnOf) : null
    conversations.touchConversationPromptTime(conversationId, undefined, null, projectId, subprojectId)
    const uploaded = await Promise.race([upload(accepted, true), untilOver(turnOf)])
    accepted.conversationId = conversations.currentIdOf(conversationId)
    if (!uploaded) return goOnWithout(accepted)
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

  const untilOver = (turnOf: string) =>
    new Promise<void>((resolve) => {
      const { conversations, running } = workspace
      const isGoingOn = () => conversations.currentIdOf(turnOf) in running.runningConversations.value
      const stop = watch(isGoingOn, (isSo) => isSo || (stop(), resolve()))
    })

  /** It waits for its files in sight, and before what is written later. Whoever has stopped the turn wants no other. */
  function goOnWithout(accepted: Accepted): PromptOutcome {
    const { conversationId } = accepted
    const answer = isOnScreen(conversationId) && workspace.conversations.messages.value.findLast(isAnswer)
    return answer && endingOf(answer) === 'stopped' ? refused(conversationId, '') : wait(accepted)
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
