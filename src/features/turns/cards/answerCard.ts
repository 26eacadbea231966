import { answerBehind, bearsId, isAnswer, isPrompt, newestStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEvent } from '@/wire/events'
import { findPrompt } from './findPrompt'
import { isCalled } from './joining'
import { isDirectConv, type OpenView } from '../events/relevance'

/**
 * The answer card that an event of the open conversation writes into. The server's task names it best, then the
 * sub-conversation, then the prompt, and at last there may be only one answer that is being written.
 */
export function answerCardOf(event: ChatEvent, view: OpenView): ChatMessage | undefined {
  const { messages } = view
  const { task_db_id, conversation_id } = event
  const answer = (test: (card: ChatMessage) => boolean) => messages.findLast((card) => isAnswer(card) && test(card))
  const ofTask = (card: ChatMessage) => card.dbTaskId === task_db_id || card.db_task_id === task_db_id
  return (
    (task_db_id && latestPart(answer(ofTask), messages)) ||
    (conversation_id && answer((card) => card.parallelConvId === conversation_id && !card.canResume)) ||
    answerToPrompt(event, messages) ||
    (isDirectConv(event, view) && !endsAnother(event) ? onlyAnswer(event, messages) : undefined)
  )
}

/** An answer that broke off goes on in a card of its own behind it, and the server may call both the same. */
function latestPart(answer: ChatMessage | undefined, messages: readonly ChatMessage[]): ChatMessage | undefined {
  if (!answer || answer.isStreaming) return answer
  const next = messages[messages.indexOf(answer) + 1]
  return isAnswer(next) && next.parallelConvId === answer.parallelConvId ? latestPart(next, messages) : answer
}

/** No answer stands before its own prompt: that one's turn has begun unheard. */
function onlyAnswer({ conversation_id, queue_item_id, item_id }: ChatEvent, messages: readonly ChatMessage[]) {
  const answer = newestStreamingAnswer(messages, conversation_id)
  const asked = messages.findIndex((card) => isPrompt(card) && bearsId(card, queue_item_id || item_id))
  return answer && messages.indexOf(answer) > asked ? answer : undefined
}

/** It names the turn that was stopped, and no card is of that one. */
const endsAnother = ({ type, task_db_id, queue_item_id, item_id, prompt }: ChatEvent) =>
  type === 'cancelled' && Boolean(task_db_id || queue_item_id || item_id || prompt)

function answerToPrompt(event: ChatEvent, messages: readonly ChatMessage[]): ChatMessage | undefined {
  const name = { id: event.queue_item_id || event.item_id, text: event.prompt }
  const isBeingAnswered = (card: ChatMessage) => Boolean(answerBehind(messages, card)?.isStreaming)
  const asked =
    findPrompt(messages, name, { from: 'newest', matches: isCalled, among: isBeingAnswered }) ??
    findPrompt(messages, name, { from: 'newest' })
  const answer = latestPart(answerBehind(messages, asked), messages)
  const isLiveStep = event.type === 'step_update' && !event.is_append
  return isLiveStep && !answer?.isStreaming ? undefined : answer
}
