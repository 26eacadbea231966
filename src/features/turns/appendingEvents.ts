import { normalizePromptMatch } from '@/text/matching'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { AnswerText } from './answerText'
import {
  answerBehind,
  belongsToSubTask,
  findPrompt,
  isEmptyAnswer,
  isPrompt,
  isStreamingAnswer,
  mainStreamingAnswer,
} from './cards'
import type { EventHandlers } from './dispatch'
import type { OpenTurn } from './openTurn'
import { earlierThoughts } from './thoughts'
import { endTools } from './toolCalls'

type Appending = ChatEventOf<'appending_prompt'>
type Needs = Pick<Workspace, 'attachments' | 'conversations' | 'running' | 'server' | 'turns'>

const joined = 'Ek talep mevcut ilerlemeye birleştirildi, kaldığı yerden devam ediyor...'

/** A running turn has taken up another prompt, or the new words of its own. */
export function appendingEvents(workspace: Needs, openTurn: OpenTurn, answerText: AnswerText): EventHandlers {
  const cards = () => workspace.conversations.messages.value
  const removeWhere = (isGone: (card: ChatMessage) => boolean) => {
    if (cards().some(isGone)) workspace.conversations.messages.value = cards().filter((card) => !isGone(card))
  }
  const newestSent = (test = (_card: ChatMessage) => true) =>
    cards().findLast((card) => isPrompt(card) && !card.isQueued && test(card))

  function markRunning(id: string, { started_at, last_prompt_at }: Appending) {
    const { conversations, running, server } = workspace
    const known = running.runningConversations.value[id]?.startedAt
    const startedAt = started_at ? server.deviceTime(started_at) : (known ?? Date.now())
    const place = { tunnelState: 'processing', queuePosition: 0, queueTotal: 0 } as const
    running.updateRunning(id, { startedAt, ...place, statusText: joined, activeTool: null }, 'replace')
    conversations.touchConversationPromptTime(id, last_prompt_at || server.now() / 1000)
  }

  /** The added prompt stands on the card of the running one from now on, so the card on which it waited goes. */
  function removeOwnCard(added: string) {
    const text = normalizePromptMatch(added)
    const isSame = (card: ChatMessage) => isPrompt(card) && normalizePromptMatch(card.text) === text
    if (newestSent((card) => !isSame(card) || Boolean(answerBehind(cards(), card))))
      removeWhere((card) => isSame(card) && !answerBehind(cards(), card))
  }

  function showEdit(text: string, { message_id, prev_prompt, attachments }: Appending) {
    const card =
      findPrompt(cards(), { id: message_id, text: prev_prompt }, { from: 'newest' }) ??
      newestSent((one) => Boolean(one._isEdited)) ??
      newestSent()
    if (!card) return
    card.text = text
    card._isEdited = true
    addAttachments(card, attachments)
  }

  function showAddition(added: string, { attachments, reply_to }: Appending) {
    const card = newestSent()
    if (!card) return
    if (!card.text.includes(added)) card.text = card.text ? `${card.text}\n\n[Eklenen İstem]: ${added}` : added
    addAttachments(card, attachments)
    if (reply_to) card.reply_to = reply_to
  }

  function addAttachments(card: ChatMessage, added: Appending['attachments']) {
    if (added?.length) card.attachments = workspace.attachments.mergeAttachments(card.attachments ?? null, added)
  }

  /** Both the prompt and its addition may have drawn an answer card. The one with something in it goes on. */
  function keepOneAnswer(current: ChatMessage | null, conversationId: string | undefined): ChatMessage | null {
    const streaming = cards().filter((card) => isStreamingAnswer(card) && !belongsToSubTask(card, conversationId))
    if (streaming.length < 2) return current
    const main = mainStreamingAnswer(cards(), conversationId)!
    removeWhere((card) => card !== main && streaming.includes(card) && isEmptyAnswer(card))
    return main
  }

  /** Reopens the answer; all that it holds stays. */
  function goOn(card: ChatMessage, { conversation_id, partial_text, thought, tool_calls }: Appending) {
    answerText.settle(card, conversation_id)
    card._isAppending = true
    const text = card.text || partial_text
    if (text && !card.text.endsWith('\n\n')) card.text = `${text.trimEnd()}\n\n`
    card.thought ||= thought
    if (!Object.keys(card.thoughtsByStep ?? {}).length) card.thoughtsByStep = earlierThoughts(card)
    if (!card.toolCalls?.length) card.toolCalls = tool_calls ?? []
    else endTools(card)
    card.isStreaming = true
  }

  function showBusy({ started_at }: Appending) {
    const { chatActiveTool, chatStatusText, chatTimerInterval, isGenerating, startChatTimer } = workspace.turns
    isGenerating.value = true
    chatActiveTool.value = null
    chatStatusText.value = joined
    if (started_at) startChatTimer(workspace.server.deviceTime(started_at))
    else if (chatTimerInterval.value === null) startChatTimer()
  }

  return {
    appending_prompt(event, context) {
      const { conversation_id, added_prompt, queue_item_id, is_edit } = event
      if (conversation_id) markRunning(conversation_id, event)
      if (!context.concernsOpenView()) return
      openTurn.leaveQueue(event)
      if (added_prompt) {
        openTurn.leaveQueue({ prompt: added_prompt, queue_item_id })
        if (is_edit) showEdit(added_prompt, event)
        else {
          removeOwnCard(added_prompt)
          showAddition(added_prompt, event)
        }
      }
      context.currentMsg = keepOneAnswer(context.currentMsg, conversation_id)
      if (context.currentMsg) goOn(context.currentMsg, event)
      showBusy(event)
    },
  }
}
