import { haveSameWords } from '@/text/prompts/envelope'
import { inProcess, statusTexts } from '@/text/turns/turnStatus'
import { isNamedModel } from '@/wire/cards'
import { isRunningTool } from '@/text/turns/toolCalls'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf, TurnReference } from '@/wire/events'
import type { ToolCall } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { AnswerText } from '../text/answerText'
import { GOES_ON, type EventHandlers } from './dispatch'
import type { CommonSteps } from './commonSteps'
import { isStaleStep } from '../text/replayGuard'
import { addThought } from '../text/thoughts'
import { asksOwner, questionOf, addToolCall, updateToolCall, toolActivity } from '../cards/toolCalls'

type Step = ChatEventOf<'step_update'>
type Neighbours = Pick<Workspace, 'conversations' | 'notices' | 'reading' | 'running' | 'transcript' | 'turns'>

/**
 * An agent that is told more while it speaks ends its sentence before it takes that up. Nothing but the words says where
 * this happens: a sentence that follows another one without a blank belongs to the next thing said.
 */
const beginsParagraph = (text: string, before: string) => /[.!?…][*_)"'”’]*$/.test(before) && /^\p{Lu}/u.test(text)

/** What an agent says, thinks and does while it answers. */
export function stepEvents(workspace: Neighbours, common: CommonSteps, answerText: AnswerText): EventHandlers {
  function markRunning(id: string, { model, parent_conversation_id: parentConversationId }: Step) {
    const { running } = workspace
    const isNew = !running.runningConversations.value[id]
    running.updateRunning(id, {
      ...(isNew && { startedAt: Date.now(), statusText: statusTexts.atWork, activeTool: null }),
      ...(isNamedModel(model) && { model }),
      ...(parentConversationId && { parentConversationId, isParallelSubtask: true }),
      ...inProcess,
    })
  }

  /**
   * The turn's prompt waits no longer. An event that does not name it belongs to the one that is known to run: another one
   * of the same words goes on waiting.
   */
  function unqueue({ conversation_id, queue_item_id, item_id, prompt }: TurnReference) {
    const running = workspace.running.runningConversations.value[conversation_id ?? '']
    const id = queue_item_id || item_id
    const isKnown = !id && (!prompt || haveSameWords(prompt, running?.prompt))
    common.unqueue({ prompt: prompt || running?.prompt, queue_item_id: isKnown ? running?.firstPromptId : id })
  }

  function say(card: ChatMessage, text: string, conversationId: string | undefined) {
    const piece = card._isAppending && beginsParagraph(text, card._lastPiece ?? card.text) ? `\n\n${text}` : text
    card._lastPiece = text
    const isShown = answerText.stream(card, piece, conversationId)
    if (!isShown) return
    workspace.turns.showTurnStep({ status: 'Yanıt aktarılıyor...', tool: null })
  }

  function think(card: ChatMessage, { thought = '', step_index, is_full_thought }: Step) {
    addThought(card, thought, step_index, is_full_thought)
    workspace.turns.showTurnStep({ status: 'Düşünce süreci analiz ediliyor...' })
    if (card.showThought) workspace.transcript.scrollThoughtContainers()
  }

  function use(card: ChatMessage, tool: ToolCall, event: Step) {
    const { chatActiveTool, showTurnStep } = workspace.turns
    if (isRunningTool(tool)) {
      showTurnStep({ status: `Araç: ${toolActivity(tool)}`, tool })
      if (asksOwner(tool)) ask(questionOf(tool) || tool.action || tool.summary, event)
    } else if (chatActiveTool.value?.name === tool.name) showTurnStep({ tool: null })
    updateToolCall(card, tool)
  }

  function ask(question: string | undefined, event: Step) {
    const text = question || 'Ajan sizden bir yanıt bekliyor.'
    workspace.notices.notifyAgentQuestion(text, common.noticeContext(event, true))
  }

  return {
    step_update(event, { currentMsg: card, concernsOpenView }) {
      const { conversation_id, text_delta, thought, tool, tool_call, duration_seconds } = event
      if (conversation_id) markRunning(conversation_id, event)
      const isShown = concernsOpenView()
      const readIn = isShown ? workspace.conversations.activeConversationId.value : conversation_id
      workspace.reading.markAwayResponsePromptLock(readIn, event.prompt || null)
      if (!isShown) return
      unqueue(event)
      common.showModel(event.model, card)
      if (!card) return GOES_ON
      if (isStaleStep(card, event.step_index)) return

      if (text_delta) say(card, text_delta, conversation_id)
      if (thought) think(card, event)
      if (tool) use(card, tool, event)
      else if (tool_call) {
        addToolCall(card, tool_call)
        if (asksOwner(tool_call)) ask(questionOf(tool_call), event)
      }
      if (duration_seconds) card.duration = duration_seconds
      return GOES_ON
    },

    recovering(event, { currentMsg: card, concernsOpenView }) {
      if (!concernsOpenView()) return
      unqueue(event)
      common.showModel(event.model, card)
      const attempt = `(Deneme ${event.attempt || 1}/${event.max_retries || 3})...`
      if (card) {
        card.isRecovering = true
        card.recoveryMessage = event.message || `Kesinti tespit edildi, otomatik kurtarma devrede ${attempt}`
      }
      workspace.turns.showTurnStep({ status: `Otomatik kurtarma devrede ${attempt}` })
    },
  }
}
