import { endTools } from '@/text/turns/toolCalls'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { AnswerText } from '../text/answerText'
import { newestStreamingAnswer } from '../cards/cards'
import type { EventContext, EventHandlers } from './dispatch'
import type { CommonSteps } from './commonSteps'
import { othersGoOn } from '../turnStates'

type BrokenOff = ChatEventOf<'cancelled' | 'error'>
type Neighbours = Pick<Workspace, 'conversations' | 'reading' | 'running' | 'status' | 'turns' | 'updates'>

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
export function cancelAndErrorEvents(
  workspace: Neighbours,
  common: CommonSteps,
  answerText: AnswerText,
): EventHandlers {
  /** Ends the turn everywhere. Answers its card where the open conversation is concerned, or null where there is none. */
  function breakOff(event: BrokenOff, { currentMsg, concernsOpenView }: EventContext): ChatMessage | null | undefined {
    const { conversation_id } = event
    if (conversation_id) workspace.running.endRunning(conversation_id)
    if (!concernsOpenView()) return undefined
    common.leaveQueue(event)
    common.showModel(event.model, currentMsg)
    if (currentMsg) answerText.settle(currentMsg, conversation_id)
    return currentMsg
  }

  function close(card: ChatMessage, { conversation_id }: BrokenOff, lastWords: string) {
    card.isStreaming = card.isRecovering = false
    endTools(card, 'CANCELLED')
    const id = conversation_id || workspace.conversations.activeConversationId.value
    workspace.reading.finalizeStreamingTopLockSpacer(id)
    card.text += `\n\n${lastWords}`
  }

  /** The end of a sub-task leaves the conversation's own turn running. */
  function rest({ isDirectConv }: EventContext) {
    const { activeConversationId, messages } = workspace.conversations
    const goesOn = !isDirectConv() && newestStreamingAnswer(messages.value, activeConversationId.value)
    if (goesOn) workspace.turns.showTurnStep({ status: othersGoOn })
    else workspace.turns.showNoTurn()
    workspace.updates.triggerPendingAutoUpdate()
  }

  return {
    cancelled(event, context) {
      const card = breakOff(event, context)
      if (card === undefined) return
      if (card?._isAppending) {
        // Only the part before the addition was stopped: the answer goes on. Unless all of it was, on another device.
        card._isAppending = false
        setTimeout(() => void workspace.status.checkActiveChatStatus(true), ASK_STATUS_AFTER_MS)
        return
      }
      // The device that stopped the turn has said so on the card already.
      if (card?.isStreaming) close(card, event, '*(Kullanıcı tarafından durduruldu)*')
      rest(context)
    },

    error(event, context) {
      const card = breakOff(event, context)
      if (card === undefined) return
      if (card) {
        close(card, event, `❌ **Hata:** ${failureText(event.message)}`)
        card.finished_at_iso = event.finished_at || new Date().toISOString()
        if (event.can_resume) card.canResume = true
      }
      rest(context)
    },
  }
}

/** The server has answered this prompt before: nothing will come. */
export const completedEvents = (workspace: Pick<Workspace, 'turns'>): EventHandlers => ({
  already_completed({ conversation_id }, { concernsOpenView }) {
    if (conversation_id && !concernsOpenView()) return
    workspace.turns.showNoTurn()
  },
})
