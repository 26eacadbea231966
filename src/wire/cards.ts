import type { ChatMessage } from './conversations'

/** What a conversation is called until its first prompt, or its owner, names it. */
export const untitled = 'Yeni Sohbet'

type Card = ChatMessage | null | undefined

export const isPrompt = (card: Card): card is ChatMessage => card?.sender === 'user'
/** It has left the queue, or never waited in it. */
export const isSentPrompt = (card: Card): card is ChatMessage => isPrompt(card) && !card.isQueued

export const isAnswer = (card: Card): card is ChatMessage => card?.sender === 'tovin'
export const isStreamingAnswer = (card: Card): card is ChatMessage => isAnswer(card) && Boolean(card.isStreaming)
