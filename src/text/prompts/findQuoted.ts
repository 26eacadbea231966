import { cleanReplyContextText } from '@/text/prompts/replyContext'
import { answerBehind, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ReplyChainNode, ReplyTo } from '@/wire/prompts'

const PROBE_LENGTH = 60
/** Fewer characters would be found in too many messages. */
const TELLING_LENGTH = 12

type Cards = readonly ChatMessage[]

/**
 * The quoted message among the cards: by its id, else, since transcripts are rewritten, by its prompt or its words. An
 * answer may have been quoted before it said anything.
 */
export function findQuoted(cards: Cards, id?: string | null, quote?: ReplyTo | null): ChatMessage | undefined {
  const [asked, answer] = quote?.chain ?? []
  const prompt = answer && asked
  return (
    findById(cards, id) ??
    answerBehind(cards, findById(cards, prompt?.id)) ??
    findByWords(cards, quote) ??
    answerBehind(cards, findByWords(cards, prompt))
  )
}

function findById(cards: Cards, id: string | null | undefined) {
  if (!id) return undefined
  return cards.find((card) => card.id === id) ?? cards.find((card) => isPrompt(card) && card.queueId === id)
}

const normalized = (text: string | null | undefined) => (text ?? '').replace(/\s+/g, ' ').trim().toLowerCase()

function findByWords(cards: Cards, quote: ReplyChainNode | null | undefined) {
  const words = [normalized(quote?.text_prefix), normalized(normalized(quote?.snippet).replace(/\.\.\.$/, ''))]
  const probe = words.find(({ length }) => length >= TELLING_LENGTH)?.slice(0, PROBE_LENGTH)
  if (!probe) return undefined
  const isSender = (card: ChatMessage) => !quote!.sender || card.sender === quote!.sender
  return cards.findLast(
    (card) => isSender(card) && normalized(cleanReplyContextText(card.text, card.sender)).includes(probe),
  )
}

/** Where a quote comes from. */
export const conversationOf = ({ origin_conv_id, conv_id, chain }: ReplyTo) =>
  origin_conv_id || conv_id || chain?.at(-1)?.conv_id
