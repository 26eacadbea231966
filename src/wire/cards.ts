import type { ChatMessage } from './conversations'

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
