import { inProcess, statusTexts } from '@/text/turns/turnStatus'
import { editedNow, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { AnswerText } from '../text/answerText'
import { findPrompt } from '../cards/findPrompt'
import type { EventHandlers } from './dispatch'
import { addToPrompt, continueAnswer, hasJoined, keepOneAnswer, runningPrompt } from '../cards/joining'
import type { CommonSteps } from './commonSteps'

type Appending = ChatEventOf<'appending_prompt'>
type Neighbours = Pick<Workspace, 'attachments' | 'conversations' | 'running' | 'server' | 'turns'>

/** A running turn has taken up another prompt, or the new words of its own. */
export function appendingEvents(workspace: Neighbours, common: CommonSteps, answerText: AnswerText): EventHandlers {
  const cards = () => workspace.conversations.messages.value

  function markRunning(id: string, { started_at, last_prompt_at, parent_conversation_id }: Appending) {
    const { conversations, running, server } = workspace
    const known = running.runningConversations.value[id]
    const startedAt = started_at ? server.deviceTime(started_at) : (known?.startedAt ?? Date.now())
    const parentConversationId = parent_conversation_id ?? known?.parentConversationId
    const place = parentConversationId && { parentConversationId, isParallelSubtask: true }
    const entry = { startedAt, ...place, ...inProcess, statusText: statusTexts.joined, activeTool: null }
    running.updateRunning(id, entry, 'replace')
    conversations.touchConversationPromptTime(id, last_prompt_at || server.now() / 1000)
  }

  function showEdit(text: string, { message_id: id, prev_prompt }: Appending, answer: ChatMessage | null) {
    const card =
      findPrompt(cards(), { id, text: prev_prompt }, { from: 'newest' }) ??
      cards().findLast((one) => isPrompt(one) && one._isEdited) ??
      runningPrompt(cards(), answer)
    if (card) Object.assign(card, { text, ...editedNow() })
    return card
  }

  function goOn(card: ChatMessage, { conversation_id, partial_text, thought, tool_calls }: Appending) {
    answerText.settle(card, conversation_id)
    card.text ||= partial_text ?? ''
    card.thought ||= thought
    continueAnswer(card)
    if (!card.toolCalls?.length) card.toolCalls = tool_calls ?? []
  }

  function showBusy({ started_at }: Appending) {
    const startedAt = started_at && workspace.server.deviceTime(started_at)
    workspace.turns.showTurn({ status: statusTexts.joined, tool: null, startedAt })
  }

  return {
    appending_prompt(event, context) {
      const { changeCards: change } = workspace.conversations
      const { conversation_id, added_prompt, queue_item_id, is_edit, attachments } = event
      if (conversation_id) markRunning(conversation_id, event)
      if (!context.concernsOpenView()) return
      common.unqueue(event)
      if (added_prompt) {
        if (!hasJoined(runningPrompt(cards(), context.currentMsg), added_prompt))
          common.unqueue({ prompt: added_prompt, queue_item_id })
        const addition = { text: added_prompt, reply: event.reply_to ?? null }
        const card = is_edit
          ? showEdit(added_prompt, event, context.currentMsg)
          : change((shown) => addToPrompt(shown, context.currentMsg, addition))
        const { mergeAttachments } = workspace.attachments
        if (card && attachments?.length) card.attachments = mergeAttachments(card.attachments ?? null, attachments)
      }
      if (context.isDirectConv())
        context.currentMsg = change((shown) => keepOneAnswer(shown, conversation_id)) ?? context.currentMsg
      if (context.currentMsg) goOn(context.currentMsg, event)
      showBusy(event)
    },
  }
}
