import { reactive } from 'vue'
import { isContinuation } from '@/text/prompts/continuation'
import { goOnBehind } from '@/text/turns/goingOn'
import { belongsToSubTask, isAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEvent } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { createActiveTurn } from './activeTurn'
import { answerCardOf } from './answerCard'
import { findPrompt, findSpokenPrompt } from './findPrompt'
import type { EventContext } from '../events/dispatch'
import type { OpenView } from '../events/relevance'
import type { HeardText } from '../text/heardText'

/** Events after which a running turn has its cards, even when it was started on another device. */
const drawsCards = new Set<ChatEvent['type']>(['step_update', 'ack', 'service_resumed'])

/** Finds the answer card of an event, once for everybody who handles it. */
export function createCardResolution(
  workspace: Pick<Workspace, 'conversations' | 'running'>,
  openView: () => OpenView,
  heardText: HeardText,
  ensureActiveTurn: ReturnType<typeof createActiveTurn>,
) {
  const cards = () => workspace.conversations.messages.value

  /** The words of a spoken prompt come from the server, maybe with any event of its turn. */
  function fillPlaceholder(prompt: string, { queue_item_id, item_id }: ChatEvent) {
    const found = findSpokenPrompt(openView().messages, { id: queue_item_id || item_id, text: prompt })
    if (!found) return
    const card = reactive(found)
    card.text = prompt
    delete card._isVoiceTranscribing
    card._isVoicePrompt = true
  }

  function reopenNewest(conversationId: string | undefined): ChatMessage | undefined {
    const card = cards().findLast((one) => isAnswer(one) && !belongsToSubTask(one, conversationId))
    if (card) card.isStreaming = card._isAppending = true
    return card
  }

  const lastBrokenOff = (id: string | undefined, isDirect: boolean) =>
    cards().findLast((one) => one.canResume && (isDirect ? !belongsToSubTask(one, id) : one.parallelConvId === id))

  function draw(event: ChatEvent, isDirect: boolean): ChatMessage | null | undefined {
    const { type, conversation_id, queue_item_id, item_id, prompt, is_append } = event
    // Nothing runs for a prompt that was taken in to wait.
    const isWaiting = event.type === 'ack' && event.status === 'queued'
    if (!drawsCards.has(type) || isWaiting) return null
    if (is_append) return reopenNewest(conversation_id)
    const brokenOff = isContinuation(prompt) && lastBrokenOff(conversation_id, isDirect)
    if (brokenOff) return goOnBehind(workspace, brokenOff)
    if (!isDirect) return null
    // Many events name no prompt: then it is the one that is known to run.
    const known = workspace.running.runningConversations.value[conversation_id!]
    const id = queue_item_id || item_id || known?.firstPromptId
    const words = prompt ?? (id === known?.firstPromptId ? known?.prompt : undefined)
    const card = ensureActiveTurn(words, id, conversation_id)
    // The turn may have been running for long while another conversation was open.
    if (card?.isStreaming && !card.text && !heardText.begins(event)) card.text = heardText.of(conversation_id!) ?? ''
    return card
  }

  /** The transcript gives the prompt another id than this page: by its task one knows that it is the same. */
  function nameTask({ task_db_id, queue_item_id, item_id }: ChatEvent) {
    const card = findPrompt(openView().messages, { id: queue_item_id || item_id }, { from: 'newest' })
    if (card && task_db_id) reactive(card).db_task_id ??= task_db_id
  }

  return function resolveCard(event: ChatEvent, context: EventContext) {
    const isDirect = context.isDirectConv()
    if (!isDirect && !context.isSubtaskMatch()) return
    const prompt = event.prompt?.trim()
    if (isDirect && prompt && !isContinuation(prompt)) fillPlaceholder(prompt, event)
    const found = answerCardOf(event, openView()) ?? draw(event, isDirect)
    const card = found ? reactive(found) : null
    // A finished answer keeps its own task: this event may only have the same words as its prompt.
    if (card?.isStreaming && event.task_db_id) card.dbTaskId ||= event.task_db_id
    if (card?.isStreaming && !isDirect) card.parallelConvId ||= event.conversation_id
    context.currentMsg = card
    nameTask(event)
  }
}
