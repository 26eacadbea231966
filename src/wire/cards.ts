import { nextStamp, stampedId } from '@/platform/ids'
import type { ChatMessage } from './conversations'
import type { QueueItem } from './prompts'

/** What a conversation is called until its first prompt, or its owner, names it. */
export const untitled = 'Yeni Sohbet'

type Card = ChatMessage | null | undefined
type Prompt = ChatMessage & { sender: 'user' }
type Answer = ChatMessage & { sender: 'tovin' }

export const isPrompt = (card: Card): card is Prompt => card?.sender === 'user'
/** It has left the queue, or never waited in it. */
export const isSentPrompt = (card: Card): card is Prompt => isPrompt(card) && !card.isQueued

export const isAnswer = (card: Card): card is Answer => card?.sender === 'tovin'
export const isStreamingAnswer = (card: Card): card is Answer => isAnswer(card) && Boolean(card.isStreaming)

/** The prompt that an answer belongs to. */
export const promptBefore = (cards: readonly ChatMessage[], answer: Card): ChatMessage | undefined =>
  answer ? cards.slice(0, cards.indexOf(answer)).findLast(isPrompt) : undefined

/** The answer that stands right behind a prompt. */
export function answerBehind(cards: readonly ChatMessage[], prompt: Card): ChatMessage | undefined {
  const next = prompt && cards[cards.indexOf(prompt) + 1]
  return isAnswer(next) ? next : undefined
}

/** The card is the answer of a sub-task that runs beside the given conversation. */
export const belongsToSubTask = ({ parallelConvId }: ChatMessage, conversationId: string | null | undefined) =>
  Boolean(parallelConvId) && parallelConvId !== conversationId

/** The answer that the conversation's own turn is writing; sub-tasks write into cards of their own. */
export const newestStreamingAnswer = (cards: readonly ChatMessage[], conversationId: string | null | undefined) =>
  cards.findLast((card) => isStreamingAnswer(card) && !belongsToSubTask(card, conversationId))

/** The server has new words for a prompt. */
export const editedNow = () => ({ _isEdited: true, _editedAt: nextStamp() })

/** A prompt's id stands on its card as the card's own id, or as that of the queue entry it began as. */
export const bearsId = (card: Card, id: string | null | undefined) =>
  Boolean(card && id) && (card!.id === id || card!.queueId === id)

/** The card of a prompt that runs, or is about to. */
export function promptCard(card: Partial<ChatMessage> & Pick<ChatMessage, 'text'>): ChatMessage {
  return {
    id: `user_${stampedId()}`,
    sender: 'user',
    attachments: [],
    isQueued: false,
    created_at: new Date(nextStamp()).toISOString(),
    ...card,
  }
}

/** The card of a prompt that waits in the queue. */
export const waitingCard = (item: QueueItem): ChatMessage => ({
  id: item.id,
  queueId: item.id,
  sender: 'user',
  text: item.text,
  attachments: item.attachments ?? [],
  reply_to: item.reply_to ?? null,
  isQueued: true,
  _isEdited: Boolean(item.is_edited || item._isEdited),
  _isVoicePrompt: item._isVoicePrompt,
  _isVoiceTranscribing: item._isVoiceTranscribing,
  created_at: isoTime(item.created_at),
})

/** The card that an answer will stream into. */
export function answerCard(card: Partial<ChatMessage> = {}): ChatMessage {
  const stamp = nextStamp()
  return {
    id: `tovin_${stamp}`,
    sender: 'tovin',
    text: '',
    thought: '',
    showThought: false,
    showTools: false,
    toolCalls: [],
    duration: 0,
    isStreaming: true,
    created_at: new Date(stamp).toISOString(),
    ...card,
  }
}

/** Times of the server are epoch seconds, those of the page are texts. Without one it is now. */
export const epochSeconds = (time: string | number | undefined) =>
  typeof time === 'number' ? time : (Date.parse(time ?? '') || Date.now()) / 1000

export const isoTime = (time: string | number | undefined) => new Date(epochSeconds(time) * 1000).toISOString()

/** "auto" is the router, which says nothing about who answers. */
export const isNamedModel = (model: string | null | undefined): model is string => Boolean(model) && model !== 'auto'

/** The newest prompt and the answer being written name the model, unless they know theirs already. */
export function nameModel(cards: readonly ChatMessage[], model: string | null | undefined) {
  if (!isNamedModel(model)) return
  for (const card of [cards.findLast(isPrompt), cards.find(isStreamingAnswer)])
    if (card && !isNamedModel(card.model)) card.model = model
}

export function removeCards(cards: ChatMessage[], isGone: (card: ChatMessage) => boolean) {
  for (let index = cards.length - 1; index >= 0; index--) if (isGone(cards[index]!)) cards.splice(index, 1)
}
