import { failedWith, stoppedElsewhere } from '@/text/turns/endings'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { EventContext, EventHandlers } from './dispatch'
import type { CommonSteps } from './commonSteps'

type BrokenOff = ChatEventOf<'cancelled' | 'error'>
type Neighbours = Pick<Workspace, 'catchingUp' | 'conversations' | 'turns' | 'updates'>

const ASK_STATUS_AFTER_MS = 800

const filterMarks = ['blocked by gemini', 'filters. they can occasionally trigger']
const filterText =
  'Google Gemini güvenlik filtresi (kodlama/sistem yönergeleri yanlış-pozitifi) tetiklendi. Lütfen isteminizi farklı sözcüklerle ifade edin veya Claude Sonnet modelini seçerek tekrar deneyin.'

/** An error in words that help. */
export function failureText(message: string | undefined): string {
  const text = message || 'Bilinmeyen bir hata oluştu.'
  return filterMarks.some((mark) => text.toLowerCase().includes(mark)) ? filterText : text
}

/** Turns that end without their answer. */
export function cancelAndErrorEvents(workspace: Neighbours, common: CommonSteps): EventHandlers {
  function breakOff(event: BrokenOff, { currentMsg: card, concernsOpenView }: EventContext, lastWords: string) {
    const isShown = concernsOpenView()
    const id = event.conversation_id || (isShown && workspace.conversations.activeConversationId.value)
    if (isShown) {
      common.unqueue(event)
      common.showModel(event.model, card)
    }
    const finishedAt = 'finished_at' in event ? event.finished_at : undefined
    if (id) workspace.turns.endTurn(id, { card, tools: 'CANCELLED', lastWords, finishedAt })
    if (isShown) workspace.updates.triggerPendingAutoUpdate()
  }

  return {
    cancelled(event, context) {
      const { currentMsg: card } = context
      const isUnknown = !card && context.isDirectConv() && workspace.turns.isGenerating.value
      if (isUnknown || (card?._isAppending && context.concernsOpenView())) {
        // Only the part before an addition was stopped, or a turn that has no card here: the answer that is being written
        // goes on. Unless it was stopped too, on another device.
        if (card) card._isAppending = false
        setTimeout(() => void workspace.catchingUp.checkActiveChatStatus(true), ASK_STATUS_AFTER_MS)
        return
      }
      // The device that stopped the turn has said so on the card already.
      breakOff(event, context, card?.isStreaming ? stoppedElsewhere : '')
    },

    error(event, context) {
      breakOff(event, context, failedWith(failureText(event.message)))
      if (context.currentMsg && event.can_resume) context.currentMsg.canResume = true
    },
  }
}

/** The server has answered this prompt before: nothing will come, and the answer stands in its transcript. */
export const completedEvents = (workspace: Pick<Workspace, 'conversations' | 'turns'>): EventHandlers => ({
  already_completed({ conversation_id }) {
    const { activeConversationId, loadConversation } = workspace.conversations
    const id = conversation_id || activeConversationId.value
    if (id) workspace.turns.endTurn(id)
    if (id && id === activeConversationId.value) void loadConversation(id, { skipScroll: true })
  },
})
