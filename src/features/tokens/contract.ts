import type { Ref } from 'vue'
import type { ChatMessage, TokenUse } from '@/wire/conversations'

export interface TokenDetail {
  tokens: TokenUse
  promptSnippet: string
  model: string | null
  duration: number | null
  sender: ChatMessage['sender']
}

/** One small fact on a card. */
export interface CardBadge {
  kind: 'waiting' | 'running' | 'duration' | 'tokens'
  icon: string
  text: string
  /** A live clock or a place in line beside the text. */
  details: string[]
  hint: string
  /** The badge opens the details of the card's tokens. */
  opensTokens: boolean
}

/** What an answer took: its time and its tokens. */
export interface Tokens {
  /** The badges at the top of a prompt's card: that it waits, runs, or how long its answer took. */
  topBadges(message: ChatMessage): CardBadge[]
  /** The badges under a prompt or an answer. */
  bottomBadges(message: ChatMessage): CardBadge[]
  /** The clock in the head of an answer: the present turn's while it is written, then its own. Empty if not known. */
  liveClock(message: ChatMessage): string

  getPromptTokens(message: ChatMessage | null | undefined): TokenUse | null
  /** Seconds; 0 when there is none. */
  getPromptCompletedDuration(prompt: ChatMessage | null | undefined): number
  getTovinMessageDuration(answer: ChatMessage | null | undefined): number

  showTokenDetailModal: Ref<boolean>
  selectedTokenDetail: Ref<TokenDetail | null>
  openTokenDetails(message: ChatMessage | null | undefined): void
}
