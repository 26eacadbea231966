import { cleanReplyContextText } from '@/text/prompts/replyContext'
import { isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyTo } from '@/wire/prompts'

const PROBE_LENGTH = 60
/** Fewer characters would be found in too many messages. */
const TELLING_LENGTH = 12

const normalized = (text: string | null | undefined) => (text ?? '').replace(/\s+/g, ' ').trim().toLowerCase()

/** The quoted message among the cards: by its id, else, since transcripts are rewritten, by its words. */
export function findQuoted(
  cards: readonly ChatMessage[],
  id?: string | null,
  quote?: ReplyTo | null,
): ChatMessage | undefined {
  const named = id ? cards.find((card) => card.id === id) : undefined
  const queued = id ? cards.find((card) => isPrompt(card) && card.queueId === id) : undefined
  if (named || queued || !quote) return named ?? queued
  const words = [normalized(quote.text_prefix), normalized(normalized(quote.snippet).replace(/\.\.\.$/, ''))]
  const probe = words.find(({ length }) => length >= TELLING_LENGTH)?.slice(0, PROBE_LENGTH)
  if (!probe) return undefined
  const isSender = (card: ChatMessage) => !quote.sender || card.sender === quote.sender
  return cards.findLast(
    (card) => isSender(card) && normalized(cleanReplyContextText(card.text, card.sender)).includes(probe),
  )
}

/** Where a quote comes from. */
export const conversationOf = ({ origin_conv_id, conv_id, chain }: ReplyTo) =>
  origin_conv_id || conv_id || chain?.at(-1)?.conv_id
